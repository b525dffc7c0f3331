#include "platform/MainLoop.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <set>

#include "platform/Application.h"
#include "platform/Errors.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "platform/TextInput.h"
#include "platform/Touch.h"
#include "platform/Wheel.h"
#include "platform/Window.h"

namespace MainLoop {

namespace {

constexpr std::int64_t kMouse = -1;  // the mouse is a finger with this id; real fingers have ids from 0

// Converts the position in a mouse event to content units. Doesn't ask SDL for the current position, because
// the pointer may have moved on during a long frame.
Point positionOf(int x, int y) { return Window::toContent({static_cast<double>(x), static_cast<double>(y)}); }

Point positionOf(const SDL_TouchFingerEvent& finger) {
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(SDL_GetWindowFromID(finger.windowID), &width, &height);
    return Window::toContent({finger.x * width, finger.y * height});
}

// Returns false for the black bars next to the game's picture, and outside of the window. No touch can start
// there.
bool isInDrawnArea(Point position) { return Screen::geometry().drawn.contains(position); }

// Moves a position outside of the game's picture to the picture's edge, so that a touch can't leave the
// picture.
Point clampToDrawnArea(Point position) {
    constexpr double kEdgeMargin = 0.01;  // Rect::contains excludes the right and lower edges
    const Rect& drawn = Screen::geometry().drawn;
    return {std::clamp(position.x, drawn.x, drawn.right() - kEdgeMargin),
            std::clamp(position.y, drawn.y, drawn.bottom() - kEdgeMargin)};
}

void press(std::int64_t finger, Point position) {
    if (isInDrawnArea(position)) Touches::press(finger, position);
}
void move(std::int64_t finger, Point position) { Touches::move(finger, clampToDrawnArea(position)); }
void release(std::int64_t finger, Point position) { Touches::release(finger, clampToDrawnArea(position)); }

void turnWheel(const SDL_MouseWheelEvent& wheel) {
    const Point position = positionOf(wheel.mouseX, wheel.mouseY);
    // The wheel zooms like two fingers, so ignore it while the game accepts only one finger.
    if (!Touches::isMultitouch() || !isInDrawnArea(position)) return;
    for (int notch = 0; notch < std::abs(wheel.y); ++notch) Wheel::turn(position, wheel.y > 0);
}

// Handles a pressed key if a text input is open. Typed characters come separately, as SDL_TEXTINPUT events.
// Returns true if the game must not receive the key.
bool editText(SDL_Keycode key) {
    if (!TextInput::isOpen() || key == SDLK_ESCAPE || key == SDLK_AC_BACK) return false;
    if (key == SDLK_BACKSPACE) TextInput::erase();
    if (key == SDLK_RETURN) TextInput::type("\n");
    if (key == SDLK_KP_ENTER) TextInput::submit();
    return true;
}

void handleKey(const SDL_KeyboardEvent& key) {
    // Keys that were pressed in a text input. When they are released, the game isn't notified either.
    static std::set<SDL_Keycode> capturedKeys;
    const bool isPressed = key.type == SDL_KEYDOWN;
    if (isPressed && editText(key.keysym.sym)) {
        if (key.repeat == 0) capturedKeys.insert(key.keysym.sym);
        return;
    }
    if (key.repeat != 0 || (!isPressed && capturedKeys.erase(key.keysym.sym) > 0)) return;
    const SDL_Keycode code = key.keysym.sym;
    const bool isLetter = code >= SDLK_a && code <= SDLK_z;
    const std::string name = code == SDLK_ESCAPE || code == SDLK_AC_BACK ? "back"
                             : isLetter ? std::string(1, static_cast<char>(code))
                                        : SDL_GetKeyName(code);
    Application::handle({name, isPressed});
}

void handle(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT: Application::quit(); break;
        case SDL_APP_WILLENTERBACKGROUND: Application::suspend(); break;
        case SDL_APP_DIDENTERFOREGROUND: Application::resume(); break;
        case SDL_WINDOWEVENT:
            Window::invalidate();
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Touches::cancelAll();
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) Application::suspend();
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) Application::resume();
            break;
        case SDL_FINGERDOWN: press(event.tfinger.fingerId, positionOf(event.tfinger)); break;
        case SDL_FINGERMOTION: move(event.tfinger.fingerId, positionOf(event.tfinger)); break;
        case SDL_FINGERUP: release(event.tfinger.fingerId, positionOf(event.tfinger)); break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                press(kMouse, positionOf(event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION: move(kMouse, positionOf(event.motion.x, event.motion.y)); break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                release(kMouse, positionOf(event.button.x, event.button.y));
            break;
        case SDL_MOUSEWHEEL: turnWheel(event.wheel); break;
        case SDL_TEXTINPUT: TextInput::type(event.text.text); break;
        case SDL_KEYDOWN:
        case SDL_KEYUP: handleKey(event.key); break;
        default: break;
    }
}

double milliseconds() {
    return static_cast<double>(SDL_GetPerformanceCounter()) * 1000 /
           static_cast<double>(SDL_GetPerformanceFrequency());
}

}  // namespace

int run() {
    // Quit when the terminal closes, unless the program was started with `nohup`.
    if (std::signal(SIGHUP, [](int) { Application::quit(); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // otherwise, each touch also sends mouse events
    // The screen stays on during the game, but may turn off while the game is minimised.
    const Subscription suspending = Application::on(Application::Event::kSuspend, SDL_EnableScreenSaver);
    const Subscription resuming = Application::on(Application::Event::kResume, SDL_DisableScreenSaver);
    double nextFrameTime = milliseconds();
    double lastFrameTime = nextFrameTime - Frame::duration();
    while (!Application::isQuitting()) {
        // Wait for events until the next frame is due, to save power.
        const double remaining = nextFrameTime - milliseconds();
        SDL_Event event;
        if (remaining > 0) {
            if (SDL_WaitEventTimeout(&event, static_cast<int>(remaining) + 1))
                Errors::protect([&] { handle(event); });
            continue;
        }
        while (SDL_PollEvent(&event)) Errors::protect([&] { handle(event); });

        const double now = milliseconds();
        if (!Application::isSuspended()) {
            // Limit the frame to one second, because the computer may have been asleep since the last frame.
            Frame::advance(std::min(now - lastFrameTime, 1000.0));
            Errors::protect([] {
                if (Window::paintIfChanged(Stage::root())) Window::present();
            });
        }
        lastFrameTime = now;
        // Count from the time when this frame was due, not from now. Otherwise, small delays would add up,
        // and a frame would sometimes miss a refresh of the screen.
        nextFrameTime = std::max(nextFrameTime + Frame::duration(), now);
    }
    return 0;
}

void showError(const std::string& title, const std::string& message) {
    Errors::warn(message);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), message.c_str(), nullptr);
}

}  // namespace MainLoop
