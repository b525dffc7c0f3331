#include "game/Player/Wins.h"

#include <algorithm>

#include "game/Configs/SettingKeys.h"
#include "zblibrary/stores/ZBSettings.h"

namespace Wins {

void add(const Win& win) {
    auto wins = unread();
    wins.push_back(win);
    ZBSettings::write(kSettingUnseenWins, wins);
}

void strikeOff(const Win& win) {
    auto wins = unread();
    const auto found = std::ranges::find(wins, win);
    if (found == wins.end()) return;  // a reset has taken it away
    wins.erase(found);
    ZBSettings::write(kSettingUnseenWins, wins);
}

std::vector<Win> unread() { return ZBSettings::read<std::vector<Win>>(kSettingUnseenWins); }

}  // namespace Wins
