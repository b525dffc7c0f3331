// A box with a title, a row of buttons and whatever its caller puts into it.
#pragma once

#include <string>
#include <vector>

#include "game/Popups/Popup.h"

class PopupGeneric : public BoxPopup {
public:
    struct Button {
        Button(const char* text, const ButtonStyle& look = GeneralStylesheet::button::Green)
            : label(text), style(look) {}

        std::string label;
        ButtonStyle style;
    };
    struct Params {
        std::string title;
        TextStyle titleStyle;
        std::vector<Button> buttons;  // one at least
        Size size{220, 150};
        std::function<void(Group& box)> furnish;   // adds to the box, whose origin is its middle
        std::function<void(int button)> callback;  // it has closed by this button; 1 is the first
        bool noSound = false;
        int backButtonIndex = 1;  // which one the back key stands for
    };
    PopupGeneric(ZBContentStack& stack, Params params);

private:
    void onBackKey() override { closeWith(backButtonIndex_); }
    void closeWith(int button);

    std::function<void(int)> callback_;
    int backButtonIndex_;
};
