#include "platform/Tween.h"

#include <cmath>
#include <ranges>
#include <utility>

#include "platform/Clock.h"
#include "platform/Errors.h"
#include "platform/Sweep.h"

namespace {

using Number = decltype(Tween::Goal::variable);

double read(const Number& number) {
    if (const auto* accessor = std::get_if<Tween::Accessor>(&number)) return accessor->read();
    if (double* const* asDouble = std::get_if<double*>(&number)) return **asDouble;
    return *std::get<float*>(number);
}

void write(const Number& number, double value) {
    if (const auto* accessor = std::get_if<Tween::Accessor>(&number))
        accessor->write.callOrThrow(value);
    else if (double* const* asDouble = std::get_if<double*>(&number))
        **asDouble = value;
    else
        *std::get<float*>(number) = static_cast<float>(value);
}

struct Change {
    Number number;
    double start;
    double end;

    void set(double done) const { write(number, std::lerp(start, end, done)); }
};

}  // namespace

struct Tween::State {
    // Returns the running tweens in the order of their start. The list is never destroyed, because nodes in
    // static variables still use it at the very end of the program.
    static std::vector<std::shared_ptr<State>>& running() {
        static auto& all = *new std::vector<std::shared_ptr<State>>;
        return all;
    }

    Params params;
    WeakRef<Node> node;
    bool hasNode = false;
    std::vector<Change> changes;

    double lastFrame = Clock::frameTimestamp();
    double passed = 0;  // ms of the delay and of the current pass (one run of the animation)
    double timeScale = 1;
    bool isPaused = false;
    bool hasStarted = false;
    bool isBackwards = false;
    std::vector<bool> reachedMarks;  // for each mark: true if the current pass has reached it

    bool isDetached = false;
    bool isCompleting = false;
    bool isOver = false;
    bool isCallingBack = false;  // true while the callbacks at the end of the tween run
    bool mayCallBack = true;     // false after `endSilently`: no more callbacks

    explicit State(Params newParams) : params(std::move(newParams)), reachedMarks(params.marks.size()) {}

    void add(Number number, std::optional<double> to) {
        if (!to) return;
        const double start = read(number);
        changes.push_back({std::move(number), start, params.delta ? start + *to : *to});
    }

    void addNode(Node& target) {
        node = target;
        hasNode = true;
        isOver = target.isRemoved();
        // Converts a size to a scale; nullopt if the node has no natural size.
        const auto scale = [](std::optional<double> size, double natural) {
            return size && natural > 0 ? std::optional(*size / natural) : std::nullopt;
        };
        add(&target.x, params.x);
        add(&target.y, params.y);
        if (params.width) add(&target.xScale, scale(params.width, target.box().width));
        if (params.height) add(&target.yScale, scale(params.height, target.box().height));
        add(&target.xScale, params.xScale);
        add(&target.yScale, params.yScale);
        add(&target.alpha, params.alpha);
        add(&target.rotation, params.rotation);
        if (params.tint) {
            add(&target.tint.r, params.tint->r);
            add(&target.tint.g, params.tint->g);
            add(&target.tint.b, params.tint->b);
            add(&target.tint.a, params.tint->a);
        }
    }

    // Returns false if the node or one of its parents has `ignoresPauseAll`. `pauseAll` and `cancelAll` then
    // skip the tween.
    bool obeysPauseAll() const {
        const Node* ancestor = node.get();
        while (ancestor && !ancestor->ignoresPauseAll) ancestor = ancestor->parent();
        return !ancestor;
    }

    bool canContinue() const { return !isOver && !(hasNode && !node); }

    // Checks `mayCallBack` before each callback, because the previous one may have destroyed the tween's
    // owner.
    template <class... Args>
    void call(const Callback<void(Args...)>& callback, Args... args) const {
        if (mayCallBack) callback(args...);
    }

    // Sets the animated values and calls `onStep`. `fraction` is the elapsed fraction of `Params::time`.
    void applyStep(double fraction) {
        const double progress = !isBackwards        ? params.easing(fraction)
                                : params.easingBack ? 1 - params.easingBack(fraction)
                                                    : params.easing(1 - fraction);
        for (const Change& change : changes)
            if (!isOver) change.set(progress);  // the previous setter may have ended the tween
        if (isOver) return;
        if (params.parametrizedCurve.curve && !params.delta) moveAlong(params.parametrizedCurve, fraction);
        call(params.onStep, progress);
    }

    void moveAlong(const Curve& curve, double fraction) const {
        const Point position = curve.curve(curve.startT + fraction * params.time);
        if (curve.moveTo)
            curve.moveTo.callOrThrow(position);
        else if (node)
            node->moveTo(position);
    }

    void callMarks(double fraction) {
        for (size_t i = 0; i < params.marks.size() && canContinue(); ++i) {
            const Mark& mark = params.marks[i];
            if (reachedMarks[i] || (isBackwards ? 1 - mark.fraction : mark.fraction) > fraction) continue;
            reachedMarks[i] = true;
            call(mark.onReached);
        }
    }

    void advance() {
        if (!Errors::protect([this] { step(); })) endIfRunning(params.onCancel);
    }

