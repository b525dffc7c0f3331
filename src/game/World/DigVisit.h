// One visit to the current dig site: what an action costs, how enemies strike back, what becomes of the
// findings, and the hero's bombs, hints and potions.
#pragma once

#include <string>

#include "game/World/DigGrid.h"
#include "game/World/DigSiteManager.h"
#include "platform/Callback.h"
#include "zblibrary/core/ZBNotification.h"

struct Game2NotificationInfo {
    enum class Phase { kSpecialCollectibleCollected, kChestDestroyed, kUsedHint, kUsedBomb, kUsedPotion };
    Phase phase;
    std::string chest = {};  // the key of the reward that lay in it; the player has it by now
};
inline const Notification<Game2NotificationInfo> kGame2Notification{"kGame2Notification"};

inline const Notification<int> kBlueprintFoundNotification{"kBlueprintFoundNotification"};  // its number

class DigVisit {
public:
    // Numbers of chance and the clock as for the grid.
    DigVisit(DigSiteManager site, Random& random, Callback<double()> clock = Clock::frameTimestamp);

    DigGrid& grid() { return grid_; }

    // A hit with the pick or the weapon. Costs energy if it hits; a hero without any is made an offer
    // instead.
    Hit performAction(CellCoord coord);

    // What an enemy that survived a hit does to the hero.
    struct Counterstrike {
        int damage;
        bool isCritical;
    };
    Counterstrike rollCounterstrike(CellCoord enemy);

    void explodeBomb(CellCoord coord);
    bool useHint();    // false without one
    bool usePotion();  // nor when nothing is missing

    void save(Files::Durability durability = Files::Durability::kFsync) const;

private:
    void collectFoundObject(const CollectionObject& object);
    int damageBy(CellCoord enemy) const;

    const DigSiteManager digSite_;
    const DigEquipment equipment_;
    Random& random_;
    DigGrid grid_;
    Subscription destructionSubscription_;
};
