#include "zblibrary/core/ZBLeakDetector.h"

#include <fmt/core.h>

#include <utility>

#include "platform/Clock.h"

void ZBLeakDetector::start(Config config) {
    if (timer_.isRunning()) return;
    if (!config.print) config.print = [](const std::string& line) { fmt::print("{}\n", line); };
    const double delay = config.delay;
    timer_ = ServiceTimer({.duration = delay,
                           .count = kEndlessCount,
                           .onTick = [this, config = std::move(config)] { report(config); }});
}

void ZBLeakDetector::track(Referable& object, std::string name) {
    untrack(object);
    tracker_.push_back({object, std::move(name)});
}

void ZBLeakDetector::untrack(const Referable& object) {
    std::erase_if(tracker_, [&](const Tracked& tracked) { return tracked.object.get() == &object; });
}

void ZBLeakDetector::report(const Config& config) {
    const auto mark = [&, now = Clock::wallTime()](const char* word) {
        return fmt::format("= ZBLeakDetector {} = : {} {:.3f}", word, static_cast<const void*>(this), now);
    };
    std::erase_if(tracker_, [](const Tracked& tracked) { return !tracked.object; });
    std::vector<std::string> lines{mark("START")};
    for (const Tracked& tracked : tracker_) lines.push_back(tracked.name);
    lines.push_back(mark(" END "));
    // Use no members here, because `print` may destroy the detector.
    for (const std::string& line : lines) config.print(line);
}
