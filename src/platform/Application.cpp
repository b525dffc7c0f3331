#include "platform/Application.h"

#include <fcntl.h>
#include <fmt/core.h>
#include <sys/file.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <string_view>
#include <system_error>
#include <utility>

#include "platform/Device.h"
#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Journal.h"
#include "platform/Play.h"
#include "platform/RealTime.h"
#include "platform/Sound.h"
#include "platform/Touch.h"
#include "platform/Window.h"

namespace Application {

namespace {

std::array<Listeners<>, 4> listeners;
Listeners<Key> keyListeners;
std::function<bool(const Key&)> keyHandler;
bool suspended = false;
bool quitting = false;

constexpr auto kUsage =
    "usage: {} [--size WIDTHxHEIGHT] [--documents DIR] [--play [--window] [--device NAME]]\n"
    "  --size       of the window, in pixels\n"
    "  --documents  where progress is kept\n"
    "  --play       follows the commands on standard input, off screen unless there is --window\n"
    "  --device     pretends to be one: \"android\", \"iphone os\", \"winphone\"\n";

// False when there is a word that means nothing.
bool read(int count, char** words, Params& params) {
    bool inWindow = false;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = words[i];
        const char* value = i + 1 < count ? words[i + 1] : "";
        if (option == "--size") {
            if (std::sscanf(value, "%lfx%lf", &params.window.width, &params.window.height) != 2 ||
                params.window.width < 1 || params.window.height < 1)
                return false;
            ++i;
        } else if (option == "--documents" && *value) {
            params.documents = words[++i];
        } else if (option == "--play") {
            params.scripted = true;
        } else if (option == "--device" && *value) {
            deviceInfo.system = words[++i];
        } else if (option == "--window") {
            inWindow = true;
        } else {
            return false;
        }
    }
    params.offScreen = params.offScreen || (params.scripted && !inWindow);
    return true;
}

void describeDevice() {
    utsname device{};
    if (::uname(&device) != 0) return;
    deviceInfo.processor = device.machine;
    if (!deviceInfo.system.empty()) return;  // it pretends to be another
    deviceInfo.system = device.sysname;
    deviceInfo.systemVersion = device.release;
}

// A title is free to hold what a folder's name can't.
std::string folderName(std::string title) {
    std::ranges::replace(title, '/', '-');
    return title.empty() ? "game" : title;
}

std::filesystem::path resourcesFor(const Params& params, const char* program) {
    std::error_code ignored;
    const auto name = std::filesystem::path(program).filename().string() + "-resources";
    auto beside = RealTime::programFolder() / name;
    if (std::filesystem::exists(beside, ignored)) return beside;
    if (!params.resources.empty() && !std::filesystem::exists(params.resources, ignored))
        Errors::warn(fmt::format("There are no pictures and sounds: neither {} nor {} is there",
                                 beside.string(), params.resources.string()));
    return params.resources;
}

// For what may be lost. Of the player's own: nobody else on this computer may read or exchange it.
std::filesystem::path makeTemporaryFolder(const std::string& name) {
    const auto from = [](const char* variable) {
        const char* const value = std::getenv(variable);
        return std::filesystem::path(value ? value : "");
    };
    const auto caches = from("XDG_CACHE_HOME");
    auto folder = (caches.is_absolute() ? caches : from("HOME") / ".cache") / name;
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all, error);
    return folder;
}

void setFolders(const Params& params, const char* program) {
    const std::string name = folderName(params.title);
    const auto documents = params.documents.empty() ? RealTime::documents(name) : params.documents;
    std::error_code error;
    std::filesystem::create_directories(documents, error);
    if (!error && ::access(documents.c_str(), W_OK) != 0) error.assign(errno, std::generic_category());
    if (error) Errors::warn("Progress can't be kept in " + documents.string() + ": " + error.message());
    Files::setFolder(Files::Folder::kResources, resourcesFor(params, program));
    Files::setFolder(Files::Folder::kDocuments, documents);
    Files::setFolder(Files::Folder::kTemporary, makeTemporaryFolder(name));
}

// Two programs on one folder would undo each other's progress. The lock ends with the program, however that
// ends.
bool takeDocuments() {
    const int folder = ::open(Files::pathFor("", Files::Folder::kDocuments).c_str(), O_RDONLY | O_CLOEXEC);
    return folder < 0 || ::flock(folder, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

Size windowFor(const Params& params) {
    if (params.window != Size{}) return params.window;
    constexpr Size kPhone{1136, 640};
    const bool isUpright = params.content.height > params.content.width;
    return isUpright ? Size{kPhone.height, kPhone.width} : kPhone;
}

int play(const Params& params, const std::function<void()>& boot) {
    if (!params.offScreen && !params.icon.empty()) Window::setIcon(params.icon);
    if (!params.scripted) Sound::start();
    if (params.scripted) Journal::keep();
    if (!Errors::protect("starting the game", boot)) return 1;
    post(Event::kStart);
    const int code = params.scripted ? Play(std::cout).run(std::cin) : RealTime::play();
    Touches::cancelAll();
    post(Event::kExit);
    return code;
}

}  // namespace

int run(int count, char** words, Params params, const std::function<void()>& boot) {
    const char* program = count > 0 ? words[0] : "game";
    if (!read(count, words, params)) {
        fmt::print(stderr, kUsage, program);
        return 2;
    }
    describeDevice();
    setFolders(params, program);
    if (!takeDocuments()) {
        const std::string message = params.title + " is running already.";
        if (params.offScreen)
            Errors::warn(message);
        else
            RealTime::tell(params.title, message);
        return 1;
    }
    Screen::configure(params.content, params.suffixes);
    Frame::setRate(params.framesPerSecond);
    const Size window = windowFor(params);
    if (!Window::open({.title = params.title,
                       .width = static_cast<int>(window.width),
                       .height = static_cast<int>(window.height),
                       .offScreen = params.offScreen}))
        return 1;
    const int code = play(params, boot);
    Sound::stop();
    Window::close();
    return code;
}

Subscription on(Event event, std::function<void()> listener) {
    return listeners[static_cast<size_t>(event)].add(std::move(listener));
}

void post(Event event) {
    listeners[static_cast<size_t>(event)].tell([](auto&& call) { Errors::protect(call); });
}

Subscription onKey(std::function<void(const Key&)> listener) { return keyListeners.add(std::move(listener)); }

void setKeyHandler(std::function<bool(const Key&)> handler) { keyHandler = std::move(handler); }

bool handle(const Key& key) {
    const bool isBack = key.name == "back" && !key.isPressed;
    if (isBack && Dialog::current()) {
        Dialog::answer(0);
        return true;
    }
    if (isBack && Dialog::isBusy()) return true;
    keyListeners.tell([](auto&& call) { Errors::protect(call); }, key);
    bool handled = false;
    // A handler that fails had wanted the key; the player must not be thrown out for it.
    if (keyHandler && !Errors::protect([&] { handled = keyHandler(key); })) return true;
    if (!handled && isBack) quit();
    return handled;
}

void suspend() {
    if (std::exchange(suspended, true)) return;
    Touches::cancelAll();
    post(Event::kSuspend);
}

void resume() {
    if (std::exchange(suspended, false)) post(Event::kResume);
}

bool isSuspended() { return suspended; }
void quit() { quitting = true; }
bool isQuitting() { return quitting; }

}  // namespace Application
