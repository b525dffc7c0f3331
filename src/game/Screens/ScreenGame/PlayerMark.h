// The player's balloon over its cell of the map.
#pragma once

#include "platform/Callback.h"
#include "platform/Node.h"
#include "platform/Tween.h"

class PlayerMark : public Group {
public:
    explicit PlayerMark(Point ground);  // under the balloon

    void flyTo(Point position, Callback<void()> onArrived = {});

    std::string_view kind() const override { return "balloon"; }

private:
    void bob();

    Node& shadow_;
    Node& image_;
    Tween bobTween_;
    Tween shadowTween_;  // the shadow
    Tween flight_;
    Tween sway_;
};
