#include "game/Configs/UpdateToCraftAndPower.h"

#include "zblibrary/storage/ZBDB.h"

namespace UpdateToCraftAndPower {

bool updateItems() {
    // The forging times of all blueprints in seconds, sorted by the ids of the blueprints.
    const int craftTimes[] = {
        120, 60,  120,  300,  1800, 2400,  3600,  7200, 28800, 43200, 57600,         // picks
        60,  120, 120,  180,  600,  900,   2400,  3600, 4200,  7200,  10800, 28800,  // weapons
        120, 900, 1200, 3600, 7200, 10800, 28800,                                    // armors
        300, 120, 180,  300,  2400, 120,  // five balloons, Rescue Machine
    };
    int index = 0;
    for (int seconds : craftTimes) {
        ZBDB::run(
            "UPDATE blueprint SET craft_time = ? WHERE id = (SELECT id FROM blueprint ORDER BY id LIMIT 1 "
            "OFFSET ?)",
            seconds, index++);
    }
    ZBDB::run("UPDATE bonuscollectible SET bonus = 2 WHERE id IN (3, 8)");
    ZBDB::run("UPDATE equip SET have_modifier = '+2% energy chance' WHERE id IN (9, 30)");
    ZBDB::run("UPDATE equip SET power = 3 WHERE id = 18");
    ZBDB::run("UPDATE equip SET power = 9 WHERE id = 25");
    return true;
}

}  // namespace UpdateToCraftAndPower
