// The light that flies from Deze to what she speaks of.
#pragma once

#include "platform/Tween.h"
#include "zblibrary/effects/FileEmitter.h"

class FairyLight : public FileEmitter {
public:
    explicit FairyLight(Point from);
    ~FairyLight() override;

    void flyTo(Point position);

private:
    Tween flight_;
};
