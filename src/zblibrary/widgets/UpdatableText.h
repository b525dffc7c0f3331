// A number that counts to its new value before the player's eyes.
#pragma once

#include <string>

#include "platform/Callback.h"
#include "platform/Tween.h"
#include "zblibrary/widgets/StyledText.h"

class UpdatableText : public StyledText {
public:
    struct Params {
        TextStyle style;
        double value = 0;
        std::string stringFormat = "%d";  // "%.1f" shows parts of a number; "%d" cuts it down to a whole one
        Point position;
        Point anchor{0.5, 0.5};
        double width = 0;
        double height = 0;
        Text::Align align = Text::Align::kLeft;
        double maxWidth = 0;  // as in StyledText
    };
    explicit UpdatableText(const Params& params);

    struct Count {
        double time = 0;   // ms; 0 shows the new value at once
        double tick = 20;  // ms between two steps; the first comes at once
        Callback<void()> onComplete;
    };
    // Ends a count that is running where it stands. Nothing else happens when the value is the one shown.
    void setValue(double value, Count count);
    void setValue(double value) { setValue(value, {}); }

    double value() const { return value_; }  // the one shown: between two whole numbers during a count
    std::string getLabel(double value) const;

    void pause() { tween_.pause(); }
    void resume() { tween_.resume(); }
    void stop() { tween_ = {}; }

private:
    void show(double value);

    std::string stringFormat_;
    double value_;
    Tween tween_;
};
