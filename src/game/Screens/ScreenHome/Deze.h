// The fairy on the title screen. She flies in with a trail of sparks, then hovers.
#pragma once

#include "platform/Sprite.h"
#include "zblibrary/screens/ZBGameObject.h"

class Deze : public Group, public ZBGameObject {
public:
    struct Params {
        Point position;
    };
    explicit Deze(const Params& params);

protected:
    void onStart() override;

private:
    Picture& trail_;
    Picture& firstSparks_;
    Picture& secondSparks_;
    Sprite& fairy_;
};
