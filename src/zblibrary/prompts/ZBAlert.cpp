#include "zblibrary/prompts/ZBAlert.h"

#include <cmath>
#include <cstdint>
#include <map>
#include <set>
#include <utility>

#include "platform/Clock.h"
#include "platform/Dialog.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/storage/ZBDB.h"

namespace ZBAlert {

namespace {

struct AlertState {
    Alert alert;
    int displayedThisSession = 0;
};
struct State {
    std::map<std::string, AlertState> alerts;
    std::set<std::string> openAlerts;  // titles of the alerts that the player hasn't answered yet
};
Service<State> state{"ZBAlert"};

struct Row {
    int timesDisplayed;  // -1: the alert is never shown again
    double dontShowBefore;
    double lastDisplayed;
};

// Not called by `start`, because games without alerts don't need a database.
void ensureTable() {
    const auto tables =
        ZBDB::select("SELECT 1 FROM sqlite_master WHERE name = 'alerts'", [](auto&) { return 1; });
    if (tables.empty())
        ZBDB::run(
            "CREATE TABLE alerts (title TEXT PRIMARY KEY, timesDisplayed INT, dontShowBefore INT, "
            "lastDisplayed INT)");
}

std::optional<Row> rowOf(const std::string& title) {
    ensureTable();
    const auto rows = ZBDB::select(
        "SELECT timesDisplayed, dontShowBefore, lastDisplayed FROM alerts WHERE title = ?",
        [](const ZBDB::Row& row) {
            return Row{row.integer("timesDisplayed"), row.number("dontShowBefore"),
                       row.number("lastDisplayed")};
        },
        title);
    return rows.empty() ? std::nullopt : std::optional(rows.front());
}

std::int64_t now() { return std::llround(std::floor(Clock::wallTime())); }

std::int64_t nextTime(const Alert& alert) {
    return now() + std::llround(alert.timeInterval.value_or(0) * 60);
}

void setTimesDisplayed(const std::string& title, int times) {
    ensureTable();
    ZBDB::run("UPDATE alerts SET timesDisplayed = ?, lastDisplayed = ? WHERE title = ?", times, now(), title);
}

bool mayShow(const AlertState& alertState, const Row& row) {
    const auto& [alert, displayedThisSession] = alertState;
    if (row.dontShowBefore > Clock::wallTime() || row.timesDisplayed < 0) return false;
    if (alert.timesPerSession > 0 && displayedThisSession >= alert.timesPerSession) return false;
    const int maxTimes = alert.timesToDisplay.value_or(0);
    return maxTimes <= 0 || row.timesDisplayed < maxTimes;
}

}  // namespace

void start() { state.emplace(); }
void stop() { state.reset(); }

void addAlert(Alert alert) {
    ensureTable();
    ZBDB::run("INSERT OR IGNORE INTO alerts VALUES (?, 0, ?, ?)", alert.title, nextTime(alert), now());
    const std::string title = alert.title;
    state->alerts[title].alert = std::move(alert);
}

bool displayAlert(const std::string& title) {
    const auto found = state->alerts.find(title);
    const auto row = found == state->alerts.end() ? std::nullopt : rowOf(title);
    if (!row || state->openAlerts.contains(title) || !mayShow(found->second, *row)) return false;
    const Alert& alert = found->second.alert;
    ++found->second.displayedThisSession;
    setTimesDisplayed(title, row->timesDisplayed + 1);
    if (alert.timeInterval)
        ZBDB::run("UPDATE alerts SET dontShowBefore = ? WHERE title = ?", nextTime(alert), title);
    state->openAlerts.insert(title);
    Dialog::show({.title = alert.title,
                  .message = alert.message,
                  .buttons = alert.buttons,
                  .onClose = [title, callback = alert.callback](int button) {
                      if (state) state->openAlerts.erase(title);
                      callback(button);
                  }});
    return true;
}

void dontShowAgain(const std::string& title) { setTimesDisplayed(title, -1); }
void resetAlert(const std::string& title) { setTimesDisplayed(title, 0); }

std::optional<double> getLastTimeDisplayed(const std::string& title) {
    const auto row = rowOf(title);
    return row ? std::optional(row->lastDisplayed) : std::nullopt;
}

}  // namespace ZBAlert
