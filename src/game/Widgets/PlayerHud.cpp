#include "game/Widgets/PlayerHud.h"

#include <fmt/format.h>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Forge/BlueprintCompletedManager.h"
#include "game/Player/DBInfoManager.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/Widgets/PlayerStatusHolder.h"
#include "game/Widgets/Requests.h"
#include "platform/Screen.h"
#include "zblibrary/effects/UtilsTransitions.h"

namespace {

using namespace GeneralStylesheet;

constexpr double kFlightTime = 150, kPopTime = 150;  // ms
constexpr double kToCounterTime = 500, kAtCounterTime = 350, kCounterPop = 250;
constexpr double kCountedSize = 0.6, kAboveCounter = 30;

}  // namespace

PlayerHud::PlayerHud(const Pickups& pickups)
    : collecting_(pickups.onCollected.add(
          [this](Collectible& pickup, bool animated) { collect(pickup, animated); })) {}

void PlayerHud::addMeters() {
    meters_ = &add<MeterRow>({});
    meters_->keepTouches();
    add<PlayerStatusHolder>({.position = Screen::fromLeft(35, 60)}).keepTouches();
}

void PlayerHud::addWorkshopButton() {
    workshopButton_ = &add<ButtonWidget>({.style = button::WorkshopButton,
                                          .name = "btWorkshop",
                                          .position = Screen::fromBottomRight(28, 28),
                                          .onRelease = [] {
                                              ZBAudio::playSound(kSFXButtonIn);
                                              ZBNotification::notify(kGoToWorkshopNotification, {});
                                          }});
    workshopAlertIcon_ = &addAlertIcon(*workshopButton_);
    updateWorkshopAlert();
}

AlertIcon& PlayerHud::addAlertIcon(const Node& button) {
    return add<AlertIcon>({.position = button.position() + Point{14, -16}});
}

void PlayerHud::updateWorkshopAlert() {
    if (!workshopButton_->visible) return;
    workshopAlertIcon_->show(BlueprintCompletedManager::haveCompletedCrafts() ||
                             DBInfoManager::haveRelicsToClaim());
}

void PlayerHud::collect(Collectible& pickup, bool animated) {
    struct Counted {
        const SoundInfo& sound;
        Node* by;
    };
    const auto counted = [this](const PickupItem& item) -> Counted {
        const Counted inWorkshop{kSFXCollectItem, workshopButton_};
        if (!item.relic.empty()) return inWorkshop;
        switch (item.type) {
            case kCollectibleTypeEnergy: return {kSFXCollectEnergy, &meters_->energyMeter};
            case kCollectibleTypeCoin: return {kSFXCollectCoin, &meters_->coinsHolder};
            case kCollectibleTypeHeart: return {kSFXCollectHeart, &meters_->lifeMeter};
            case kCollectibleTypeExp: return {kSFXCollectExp, &meters_->experienceMeter};
            default: return inWorkshop;
        }
    };
    Rewards::grant(pickup.item);
    const auto [sound, target] = counted(pickup.item);
    ZBAudio::playSound(sound);
    if (animated)
        fly(pickup, *target);
    else
        pickup.remove();
}

void PlayerHud::fly(Collectible& pickup, Node& target) {
    const Transform place = toContent().inverse() * pickup.toContent();
    adopt(pickup);
    pickup.moveTo({place.tx, place.ty});
    pickup.scaleTo(place.a);
    pickup.onTouch = {};
    Node* const counter = counterOf(pickup.item);
    if (!counter) return flyOn(pickup, target, 0);
    const Point stop = contentToLocal(counter->parent()->localToContent(counter->position()));
    Tween::to(pickup, {.x = stop.x,
                       .y = stop.y - kAboveCounter,
                       .xScale = kCountedSize,
                       .yScale = kCountedSize,
                       .time = kToCounterTime,
                       .easing = Easing::inOutQuad,
                       .onComplete =
                           [this, &pickup, &target, counter] {
                               pop(*counter, kCounterPop);
                               flyOn(pickup, target, kAtCounterTime);
                           }})
        .detach();
}

void PlayerHud::flyOn(Collectible& pickup, Node& target, double delay) {
    const double size = counterOf(pickup.item) ? kCountedSize : 1;
    Tween::to(pickup, {.x = target.x,
                       .y = target.y,
                       .xScale = size,
                       .yScale = size,
                       .time = kFlightTime,
                       .delay = delay,
                       .onComplete =
                           [this, &pickup, &target] {
                               if (&target == workshopButton_) updateWorkshopAlert();
                               pickup.remove();
                               pop(target, kPopTime);
                           }})
        .detach();
}

void PlayerHud::pop(Node& node, double time) {
    node.scaleTo(1);  // also when the last pop still runs
    UtilsTransitions::pop(tweens_, node, fmt::format("pop {}", static_cast<const void*>(&node)),
                          {.timeIn = time, .timeOut = time});
}