    void step() {
        const double interval = Clock::frameTimestamp() - std::exchange(lastFrame, Clock::frameTimestamp());
        if (!canContinue() || isPaused) return;
        passed += interval * timeScale;
        const double elapsed = passed - params.delay;
        if (elapsed <= 0) return;
        if (!std::exchange(hasStarted, true)) call(params.onStart);
        if (elapsed < params.time) {
            callMarks(elapsed / params.time);
            if (canContinue()) applyStep(elapsed / params.time);
        } else if (params.loops != 0) {
            callMarks(1);
            if (canContinue()) loop();
        } else {
            complete();
        }
    }

    // Ignores a second call, because a callback in the last step may call `complete` again.
    void complete() {
        if (std::exchange(isCompleting, true)) return;
        const bool succeeded = Errors::protect([this] {
            if (canContinue()) applyStep(1);
            callMarks(1);
        });
        if (!succeeded) return endIfRunning(params.onCancel);
        if (canContinue()) end(params.onComplete);
    }

    void loop() {
        if (params.loops > 0) --params.loops;
        isBackwards = params.bounce && !isBackwards;
        reachedMarks.assign(reachedMarks.size(), false);
        passed = params.delay;
        call(params.onLoop);
    }

    // With `completesOnCancelAll`, jumps to the end of the tween. For example, the items of a list slide to
    // new positions and must not stop halfway.
    void cancelWithAll() {
        if (params.completesOnCancelAll && canContinue()) return complete();
        endIfRunning(params.onCancel);
    }

    void endIfRunning(const Callback<void()>& callback) {
        if (!isOver) end(callback);
    }

    void endSilently() {
        isOver = true;
        mayCallBack = false;
    }

    void cancelIfNodeRemoved() {
        if (isOver || !hasNode || node) return;
        isOver = isDetached || isPaused || !(params.onStop || params.onCancel);
        if (isOver) return;
        Errors::warn("Transition Warning: Object Missing. Cancelling transition.");
        end(params.onCancel);
    }

    void end(const Callback<void()>& callback) {
        isOver = isCallingBack = true;
        call(params.onStop);
        call(callback);
        isCallingBack = false;
    }
};

Tween::Tween(Params params) : Tween(nullptr, std::move(params)) {}

Tween::Tween(Node* node, Params params) : state_(std::make_shared<State>(std::move(params))) {
    if (node) state_->addNode(*node);
    for (const Goal& goal : state_->params.extraGoals) state_->add(goal.variable, goal.to);
    State::running().push_back(state_);
}

Tween Tween::to(Node& node, Params params) { return Tween(&node, std::move(params)); }

Tween Tween::from(Node& node, Params params) {
    Tween tween(&node, std::move(params));
    for (Change& change : tween.state_->changes) {
        std::swap(change.start, change.end);
        change.set(0);
    }
    return tween;
}

Tween& Tween::operator=(Tween&& other) noexcept {
    std::swap(state_, other.state_);
    other.release();
    return *this;
}

Tween::~Tween() { release(); }

void Tween::release() {
    if (!state_) return;
    state_->endSilently();
    state_.reset();
}

void Tween::detach() && {
    if (state_) state_->isDetached = true;
    state_.reset();
}

void Tween::pause() {
    if (state_) state_->isPaused = true;
}

void Tween::resume() {
    if (state_) state_->isPaused = false;
}

void Tween::setTimeScale(double factor) {
    if (state_) state_->timeScale = factor;
}

void Tween::complete() {
    const std::shared_ptr<State> state = state_;  // a callback may destroy this tween
    if (state) state->complete();
}

void Tween::cancel() {
    const std::shared_ptr<State> state = state_;
    if (state) state->endIfRunning(state->params.onCancel);
}

void Tween::stop() {
    const std::shared_ptr<State> state = state_;
    if (state) state->endIfRunning({});
}

bool Tween::isOver() const { return !state_ || (state_->isOver && !state_->isCallingBack); }

void Tween::pauseAll() {
    for (const auto& tween : State::running())
        if (tween->obeysPauseAll()) tween->isPaused = true;
}

void Tween::resumeAll() {
    for (const auto& tween : State::running()) tween->isPaused = false;
}

void Tween::cancelAll() {
    const auto all = State::running();  // a copy, because callbacks may start other tweens
    for (const auto& tween : all | std::views::reverse)
        if (tween->obeysPauseAll()) tween->cancelWithAll();
}

void Tween::advanceAll() {
    // Read `count` before the loop: callbacks may start tweens, which must wait for the next frame.
    for (size_t i = 0, count = State::running().size(); i < count; ++i) {
        State& tween = *State::running()[i];
        tween.advance();
    }
    sweep(State::running(), [](const auto& tween) { return tween->isOver; });
}

void Tween::cancelForRemovedNodes() {
    for (size_t i = 0; i < State::running().size(); ++i) {
        const auto tween = State::running()[i];  // a copy, because a callback may start other tweens
        tween->cancelIfNodeRemoved();
    }
}

void Tween::endSilently(const Node& node) {
    for (const auto& tween : State::running())
        if (tween->node.get() == &node) tween->endSilently();
}
