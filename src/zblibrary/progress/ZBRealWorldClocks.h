// Countdowns on the wall clock, saved in "zbrealworldclocks.json". They continue while the game is closed.
#pragma once

#include <map>
#include <string>

#include "platform/Json.h"
#include "platform/WeakRef.h"
#include "zblibrary/screens/ZBGameObject.h"
#include "zblibrary/storage/ZBAsyncData.h"

// Wall clock times in seconds.
struct ClockRecord {
    double startTime = 0;
    double endTime = 0;
    double setTime = 0;  // time of the last update, to detect that the player has set the device clock back

    double elapsedFraction() const;  // 0 to 1; 1: finished
    double remainingTime() const;    // seconds, at most the whole duration; negative after the end
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(ClockRecord, startTime, endTime, setTime)

// Each clock is a countdown with a key. After `start`, `notification` is sent for each clock every
// `tickDelay` ms, even for finished clocks until they are cleared.
class ZBRealWorldClocks : public ZBGameObject, public Referable {
public:
    using Clocks = ZBAsyncData<ClockRecord>::Data;
    static constexpr const char* kDefaultFile = "zbrealworldclocks.json";

    struct Params {
        const Notification<ClockRecord, std::string>& notification;  // sent with a clock and its key
        double tickDelay = 1000;                                     // ms between notifications
        std::string filename = kDefaultFile;
        GameObjectNotifications follows{};
        std::map<std::string, Phases> dataNotifications{};  // notification topics by clock; see ZBAsyncData.h
        bool staticFields = false;  // true: sends notifications only for keys in `dataNotifications`
    };
    explicit ZBRealWorldClocks(Params params);

    void setClock(const std::string& key, double deltaTime);  // ms from now
    void setAbsoluteClock(const std::string& key, ClockRecord clock);
    void clearClock(const std::string& key);
    void clearAllClocks();
    void update();  // called automatically every `tickDelay` ms

    static Clocks storedClocks(std::string_view filename = kDefaultFile);

    // Corrects the saved countdowns if the player has set the device clock back, so that the player doesn't
    // wait longer. Call this every few seconds while no ZBRealWorldClocks object is running.
    static void updateStoredClocks(std::string_view filename = kDefaultFile);

protected:
    void onStart() override;
    void onStop() override;

private:
    template <class Change>
    void changeFile(Change&& change);

    Params params_;
    ZBAsyncData<ClockRecord> data_;
    bool isRestored_ = false;
};
