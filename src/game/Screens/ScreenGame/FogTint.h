// Draws a texture on the continent map, tinted from `openColor` to `foggedColor` by the density of the fog.
#pragma once

#include "game/Screens/ScreenGame/FogDensity.h"
#include "platform/Painter.h"

struct FogTint {
    const FogDensity& fog;
    FogDensity::Sea sea;
    Color openColor, foggedColor;

    void paint(Painter& painter, const Texture& texture, const Rect& uv, const Rect& rect) const;
};
