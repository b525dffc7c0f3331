#include "game/Screens/ScreenWorkshop/TabEquip.h"

#include <algorithm>

#include "game/Popups/EquipStyles.h"
#include "game/Popups/PopupEquip.h"
#include "game/Screens/ScreenWorkshop/WorkshopNotifications.h"

namespace {

constexpr Rect kShelvesRect{-190, -112, 400, 200};
constexpr double kFirstShelfY = -79;
constexpr double kShelfStep = 65;
constexpr double kStatsY = 102;
constexpr double kCountTime = 100;  // ms in which the numbers count to their new values

}  // namespace

TabEquip::TabEquip() {
    panel.add<BoxGroup>(
        {.style = GeneralStylesheet::box::InnerBox, .position = {0, -12}, .size = {424, 204}});
    const std::vector<Equip> all = DBInfoManager::getAllEquips();
    double shelfY = kFirstShelfY;
    for (const EquipTypeInfo& typeInfo : kEquipTypes) {
        std::vector<Equip> equips;
        std::ranges::copy_if(all, std::back_inserter(equips),
                             [&](const Equip& each) { return each.type == typeInfo.type; });
        addShelf(equips, typeInfo, shelfY);
        shelfY += kShelfStep;
    }
    addStats();
    show(DBInfoManager::getPlayer(), 0);
    ZBNotification::announce(kWorkshopEquipTabCreatedNotification, this);
}

void TabEquip::addShelf(const std::vector<Equip>& equips, const EquipTypeInfo& typeInfo, double centerY) {
    Group& sign = panel.add<Group>();
    sign.moveTo({kShelvesRect.x - 8, centerY});
    sign.add<Image>({.image = EquipStyles::imageSheet, .frame = typeInfo.shelfIcon});
    sign.add<StyledText>({.style = EquipStyles::text::Type, .label = typeInfo.name}).rotation = -90;

    const auto newCell = [&](int index) {
        auto cell = std::make_unique<EquipCell>(equips[index]);
        cells_.push_back(cell.get());
        return cell;
    };
    ScrollList& shelf = addClippedGroup(kShelvesRect)
                            .add<ScrollList>({.style = EquipStyles::Horizontal,
                                              .numItems = static_cast<int>(equips.size()),
                                              .itemCallback = newCell,
                                              .center = {0, 0},
                                              .disableLazy = true});
    shelf.y = centerY;
    shelves_.push_back(&shelf);
}

void TabEquip::addStats() {
    Group& holder = panel.add<Group>();
    holder.y = kStatsY;
    holder.add<Image>({.image = GeneralStylesheet::hudImageSheet, .frame = "info_holder"});
    const auto addText = [&](const TextStyle& style, const char* format, double textX) {
        return &holder.add<UpdatableText>({.style = style, .stringFormat = format, .position = {textX, 0}});
    };
    pickText_ = addText(EquipStyles::text::PickStat, "Pick: %d", -78);
    attackText_ = addText(EquipStyles::text::AttackStat, "Attack: %d", 0);
    defenseText_ = addText(EquipStyles::text::DefenseStat, "Defense: %d", 78);
}

void TabEquip::onStart() {
    for (ScrollList* shelf : shelves_) shelf->alignWithMinBorder();
    listen(kUpdatedCurrentEquipment, [this](auto& player) { show(player, kCountTime); });
}

void TabEquip::show(const Player& player, double time) {
    for (EquipCell* cell : cells_) cell->updateEquippedMark(player);
    pickText_->setValue(player.pick.power, {.time = time});
    attackText_->setValue(player.weapon.power, {.time = time});
    defenseText_->setValue(player.armor.power, {.time = time});
}
