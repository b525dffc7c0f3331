// The light that flies from Deze to what she speaks of.
#pragma once

#include "platform/Tween.h"
#include "zblibrary/effects/FileEmitter.h"

class Fairy : public FileEmitter {
public:
    explicit Fairy(Point from);
    ~Fairy() override;

    void flyTo(Point place);

private:
    Tween flight_;
};
