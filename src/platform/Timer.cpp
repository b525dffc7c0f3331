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

double speed = Timer::kNormal;

// When a timer is due, and a number that orders those which are due together.
using Place = std::pair<double, long>;

// The first time in the beat of the last one that still lies ahead.
double nextBeat(double last, double interval) {
    const double late = interval > 0 ? std::fmod(Clock::now() - last, interval) : 0;
    return Clock::now() - late + interval;
}

}  // namespace

struct Timer::State {
    Params params;
    bool isService;
    int ticks = 0;
    bool isOwned = true;  // its Timer still exists

    bool isQueued = false;  // until it ends; a paused timer waits in the queue for ever
    Place place;
    double speed = 1;  // with which it was queued
    double rest = 0;   // ms left of the interval when it was paused

    bool isPaused() const { return isQueued && place.first == kNever; }
    bool isRunning() const { return isQueued && place.first != kNever; }
};

struct Timer::Queue {
    std::map<Place, std::shared_ptr<State>> timers;
    long lastNumber = 0;

    // Never destroyed, because the timers of static objects may end after everything else.
    static Queue& get() {
        static auto& queue = *new Queue;
        return queue;
    }

    void put(const std::shared_ptr<State>& timer, double due) {
        // In this order it is now for one that isn't a number, which would bring the queue out of order.
        const Place place{std::max(Clock::now(), due), ++lastNumber};
        if (timer->isQueued) {
            auto entry = timers.extract(timer->place);
            entry.key() = place;
            timers.insert(std::move(entry));
        } else {
            timers.emplace(place, timer);
        }
        timer->isQueued = true;
        timer->place = place;
        timer->speed = speed;
    }

    void drop(State& timer) {
        // What the callback holds may end other timers when it goes, so it goes last.
        if (std::exchange(timer.isQueued, false)) const auto gone = timers.extract(timer.place);
    }

    // As they are now: what is done with one may start or end others.
    std::vector<std::shared_ptr<State>> ofGame() const {
        std::vector<std::shared_ptr<State>> found;
        for (const auto& [place, timer] : timers)
            if (!timer->isService) found.push_back(timer);
        return found;
    }

    void pause(const std::shared_ptr<State>& timer) {
        if (!timer->isRunning()) return;
        timer->rest = std::max(0.0, (timer->place.first - Clock::now()) / timer->speed);
        put(timer, kNever);
    }

    void resume(const std::shared_ptr<State>& timer) {
        if (timer->isPaused()) put(timer, Clock::now() + timer->rest * speed);
    }

    void tick(const std::shared_ptr<State>& timer) {
        const Timer::Params& params = timer->params;
        const bool isLast = ++timer->ticks >= params.count && params.count != kEndless;
        // Queued anew before the call, so that a callback which pauses its timer leaves the next interval.
        if (isLast)
            drop(*timer);
        else
            put(timer, nextBeat(timer->place.first, params.duration * speed));
        params.onTick();
        if (timer->isPaused()) timer->rest = params.duration;  // all of it, however late this tick is
        if (isLast && timer->isOwned) params.onEnd();
    }
};

Timer::Timer(Params params) : Timer(std::move(params), false) {}

Timer::Timer(Params params, bool isService)
    : state_(std::make_shared<State>(State{std::move(params), isService})) {
    Queue::get().put(state_, Clock::now() + state_->params.duration * speed);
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
    if (state_) Queue::get().drop(*state_);
}

bool Timer::isRunning() const { return state_ && state_->isRunning(); }
bool Timer::isPaused() const { return state_ && state_->isPaused(); }

// Neither the queue nor a tick that is being told holds it any more.
bool Timer::isOver() const { return state_.use_count() <= 1; }

void Timer::pauseAll() {
    for (const auto& timer : Queue::get().ofGame()) Queue::get().pause(timer);
}

void Timer::resumeAll() {
    for (const auto& timer : Queue::get().ofGame()) Queue::get().resume(timer);
}

void Timer::cancelAll() {
    for (const auto& timer : Queue::get().ofGame()) Queue::get().drop(*timer);
}

void Timer::advanceAll() {
    Queue& queue = Queue::get();
    // Whatever is put in the queue from now on has a higher number and waits for the next frame.
    const Place end{Clock::now(), queue.lastNumber};
    while (!queue.timers.empty() && queue.timers.begin()->first <= end) {
        const std::shared_ptr<State> timer = queue.timers.begin()->second;
        queue.tick(timer);
    }
}

void Timer::setSpeed(double factor) { speed = factor; }
