#include "platform/Window.h"

#include <GLES2/gl2.h>
#include <SDL2/SDL.h>
#include <fmt/core.h>

#include <algorithm>
#include <memory>
#include <utility>

#include "platform/Errors.h"
#include "platform/Painter.h"
#include "platform/PictureFile.h"
#include "platform/Screen.h"
#include "platform/Texture.h"

namespace Window {

namespace {

int openings = 0;
bool isOpen = false;  // still used by objects that are destroyed at the end of the program

struct Open {
    Params params;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::unique_ptr<Painter> painter;

    ~Open() {
        isOpen = false;
        painter.reset();
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
    }
};

std::unique_ptr<Open> now;

// Position of the drawn area in the window, in pixels from the top left corner.
struct DrawnArea {
    double scale;
    int x, y, width, height;
    int windowHeight;
};

DrawnArea drawnArea() {
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(now->window, &width, &height);
    const Rect drawn = Screen::geometry().drawn;
    const double scale = std::min(width / drawn.width, height / drawn.height);
    const int w = static_cast<int>(std::lround(drawn.width * scale));
    const int h = static_cast<int>(std::lround(drawn.height * scale));
    return {scale, (width - w) / 2, (height - h) / 2, w, h, height};
}

Size sizeFor(const Params& params) {
    const Size size{static_cast<double>(params.width), static_cast<double>(params.height)};
    SDL_Rect display{};
    if (!params.fitToDisplay || SDL_GetDisplayUsableBounds(0, &display) != 0 || SDL_RectEmpty(&display))
        return size;
    return fittedSize({static_cast<double>(display.w), static_cast<double>(display.h)}, size);
}

SDL_Window* newWindow(int width, int height) {
    return SDL_CreateWindow(now->params.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width,
                            height, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

// Creates a new OpenGL context. Textures are uploaded again when they are next drawn.
bool startDrawing() {
    const SDL_GLContext fresh = SDL_GL_CreateContext(now->window);
    if (!fresh) return false;
    now->painter.reset();
    if (now->context) SDL_GL_DeleteContext(now->context);
    now->context = fresh;
    SDL_GL_SetSwapInterval(1);
    ++openings;
    isOpen = true;
    return Errors::protect([] { now->painter = std::make_unique<Painter>(); });
}

// If the window has grown, switches to pictures with a higher resolution.
void sharpen() {
    const double scale = drawnArea().scale;
    const Rect drawn = Screen::geometry().drawn;
    const Size pixels{drawn.width * scale, drawn.height * scale};
    if (Screen::geometryFor(pixels).pictureScale <= Screen::geometry().pictureScale) return;
    Screen::setPixelSize(pixels);
    startDrawing();
}

bool fail(std::string* whyNot, std::string_view what) {
    if (whyNot) *whyNot = fmt::format("{}: {}", what, SDL_GetError());
    now.reset();
    return false;
}

}  // namespace

Size fittedSize(Size display, Size window) {
    const double largest = std::min(display.width / window.width, display.height / window.height);
    const double scale = std::min(0.9 * largest, std::max(1.0, 0.65 * largest));
    return {std::floor(window.width * scale), std::floor(window.height * scale)};
}

bool open(const Params& params, std::string* whyNot) {
    now = std::make_unique<Open>();
    now->params = params;
    if (params.offScreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return fail(whyNot, "No display");
    if (!params.offScreen && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        SDL_SetError("nothing to show a window on");  // SDL would draw off screen without an error
        return fail(whyNot, "No display");
    }
    // Some drivers support OpenGL ES only through EGL. But on displays with fewer than 24 bits per pixel, EGL
    // shows wrong colours.
    SDL_DisplayMode display{};
    SDL_GetDesktopDisplayMode(0, &display);
    if (SDL_BITSPERPIXEL(display.format) >= 24) SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    // Loaded here, so that the driver stays loaded when the window closes: unloading it leaks memory.
    if (SDL_GL_LoadLibrary(nullptr) != 0) return fail(whyNot, "No OpenGL");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    const Size size = sizeFor(params);
    now->window = newWindow(static_cast<int>(size.width), static_cast<int>(size.height));
    if (!now->window) return fail(whyNot, "No window");
    const Size least = Screen::content();  // in a smaller window, texts would be unreadable
    if (!params.offScreen)
        SDL_SetWindowMinimumSize(now->window, static_cast<int>(least.width), static_cast<int>(least.height));
    if (!startDrawing()) return fail(whyNot, "No OpenGL ES 2");

    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(now->window, &width, &height);
    Screen::setPixelSize({static_cast<double>(width), static_cast<double>(height)});
    return true;
}

void close() { now.reset(); }

void resize(int width, int height) {
    if (!now->params.offScreen) return SDL_SetWindowSize(now->window, width, height);
    // An off-screen window can't grow, so create a new one.
    SDL_Window* const old = std::exchange(now->window, newWindow(width, height));
    startDrawing();
    SDL_DestroyWindow(old);
}

void setIcon(const std::string& image) {
    auto picture = loadPixels(image);
    if (!picture) return;
    Pixels& pixels = picture->pixels;
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(pixels.rgba.data(), pixels.width, pixels.height,
                                                           32, pixels.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(now->window, icon);
    SDL_FreeSurface(icon);
}

int contextGeneration() { return isOpen ? openings : 0; }

Point toContent(Point inWindow) {
    int points = 0;
    int pixels = 0;
    SDL_GetWindowSize(now->window, &points, nullptr);
    SDL_GL_GetDrawableSize(now->window, &pixels, nullptr);
    const double density = points > 0 ? static_cast<double>(pixels) / points : 1;
    const DrawnArea area = drawnArea();
    const Rect drawn = Screen::geometry().drawn;
    return {drawn.x + (inWindow.x * density - area.x) / area.scale,
            drawn.y + (inWindow.y * density - area.y) / area.scale};
}

void paint(const Node& root) {
    invalidate();
    paintIfChanged(root);
}

bool paintIfChanged(const Node& root) {
    sharpen();
    const DrawnArea area = drawnArea();
    if (!now->painter->gather(root, Screen::geometry().drawn, area.scale)) return false;
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glViewport(area.x, area.windowHeight - area.y - area.height, area.width, area.height);
    now->painter->draw();
    return true;
}

void invalidate() { now->painter->invalidate(); }

Pixels pixels() {
    const DrawnArea area = drawnArea();
    Pixels all{area.width, area.height, {}};
    const size_t row = static_cast<size_t>(area.width) * 4;
    all.rgba.resize(row * static_cast<size_t>(area.height));
    glReadPixels(area.x, area.windowHeight - area.y - area.height, area.width, area.height, GL_RGBA,
                 GL_UNSIGNED_BYTE, all.rgba.data());
    // OpenGL counts rows from the bottom.
    for (size_t top = 0, bottom = static_cast<size_t>(area.height) - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(&all.rgba[top * row], &all.rgba[top * row] + row, &all.rgba[bottom * row]);
    return all;
}

bool save(const std::filesystem::path& png) {
    std::string whyNot;
    if (PictureFile::write(png, pixels(), whyNot)) return true;
    Errors::warn(fmt::format("{}: {}", png.string(), whyNot));
    return false;
}

void present() { SDL_GL_SwapWindow(now->window); }
size_t drawCalls() { return now->painter->drawCalls(); }

}  // namespace Window
