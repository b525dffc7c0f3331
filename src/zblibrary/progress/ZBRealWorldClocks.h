// Countdowns on the wall clock: they go on while the program is closed, in "zbrealworldclocks.json".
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
    double setTime = 0;  // when it was set or last looked at; the clocks note it themselves

    double elapsedFraction() const;  // 0 to 1, where it has finished
    double remainingTime() const;    // seconds, never more than at its start; negative after its end
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(ClockRecord, startTime, endTime, setTime)

// While it lives, every clock is announced again and again, a finished one too, until it is cleared.
class ZBRealWorldClocks : public ZBGameObject, public Referable {
public:
    using Clocks = ZBAsyncData<ClockRecord>::Data;
    static constexpr const char* kDefaultFile = "zbrealworldclocks.json";

    struct Params {
        const Notification<ClockRecord, std::string>& notification;  // told with a clock and its key
        double tickDelay = 1000;                                     // ms between announcements
        std::string filename = kDefaultFile;
        GameObjectNotifications follows{};
        std::map<std::string, Phases> dataNotifications{};  // what clocks are announced under, by their keys
        bool staticFields = false;                          // whether only those are announced
    };
    explicit ZBRealWorldClocks(Params params);

    void setClock(const std::string& key, double deltaTime);  // ms from now
    void setAbsoluteClock(const std::string& key, ClockRecord clock);
    void clearClock(const std::string& key);
    void clearAllClocks();
    void update();  // announces every clock

    // What is stored, without any object.
    static Clocks storedClocks(std::string_view filename = kDefaultFile);

    // Notices that the player has set the time of his device back, where no object runs that would. To be
    // called now and then.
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
