// A button with a cooldown time: `delay` disables it while a fill image slides over it.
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
        // The fill image slides to `fillFinalOffset`. Its start is `fillInitialOffset`, moved against
        // `orientation` by the width or height of the image.
        Point fillInitialOffset{0, -50};
        Point fillFinalOffset{0, -50};
        Point fillOffset;          // moves the fill image together with its mask
        double delayTime = 1000;   // ms
        Point orientation{0, -1};  // direction in which the fill image slides; only the signs matter
        Point position;
    };
    explicit TimedButton(Params params);

    void delay();    // disables the button for `delayTime`; no effect if it is already disabled
    void restore();  // enables the button immediately
    bool isEnabled() const { return button_.currentState(); }
    StateButton<bool>& button() const { return button_; }  // state true: enabled

    void pause() { fillTween_.pause(); }
    void resume() { fillTween_.resume(); }
    void stop() { fillTween_ = {}; }  // stops the cooldown; the button stays disabled until `restore`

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
