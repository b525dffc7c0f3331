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
    std::string title;                // also the name of the folder for saved data
    std::string icon;                 // an image in the resources; default: none
    std::filesystem::path resources;  // the folder PROGRAM-resources next to the executable takes precedence
    std::filesystem::path documents;  // the folder for saved data; default: TITLE in XDG_DATA_HOME
    Size content{480, 320};           // the area that is always visible; {320, 480} for a portrait game
    double framesPerSecond = 30;
    Screen::Suffixes suffixes = Screen::kSuffixes;
    Size window;             // pixels; default: the shape of a phone, scaled to fit the display
    bool offScreen = false;  // needs no display
    bool scripted = false;   // controlled by commands on standard input; see Play.h
};

// Opens the window, calls `boot` to start the game, and runs the game until it quits. Returns the exit code.
//
// The command line may set some of the parameters. An invalid option prints the usage.
int run(int argc, char** argv, Params params, const std::function<void()>& boot);

enum class Event {
    kStart,    // everything has started, the first frame comes next
    kSuspend,  // in the background; save now, because the process may be killed before it resumes
    kResume,
    kExit,
};

Subscription on(Event event, Callback<void()> listener);
void emit(Event event);

struct Key {
    std::string name;  // "back", or the name of a key on the keyboard: "a", "Left", "Return"
    bool isPressed;    // false when it was released
};

// For keyboard controls. While a system dialog is open, releasing the back key only closes the dialog.
Subscription onKey(Callback<void(const Key&)> listener);

// Sets the handler that is called after the `onKey` listeners. When the back key is released, the program
// quits unless the handler returns true. Games that use zblibrary use ZBBackKeyListeners instead, because
// zblibrary sets its own handler.
void setKeyHandler(Callback<bool(const Key&)> handler);
bool handle(const Key& key);

// While suspended, no frames run and the frame clock stops. `suspend` also cancels all touches.
void suspend();
void resume();
bool isSuspended();

// Asks the program to end after the current frame.
void quit();
bool isQuitting();

}  // namespace Application
