// The hero on the title screen. He laughs while he slides in from the left and then sways.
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
