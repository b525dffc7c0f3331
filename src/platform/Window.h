// The window, or a picture of the same size off screen, and what is painted in it.
#pragma once

#include <cstddef>
#include <filesystem>
#include <string>

#include "platform/Geometry.h"
#include "platform/PictureFile.h"

class Node;

namespace Window {

struct Params {
    std::string title;
    int width = 1136;  // pixels
    int height = 640;
    bool suitsDisplay = false;  // keeps that shape, but gets the size that suits the display
    bool offScreen = false;     // needs no display; software does the drawing where there is no graphics card
};

// Fixes the geometry of the screen, too. False with the reason in `whyNot` when there is no display or no
// OpenGL.
bool open(const Params& params, std::string* whyNot = nullptr);

// In the shape of `window`, with room for a frame around it, and on a large display no stamp.
Size suitedTo(Size display, Size window);

void close();
void resize(int width, int height);  // pixels
void setIcon(const std::string& image);

// Changes whenever pictures must be handed over anew, 0 while closed.
int opening();

// Content units for a place in the window, as the mouse and fingers report it.
Point toContent(Point place);

// A frame: paint, then perhaps keep what was painted, then show.
void paint(const Node& root);
Pixels pixels();
bool save(const std::filesystem::path& png);  // false after one line on the console
void show();

// Paints only what would look different from the last frame, and answers whether it did.
bool paintChanges(const Node& root);
void forget();  // the last frame: something may have wiped it from the screen

std::size_t drawCalls();  // of the last frame

}  // namespace Window
