// Paints a picture that changes its colour with the fog over the place where it lies.
#pragma once

#include "game/Screens/ScreenGame/FogCover.h"
#include "platform/Painter.h"

struct UnderFog {
    const FogCover& fog;
    FogCover::Sea sea;
    Color open, hidden;

    // `part` of the texture, at a `place` on the field.
    void paint(Painter& painter, const Texture& texture, const Rect& part, const Rect& place) const;
};
