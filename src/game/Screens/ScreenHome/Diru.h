// The hero of the title: slides in from the left and sways, laughing.
#pragma once

#include "platform/Node.h"
#include "zblibrary/screens/ZBGameObject.h"

class Diru : public AnchoredGroup, public ZBGameObject {
public:
    Diru();

protected:
    void onStart() override;

private:
    Node& body_;
    Node& beard_;
};
