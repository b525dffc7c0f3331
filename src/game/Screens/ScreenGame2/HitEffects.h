// Effects for hits on blocks and enemies. Each effect removes itself at its end.
#pragma once

#include "game/Configs/BlocksConfig.h"
#include "platform/Node.h"

namespace HitEffects {

void crumble(Group& layer, Point position);                        // pieces of a damaged block
void burst(Group& layer, Point position, BlockMaterial material);  // pieces of a destroyed block

// A flash where the pick hits a block, or where an enemy dies.
void spark(Group& layer, Point position);
void puff(Group& layer, Point position);                          // smoke of a dead enemy
void showDamageNumber(Group& layer, Point position, int damage);  // a number that rises from an enemy

}  // namespace HitEffects
