// What the contestants of the sprite benchmark have in common.
#pragma once

#include <memory>
#include <vector>

#include "platform/Geometry.h"

constexpr int kWidth = 960, kHeight = 640;  // pixels, two to a unit
constexpr double kPixelsPerUnit = 2;

// One of the moving, turning sprites.
struct MovingSprite {
    size_t sheet;
    int frame;
    Rect uv;    // of the sheet, 0 to 1
    Rect rect;  // of that part around the sprite's middle, in units
    double x = 0, y = 0, degrees = 0;
};

extern std::vector<MovingSprite> movingSprites;
extern double spriteSize;  // of each, in units

struct SheetFile {
    const char* image;  // for the platform
    const char* file;   // for everybody else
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
    virtual void draw() = 0;  // returns when every pixel is there
};

std::unique_ptr<SpriteRenderer> makeTree();
std::unique_ptr<SpriteRenderer> makeBareLoop();
std::unique_ptr<SpriteRenderer> makeSdlRenderer();
std::unique_ptr<SpriteRenderer> makeSfml();
