// A box that asks for one to five stars. Whoever gives four or more is asked to rate the game in its store,
// the others for a letter.
#pragma once

#include <string>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/life/ZBContent.h"
#include "zblibrary/widgets/StateButton.h"
#include "zblibrary/widgets/StateImage.h"

class ZBContentFeedback : public ZBContent {
public:
    struct Star {
        std::string label;        // while it is the last one that shines
        Callback<void()> action;  // for this many stars, after the box has closed
    };
    struct Params {
        std::string title = "Hi! How would you rate your experience in this game so far?";
        std::vector<Star> stars{};  // left out: the usual five
    };
    ZBContentFeedback(ZBContentStack& stack, Params params);

private:
    void addStars();
    void addButtons();
    void selectIndex(size_t number);  // of the star, from 1
    void later();
    void vote();

    void onShown() override;
    void animateIn(Callback<void()> onDone) override;
    void animateOut(Callback<void()> onDone) override;
    void onBackKey() override { later(); }

    Params params_;
    size_t selectedIndex_ = 0;
    Group& box_;
    std::vector<StateImage<bool>*> stars_;
    StyledText* starText_ = nullptr;
    StateButton<bool>* confirmButton_ = nullptr;  // whether there is something to confirm
};
