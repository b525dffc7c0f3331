// Values that change over time: the place and look of a node, or any other number.
#pragma once

#include <memory>
#include <optional>
#include <variant>
#include <vector>

#include "platform/Callback.h"
#include "platform/Easing.h"
#include "platform/Node.h"

// A running change, ended without a word when it goes out of scope. The first step comes with the next frame.
// It may be completed, cancelled, replaced or destroyed from inside its own callbacks.
//
// When its node is removed and somebody waits for its end, it warns and tells him that it was cancelled: at
// the end of that frame, while the node is still there. One that is paused then ends without a word, and so
// does one that is started for a removed node, or whose node is destroyed without having been removed.
class [[nodiscard]] Tween {
public:
    static constexpr int kForever = -1;

    // A number that can't be pointed at, such as the speed of a body.
    struct Accessor {
        Callback<double()> read;
        Callback<void(double)> write;
    };

    // A number beside those of the node; it must live as long as the node or the tween.
    struct Goal {
        std::variant<double*, float*, Accessor> number;
        double to;
    };

    // Places at a time in ms. Every pass runs through them from `startT` on, also one that bounces back.
    struct Curve {
        double startT = 0;
        Callback<Point(double time)> curve;
        Callback<void(Point)> moveTo;  // left out, it moves the node
    };

    struct Mark {
        double part;  // of a pass; one that bounces back comes by at the same place
        Callback<void()> onReached;
    };

    // Set what is to change; the rest stays as it is.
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
        std::vector<Goal> also;
        bool delta = false;       // all these are amounts to add
        Curve parametrizedCurve;  // wins over x and y; without meaning for amounts

        double time = 500;  // ms of one pass
        double delay = 0;   // ms before the first pass
        Easing::Curve easing = Easing::linear;
        int loops = 0;             // passes after the first, or kForever
        bool bounce = false;       // every other pass runs back
        Easing::Curve easingBack;  // of those; else they retrace the way
        bool arrives = false;      // at its end, and is completed, when a game cancels all tweens

        Callback<void()> onStart;  // after the delay
        Callback<void(double done)> onStep;
        std::vector<Mark> marks;
        Callback<void()> onLoop;      // a pass is over and another follows
        Callback<void()> onStop;      // completed or cancelled
        Callback<void()> onCancel;    // after onStop
        Callback<void()> onComplete;  // after onStop
    };

    static Tween to(Node& node, Params params);
    static Tween from(Node& node, Params params);  // jumps there, and back to where it was over the time

    Tween() = default;
    explicit Tween(Params params);  // changes only what is in `also`, and tells `onStep`
    Tween(Tween&&) noexcept = default;
    Tween& operator=(Tween&& other) noexcept;
    ~Tween();

    // Leaves it running without an owner, until it ends or its node is removed, of which it tells nobody. Its
    // callbacks must hold nothing that goes before the node.
    void detach() &&;

    void pause();
    void resume();
    void setTimeScale(double factor);  // from now on: 2 is twice as fast, 0 stands still
    void complete();                   // at once, and shows the end of this pass
    void cancel();
    void stop();          // early, but as planned: tells `onStop` alone
    bool isOver() const;  // and its last callback has returned

    // Every tween of the game at once; see Node::goesOn.
    static void pauseAll();
    static void resumeAll();
    static void cancelAll();
    static void advanceAll();              // the frame does this
    static void endWithNodes();            // and this, before it destroys what was removed
    static void forget(const Node& node);  // ends in silence what moves it

private:
    struct State;
    Tween(Node* node, Params params);
    void release();

    std::shared_ptr<State> state_;
};
