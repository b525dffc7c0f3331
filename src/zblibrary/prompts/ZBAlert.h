// Alerts that come only so many times, or only so often. What was shown is kept in the game's database, which
// must be there: assets/Database/data.db.
//
//     ZBAlert::addAlert({.title = "New caves", .message = "Have you seen them?", .buttons = {"Ok"}});
//     ZBAlert::displayAlert("New caves");
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/Callback.h"

namespace ZBAlert {

struct Alert {
    std::string title{};  // also its name
    std::string message{};
    std::vector<std::string> buttons{};
    Callback<void(int button)> callback{};
    std::optional<int> timesToDisplay{};   // in all; left out: no limit
    int timesPerSession = 1;               // 0: no limit
    std::optional<double> timeInterval{};  // minutes before the first time, and between two
};

void start();
void stop();

// What was shown before counts on, in earlier runs or under an alert of that title that this one replaces.
void addAlert(Alert alert);
bool displayAlert(const std::string& title);  // whether its limits have let it appear

void dontShowAgain(const std::string& title);
void resetAlert(const std::string& title);
std::optional<double> getLastTimeDisplayed(const std::string& title);  // seconds

}  // namespace ZBAlert
