// The program as a whole: started, suspended, resumed and ended by the device.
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
    std::string title;                // also names the folder of the player's progress
    std::string icon;                 // a picture in the resources; left out: none
    std::filesystem::path resources;  // one called PROGRAM-resources beside the program goes first
    std::filesystem::path documents;  // left out: the user's own folder for this program
    Size content{480, 320};           // what is always on the screen; {320, 480} for a game held upright
    double framesPerSecond = 30;
    Screen::Suffixes suffixes = Screen::kSuffixes;
    Size window;             // pixels; left out: a phone's shape, as large as suits the display
    bool offScreen = false;  // needs no display
    bool scripted = false;   // time and fingers come from standard input; see Play.h
};

// Opens the window, calls `boot` to start everything, and plays until somebody quits. Returns the exit code.
//
// The words of the command line may choose the window's size, the folder of the progress, or play a script:
// a wrong word prints them all.
int run(int count, char** words, Params params, const std::function<void()>& boot);

enum class Event {
    kStart,    // everything has started, the first frame comes next
    kSuspend,  // out of sight; the program may never be woken again, so whatever matters is saved now
    kResume,
    kExit,
};

Subscription on(Event event, Callback<void()> listener);
void post(Event event);

struct Key {
    std::string name;  // "back", or what stands on the key of a keyboard: "a", "Left", "Return"
    bool isPressed;    // false when it was released
};

// For whoever steers by the keyboard. A back key that closes a system's dialog is not told.
Subscription onKey(Callback<void(const Key&)> listener);

// Whoever answers the back key, after the listeners above: in a game on zblibrary, ZBBackKeyListeners. One
// that is left unhandled ends the program.
void setKeyHandler(Callback<bool(const Key&)> handler);
bool handle(const Key& key);

// While suspended no frame runs and the frame clock stands still. Every touch is cancelled.
void suspend();
void resume();
bool isSuspended();

// Asks the program to end after the current frame.
void quit();
bool isQuitting();

}  // namespace Application
