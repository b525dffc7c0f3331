// The button for potions, bombs or hints, with the number left. If none is left, it opens the shop.
#pragma once

#include <string_view>

#include "platform/Callback.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/StateButton.h"
#include "zblibrary/widgets/UpdatableText.h"

class ConsumableButton : public Group {
public:
    enum class State { kReady, kEmpty, kUnusable, kActive };

    struct Params {
        std::string_view credit;
        std::string framePrefix;  // such as "cons_bomb" for the image "cons_bomb_pressed"
        // Image while the item is active and can be cancelled. Empty for items that take effect at once.
        std::string activeImage = {};
        Callback<void()> onUse;
        Callback<void()> onCancel = {};
    };
    explicit ConsumableButton(Params params);

    // Shows how many items are left, and sets the state of the button. `isUsable`: an item would have an
    // effect. `isActive`: an item is in use, but can still be cancelled, such as a bomb before it explodes.
    void update(bool isUsable = true, bool isActive = false);
    State state() const { return button_->currentState(); }

private:
    void use();
    void cancel();

    const Params params_;
    StateButton<State>* button_;
    UpdatableText* amount_;
    Image* plus_;
};
