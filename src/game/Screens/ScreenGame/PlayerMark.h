// The player's balloon on the continent map.
#pragma once

#include "platform/Callback.h"
#include "platform/Node.h"
#include "platform/Tween.h"

class PlayerMark : public Group {
public:
    explicit PlayerMark(Point ground);  // point on the map below the balloon

    void flyTo(Point position, Callback<void()> onArrived = {});

    std::string_view kind() const override { return "balloon"; }

private:
    void bob();

    Node& shadow_;
    Node& image_;
    Tween bobTween_;
    Tween shadowTween_;
    Tween flight_;
    Tween sway_;
};
