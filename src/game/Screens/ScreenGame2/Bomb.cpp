#include "game/Screens/ScreenGame2/Bomb.h"

#include "game/Configs/ZBAudioConfig.h"
#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "platform/TouchArea.h"
#include "zblibrary/scroll/Drag.h"
#include "zblibrary/style/Image.h"

namespace {

using ScreenGame2Stylesheet::spritesImageSheet;

constexpr double kExplosionScale = 4;

Sprite::Params sparkAnimation() {
    const auto frames = Sheet::load(spritesImageSheet)->numbersOf("cursor_bomb_spark%d", 1, 2);
    return {.image = spritesImageSheet, .sequences = {{.frames = frames, .time = 100}}};
}

// Repeats the last frame, so that the smoke stays a little longer.
Sprite::Params explosionAnimation() {
    auto frames = Sheet::load(spritesImageSheet)->numbersOf("explosion_hitredsmoke%02d", 1, 5);
    if (!frames.empty()) frames.push_back(frames.back());
    return {.image = spritesImageSheet, .sequences = {{.frames = frames, .time = 400, .loopCount = 1}}};
}

}  // namespace

Bomb::Bomb(Params params)
    : params_(std::move(params)),
      image_(add<Image>({.image = spritesImageSheet, .frame = "cursor_bomb"})),
      spark_(add<Sprite>(sparkAnimation())) {
    spark_.play();
    spark_.visible = false;
    deactivate();
    const Size& cell = params_.cellSize;
    add<TouchArea>(Rect{-cell.width / 2, -cell.height / 2, cell.width, cell.height});
    onTouch = [this](const Touch& touch) { return handle(touch); };
}

Bomb::~Bomb() {
    ZBAudio::stopSound(kSFXActiveBomb);
    ZBAudio::stopSound(kSFXBombLoop);
}

void Bomb::activate() {
    if (isActive()) return;
    spark_.visible = true;
    image_.tint = {};
    ZBAudio::playSound(kSFXActiveBomb, {.onComplete = [bomb = WeakRef<Bomb>(*this)](bool completed) {
                           if (completed && bomb && bomb->isActive()) ZBAudio::playSound(kSFXBombLoop);
                       }});
}

void Bomb::deactivate() {
    spark_.visible = false;
    image_.tint = {1, 0, 0, 1};
    ZBAudio::stopSound(kSFXActiveBomb);
    ZBAudio::stopSound(kSFXBombLoop);
}

void Bomb::explode() {
    auto& explosion = parent()->add<Sprite>(explosionAnimation());
    explosion.moveTo(position());
    explosion.scaleTo(kExplosionScale);
    explosion.removeOnEvent();
    explosion.play();
    remove();
}

bool Bomb::handle(const Touch& touch) {
    if (touch.phase == Touch::Phase::kBegan) {
        Touches::setFocus(touch.id, *this);
        isTap_ = !Touches::isDown(touchId_);
        touchId_ = touch.id;
        return true;
    }
    if (touch.id != touchId_) return touch.isOver();
    if (touch.distance() >= Drag::kMoveSensitivity) isTap_ = false;
    if (touch.phase == Touch::Phase::kMoved && !isTap_) params_.onDrag(touch);
    if (!touch.isOver()) return true;
    touchId_ = 0;
    if (isTap_ && touch.phase == Touch::Phase::kEnded && isActive()) params_.onTap();
    return true;
}
