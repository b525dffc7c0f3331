// An image on the continent map: the house with the workshop, a dig site, or a stone man (a statue that only
// talks). Dig sites and stone men are hidden until the player finds them.
#pragma once

#include <string>

#include "game/World/BlockTiles.h"
#include "platform/Node.h"
#include "platform/Tween.h"

class SiteView : public Group {
public:
    // `icon` is a key of the tile catalogue, such as "kHouse" or the type of a site.
    SiteView(const BlockTiles& tiles, std::string_view icon, Point position);

    void show(BlockState state, bool animated);

    std::string_view kind() const override { return "site"; }

private:
    const bool isStoneMan_;
    Node* icon_;
    Node* flag_;  // marks a site where everything was found
    Tween growing_;
};
