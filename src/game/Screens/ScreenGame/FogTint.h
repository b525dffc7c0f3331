// Paints a picture that changes its colour with the fog over the place where it lies.
#pragma once

#include "game/Screens/ScreenGame/FogDensity.h"
#include "platform/Painter.h"

struct FogTint {
    const FogDensity& fog;
    FogDensity::Sea sea;
    Color openColor, foggedColor;

    // `part` of the texture, at a `place` on the field.
    void paint(Painter& painter, const Texture& texture, const Rect& uv, const Rect& rect) const;
};
