// A potion, a bomb or a hint, with the number that is left. An empty one leads to its shop.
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
        std::string framePrefix;       // the frames' common beginning
        std::string activeImage = {};  // while it is out and can be taken back
        Callback<void()> onUse;
        Callback<void()> onCancel = {};
    };
    explicit ConsumableButton(Params params);

    // Shows what the player has now. What is out, such as the bomb's cursor, can be taken back.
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
