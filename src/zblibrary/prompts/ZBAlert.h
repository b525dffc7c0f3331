// Alerts that are shown only a limited number of times, or only after some time. The earlier displays are
// saved in the game's database, so the game needs assets/Database/data.db.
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
    std::string title{};  // also identifies the alert
    std::string message{};
    std::vector<std::string> buttons{};
    Callback<void(int button)> callback{};
    std::optional<int> timesToDisplay{};   // maximum since the game was installed; default: no limit
    int timesPerSession = 1;               // maximum since the game was started; 0: no limit
    std::optional<double> timeInterval{};  // minutes to wait after the first `addAlert` and each display
};

void start();
void stop();

// Adds an alert for `displayAlert`, or replaces the alert with the same title. Earlier displays under this
// title still count for the limits.
void addAlert(Alert alert);
bool displayAlert(const std::string& title);  // returns false if the alert can't be shown now

void dontShowAgain(const std::string& title);
void resetAlert(const std::string& title);
// Returns the wall time of the last display. `dontShowAgain`, `resetAlert` and the first `addAlert` also
// count as displays here.
std::optional<double> getLastTimeDisplayed(const std::string& title);

}  // namespace ZBAlert
