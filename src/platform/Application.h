// The program as a whole: started, suspended, resumed and ended by the device.
#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "platform/Listeners.h"

namespace Application {

struct Params {
    std::string title;
    std::string icon;  // a picture in the resources
    std::filesystem::path resources;
    std::filesystem::path documents;  // empty: the user's own folder for this program
    int width = 1136;                 // of the window, in pixels
    int height = 640;
    bool offScreen = false;
    bool scripted = false;  // time and fingers come from standard input; see Play.h
};

// Opens the window, calls `boot` to start everything, and plays until somebody quits. Returns the exit code.
int run(const Params& params, const std::function<void()>& boot);

enum class Event {
    kStart,    // everything has started, the first frame comes next
    kSuspend,  // out of sight; the program may never be woken again, so whatever matters is saved now
    kResume,
    kExit,
};

Subscription on(Event event, std::function<void()> listener);
void post(Event event);

struct Key {
    std::string name;  // "back", or the character of a keyboard
    bool isPressed;    // false when it was released
};

// Whoever answers the keys. A back key that he leaves unhandled ends the program.
void setKeyHandler(std::function<bool(const Key&)> handler);
bool handle(const Key& key);

// While suspended no frame runs and the frame clock stands still. Every touch is cancelled.
void suspend();
void resume();
bool isSuspended();

// Asks the program to end after the current frame.
void quit();
bool isQuitting();

}  // namespace Application
