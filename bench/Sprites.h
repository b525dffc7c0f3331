// Shared by all renderers of the sprite benchmark.
#pragma once

#include <memory>
#include <vector>

#include "platform/Geometry.h"

constexpr int kWidth = 960, kHeight = 640;  // pixels
constexpr double kPixelsPerUnit = 2;

struct MovingSprite {
    size_t sheet;
    int frame;
    Rect uv;    // part of the sheet that is drawn; from 0 to 1
    Rect rect;  // units; relative to the centre of the sprite
    double x = 0, y = 0, degrees = 0;
};

extern std::vector<MovingSprite> movingSprites;
extern double spriteSize;  // width and height of each sprite, in units

struct SheetFile {
    const char* image;  // name for the classes in `platform`
    const char* file;   // path for the other libraries
};
constexpr SheetFile kSheets[] = {
    {"assets/General/General-sheet.png", RESOURCES "/assets/General/General-sheet-ipad.png"},
    {"assets/General/Tools-sheet.png", RESOURCES "/assets/General/Tools-sheet-ipad.png"},
    {"assets/ScreenGame/Game-sheet.png", RESOURCES "/assets/ScreenGame/Game-sheet-ipad.png"},
    {"assets/ScreenGame2/GameTile2-sheet.png", RESOURCES "/assets/ScreenGame2/GameTile2-sheet-ipad.png"},
};

class SpriteRenderer {
public:
    virtual ~SpriteRenderer() = default;
    virtual const char* name() const = 0;
    virtual void draw() = 0;  // returns when all pixels are drawn
};

std::unique_ptr<SpriteRenderer> makeTree();
std::unique_ptr<SpriteRenderer> makeBareLoop();
std::unique_ptr<SpriteRenderer> makeSdlRenderer();
std::unique_ptr<SpriteRenderer> makeSfml();
