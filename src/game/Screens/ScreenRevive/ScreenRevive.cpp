#include "game/Screens/ScreenRevive/ScreenRevive.h"

#include <fmt/format.h>

#include "game/Configs/Credits.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/LifeManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Screens/ScreenGame2/ScreenGame2.h"
#include "game/Screens/ScreenRevive/ReviveDeze.h"
#include "game/Screens/ScreenRevive/ReviveMeter.h"
#include "game/Screens/ScreenRevive/ReviveStyles.h"
#include "game/Screens/ScreenSettings/ScreenSettings.h"
#include "game/Widgets/MeterRow.h"
#include "game/Widgets/ScreenRequests.h"
#include "platform/Clock.h"
#include "platform/Screen.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/screens/ZBTouchLocker.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

constexpr double kAppearTime = 1000;  // ms; fade-in of the screen
// For this time in ms after the fade-in, the button "revive now" ignores taps, because the player may still
// be tapping on the enemy.
constexpr double kIgnoreTapsTime = 1000;

const Product& reviveProduct() { return *ZBProducts::getProduct("kProductReviveNow"); }

}  // namespace

ScreenRevive::ScreenRevive() {
    name = "ScreenRevive";
    if (!ReviveManager::isHeroAlive()) LifeManager::setLifeToZero();
    const Point center = Screen::geometry().visible.center();
    addBackground();
    diru_ = &content.add<Image>(ReviveStyles::DeadDiru);
    diru_->moveTo(Screen::fromCenter(0, 80));
    deze_ = &content.add<ReviveDeze>({.position = {center.x, center.y - 76}});
    reviveMeter_ = &content.add<ReviveMeter>({.position = center});
    content.add<MeterRow>({});
    addButtons();

    deze_->start();
    reviveMeter_->start();
    fadeIn({.time = kAppearTime});
}

void ScreenRevive::addBackground() {
    const Rect& screen = Screen::geometry().visible;
    constexpr Color kDusk{0.36f, 0.3f, 0.56f, 1};
    content.insert(newBackground(
        {TiledImage::Params{.image = {.image = Sheets::mineImageSheet, .frame = "bg_mine", .color = kDusk},
                            .tiling = {.constrainScale = true}}}));
    // Beams of light fall on the hero from above.
    const double top = screen.y, floor = screen.center().y + 150;
    for (const double width : {1.0, 0.8, 0.6}) {
        const double narrow = 50 * width, wide = 130 * width;
        content.add<Polygon>(
            {.corners = {{-narrow, top}, {narrow, top}, {wide, floor}, {-wide, floor}},
             .fill = Gradient{.from = Color{1, 0.93f, 0.75f, 0.22f}, .to = Color{1, 0.8f, 0.9f, 0}},
             .position = {screen.center().x, (top + floor) / 2}});
    }
}

void ScreenRevive::addButtons() {
    content.add<ButtonWidget>(
        {.style = ReviveStyles::ReviveNow,
         .name = "btRevive",
         .label = fmt::format("{}", reviveProduct().chargedCreditsOfType(kCreditCoins)),
         .position = Screen::fromCenter(150, 80),
         .onRelease = [this, appearedAt = Clock::frameTimestamp() + kAppearTime](const Touch& touch) {
             if (touch.startTime - appearedAt >= kIgnoreTapsTime) reviveNow();
         }});
    content.add<ButtonWidget>({.style = GeneralStylesheet::button::SettingsButton,
                               .name = "btSettings",
                               .position = Screen::fromBottomLeft(28, 28),
                               .onRelease = [this] { showSettings(); }});
}

void ScreenRevive::onStart() {
    ZBAds::showInterstitialIfNoCredits("ReviveScreen");
    ZBAudio::stopSound(kBGMTitle);
    ZBAudio::stopGroup(kGame2BGMGroup);
    ZBAudio::playSound(kSFXReviveFairyLoop);
    waitForRevival();
}

void ScreenRevive::onStop() {
    ZBAds::ignorePendingInterstitial();
    deze_->stop();
    reviveMeter_->stop();
    ZBAudio::stopSound(kSFXReviveFairyLoop);
    revivalSubscription_.cancel();
}

// Restores the sounds of this screen. In the settings, switching sound off stops the fairy's sound, and
// switching music on plays the title music.
void ScreenRevive::onOverlayEnded() {
    ZBAudio::stopSound(kBGMTitle);
    ZBAudio::playMusic(kSFXReviveFairyLoop);
    waitForRevival();
}

// Leaves the screen as soon as the hero is alive. The hero may have revived while the settings were open.
void ScreenRevive::waitForRevival() {
    if (ReviveManager::isHeroAlive()) return rise();
    revivalSubscription_ = ZBNotification::listen(kReviveManagerNotication, [this](auto& revival) {
        if (revival.phase == ReviveNotificationInfo::Phase::kRevived) rise();
    });
}

void ScreenRevive::reviveNow() {
    if (ReviveManager::timeToRevive() <= 0) return;  // don't take coins: the hero revives within a second
    const Product& product = reviveProduct();
    if (!product.canBuyProductWithCredits())
        return ZBNotification::announce(kShowShopPopupNotification, product.chargeCredits->front().name);
    const AtomicSave atomicSave;
    ZBShop::buy(&product, ZBShop::Payment::kCredits);
    ReviveManager::heroRevived(true);
}

void ScreenRevive::rise() {
    revivalSubscription_.cancel();
    ZBAudio::playSound(kSFXReviveScreen);
    ZBTouchLocker::lockGlobalTouch(*this);
    Touches::cancelAll();  // so that a button that the player is holding does nothing
    tweens.start(Tween::to(*diru_, {.y = diru_->y - 30,
                                    .alpha = 0,
                                    .rotation = diru_->rotation - 30,
                                    .time = 3000,
                                    .easing = Easing::inOutQuad}));
    timers.start({.duration = 1000, .onTick = [this] {
                      fadeOutTo([] { return std::make_unique<ScreenGame2>(); }, {.time = 1000});
                  }});
}

void ScreenRevive::showSettings() {
    ZBAudio::playSound(kSFXButtonIn);
    revivalSubscription_.cancel();
    Scenes::showOverlay<ScreenSettings>({.effect = Scenes::Effect::kSlideUp},
                                        ScreenSettings::Params{.inGame = true, .coveredContent = content});
}
