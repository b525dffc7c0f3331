#include "game/Screens/ScreenRevive/ScreenRevive.h"

#include <fmt/format.h>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/LifeManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Popups/PopupShop.h"
#include "game/Screens/ContentFade.h"
#include "game/Screens/ScreenGame2/ScreenGame2.h"
#include "game/Screens/ScreenRevive/ReviveDeze.h"
#include "game/Screens/ScreenRevive/ReviveMeter.h"
#include "game/Screens/ScreenRevive/ReviveStyles.h"
#include "game/Screens/ScreenSettings/ScreenSettings.h"
#include "game/Widgets/MeterRow.h"
#include "platform/Screen.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/life/ZBTouchLocker.h"
#include "zblibrary/stores/ZBTableToFile.h"

namespace {
const Product& revival() { return *ZBProducts::getProduct("kProductReviveNow"); }
}  // namespace

ScreenRevive::ScreenRevive() : content_(add<Group>()), contentStack_(add<ZBContentStack>()) {
    name = "ScreenRevive";
    if (!ReviveManager::isHeroAlive()) LifeManager::setLifeToZero();
    const Point center = Screen::geometry().visible.center();
    addBackground();
    diru_ = &content_.add<Image>(ReviveStyles::DeadDiru);
    diru_->moveTo({center.x, center.y + 80});
    deze_ = &content_.add<ReviveDeze>({.position = {center.x, center.y - 76}});
    reviveMeter_ = &content_.add<ReviveMeter>({.position = center});
    content_.add<MeterRow>({});
    addButtons();

    deze_->start();
    reviveMeter_->start();
    contentStack_.start();
    ContentFade::enter(contentStack_, content_, 1000);
}

void ScreenRevive::addBackground() {
    const Rect& screen = Screen::geometry().visible;
    constexpr Color kDusk{0.36f, 0.3f, 0.56f, 1};
    content_
        .insert(newBackground({TiledImage::Params{
            .image = {.image = "assets/Background/BackgroundMine-sheet.png",
                      .frame = "bg_mine",
                      .color = kDusk},
            .tiling = {.width = screen.width, .height = screen.height, .constrainScale = true}}}))
        .moveTo(screen.center());
    // Light falls on him from above, past the fairy.
    const double top = screen.y, floor = screen.center().y + 150;
    for (const double width : {1.0, 0.8, 0.6}) {
        const double narrow = 50 * width, wide = 130 * width;
        content_
            .add<Polygon>(
                {.corners = {{-narrow, top}, {narrow, top}, {wide, floor}, {-wide, floor}},
                 .fill = Gradient{.from = Color{1, 0.93f, 0.75f, 0.22f}, .to = Color{1, 0.8f, 0.9f, 0}}})
            .moveTo({screen.center().x, (top + floor) / 2});
    }
}

void ScreenRevive::addButtons() {
    const Rect& screen = Screen::geometry().visible;
    reviveButton_ =
        &content_.add<ButtonWidget>({.style = ReviveStyles::ReviveNow,
                                     .name = "btRevive",
                                     .label = fmt::format("{}", revival().chargedCreditsOfType(kCreditCoins)),
                                     .position = {screen.center().x + 150, screen.center().y + 80},
                                     .onRelease = [this] { reviveNow(); }});
    content_.add<ButtonWidget>({.style = GeneralStylesheet::button::SettingsButton,
                                .name = "btSettings",
                                .position = {screen.x + 28, screen.bottom() - 28},
                                .onRelease = [this] { showSettings(); }});
}

void ScreenRevive::onEnter() {
    ZBAds::showInterstitialIfNoCredits("ReviveScreen");
    shopRequests_ = ZBNotification::listen(kShowShopPopupNotification, [this](std::string_view credit) {
        contentStack_.pushContentAndStart<PopupShop>(credit);
    });
    ZBAudio::stopSound(kBGMTitle);
    ZBAudio::stopGroup(kGame2BGMGroup);
    ZBAudio::playSound(kSFXReviveFairyLoop);
    EnergyManager::startAutoUpdate();
    exitConfirmation_ = ZBBackKeyListeners::addHomeBackKeyListener();
    waitForRevival();
}

void ScreenRevive::onExit() {
    ZBAds::ignorePendingInterstitial();
    deze_->stop();
    reviveMeter_->stop();
    EnergyManager::stopAutoUpdate();
    ZBAudio::stopSound(kSFXReviveFairyLoop);
    revival_.end();
    shopRequests_.end();
    exitConfirmation_.end();
}

void ScreenRevive::onOverlayBegan() {
    content_.visible = false;
    exitConfirmation_.end();
}

void ScreenRevive::onOverlayEnded() {
    exitConfirmation_ = ZBBackKeyListeners::addHomeBackKeyListener();
    waitForRevival();
}

// His time may have come while nobody here was listening.
void ScreenRevive::waitForRevival() {
    if (ReviveManager::isHeroAlive()) return rise();
    revival_ = ZBNotification::listen(kReviveManagerNotication, [this](auto& revival) {
        if (revival.phase == ReviveNotificationInfo::Phase::kRevived) rise();
    });
}

void ScreenRevive::reviveNow() {
    const Product& product = revival();
    if (!product.canBuyProductWithCredits())
        return ZBNotification::notify(kShowShopPopupNotification, product.chargeCredits->front().name);
    reviveButton_->setEnabled(false);
    const SavedTogether priceAndLife;
    ZBShop::buy(&product, ZBShop::Payment::kCredits);
    ReviveManager::heroRevived(true);
}

void ScreenRevive::rise() {
    revival_.end();
    ZBAudio::playSound(kSFXReviveScreen);
    ZBTouchLocker::lockGlobalTouch(*this, 8);
    rising_ = Tween::to(*diru_, {.y = diru_->y - 30,
                                 .alpha = 0,
                                 .rotation = diru_->rotation - 30,
                                 .time = 3000,
                                 .easing = Easing::inOutQuad});
    leaving_ = Timer({.duration = 1000, .onTick = [this] {
                          ContentFade::leave(
                              contentStack_, content_, [] { Scenes::goTo<ScreenGame2>(); }, 1000);
                      }});
}

void ScreenRevive::showSettings() {
    ZBAudio::playSound(kSFXButtonIn);
    revival_.end();
    Scenes::showOverlay<ScreenSettings>({.effect = Scenes::Effect::kSlideUp},
                                        ScreenSettings::Params{.inGame = true, .content = content_});
}
