#include "game/Screens/ScreenWorkshop/ListCellRelic.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/Configs/Fanfares.h"
#include "game/Player/ExperienceManager.h"
#include "game/Player/Rewards.h"
#include "game/Popups/EquipStyles.h"
#include "game/Popups/RelicStyles.h"
#include "game/Screens/ScreenWorkshop/Tappable.h"
#include "game/Screens/ScreenWorkshop/WorkshopNotifications.h"
#include "game/Widgets/AlertIcon.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

constexpr double kNameY = -16;
constexpr Point kNamePosition{-140, kNameY};
constexpr double kInfoX = -72;  // position of `infoGroup_`, to the right of the name
constexpr double kShelfY = 14;
constexpr Point kClaimPosition{157, kShelfY};  // center of the "Claim" button, to the right of the relics
constexpr double kFirstRelicX = -170;
constexpr double kRelicsWidth = 275;  // from the first to the sixth relic; a longer row is compressed
constexpr double kSlotScale = 0.72;
constexpr double kRelicScale = 0.68;

}  // namespace

ListCellRelic::ListCellRelic(const RelicGroup& relicGroup)
    : relicGroup_(relicGroup),
      relics_(DBInfoManager::getAllRelicsByGroup(relicGroup.id)),
      infoGroup_(add<Group>()) {
    addRelics();
    const bool isDiscovered = std::ranges::any_of(relics_, &Relic::collected);
    Image& ribbon = add<Image>({.image = RelicStyles::imageSheet,
                                .frame = relicGroup.completed ? "collectionlabel_full" : "collectionlabel"});
    ribbon.moveTo(kNamePosition);
    ribbon.alpha = isDiscovered ? 1 : 0.5;
    add<StyledText>({.style = RelicStyles::text::RelicGroupTitle,
                     .label = isDiscovered ? relicGroup.name : "Unknown",
                     .position = {kNamePosition.x, kNamePosition.y - 1},
                     .maxWidth = 84});
    infoGroup_.toFront();
    infoGroup_.moveTo({kInfoX, kNameY});
    if (relicGroup.claimed)
        showComplete();
    else if (relicGroup.completed)
        showClaimable();
    else if (isDiscovered)
        showCollecting();
}

void ListCellRelic::addRelics() {
    add<Image>({.image = RelicStyles::imageSheet, .frame = "relic_shelf"}).y = kShelfY;
    Point position{kFirstRelicX, kShelfY};
    const double step = kRelicsWidth / std::max<double>(5, std::ssize(relics_) - 1);
    for (const Relic& relic : relics_) {
        Group& thumbnail = add<Group>();
        thumbnail.moveTo(position);
        position.x += step;
        if (!relic.collected) {
            thumbnail.add<Image>({.image = RelicStyles::imageSheet, .frame = "slot_relic_missing"});
            continue;
        }
        thumbnail.add<Image>({.image = EquipStyles::imageSheet, .frame = "slot_equip"}).scaleTo(kSlotScale);
        thumbnail.add<Image>({.image = GeneralStylesheet::relicImageSheet, .frame = relic.imageName})
            .scaleTo(kRelicScale);
        makeTappable(thumbnail, [relic] { ZBNotification::announce(kShowPopupNotification, relic); });
    }
}

void ListCellRelic::showCollecting() {
    infoGroup_.add<StyledText>(
        {.style = RelicStyles::text::RelicsCollected,
         .label = fmt::format("{}/{}", std::ranges::count(relics_, true, &Relic::collected), relics_.size()),
         .position = {18, 0}});
    infoGroup_.add<Image>({.image = RelicStyles::imageSheet, .frame = "collectionlabel_divider"}).x = 44;
    addReward(56);
}

void ListCellRelic::showClaimable() {
    addReward(4);
    infoGroup_.add<ButtonWidget>({.style = RelicStyles::Green,
                                  .label = "Claim",
                                  .position = kClaimPosition - Point{kInfoX, kNameY},
                                  .onRelease = [this] { claim(); }});
    alert_ = &add<AlertIcon>({.position = {kNamePosition.x - 54, kNameY}});
    alert_->setShown(true);
}

void ListCellRelic::showComplete() {
    infoGroup_.clear();
    infoGroup_.add<StyledText>(
        {.style = RelicStyles::text::Reward, .label = "Complete!", .anchor = {0, 0.5}});
}

void ListCellRelic::addReward(double rewardX) {
    const bool isDiamonds = relicGroup_.rewardType == kCreditDiamonds;
    StyledText& reward =
        infoGroup_.add<StyledText>({.style = RelicStyles::text::Reward,
                                    .label = fmt::format("Reward {}", relicGroup_.rewardAmount),
                                    .position = {rewardX, 0},
                                    .anchor = {0, 0.5}});
    infoGroup_
        .add<Image>({.image = RelicStyles::imageSheet, .frame = isDiamonds ? "diamond_small" : "coin_small"})
        .x = rewardX + reward.width() + 10;
}

void ListCellRelic::claim() {
    ZBAudio::playSound(kSFXButtonGeneric);
    playFanfare(kSFXDigSiteRevealed);
    Rewards::claim(relicGroup_);
    ZBNotification::announce(kUpdateAlertIcons);
    ZBAnalytics::sendEventHit("InGame", "collection reward claimed", relicGroup_.name,
                              ExperienceManager::getCurrentLevel());
    alert_->setShown(false);
    showComplete();
}
