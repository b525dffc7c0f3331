// Several buttons in a row, one of them selected.
//
//     add<RadioButtons>({.buttons = {{{.style = on, .label = "Easy"}, {.style = off, .label = "Easy"}},
//                                    {{.style = on, .label = "Hard"}, {.style = off, .label = "Hard"}}},
//                        .onSelectButton = [](int index) { ... }});
#pragma once

#include <vector>

#include "platform/Callback.h"
#include "zblibrary/widgets/StateButton.h"

class RadioButtons : public Group {
public:
    struct Button {
        ButtonWidget::Params selected;
        ButtonWidget::Params unselected;
    };
    struct Params {
        std::vector<Button> buttons;
        Point buttonOffset{100, 0};  // from one to the next
        // Not told of the one that is selected at the beginning.
        Callback<void(int index)> onSelectButton;
        Callback<void(int index)> onDeselectButton;
        int initialIndex = 1;  // counted from 1; 0: none
    };
    explicit RadioButtons(Params params);

    // Tells of every button that is no longer selected, also when it is the same one.
    void selectButton(int index);

    // The last one stays selected unless `force`.
    void deselectButton(int index, bool force = false);
    void deselectAllButtons();

    int selectedButtonsCount() const;
    const std::vector<StateButton<bool>*>& buttons() const { return buttons_; }

private:
    std::vector<StateButton<bool>*> buttons_;
    int generation_ = 0;  // so far
    Callback<void(int)> onSelect_;
    Callback<void(int)> onDeselect_;
};
