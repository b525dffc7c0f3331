// A button that needs a while after each use: a fill slides over it, and then it can be pressed again.
//
//     TimedButton& heal = add<TimedButton>({.enabledButtonParams = {.style = potion},
//                                           .disabledButtonParams = {.style = emptyPotion},
//                                           .fillImage = {.image = "fill.png"},
//                                           .fillMask = "bottle.png",
//                                           .delayTime = 3000});
//     heal.delay();
#pragma once

#include <string>

#include "platform/Tween.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/StateButton.h"

class TimedButton : public Group {
public:
    struct Params {
        ButtonWidget::Params enabledButtonParams;
        ButtonWidget::Params disabledButtonParams;
        ImageParams fillImage;
        std::string fillMask;
        Point fillInitialOffset{0, -50};  // moved back by the size of the fill, against the orientation
        Point fillFinalOffset{0, -50};
        Point fillOffset;          // of the fill and its mask
        double delayTime = 1000;   // ms
        Point orientation{0, -1};  // in which the fill slides; only the signs count
        Point position;
    };
    explicit TimedButton(Params params);

    void delay();    // out of use for `delayTime`; nothing new while it is
    void restore();  // at once
    bool isEnabled() const { return button_.currentState(); }
    StateButton<bool>& button() const { return button_; }  // true: enabled

    void pause() { fillTween_.pause(); }
    void resume() { fillTween_.resume(); }
    void stop() { fillTween_ = {}; }  // out of use until it is restored

protected:
    void onRemove() override { stop(); }

private:
    Point initial_, final_;
    double delayTime_;
    StateButton<bool>& button_;
    Group& fillGroup_;
    Image& image_;
    Tween fillTween_;
};
