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

int contextCount = 0;
bool isOpen = false;  // not a member of OpenWindow: textures that are destroyed later still read it

struct OpenWindow {
    Params params;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::unique_ptr<Painter> painter;

    ~OpenWindow() {
        isOpen = false;
        painter.reset();
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
    }
};

std::unique_ptr<OpenWindow> current;

// The part of the window that shows the game, without the black bars. In pixels from the top left corner.
struct DrawnArea {
    double scale;
    int x, y, width, height;
    int windowHeight;
};

DrawnArea drawnArea() {
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(current->window, &width, &height);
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
    return SDL_CreateWindow(current->params.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                            width, height,
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

// Creates a new OpenGL context. Textures are uploaded again when they are next drawn.
bool createContext() {
    const SDL_GLContext newContext = SDL_GL_CreateContext(current->window);
    if (!newContext) return false;
    current->painter.reset();
    if (current->context) SDL_GL_DeleteContext(current->context);
    current->context = newContext;
    SDL_GL_SetSwapInterval(1);
    ++contextCount;
    isOpen = true;
    return Errors::protect([] { current->painter = std::make_unique<Painter>(); });
}

// If the window has grown, switches to pictures with a higher resolution.
void increaseResolution() {
    const double scale = drawnArea().scale;
    const Rect drawn = Screen::geometry().drawn;
    const Size pixels{drawn.width * scale, drawn.height * scale};
    if (Screen::geometryFor(pixels).pictureScale <= Screen::geometry().pictureScale) return;
    Screen::setPixelSize(pixels);
    createContext();
}

bool fail(std::string* whyNot, std::string_view what) {
    if (whyNot) *whyNot = fmt::format("{}: {}", what, SDL_GetError());
    current.reset();
    return false;
}

}  // namespace

Size fittedSize(Size display, Size window) {
    const double largest = std::min(display.width / window.width, display.height / window.height);
    const double scale = std::min(0.9 * largest, std::max(1.0, 0.65 * largest));
    return {std::floor(window.width * scale), std::floor(window.height * scale)};
}

bool open(const Params& params, std::string* whyNot) {
    current = std::make_unique<OpenWindow>();
    current->params = params;
    if (params.offScreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return fail(whyNot, "No display");
    // Without a display, SDL may choose to draw off screen and report no error.
    if (!params.offScreen && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        SDL_SetError("SDL can only draw off screen");
        return fail(whyNot, "No display");
    }
    // Use EGL, because some drivers don't support OpenGL ES without it. But don't use it on displays with
    // fewer than 24 bits per pixel, because it shows wrong colours there.
    SDL_DisplayMode display{};
    SDL_GetDesktopDisplayMode(0, &display);
    if (SDL_BITSPERPIXEL(display.format) >= 24) SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    // Load the OpenGL driver here, so that it stays loaded when the window closes. Unloading it leaks memory.
    if (SDL_GL_LoadLibrary(nullptr) != 0) return fail(whyNot, "No OpenGL");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    const Size size = sizeFor(params);
    current->window = newWindow(static_cast<int>(size.width), static_cast<int>(size.height));
    if (!current->window) return fail(whyNot, "No window");
    const Size minSize = Screen::content();  // in a smaller window, texts would be unreadable
    if (!params.offScreen)
        SDL_SetWindowMinimumSize(current->window, static_cast<int>(minSize.width),
                                 static_cast<int>(minSize.height));
    if (!createContext()) return fail(whyNot, "No OpenGL ES 2");

    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(current->window, &width, &height);
    Screen::setPixelSize({static_cast<double>(width), static_cast<double>(height)});
    return true;
}

void close() { current.reset(); }

void resize(int width, int height) {
    if (!current->params.offScreen) return SDL_SetWindowSize(current->window, width, height);
    // An off-screen window can't grow, so create a new one.
    SDL_Window* const old = std::exchange(current->window, newWindow(width, height));
    createContext();
    SDL_DestroyWindow(old);
}

void setIcon(const std::string& image) {
    auto picture = loadPixels(image);
    if (!picture) return;
    Pixels& pixels = picture->pixels;
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(pixels.rgba.data(), pixels.width, pixels.height,
                                                           32, pixels.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(current->window, icon);
    SDL_FreeSurface(icon);
}

int contextGeneration() { return isOpen ? contextCount : 0; }

Point toContent(Point inWindow) {
    int points = 0;
    int pixels = 0;
    SDL_GetWindowSize(current->window, &points, nullptr);
    SDL_GL_GetDrawableSize(current->window, &pixels, nullptr);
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
    increaseResolution();
    const DrawnArea area = drawnArea();
    if (!current->painter->gather(root, Screen::geometry().drawn, area.scale)) return false;
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glViewport(area.x, area.windowHeight - area.y - area.height, area.width, area.height);
    current->painter->draw();
    return true;
}

void invalidate() { current->painter->invalidate(); }

Pixels pixels() {
    const DrawnArea area = drawnArea();
    Pixels image{area.width, area.height, {}};
    const size_t row = static_cast<size_t>(area.width) * 4;
    image.rgba.resize(row * static_cast<size_t>(area.height));
    glReadPixels(area.x, area.windowHeight - area.y - area.height, area.width, area.height, GL_RGBA,
                 GL_UNSIGNED_BYTE, image.rgba.data());
    // OpenGL returns the lowest row first, so reverse the order of the rows.
    for (size_t top = 0, bottom = static_cast<size_t>(area.height) - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(&image.rgba[top * row], &image.rgba[top * row] + row, &image.rgba[bottom * row]);
    return image;
}

bool save(const std::filesystem::path& png) {
    std::string whyNot;
    if (PictureFile::write(png, pixels(), whyNot)) return true;
    Errors::warn(fmt::format("{}: {}", png.string(), whyNot));
    return false;
}

void present() { SDL_GL_SwapWindow(current->window); }
size_t drawCalls() { return current->painter->drawCalls(); }

}  // namespace Window
