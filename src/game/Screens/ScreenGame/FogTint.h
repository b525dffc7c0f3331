// Draws a texture whose colour depends on the fog at its position.
#pragma once

#include "game/Screens/ScreenGame/FogDensity.h"
#include "platform/Painter.h"

struct FogTint {
    const FogDensity& fog;
    FogDensity::Sea sea;
    Color openColor, foggedColor;

    // Draws the part `uv` of the texture at `rect` on the map.
    void paint(Painter& painter, const Texture& texture, const Rect& uv, const Rect& rect) const;
};
