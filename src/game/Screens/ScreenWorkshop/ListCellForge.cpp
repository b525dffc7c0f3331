#include "game/Screens/ScreenWorkshop/ListCellForge.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/Configs/Fanfares.h"
#include "game/Forge/BlueprintCompletedManager.h"
#include "game/Player/ExperienceManager.h"
#include "game/Popups/EquipTypes.h"
#include "game/Screens/ScreenWorkshop/ForgeStyles.h"
#include "game/Screens/ScreenWorkshop/WorkshopNotifications.h"
#include "game/Widgets/AlertIcon.h"
#include "game/Widgets/ScreenRequests.h"
#include "platform/Clock.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBTableToFile.h"

using Forge::Status;

namespace {

constexpr Point kButtonPosition{96, 10};
constexpr Point kDescriptionPosition{96, -20};
constexpr double kLeftX = -134;
constexpr double kTitleY = -20;
constexpr double kMaterialsY = 12;
constexpr double kMaterialStep = 50;
constexpr double kMaterialScale = 0.62;
// After a tap on "Craft", the button "finish now" appears in the same place. It ignores taps for this time in
// ms, so that a double tap on "Craft" doesn't cost a diamond.
constexpr double kIgnoreTapsTime = 1000;

const char* iconOf(const Blueprint& blueprint) {
    if (blueprint.craftType == Blueprint::CraftType::kBalloon) return "icon_balloon_small";
    if (blueprint.craftType == Blueprint::CraftType::kRescueMachine) return "icon_rescue_small";
    return typeInfoOf(DBInfoManager::getEquipById(blueprint.equipId).value()).smallIcon;
}

void showCraftedItem(const Forge::CraftedItem& item) {
    if (const auto* equip = std::get_if<Equip>(&item))
        ZBNotification::announce(kShowPopupNotification, *equip);
    if (const auto* balloon = std::get_if<BalloonLevelInfo>(&item))
        ZBNotification::announce(kShowPopupNotification, *balloon);
}

}  // namespace

ListCellForge::ListCellForge(Params params)
    : params_(std::move(params)), status_(Forge::statusOf(params_.blueprint)), statusGroup_(add<Group>()) {
    const bool isEquip = blueprint().craftType == Blueprint::CraftType::kEquip;
    add<Image>({.image = ForgeStyles::imageSheet,
                .frame = isEquip ? "slot_blueprint_equip" : "slot_blueprint_balloon"})
        .toBack();
    add<Image>({.image = ForgeStyles::imageSheet, .frame = iconOf(blueprint())})
        .moveTo({kLeftX + 12, kTitleY});
    add<StyledText>({.style = ForgeStyles::text::BlueprintTitle,
                     .label = DBInfoManager::getBlueprintItemName(blueprint()),
                     .position = {kLeftX + 28, kTitleY},
                     .anchor = {0, 0.5}});
    show(status_);
}

void ListCellForge::onStart() {
    listen(ZBNotification::listenFor(kCraftClocks, blueprint().product, [this](auto& clock, auto&) {
        if (status_ != Status::kCrafting) return;
        const double fraction = clock.elapsedFraction();
        if (fraction >= 1) return updateToReady();
        meter_->update(100 * fraction, clock.remainingTime());
    }));
}

void ListCellForge::updateStatus() {
    if (status_ == Status::kCraftable || status_ == Status::kLocked) show(Forge::statusOf(blueprint()));
}

void ListCellForge::pauseCraft(double timeLeft) {
    // If the item was finished while the game was closed, show it as unfinished again for the tutorial.
    if (status_ == Status::kReady) show(Status::kCrafting);
    if (status_ != Status::kCrafting) return;
    params_.clocks.clearClock(blueprint().product);
    meter_->update(0, timeLeft);
}

void ListCellForge::show(Status status) {
    status_ = status;
    statusGroup_.clear();
    meter_ = nullptr;
    addButton();
    addDescription();
    switch (status) {
        case Status::kCrafting:
            meter_ = &statusGroup_.add<CraftMeter>();
            meter_->moveTo({-42, 2});
            break;
        case Status::kReady:
            statusGroup_.add<AlertIcon>({.position = {134, -24}, .pulseTime = 250})
                .setShown(!BlueprintCompletedManager::isFinalAndSeen(blueprint()));
            break;
        default: addMaterials();
    }
}

