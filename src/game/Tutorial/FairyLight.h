// The light that flies from Deze, the fairy, to the thing that she explains.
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
