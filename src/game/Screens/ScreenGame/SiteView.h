// The house or a site on the map, once it has been found.
#pragma once

#include <string>

#include "game/World/BlockTiles.h"
#include "platform/Node.h"
#include "platform/Tween.h"

class SiteView : public Group {
public:
    // `icon` is a key of the catalogue, such as "kHouse" or the type of a site.
    SiteView(const BlockTiles& tiles, std::string_view icon, Point position);

    void show(BlockState state, bool animated);

    std::string_view kind() const override { return "site"; }

private:
    const bool isStoneMan_;
    Node* icon_;
    Node* flag_;  // beside a site where nothing is left to find
    Tween growing_;
};
