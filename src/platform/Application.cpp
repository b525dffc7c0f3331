#include "platform/Application.h"

#include <unistd.h>

#include <array>
#include <cerrno>
#include <iostream>
#include <system_error>
#include <utility>

#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "platform/Files.h"
#include "platform/Journal.h"
#include "platform/Play.h"
#include "platform/RealTime.h"
#include "platform/Sound.h"
#include "platform/Touch.h"
#include "platform/Window.h"

namespace Application {

namespace {

std::array<Listeners<>, 4> listeners;
std::function<bool(const Key&)> keyHandler;
bool suspended = false;
bool quitting = false;

void setFolders(const Params& params) {
    const auto documents = params.documents.empty() ? RealTime::documents() : params.documents;
    std::error_code error;
    std::filesystem::create_directories(documents, error);
    if (!error && ::access(documents.c_str(), W_OK) != 0) error.assign(errno, std::generic_category());
    if (error) Errors::warn("Progress can't be kept in " + documents.string() + ": " + error.message());
    const auto temporary = std::filesystem::temp_directory_path(error) / "rubblewick";
    std::filesystem::create_directories(temporary, error);
    Files::setFolder(Files::Folder::kResources, params.resources);
    Files::setFolder(Files::Folder::kDocuments, documents);
    Files::setFolder(Files::Folder::kTemporary, temporary);
}

}  // namespace

int run(const Params& params, const std::function<void()>& boot) {
    setFolders(params);
    if (!Window::open({params.title, params.width, params.height, params.offScreen})) return 1;
    if (!params.offScreen) Window::setIcon(params.icon);
    if (!params.scripted) Sound::start();
    if (params.scripted) Journal::keep();
    Errors::protect(boot);
    post(Event::kStart);
    const int code = params.scripted ? Play(std::cout).run(std::cin) : RealTime::play();
    Touches::cancelAll();
    post(Event::kExit);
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

void setKeyHandler(std::function<bool(const Key&)> handler) { keyHandler = std::move(handler); }

bool handle(const Key& key) {
    const bool isBack = key.name == "back" && !key.isPressed;
    if (isBack && Dialog::current()) {
        Dialog::answer(0);
        return true;
    }
    if (isBack && Dialog::isBusy()) return true;
    bool handled = false;
    if (keyHandler) Errors::protect([&] { handled = keyHandler(key); });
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
