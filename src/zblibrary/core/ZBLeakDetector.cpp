#include "zblibrary/core/ZBLeakDetector.h"

#include <fmt/core.h>

#include <utility>

#include "platform/Clock.h"

void ZBLeakDetector::start(Config config) {
    if (timer_.isRunning()) return;
    if (!config.print) config.print = [](const std::string& line) { fmt::print("{}\n", line); };
    const double delay = config.delay;
    timer_ = Timer({.duration = delay, .count = kEndless, .onTick = [this, config = std::move(config)] {
                        report(config);
                    }});
}

void ZBLeakDetector::track(Referable& object, std::string name) {
    untrack(object);
    tracker_.push_back({object, std::move(name)});
}

void ZBLeakDetector::untrack(const Referable& object) {
    std::erase_if(tracker_, [&](const Tracked& tracked) { return tracked.object.get() == &object; });
}

void ZBLeakDetector::report(const Config& config) {
    std::erase_if(tracker_, [](const Tracked& tracked) { return !tracked.object; });
    const auto line = [&, now = Clock::wallTime()](const char* word) {
        config.print(
            fmt::format("= ZBLeakDetector {} = : {} {:.3f}", word, static_cast<const void*>(this), now));
    };
    line("START");
    for (const Tracked& tracked : std::vector(tracker_)) config.print(tracked.name);
    line(" END ");
}
