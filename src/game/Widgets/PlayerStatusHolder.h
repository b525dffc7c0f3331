// What the hero wears, and how good it is. It shows the equipment of the moment in which it was made: only
// the workshop changes it.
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
