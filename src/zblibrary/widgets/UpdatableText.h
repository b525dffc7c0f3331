// A number that counts up or down to its new value.
#pragma once

#include <string>

#include "platform/Callback.h"
#include "platform/Tween.h"
#include "zblibrary/widgets/StyledText.h"

// Formats a value for a placeholder such as "%d", which truncates it to an integer, or "%.1f".
std::string formatNumber(const std::string& format, double value);

class UpdatableText : public StyledText {
public:
    struct Params {
        TextStyle style;
        double value = 0;
        std::string stringFormat = "%d";  // see `formatNumber`
        Point position;
        Point anchor{0.5, 0.5};
        double width = 0;
        double height = 0;
        Text::Align align = Text::Align::kLeft;
        double maxWidth = 0;  // a wider text is scaled down; 0: no limit
    };
    explicit UpdatableText(const Params& params);

    struct Count {
        double time = 0;   // ms; 0: shows the new value immediately
        double tick = 20;  // ms between two steps; the first step is immediate
        Callback<void()> onComplete;
    };
    // Counts from the shown value to `value`, and then calls `onComplete`. If `value` is already shown,
    // doesn't call `onComplete`. Stops an earlier count without calling its `onComplete`.
    void setValue(double value, Count count);
    void setValue(double value) { setValue(value, {}); }

    double value() const { return value_; }  // the value on the screen; can be fractional during a count
    std::string getLabel(double value) const { return formatNumber(stringFormat_, value); }

    void pause() { tween_.pause(); }
    void resume() { tween_.resume(); }
    void stop() { tween_ = {}; }

private:
    void show(double value);

    std::string stringFormat_;
    double value_;
    Tween tween_;
};
