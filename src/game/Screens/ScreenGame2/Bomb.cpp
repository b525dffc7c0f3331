#include "game/Screens/ScreenGame2/Bomb.h"

#include <cmath>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "zblibrary/style/Image.h"

namespace {

using ScreenGame2Stylesheet::spritesImageSheet;

constexpr double kTapWay = 10;  // a touch that went further was a drag
constexpr double kExplosionScale = 4;

Sprite::Params animation(const std::vector<const char*>& frames, double time, int loops) {
    const auto sheet = Sheet::load(spritesImageSheet);
    Sprite::Sequence sequence{.name = "kSequenceIdle", .time = time, .loops = loops};
    for (const char* frame : frames) sequence.frames.push_back(sheet->numberOf(frame));
    return {.image = spritesImageSheet, .sequences = {sequence}};
}

}  // namespace

Bomb::Bomb(Params params)
    : params_(std::move(params)),
      image_(add<Image>({.image = spritesImageSheet, .frame = "cursor_bomb"})),
      spark_(add<Sprite>(animation({"cursor_bomb_spark1", "cursor_bomb_spark2"}, 100, 0))) {
    spark_.play();
    spark_.visible = false;
    deactivate();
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
    ZBAudio::playSound(kSFXActiveBomb, {.onComplete = [bomb = Ref<Bomb>(*this)](bool completed) {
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
    auto& explosion = parent()->add<Sprite>(
        animation({"explosion_hitredsmoke01", "explosion_hitredsmoke02", "explosion_hitredsmoke03",
                   "explosion_hitredsmoke04", "explosion_hitredsmoke05", "explosion_hitredsmoke05"},
                  400, 1));
    explosion.moveTo(position());
    explosion.scaleTo(kExplosionScale);
    explosion.onEvent = [&explosion](Sprite::Event) { explosion.remove(); };
    explosion.play();
    remove();
}

bool Bomb::handle(const Touch& touch) {
    if (touch.phase == Touch::Phase::kBegan) {
        Touches::setFocus(touch.id, *this);
        dragId_ = touch.id;
        return true;
    }
    if (touch.id != dragId_) return touch.isOver();
    if (touch.phase == Touch::Phase::kMoved) params_.onDrag(touch);
    if (!touch.isOver()) return true;
    dragId_ = 0;
    const Point way = touch.position - touch.start;
    const bool isTap = touch.phase == Touch::Phase::kEnded && std::hypot(way.x, way.y) < kTapWay;
    if (isTap && isActive()) params_.onTap();
    return true;
}
