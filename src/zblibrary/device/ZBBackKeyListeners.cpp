#include "zblibrary/device/ZBBackKeyListeners.h"

#include <algorithm>
#include <deque>
#include <memory>
#include <utility>

#include "platform/Application.h"
#include "platform/Dialog.h"
#include "zblibrary/device/ZBDevices.h"

namespace ZBBackKeyListeners {

namespace {

struct Entry {
    bool listening;
    std::function<void()> call;
};

std::deque<std::shared_ptr<Entry>> entries;  // front first

bool isBackKey(const Application::Key& key) {
    return !key.isPressed && (key.name == "back" || (key.name == "b" && ZBDevices::platform().simulator));
}

void forgetWhoHasLeft() {
    std::erase_if(entries, [](auto& entry) { return !entry->listening; });
}

Subscription insert(std::function<void()> call, bool inFront) {
    forgetWhoHasLeft();
    const auto entry = std::make_shared<Entry>(Entry{true, std::move(call)});
    entries.insert(inFront ? entries.begin() : entries.end(), entry);
    return Subscription(std::shared_ptr<bool>(entry, &entry->listening));
}

}  // namespace

void start() {
    Application::setKeyHandler([](const Application::Key& key) {
        if (!isBackKey(key)) return false;
        forgetWhoHasLeft();
        if (!entries.empty()) {
            const auto front = entries.front();
            front->call();
        }
        return true;
    });
}

void stop() {
    Application::setKeyHandler({});
    entries.clear();
}

void confirmExitApp() {
    Dialog::show({.title = "Exit Game",
                  .message = "Do you really want to quit?",
                  .buttons = {"Yes", "No"},
                  .refusal = 2,
                  .onClose = [](int button) {
                      if (button == 1) Application::quit();
                  }});
}

Subscription insertBackKeyListener(std::function<void()> listener) {
    return insert(std::move(listener), true);
}

Subscription addHomeBackKeyListener() { return insert(confirmExitApp, false); }

}  // namespace ZBBackKeyListeners
