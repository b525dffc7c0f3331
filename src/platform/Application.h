// Runs the program, and reports keys and events such as suspend and resume.
#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Listeners.h"
#include "platform/Screen.h"

namespace Application {

struct Params {
    std::string title;  // also the name of the folder for saved data
    std::string icon;   // an image in the resources; default: none
    // Folder with the pictures and sounds. If there is a folder PROGRAM-resources next to the executable, the
    // game uses that folder instead.
    std::filesystem::path resources;
    std::filesystem::path documents;  // for saved data; default: TITLE in $XDG_DATA_HOME or ~/.local/share
    Size content{480, 320};  // the area that every window shows completely; {320, 480} for a portrait game
    double framesPerSecond = 30;
    Screen::Suffixes suffixes = Screen::kSuffixes;
    Size window;             // units as in Window.h; default: a phone's aspect ratio, fitted to the display
    bool offScreen = false;  // shows no window, so the program needs no display
    bool scripted = false;   // controlled by commands on standard input; see ScriptPlayer.h
};

// Opens the window, calls `boot` to start the game, and runs the game until it quits. Returns the exit code.
//
// Options on the command line take precedence over `params`. With --help or an invalid option, prints the
// usage and doesn't start the game.
int run(int argc, char** argv, Params params, const std::function<void()>& boot);

enum class Event {
    kStart,    // the game has started, but no frame has run yet
    kSuspend,  // the game was sent to the background; save now, because the system may kill the process
    kResume,
    kExit,
};

Subscription on(Event event, Callback<void()> listener);
void emit(Event event);

struct Key {
    std::string name;  // "back", or the name of a key on the keyboard: "a", "Left", "Return"
    bool isPressed;
};

// Adds a listener for pressed and released keys, for example for keyboard controls. Excludes keys that are
// typed into a text input, and the release of the back key while a system dialog or the busy indicator is
// shown.
Subscription onKey(Callback<void(const Key&)> listener);

// Sets the handler that is called after the `onKey` listeners. When the back key is released, the program
// quits unless the handler returns true. Games that use zblibrary use ZBBackKeyListeners instead, because
// zblibrary sets its own handler.
void setKeyHandler(Callback<bool(const Key&)> handler);
bool handle(const Key& key);

// While the game is suspended, no frames run and the frame clock stops. `suspend` also cancels all touches.
void suspend();
void resume();
bool isSuspended();

// Ends the game after the current frame.
void quit();
bool isQuitting();

}  // namespace Application
