// Shows the equipment that the hero wears, and its power. It needs no updates, because equipment only changes
// in the workshop.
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
