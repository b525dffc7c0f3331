// What flies about when something is hit.
#pragma once

#include "game/Configs/BlocksConfig.h"
#include "platform/Node.h"

namespace HitEffects {

void crumble(Group& layer, Point position);                        // a block that still stands
void burst(Group& layer, Point position, BlockMaterial material);  // a block that breaks

void spark(Group& layer, Point position);                         // where iron meets stone
void puff(Group& layer, Point position);                          // what an enemy leaves
void showDamageNumber(Group& layer, Point position, int damage);  // the number rises from an enemy

}  // namespace HitEffects
