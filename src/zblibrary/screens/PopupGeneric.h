// A box with a title, a row of buttons and whatever its caller puts into it.
//
//     popups.pushContentAndStart<PopupGeneric>(
//         {.title = "Really?", .buttons = {"Yes", "No"}, .callback = [this](int button) { ... }});
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/screens/Popup.h"

class PopupGeneric : public BoxPopup {
public:
    struct Button {
        Button(const char* text, std::optional<ButtonStyle> buttonStyle = {})
            : label(text), style(std::move(buttonStyle)) {}

        std::string label;
        std::optional<ButtonStyle> style;  // left out: that of the popup's look
    };
    struct Params {
        PopupStyle style;
        std::string title;
        TextStyle titleStyle;
        std::vector<Button> buttons;            // one at least
        Size size{220, 150};                    // wider where the buttons need it
        Callback<void(Group& box)> addContent;  // adds to the box, whose origin is its middle
        Callback<void(int button)> callback;    // it has closed by this button; 1 is the first
        bool noSound = false;                   // when it opens
        int backButtonIndex = 1;                // which one the back key stands for
    };
    PopupGeneric(ZBContentStack& stack, Params params);

private:
    void dismiss() override { closeWith(params_.backButtonIndex); }
    void closeWith(int button);

    const Params params_;
};
