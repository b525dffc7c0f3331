#include "zblibrary/widgets/RadioButtons.h"

#include <algorithm>
#include <utility>

#include "platform/Checked.h"

RadioButtons::RadioButtons(Params params)
    : onSelect_(std::move(params.onSelectButton)), onDeselect_(std::move(params.onDeselectButton)) {
    int index = 0;
    for (Button& button : params.buttons) {
        ++index;
        // Only unselected buttons get this callback: a tap on the selected button changes nothing.
        button.unselected.onRelease = [this, index,
                                       originalOnRelease = button.unselected.onRelease](const Touch& touch) {
            selectButton(index);
            originalOnRelease(touch);
        };
        buttons_.push_back(&add<StateButton<bool>>(
            {.states = {{true, std::move(button.selected)}, {false, std::move(button.unselected)}},
             .initialState = index == params.initialIndex,
             .position = params.buttonOffset * (index - 1)}));
    }
}

void RadioButtons::selectButton(int index) {
    // Check the index first: an invalid index throws, and must not change any button.
    auto& button = *checkedAt(buttons_, index, 1, "RadioButtons: button");
    std::vector<int> deselected;
    for (int each = 1; each <= std::ssize(buttons_); ++each)
        if (buttons_[static_cast<size_t>(each - 1)]->currentState()) deselected.push_back(each);
    for (const int each : deselected) buttons_[static_cast<size_t>(each - 1)]->setState(false);
    button.setState(true);
    // A callback may select another button. Then the remaining callbacks of this selection are skipped.
    const WeakRef<RadioButtons> self(this);
    const auto isLatest = [&self, generation = ++generation_] {
        return self && self->generation_ == generation;
    };
    for (const int each : deselected)
        if (isLatest()) onDeselect_(each);
    if (isLatest()) onSelect_(index);
}

void RadioButtons::deselectButton(int index, bool force) {
    auto& button = *checkedAt(buttons_, index, 1, "RadioButtons: button");
    if (!button.currentState() || (!force && selectedButtonsCount() == 1)) return;
    button.setState(false);
    onDeselect_(index);
}

void RadioButtons::deselectAllButtons() {
    for (int index = 1; index <= std::ssize(buttons_); ++index) deselectButton(index, true);
}

int RadioButtons::selectedButtonsCount() const {
    return static_cast<int>(
        std::ranges::count_if(buttons_, [](const auto* button) { return button->currentState(); }));
}
