// A visit to a dig site: the price of actions, the counterstrikes of enemies, found objects, and the use of
// bombs, hints and potions.
#pragma once

#include <string>

#include "game/World/DigGrid.h"
#include "game/World/DigSiteManager.h"
#include "platform/Callback.h"
#include "zblibrary/core/ZBNotification.h"

struct Game2NotificationInfo {
    enum class Phase { kSpecialCollectibleCollected, kChestDestroyed, kUsedHint, kUsedBomb, kUsedPotion };
    Phase phase;
    // For kChestDestroyed: the key of the chest's reward, which is already granted.
    std::string chest = {};
};
inline const Notification<Game2NotificationInfo> kGame2Notification{"kGame2Notification"};

inline const Notification<int> kBlueprintFoundNotification{"kBlueprintFoundNotification"};  // blueprint id

class DigVisit {
public:
    // `random` decides about drops and critical hits. `clock` returns ms; it measures how long an enemy is
    // invulnerable after a hit.
    DigVisit(DigSiteManager site, Random& random, Callback<double()> clock = Clock::frameTimestamp);

    DigGrid& grid() { return grid_; }

    // Hits a block with the pick, or an enemy with the weapon. Costs energy only if the hit has an effect.
    // Without enough energy, sends kEnergyOfferNotification instead.
    Hit performAction(CellCoord coord);

    // When an enemy survives a hit with the weapon, it hits back and does this damage to the hero.
    struct Counterstrike {
        int damage;
        bool isCritical;
    };
    Counterstrike rollCounterstrike(CellCoord enemy);

    void explodeBomb(CellCoord coord);
    bool useHint();    // returns false if the player has no hint or the hero is dead
    bool usePotion();  // returns false if the player has no potion, health is full or the hero is dead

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
