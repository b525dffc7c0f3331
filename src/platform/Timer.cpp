#include "platform/Timer.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <utility>
#include <vector>

#include "platform/Clock.h"

namespace {

constexpr double kNever = std::numeric_limits<double>::infinity();

double intervalScale = Timer::kNormal;

// The time when a timer is due, and a number that sorts timers with the same time.
using QueueKey = std::pair<double, long>;

// Returns the first time in the series `last` + `interval`, `last` + 2 * `interval`, ... that is later than
// now. So a late tick doesn't delay the next one.
double nextTickTime(double last, double interval) {
    const double lateness = interval > 0 ? std::fmod(Clock::frameTimestamp() - last, interval) : 0;
    return Clock::frameTimestamp() - lateness + interval;
}

}  // namespace

struct Timer::State {
    Params params;
    bool isService;
    int ticks = 0;
    bool isOwned = true;  // false if its Timer object was destroyed or got another timer

    bool isQueued = false;  // true until the timer ends; a paused timer is due at kNever
    QueueKey queueKey;
    double intervalScale = 1;  // value of `setIntervalScale` when this interval started
    double remaining = 0;      // while paused: ms until the next tick, without the interval scale

    bool isPaused() const { return isQueued && queueKey.first == kNever; }
    bool isRunning() const { return isQueued && queueKey.first != kNever; }
};

struct Timer::Queue {
    std::map<QueueKey, std::shared_ptr<State>> timers;
    long lastNumber = 0;

    // Never destroyed, because static objects may cancel their timers at the very end of the program.
    static Queue& get() {
        static auto& queue = *new Queue;
        return queue;
    }

    void enqueue(const std::shared_ptr<State>& timer, double due) {
        // If `due` is NaN, std::max returns the current time, but only with the arguments in this order. NaN
        // would break the order of the map.
        const QueueKey queueKey{std::max(Clock::frameTimestamp(), due), ++lastNumber};
        if (timer->isQueued) {
            auto entry = timers.extract(timer->queueKey);
            entry.key() = queueKey;
            timers.insert(std::move(entry));
        } else {
            timers.emplace(queueKey, timer);
        }
        timer->isQueued = true;
        timer->queueKey = queueKey;
        timer->intervalScale = intervalScale;
    }

    void dequeue(State& timer) {
        // This doesn't destroy the timer, because its Timer object or the caller also owns it.
        if (std::exchange(timer.isQueued, false)) const auto removed = timers.extract(timer.queueKey);
    }

    // Returns a copy, because the caller pauses, resumes or cancels the timers, and this changes the map.
    std::vector<std::shared_ptr<State>> gameTimers() const {
        std::vector<std::shared_ptr<State>> found;
        for (const auto& [queueKey, timer] : timers)
            if (!timer->isService) found.push_back(timer);
        return found;
    }

    void pause(const std::shared_ptr<State>& timer) {
        if (!timer->isRunning()) return;
        timer->remaining =
            std::max(0.0, (timer->queueKey.first - Clock::frameTimestamp()) / timer->intervalScale);
        enqueue(timer, kNever);
    }

    void resume(const std::shared_ptr<State>& timer) {
        if (timer->isPaused()) enqueue(timer, Clock::frameTimestamp() + timer->remaining * intervalScale);
    }

    void tick(const std::shared_ptr<State>& timer) {
        const Timer::Params& params = timer->params;
        const bool isLast = ++timer->ticks >= params.count && params.count != kEndlessCount;
        // Queue the timer again before calling `onTick`, so that `onTick` can pause or cancel it.
        if (isLast)
            dequeue(*timer);
        else
            enqueue(timer, nextTickTime(timer->queueKey.first, params.duration * intervalScale));
        params.onTick();
        // If `onTick` has paused the timer, the next tick must come a full interval after `resume`. If this
        // tick was late, `pause` has stored a shorter time; see `nextTickTime`.
        if (timer->isPaused()) timer->remaining = params.duration;
        if (isLast && timer->isOwned) params.onEnd();
    }
};

Timer::Timer(Params params) : Timer(std::move(params), false) {}

Timer::Timer(Params params, bool isService)
    : state_(std::make_shared<State>(State{std::move(params), isService})) {
    Queue::get().enqueue(state_, Clock::frameTimestamp() + state_->params.duration * intervalScale);
}

Timer& Timer::operator=(Timer&& other) noexcept {
    std::swap(state_, other.state_);
    other.release();
    return *this;
}

Timer::~Timer() { release(); }

void Timer::release() {
    if (!state_) return;
    state_->isOwned = false;
    cancel();
    state_.reset();
}

void Timer::pause() {
    if (state_) Queue::get().pause(state_);
}

void Timer::resume() {
    if (state_) Queue::get().resume(state_);
}

void Timer::cancel() {
    if (state_) Queue::get().dequeue(*state_);
}

bool Timer::isRunning() const { return state_ && state_->isRunning(); }
bool Timer::isPaused() const { return state_ && state_->isPaused(); }

// Until the last callback has returned, the queue or `advanceAll` also owns the state, so the count is at
// least 2.
bool Timer::isOver() const { return state_.use_count() <= 1; }

void Timer::pauseAll() {
    for (const auto& timer : Queue::get().gameTimers()) Queue::get().pause(timer);
}

void Timer::resumeAll() {
    for (const auto& timer : Queue::get().gameTimers()) Queue::get().resume(timer);
}

void Timer::cancelAll() {
    for (const auto& timer : Queue::get().gameTimers()) Queue::get().dequeue(*timer);
}

void Timer::advanceAll() {
    Queue& queue = Queue::get();
    // Timers that are queued from now on get a higher number than `end`, so they wait for the next frame.
    const QueueKey end{Clock::frameTimestamp(), queue.lastNumber};
    while (!queue.timers.empty() && queue.timers.begin()->first <= end) {
        const std::shared_ptr<State> timer = queue.timers.begin()->second;
        queue.tick(timer);
    }
}

void Timer::setIntervalScale(double factor) { intervalScale = factor; }
