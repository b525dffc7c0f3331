// Base class of the workshop's tabs: a wooden box. The origin of a tab is its top left corner, but positions
// in `panel` are relative to the middle of the box.
#pragma once

#include <memory>

#include "game/Widgets/GeneralStylesheet.h"
#include "platform/Mask.h"
#include "zblibrary/screens/ZBGameObject.h"

class TabBox : public Group, public ZBGameObject {
public:
    static constexpr Size kSize{460, 250};

protected:
    TabBox()
        : panel(add<BoxGroup>({.style = GeneralStylesheet::box::BrownBox,
                               .position = {kSize.width / 2, kSize.height / 2},
                               .size = kSize})) {}

    // Adds a group for a list that can be larger than `area`. Everything outside of `area` is hidden.
    Group& addClippedGroup(const Rect& area) {
        Group& window = panel.add<Group>();
        window.mask = Mask::rectangle(area);
        return window;
    }

    Group& panel;
};
