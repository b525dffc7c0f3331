// Animations: change the position and look of a node, or other numbers, over time.
#pragma once

#include <memory>
#include <optional>
#include <variant>
#include <vector>

#include "platform/Callback.h"
#include "platform/Easing.h"
#include "platform/Node.h"

// A running animation. The first step is in the next frame. Destroying the tween stops it without callbacks.
// The callbacks may complete, cancel, replace or destroy the tween.
//
// If the node is removed, the tween is cancelled at the end of the frame, before the node is destroyed. If
// `onStop` or `onCancel` is set, this logs a warning. To avoid it, end the tween before you remove the node.
//
// In these cases, the tween ends without callbacks and without a warning:
// - It is paused or detached (see `detach`) when the node is removed.
// - The node was already removed when the tween started.
// - The node is destroyed without `remove`.
class [[nodiscard]] Tween {
public:
    static constexpr int kForever = -1;

    // Functions that read and write a number that isn't a variable, such as the speed of a physics body.
    struct Accessor {
        Callback<double()> read;
        Callback<void(double)> write;
    };

    // Another number that the tween changes. The variable must exist until the tween ends or the node is
    // removed.
    struct Goal {
        std::variant<double*, float*, Accessor> variable;
        double to;
    };

    // Moves the node along a curve. `curve` returns the position at a time in ms. In each pass, the time runs
    // from `startT` to `startT` + `Params::time`. `easing` and `bounce` don't affect this movement.
    struct Curve {
        double startT = 0;
        Callback<Point(double time)> curve;
        Callback<void(Point)> moveTo;  // default: moves the node
    };

    // Calls `onReached` in each pass at a point of the animation: a `fraction` of 0.25 is after a quarter of
    // `Params::time`, or after three quarters if the pass runs backwards.
    struct Mark {
        double fraction;
        Callback<void()> onReached;
    };

    // Set only the values that should change.
    struct Params {
        std::optional<double> x;
        std::optional<double> y;
        std::optional<double> width;
        std::optional<double> height;
        std::optional<double> xScale;
        std::optional<double> yScale;
        std::optional<double> alpha;
        std::optional<double> rotation;
        std::optional<Color> tint;
        std::vector<Goal> extraGoals;
        bool delta = false;       // true: the values above are added to the current values
        Curve parametrizedCurve;  // path of the node, instead of x and y; ignored if `delta` is set

        double time = 500;  // ms of one pass (from the start values to the end values, or back)
        double delay = 0;   // ms before the first pass
        Easing::Curve easing = Easing::linear;
        int loops = 0;                      // number of passes after the first, or kForever
        bool bounce = false;                // every second pass runs backwards
        Easing::Curve easingBack;           // for passes that run backwards; default: reversed `easing`
        bool completesOnCancelAll = false;  // `cancelAll` jumps to the end, so that nothing stops halfway

        Callback<void()> onStart;  // called after the delay
        Callback<void(double done)> onStep;
        std::vector<Mark> marks;
        Callback<void()> onLoop;      // called after each pass except the last
        Callback<void()> onStop;      // called when the tween was completed, cancelled or stopped
        Callback<void()> onCancel;    // called after `onStop` if the tween was cancelled
        Callback<void()> onComplete;  // called after `onStop` if the tween was completed
    };

    static Tween to(Node& node, Params params);
    static Tween from(Node& node, Params params);  // starts at the given values and ends at the current ones

    Tween() = default;
    explicit Tween(Params params);  // without a node: animates only `extraGoals` and `parametrizedCurve`
    Tween(Tween&&) noexcept = default;
    Tween& operator=(Tween&& other) noexcept;
    ~Tween();

    // Lets the tween run without an owner. If the node is removed, the tween ends without callbacks. Objects
    // that the callbacks use must exist as long as the node.
    void detach() &&;

    void pause();
    void resume();
    void setTimeScale(double factor);  // from now on: 2 is twice as fast, 0 stands still
    void complete();                   // jumps to the end of this pass (see `loops`) and ends the tween
    void cancel();
    void stop();          // like `cancel`, but doesn't call `onCancel`
    bool isOver() const;  // false until the last callback has returned

    // `pauseAll` and `cancelAll` skip tweens of nodes with `ignoresPauseAll`, and of their children.
    // `resumeAll` resumes all paused tweens.
    static void pauseAll();
    static void resumeAll();
    static void cancelAll();
    static void advanceAll();                   // called by Frame::advance
    static void cancelForRemovedNodes();        // called before removed nodes are destroyed
    static void endSilently(const Node& node);  // without callbacks; called by the destructor of Node

private:
    struct State;
    Tween(Node* node, Params params);
    void release();

    std::shared_ptr<State> state_;
};
