// Measures the cost per frame of 10,000 tweens, of 10,000 timers, and of a notification to 100 listeners. For
// comparison, a bare loop does the same calculations on the same nodes.

#include <vector>

#include "Cost.h"
#include "platform/Frame.h"
#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/core/ZBNotification.h"

namespace {

constexpr int kCount = 10'000;

class Dot : public Node {
public:
    Rect box() const override { return {0, 0, 10, 10}; }
    std::string_view kind() const override { return "dot"; }
};

}  // namespace

int main() {
    // The vector keeps its size from here on, so the dots stay at their addresses while the tweens
    // change them.
    std::vector<Dot> dots(kCount);
    double now = 0;
    const Cost bare = measure([&] {
        now += Frame::duration();
        for (Dot& dot : dots) {
            // Repeats every second, like the endless tweens below: at 2,250 ms the remainder is
            // 250, so the easing gets 0.25.
            const double done = Easing::inOutQuad(std::fmod(now, 1000) / 1000);
            dot.x = std::lerp(0, 100, done);
            dot.y = std::lerp(0, 200, done);
            dot.alpha = std::lerp(1, 0, done);
        }
    });
    print("bare loop over 10,000 nodes", bare, bare);

    {
        // The block destroys the tweens before the timers are created.
        std::vector<Tween> tweens;
        for (Dot& dot : dots)
            tweens.push_back(Tween::to(dot, {.x = 100,
                                             .y = 200,
                                             .alpha = 0,
                                             .time = 1000,
                                             .easing = Easing::inOutQuad,
                                             .loops = Tween::kForever}));
        print("10,000 tweens of three values", measure([] { Frame::advance(); }), bare);
    }

    {
        // Declared before the timers, so it is destroyed after them and their callbacks never hold
        // a dangling reference.
        int ticks = 0;
        std::vector<Timer> timers;
        // The durations run from 100 to 999 ms and then start again at 100, which spreads the
        // ticks over many frames instead of firing all timers at once.
        for (int i = 0; i < kCount; ++i)
            timers.emplace_back(Timer::Params{
                .duration = 100.0 + i % 900, .count = kEndlessCount, .onTick = [&] { ++ticks; }});
        print("10,000 timers of 0.1 to 1 second", measure([] { Frame::advance(); }), bare);
    }

    const Notification<int> kGold{"gold"};
    // Must outlive the subscriptions, whose callbacks refer to it; the order of declaration
    // ensures that.
    long sum = 0;
    std::vector<Subscription> listening;
    for (int i = 0; i < 100; ++i)
        listening.push_back(ZBNotification::listen(kGold, [&](int gold) { sum += gold; }));
    print("a notification to 100 listeners", measure([&] { ZBNotification::notify(kGold, 1); }), bare);
}
