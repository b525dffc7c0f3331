// What every tab of the workshop stands on: a wooden box. The tab is placed by its top left corner, what lies
// in it by the middle of the box.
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
        : box(add<BoxGroup>({.style = GeneralStylesheet::box::BrownBox,
                             .position = {kSize.width / 2, kSize.height / 2},
                             .size = kSize})) {}

    // Of what is put into it, only that area of the box shows.
    Group& addClippedGroup(const Rect& area) {
        Group& window = box.add<Group>();
        window.mask = Mask::rectangle(area);
        return window;
    }

    Group& box;
};
