// A bar for values that can be higher than one full bar, such as the life of a strong enemy. It has several
// fills at the same position: when one is full, the next one fills and covers it.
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

    // A custom animation. It must show `fraction` (0 to 1) of the fill with the index `fill`, and then call
    // `onArrived`.
    using Animate =
        Callback<void(LifeBar& bar, size_t fill, double fraction, bool animated, Callback<void()> onArrived)>;

    // A text such as "7/20". If `setValue` is animated, the text counts to the new value.
    struct Label {
        TextStyle style;
        double totalValue = 0;
        std::string labelFormat = "%s/%s";  // the first %s is the value, the second is the total
        std::string valueLabelFormat = "%d";
        std::string totalLabelFormat = "%d";
        Point offset;
        Point anchor{0.5, 0.5};
    };

    struct Params {
        std::optional<ImageParams> backgroundImage;
        std::optional<ImageParams> foregroundImage;
        std::vector<ImageParams> fillImages;  // the first one fills first; the next ones cover it
        // Image file. Default: for kMove, a rectangle as large as the last fill image; otherwise, no mask.
        std::string mask;
        std::optional<Label> label;
        double barValue = 0;  // value at which the first fill image is full; 0: the bar is always empty
        double initialValue = 0;
        // For kMove and kMoveMask: corrects the position of the fill or mask. `left` and `top` move it right
        // and down when the bar is empty. `right` and `bottom` move it left and up when the bar is full.
        Insets fillInset;
        Point fillOffset;
        Point fillAnchor{0.5, 0.5};
        Point fillScale{1, 1};
        Point maskScale{1, 1};    // for kScaleMask: scale of the mask when the bar is full
        Point orientation{1, 0};  // direction of growth: {0, -1} is up; when scaling, only the axis counts
        double speed = 1;         // change of position or scale per ms; 0: each fill image takes 200 ms
        Animation animation = Animation::kMove;
        Animate animate;  // if set, used instead of `animation`
        Easing::Curve transition = Easing::linear;
        Point position;
    };
    explicit LifeBar(Params params);

    // Calls `onComplete` when the bar shows the value, but not if `stop` or another `setValue` comes first,
    // or if the bar has no fills.
    void setValue(double value, bool animated = false, Callback<void()> onComplete = {});
    double value() const { return value_; }

    void stop();
    void pause();
    void resume();

private:
    // Fills or empties the fill images one after the other, from index `from` to `to`. The last one stops at
    // `fraction`.
    void run(size_t from, size_t to, double fraction, bool animated, Callback<void()> onComplete);
    void show(size_t fill, double fraction, bool animated, Callback<void()> onArrived);
    Point targetFor(double fraction) const;  // position of the fill or mask; when scaling, its scale
    void updateLabel(double value, double change, bool animated);

    const Params params_;
    Group* fillGroup_;  // contains the fills, and has the mask that hides parts of them
    std::vector<Image*> fills_;
    Point empty_, full_;  // positions of the fill or mask when the bar is empty or full
    UpdatableText* label_ = nullptr;
    double value_ = 0;
    Tween tween_;
    int generation_ = 0;  // increased by `setValue` and `stop`, to ignore callbacks of outdated animations
};