void ListCellForge::addButton() {
    const auto add = [this](const char* step, const char* label, const ButtonStyle& style,
                            TouchAction action) {
        button_ = &statusGroup_.add<ButtonWidget>({.style = style,
                                                   .name = fmt::format("{} {}", step, blueprint().id),
                                                   .label = label,
                                                   .position = kButtonPosition,
                                                   .onRelease = std::move(action)});
    };
    switch (status_) {
        case Status::kLocked: return add("locked", "Craft", ForgeStyles::button::Disabled, {});
        case Status::kCraftable:
            return add("craft", "Craft", ForgeStyles::button::Craft, [this] { craft(); });
        case Status::kCrafting:
            return add("hurry", "1", ForgeStyles::button::Diamond, [this](const Touch& touch) {
                if (touch.startTime - craftTapTime_ >= kIgnoreTapsTime) hurry();
            });
        case Status::kReady: return add("claim", "Claim", ForgeStyles::button::Craft, [this] { claim(); });
    }
}

void ListCellForge::addDescription() {
    const auto addText = [this](const TextStyle& style, const std::string& label, Point position) {
        statusGroup_.add<StyledText>({.style = style, .label = label, .position = position});
    };
    const std::string level = fmt::format("Min. Level: {}", blueprint().minLevel);
    if (ExperienceManager::getCurrentLevel() < blueprint().minLevel)
        addText(ForgeStyles::text::BlueprintDescriptionLocked, level, kDescriptionPosition);
    else if (status_ == Status::kCrafting)
        addText(ForgeStyles::text::BlueprintDescription, "finish now", kDescriptionPosition);
    else if (status_ == Status::kReady)
        addText(ForgeStyles::text::BlueprintDescriptionReady, "Finished!", {-42, kButtonPosition.y});
    else
        addText(ForgeStyles::text::BlueprintDescription, level, kDescriptionPosition);
}

void ListCellForge::addMaterials() {
    double materialX = kLeftX + 7;
    for (const CreditEntry& material : Forge::materialsFor(blueprint())) {
        const auto info = std::ranges::find(kCollectibles, material.name, &CollectibleInfo::credit);
        Image& image = statusGroup_.add<Image>(
            {.image = Sheets::spritesImageSheet, .frame = std::string(info->imageName)});
        image.moveTo({materialX, kMaterialsY});
        image.scaleTo(kMaterialScale);
        StyledText& amount = statusGroup_.add<StyledText>({.style = ForgeStyles::text::MaterialQuantity,
                                                           .label = fmt::format("{:.0f}", material.quantity),
                                                           .position = {materialX + 10, kMaterialsY + 1},
                                                           .anchor = {0, 0.5}});
        if (ZBCredits::getCredits(material.name) < material.quantity) amount.setFillColor(ForgeStyles::red);
        materialX += kMaterialStep;
    }
}

void ListCellForge::craft() {
    const AtomicSave atomicSave;
    ZBAudio::playSound(kSFXButtonGeneric);
    if (!Forge::craft(blueprint(), params_.clocks)) return;
    craftTapTime_ = Clock::frameTimestamp();
    show(Status::kCrafting);
    params_.clocks.update();
    ZBNotification::announce(kCraftButtonNotification, this);
}

void ListCellForge::hurry() {
    if (Forge::isAlmostReady(blueprint())) return;
    const AtomicSave atomicSave;
    if (!Forge::hurry(blueprint(), params_.clocks))
        return ZBNotification::announce(kShowShopPopupNotification, kCreditDiamonds);
    ZBAudio::playSound(kSFXButtonGeneric);
    params_.clocks.update();
    ZBNotification::announce(kUpdateAlertIcons);
    ZBNotification::announce(kHurryButtonNotification, this);
}

void ListCellForge::claim() {
    if (std::exchange(isClaimed_, true)) return;
    const AtomicSave atomicSave;
    ZBAudio::playSound(kSFXButtonGeneric);
    playFanfare(kBGMUpgrade);
    const Forge::ClaimResult claimed = Forge::claim(blueprint(), params_.clocks);
    if (claimed.isUsedUp) params_.onUsedUp(*this);
    ZBNotification::announce(kUpdateAlertIcons);
    const std::vector<bool> isShown = ZBNotification::notify(kClaimButtonNotification, this);
    if (std::ranges::none_of(isShown, std::identity{})) showCraftedItem(claimed.item);
}
