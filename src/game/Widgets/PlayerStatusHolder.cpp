#include "game/Widgets/PlayerStatusHolder.h"

#include <fmt/format.h>

#include "game/Player/DBInfoManager.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/StyledText.h"

using namespace GeneralStylesheet;

struct PlayerStatusHolder::Row {
    const char* title;
    Color color;
    Point picture;
};

PlayerStatusHolder::PlayerStatusHolder(const Params& params) {
    moveTo(params.position);
    const Player player = DBInfoManager::getPlayer();
    addRow({"PICK", colorFromBytes(83, 128, 255), {-11, -3}}, player.pick, 0);
    addRow({"ATK", colorFromBytes(218, 80, 80), {-11, -1}}, player.weapon, 32);
    addRow({"DEF", colorFromBytes(236, 191, 56), {-13, -1}}, player.armor, 64);
}

void PlayerStatusHolder::addRow(const Row& row, const Equip& equip, double top) {
    Group& group = add<Group>();
    group.y = top;
    group.add<Image>({.image = hudImageSheet, .frame = "equipholder_label", .color = row.color});
    group.add<Image>({.image = hudImageSheet, .frame = "equipholder"});
    group.add<StyledText>({.style = text::StatusHolderTitle, .label = row.title, .position = {14, -6.5}});
    auto& picture = group.add<Image>({.image = toolsImageSheet, .frame = equip.imageName});
    picture.moveTo(row.picture);
    picture.scaleTo(0.7);

    const bool isSpecial = !equip.specialEffect.empty();
    auto& power = group.add<StyledText>({.style = text::StatusHolderPower,
                                         .label = fmt::format("{}{}", equip.power, isSpecial ? "*" : ""),
                                         .position = {14, 6}});
    if (isSpecial) power.setFillColor(colorFromBytes(109, 255, 191));
}
