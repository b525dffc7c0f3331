// What flies about when something is hit.
#pragma once

#include "game/Configs/BlocksConfig.h"
#include "platform/Node.h"

namespace HitEffects {

void crumble(Group& layer, Point place);                        // a block that still stands
void burst(Group& layer, Point place, BlockMaterial material);  // a block that breaks

void spark(Group& layer, Point place);               // where iron meets stone
void puff(Group& layer, Point place);                // what an enemy leaves
void loseLife(Group& layer, Point place, int life);  // the number rises from an enemy

}  // namespace HitEffects
