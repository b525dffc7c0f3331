// A popup with a title, a row of buttons and any other content.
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
        std::optional<ButtonStyle> style;  // default: `PopupStyle::button`
    };
    struct Params {
        PopupStyle style;
        std::string title;
        TextStyle titleStyle;
        std::vector<Button> buttons;            // at least one
        Size size{220, 150};                    // wider if the buttons need more space
        Callback<void(Group& box)> addContent;  // adds other nodes to the box, whose origin is its centre
        Callback<void(int button)> callback;    // called after closing; the first button is 1
        bool noSound = false;                   // true: no opening sound
        int backButtonIndex = 1;                // the back key works like this button; counts from 1
    };
    PopupGeneric(ZBContentStack& stack, Params params);

private:
    void dismiss() override { closeWith(params_.backButtonIndex); }
    void closeWith(int button);

    const Params params_;
};
