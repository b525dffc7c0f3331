// Shows the equipment that the hero wears, and its power. The display never changes, because the player can
// only change the equipment on another screen, the workshop.
#pragma once

#include "platform/Node.h"

struct Equip;

class PlayerStatusHolder : public Group {
public:
    struct Params {
        Point position;
    };
    explicit PlayerStatusHolder(const Params& params);

private:
    struct Row;
    void addRow(const Row& row, const Equip& equip, double top);
};
