// Opens the game's window, or an off-screen picture of the same size, and draws in it.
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
    int width = 1136;  // logical pixels; on some high-DPI displays, each is several physical pixels
    int height = 640;
    bool fitToDisplay = false;  // adapts the size to the display, but keeps the aspect ratio
    bool offScreen = false;     // works without a display and without a GPU
};

// Opens the window and sets the size of the screen (see Screen.h). Returns false, with the reason in
// `whyNot`, if there is no display or no OpenGL.
bool open(const Params& params, std::string* whyNot = nullptr);

// Returns a window size with the aspect ratio of `window` that is neither too large for the display nor tiny.
Size fittedSize(Size display, Size window);

void close();
void resize(int width, int height);  // in the same units as `Params`
void setIcon(const std::string& image);

// Returns a number that changes when all textures must be uploaded again. Returns 0 if the window is closed.
int contextGeneration();

// Converts a position in the window, as reported for the mouse, to content units (see Screen.h).
Point toContent(Point position);

// `paint` draws a frame, and `present` shows it in the window. To get a copy of the frame, call `pixels` or
// `save` before `present`.
void paint(const Node& root);
Pixels pixels();
bool save(const std::filesystem::path& png);  // returns false and logs the reason if writing fails
void present();

// Paints only if the frame looks different from the last one. Returns whether it has painted.
bool paintIfChanged(const Node& root);
void invalidate();  // makes `paintIfChanged` paint again, because the window may have been covered

std::size_t drawCalls();  // in the last frame

}  // namespace Window
