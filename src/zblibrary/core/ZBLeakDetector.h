// Regularly prints the names of the tracked objects that still exist, to find leaks.
#pragma once

#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Timer.h"
#include "platform/WeakRef.h"

class ZBLeakDetector {
public:
    struct Config {
        double delay = 500;                          // ms between two reports
        Callback<void(const std::string&)> print{};  // default: prints to the console
    };
    void start(Config config);
    void start() { start(Config{}); }
    void stop() { timer_.cancel(); }

    void track(Referable& object, std::string name);
    void untrack(const Referable& object);
    void untrackAll() { tracker_.clear(); }

private:
    struct Tracked {
        WeakRef<Referable> object;
        std::string name;
    };
    void report(const Config& config);

    std::vector<Tracked> tracker_;
    ServiceTimer timer_;
};
