#include "game/Widgets/PlayerHud.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Forge/BlueprintCompletedManager.h"
#include "game/Player/DBInfoManager.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/Widgets/PlayerStatusHolder.h"
#include "game/Widgets/ScreenRequests.h"
#include "platform/Screen.h"
#include "zblibrary/motion/UtilsTransitions.h"

namespace {

using namespace GeneralStylesheet;

constexpr double kFlightTime = 150, kPopTime = 150, kHideTime = 150;  // ms

}  // namespace

PlayerHud::PlayerHud(const Pickups& pickups)
    : pickupSubscription_(
          pickups.onCollected.add([this](Collectible& pickup, bool animated) { collect(pickup, animated); })),
      dialogueSubscription_(ZBNotification::listen(kDialogueAreaNotification,
                                                   [this](auto& areas) { onDialogueAreaChanged(areas); })) {}

void PlayerHud::addMeters() {
    meters_ = &add<MeterRow>({});
    meters_->blockTouches();
    auto& equipment = add<PlayerStatusHolder>({.position = Screen::fromTopLeft(35, 60)});
    equipment.blockTouches();
    hideDuringDialogue(equipment);
}

Group& PlayerHud::addPlate(const std::string& title) {
    const Rect& screen = Screen::geometry().visible;
    auto& plate = add<Group>();
    plate.blockTouches();
    plate.moveTo({screen.center().x, screen.bottom() - 14});
    plate.add<Image>({.image = hudImageSheet, .frame = "info_holder"});
    plate.add<StyledText>(
        {.style = text::LevelNameInfo, .label = title, .position = {-112, 0}, .anchor = {0, 0.5}});
    hideDuringDialogue(plate);
    return plate;
}

void PlayerHud::addWorkshopButton() {
    workshopButton_ = &add<ButtonWidget>({.style = button::WorkshopButton,
                                          .name = "btWorkshop",
                                          .position = Screen::fromBottomRight(28, 28),
                                          .onRelease = [] {
                                              ZBAudio::playSound(kSFXButtonIn);
                                              ZBNotification::announce(kGoToWorkshopNotification, {});
                                          }});
    hideDuringDialogue(*workshopButton_);
    workshopAlertIcon_ = &addAlertIcon(*workshopButton_);
    updateWorkshopAlert();
}

AlertIcon& PlayerHud::addAlertIcon(const Node& button) {
    auto& icon = add<AlertIcon>({.position = button.position() + Point{14, -16}});
    hideDuringDialogue(icon, button);
    return icon;
}

bool PlayerHud::overlaps(const Node& node, const Rect& rect) {
    const Rect bounds = node.contentBounds();
    return bounds.x < rect.right() && bounds.right() > rect.x && bounds.y < rect.bottom() &&
           bounds.bottom() > rect.y;
}

void PlayerHud::onDialogueAreaChanged(const std::vector<Rect>& dialogueAreas) {
    const bool opens = !dialogueAreas.empty();
    openDialogues_ = std::max(0, openDialogues_ + (opens ? 1 : -1));
    const auto isCovered = [&](const Node& node) {
        return std::ranges::any_of(dialogueAreas, [&](const Rect& area) { return overlaps(node, area); });
    };
    for (const auto& [node, followedNode] : hiddenDuringDialogue_)
        if (opens ? isCovered(*followedNode) : openDialogues_ == 0)
            tweens_.start(fmt::format("room {}", static_cast<const void*>(node)),
                          Tween::to(*node, {.alpha = opens ? 0.0 : 1.0, .time = kHideTime}));
}

void PlayerHud::updateWorkshopAlert() {
    if (!workshopButton_->visible) return;
    workshopAlertIcon_->setShown(BlueprintCompletedManager::haveCompletedCrafts() ||
                                 DBInfoManager::haveRelicsToClaim());
}

void PlayerHud::collect(Collectible& pickup, bool animated) {
    struct CollectTarget {
        const SoundInfo& sound;
        Node* node;
    };
    const auto targetOf = [this](const PickupItem& item) -> CollectTarget {
        const CollectTarget inWorkshop{kSFXCollectItem, workshopButton_};
        if (!item.relicFrame.empty()) return inWorkshop;
        switch (item.type) {
            case kCollectibleTypeEnergy: return {kSFXCollectEnergy, &meters_->energyMeter};
            case kCollectibleTypeCoin: return {kSFXCollectCoin, &meters_->coinsHolder};
            case kCollectibleTypeHeart: return {kSFXCollectHeart, &meters_->lifeMeter};
            case kCollectibleTypeExp: return {kSFXCollectExp, &meters_->experienceMeter};
            default: return inWorkshop;
        }
    };
    Rewards::grant(pickup.item);
    const auto [sound, target] = targetOf(pickup.item);
    playOnceInAFrame(sound);
    if (animated)
        fly(pickup, *target);
    else
        pickup.remove();
}

void PlayerHud::fly(Collectible& pickup, Node& target) {
    const Transform transform = toContent().inverse() * pickup.toContent();
    adopt(pickup);
    pickup.moveTo({transform.tx, transform.ty});
    pickup.scaleTo(transform.a);
    pickup.onTouch = {};
    Tween::to(pickup, {.x = target.x,
                       .y = target.y,
                       .xScale = 1,
                       .yScale = 1,
                       .time = kFlightTime,
                       .onComplete =
                           [this, &pickup, &target] {
                               pickup.remove();
                               if (&target != workshopButton_) return;
                               updateWorkshopAlert();
                               pop(target, kPopTime);
                           }})
        .detach();
}

void PlayerHud::pop(Node& node, double time) {
    node.scaleTo(1);  // a running animation may have changed the size
    UtilsTransitions::pop(tweens_, node, fmt::format("pop {}", static_cast<const void*>(&node)),
                          {.timeIn = time, .timeOut = time});
}
