// A row of buttons. When one is selected, the others are deselected. Indices count from 1.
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
        Point buttonOffset{100, 0};  // distance from one button to the next
        // Called when a button is selected, but not for the initial selection.
        Callback<void(int index)> onSelectButton;
        Callback<void(int index)> onDeselectButton;
        int initialIndex = 1;  // 0: no button is selected
    };
    explicit RadioButtons(Params params);

    // First calls `onDeselectButton` for the button that was selected before, even if it is the same one.
    // Then calls `onSelectButton`.
    void selectButton(int index);

    // Deselects the button. But the only selected button stays selected, unless `force` is true.
    void deselectButton(int index, bool force = false);
    void deselectAllButtons();

    int selectedButtonsCount() const;
    const std::vector<StateButton<bool>*>& buttons() const { return buttons_; }

private:
    std::vector<StateButton<bool>*> buttons_;
    int generation_ = 0;  // number of selections so far, to notice if a callback selects another button
    Callback<void(int)> onSelect_;
    Callback<void(int)> onDeselect_;
};
