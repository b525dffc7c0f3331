// A value worth several pictures in one place, filled one after the other: a life of more than one full bar.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Tween.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/style/Insets.h"
#include "zblibrary/style/TextStyle.h"
#include "zblibrary/widgets/UpdatableText.h"

class LifeBar : public Group {
public:
    enum class Animation { kMove, kMoveMask, kScaleFill, kScaleMask };

    // Shows a part (0 to 1) of the fill of that number in a way of its own, and calls `onArrived` then.
    using Animate =
        Callback<void(LifeBar& bar, size_t fill, double fraction, bool animated, Callback<void()> onArrived)>;

    // "7/20": counts along with the fill.
    struct Label {
        TextStyle style;
        double totalValue = 0;
        std::string labelFormat = "%s/%s";  // of the value and the total
        std::string valueLabelFormat = "%d";
        std::string totalLabelFormat = "%d";
        Point offset;
        Point anchor{0.5, 0.5};
    };

    struct Params {
        std::optional<ImageParams> backgroundImage;
        std::optional<ImageParams> foregroundImage;
        std::vector<ImageParams> fillImages;  // the lowest first
        std::string mask;  // a picture; left out: none, but the edges of the full fill for `kMove`
        std::optional<Label> label;
        double barValue = 0;  // that fills one of them; 0 leaves all empty
        double initialValue = 0;
        Insets fillInset;  // makes the way of the fill shorter
        Point fillOffset;
        Point fillAnchor{0.5, 0.5};
        Point fillScale{1, 1};
        Point maskScale{1, 1};    // when full
        Point orientation{1, 0};  // in which the fill grows; only the signs count
        double speed = 1;         // units a millisecond, or scales; 0: 200 ms for any way
        Animation animation = Animation::kMove;
        Animate animate;  // in place of `animation`
        Easing::Curve transition = Easing::linear;
        Point position;
    };
    explicit LifeBar(Params params);

    // `onComplete` comes when the last fill has arrived, unless a stop or another value comes first.
    void setValue(double value, bool animated = false, Callback<void()> onComplete = {});
    double value() const { return value_; }

    void stop();
    void pause();
    void resume();

private:
    // Brings the fills from one to the other, one after the other; the last one to `part`.
    void run(size_t from, size_t to, double fraction, bool animated, Callback<void()> onComplete);
    void show(size_t fill, double fraction, bool animated, Callback<void()> onArrived);
    Point targetFor(double fraction) const;  // place or scale, whatever the animation changes
    void updateLabel(double value, double change, bool animated);

    const Params params_;
    Group* fillGroup_;  // with the mask
    std::vector<Image*> fills_;
    Point empty_, full_;  // where a fill lies then
    UpdatableText* label_ = nullptr;
    double value_ = 0;
    Tween tween_;
    int generation_ = 0;  // so far; only the last one goes on
};
