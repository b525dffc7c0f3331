// The fairy on the revive screen, surrounded by sparkles.
#pragma once

#include "platform/Sprite.h"
#include "zblibrary/effects/ParticleEmitter.h"
#include "zblibrary/screens/ZBGameObject.h"

class ReviveDeze : public Group, public ZBGameObject {
public:
    struct Params {
        Point position;
    };
    explicit ReviveDeze(const Params& params);

private:
    void onStart() override;
    void onStop() override { sparkles_.stop(); }

    ParticleEmitter& sparkles_;
    Sprite& fairy_;
};
