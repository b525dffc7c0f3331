// A bar that shows a value between two others: pictures that move or grow behind a mask.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Optional.h"
#include "platform/Tween.h"
#include "zblibrary/core/ReentrancyGuard.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/style/Insets.h"

class LoadingBar : public Group {
public:
    enum class Animation { kMove, kScale };

    // Shows a part (0 to 1) of a fill in a way of its own, and calls `onArrived` when it is there.
    using Animate = Callback<void(LoadingBar& bar, Node& fill, double fraction, bool animated,
                                  Callback<void()> onArrived)>;

    struct Fill {
        ImageParams image;
        Callback<std::unique_ptr<Node>()> newImage;  // in place of it
        Animation animation = Animation::kMove;
        Animate animate;               // in place of `animation`
        double speed = 1;              // a factor of the bar's
        Insets insets;                 // of the way that it moves
        Point minScale{0.001, 0.001};  // when empty, along the directions in which it grows
        Point maxScale{1, 1};
    };

    struct Params {
        Optional<Point> position;  // left out: the middle of the screen's upper edge
        double minValue = 0;
        double maxValue = 100;
        double initialValue = 0;
        std::optional<ImageParams> backgroundImage;
        std::optional<ImageParams> foregroundImage;
        std::vector<Fill> fillImages;
        Point fillOffset;
        Point fillAnchor{0.5, 0.5};
        std::string mask;         // a picture around the middle of the bar
        Point orientation{1, 0};  // in which the fill grows; only the signs count
        double speed = 1;         // units a millisecond
        Easing::Curve transition = Easing::linear;
    };
    explicit LoadingBar(Params params);

    // A value above the range drives the fill beyond its full length, one below it leaves the bar empty.
    // `onComplete` comes when it has arrived, or when a later value takes over.
    void setValue(double value, bool animated = false, Callback<void()> onComplete = {});
    void setPercent(double fraction, bool animated = false, Callback<void()> onComplete = {});  // 0 to 1
    double value() const { return value_; }
    double percent() const { return percent_; }  // the part that was set last

    void stop();  // the fill stays where it stands, and nobody is told
    void pause();
    void resume();

protected:
    void onRemove() override { stop(); }

private:
    struct FillTransform {
        Point position;
        Point scale;
    };
    struct Piece {
        Node* image;
        FillTransform empty;
        FillTransform full;
        Animation animation;
        Animate animate;
        double speed;
        Tween tween;
    };
    void addFill(Group& fills, const Fill& fill);
    void show(Piece& piece, double fraction, bool animated, Callback<void()> onArrived);

    Params params_;
    std::vector<Piece> pieces_;
    double value_ = 0;
    double percent_ = 0;
    ReentrancyGuard completionGuard_;  // of values
};
