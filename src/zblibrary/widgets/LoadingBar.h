// A progress bar for a value between `minValue` and `maxValue`. Its fill images move or grow behind a mask.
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

    // A custom animation. It must show `fraction` of the fill (1 is full), and then call `onArrived`.
    using Animate = Callback<void(LoadingBar& bar, Node& fill, double fraction, bool animated,
                                  Callback<void()> onArrived)>;

    struct Fill {
        ImageParams image;
        Callback<std::unique_ptr<Node>()> newImage;  // if set, creates the fill instead of `image`
        Animation animation = Animation::kMove;
        Animate animate;   // if set, used instead of `animation`
        double speed = 1;  // multiplied by the `speed` of the bar
        // For kMove: corrects the position of the fill. `left` and `top` move it left and up when the bar is
        // empty. `right` and `bottom` move it right and down when the bar is full.
        Insets insets;
        // For kScale. Along an axis where `orientation` is positive, the fill grows from `minScale` to
        // `maxScale` when the value rises. Negative: the fill shrinks instead. 0: it keeps `maxScale`.
        Point minScale{0.001, 0.001};
        Point maxScale{1, 1};
    };

    struct Params {
        Optional<Point> position;  // default: the centre of the screen's top edge
        double minValue = 0;
        double maxValue = 100;
        double initialValue = 0;
        std::optional<ImageParams> backgroundImage;
        std::optional<ImageParams> foregroundImage;
        std::vector<Fill> fillImages;
        Point fillOffset;
        Point fillAnchor{0.5, 0.5};
        std::string mask;         // image file, centred on the bar
        Point orientation{1, 0};  // direction of growth: {0, -1} is up; for kScale, see `minScale`
        double speed = 1;         // distance that the fill moves or grows per ms
        Easing::Curve transition = Easing::linear;
    };
    explicit LoadingBar(Params params);

    // A value above the range moves the fill beyond its full length; a value below it shows an empty bar.
    // `onComplete` is called when the fill has arrived, or when a later call replaces the value.
    void setValue(double value, bool animated = false, Callback<void()> onComplete = {});

    // Despite the name, takes a fraction from 0 to 1.
    void setPercent(double fraction, bool animated = false, Callback<void()> onComplete = {});
    double value() const { return value_; }
    double percent() const { return percent_; }  // the fraction that was set last: 0.5 for 50 %

    void stop();  // the fill stays where it is; doesn't call `onComplete`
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

    // An `onComplete` may call `setValue` with another `onComplete`. If the second one is due immediately, it
    // is called in the next frame, to avoid endless recursion.
    ReentrancyGuard completionGuard_;
};
