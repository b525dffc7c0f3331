#include "zblibrary/device/ZBBackKeyListeners.h"

#include <algorithm>
#include <deque>
#include <limits>
#include <memory>
#include <utility>

#include "platform/Application.h"
#include "platform/Dialog.h"
#include "platform/Sweep.h"
#include "zblibrary/device/ZBDevices.h"

namespace ZBBackKeyListeners {

namespace {

struct Entry {
    bool listening;
    Callback<void()> call;
};

// Kept when the service stops, because the screens and popups of these listeners still exist.
std::deque<std::shared_ptr<Entry>> entries;

bool isBackKey(const Application::Key& key) {
    return !key.isPressed && (key.name == "back" || (key.name == "b" && ZBDevices::platform().simulator));
}

void removeCancelledEntries() {
    sweep(entries, [](auto& entry) { return !entry->listening; });
}

}  // namespace

void start() {
    Application::setKeyHandler([](const Application::Key& key) {
        if (!isBackKey(key)) return false;
        removeCancelledEntries();
        if (!entries.empty()) entries.front()->call();
        return true;
    });
}

void stop() { Application::setKeyHandler({}); }

void confirmExitApp() {
    Dialog::show({.title = "Exit Game",
                  .message = "Do you really want to quit?",
                  .buttons = {"Yes", "No"},
                  .secondaryButton = 1,
                  .onClose = [](int button) {
                      if (button == 1) Application::quit();
                  }});
}

Subscription insertBackKeyListener(Callback<void()> listener, int index) {
    removeCancelledEntries();
    const auto entry = std::make_shared<Entry>(Entry{true, std::move(listener)});
    entries.insert(entries.begin() + std::clamp<std::ptrdiff_t>(index - 1, 0, std::ssize(entries)), entry);
    return Subscription(std::shared_ptr<bool>(entry, &entry->listening));
}

Subscription addBackKeyListener(Callback<void()> listener) {
    removeAllBackKeyListeners();
    return insertBackKeyListener(std::move(listener));
}

void removeAllBackKeyListeners() {
    for (const auto& entry : entries) entry->listening = false;
    entries.clear();
}

Subscription addHomeBackKeyListener() {
    return insertBackKeyListener(confirmExitApp, std::numeric_limits<int>::max());
}

}  // namespace ZBBackKeyListeners
