#include "old/v1/LevelBar.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Checked.h"
#include "platform/Mask.h"

namespace old::v1 {

namespace {
constexpr double kPercentTime = 12;  // ms
}

LevelBar::LevelBar(const Params& params) : params_(params) {
    const LevelBarStyle& style = params_.style;
    moveTo(params_.position);
    level_ = &add<StyledText>({.style = style.text, .anchor = {1, 0.5}});
    Image& frame = withErrorContext("newLevelBar - Cant find level bar background",
                                    [&]() -> Image& { return add<Image>(style.background); });
    frame.moveTo(params_.offset + Point{frame.width() / 2, 0});
    box_ = Group::box();
    setLevelString(params_.initialLevel);
    Group& masked = add<Group>();
    masked.moveTo(frame.position());
    if (!style.mask.empty()) masked.mask = Mask::load(style.mask);
    fill_ = &withErrorContext("newLevelBar - Cant find level bar fill",
                              [&]() -> Image& { return masked.add<Image>(style.fill); });
    fill_->x = params_.minX;
    setPercentComplete({.percent = params_.initialPercent});
}

std::string LevelBar::levelString(int level) const { return checkedFormat(params_.levelStringFormat, level); }

void LevelBar::play(const SoundWithVolume& noise) {
    if (!noise.sound) return;
    sounds_.push_back(noise.sound);
    ZBAudio::playSound(*noise.sound, {.volume = noise.volume});
}

void LevelBar::setPercentComplete(Filling filling) {
    if (isBusy_) {
        waiting_.push_back([this, filling = std::move(filling)] { setPercentComplete(filling); });
        return;
    }
    isBusy_ = true;
    if (!std::isfinite(filling.percent)) filling.percent = 100;  // of a level that needs nothing
    const double place = params_.minX + filling.percent / 100 * (params_.maxX - params_.minX);
    const double way = filling.percent - std::exchange(percent_, filling.percent).value_or(filling.percent);
    play(filling.sound);
    filling_ = Tween::to(*fill_, {.x = place,
                                  .time = std::max(kPercentTime * way, 0.0),
                                  .completesOnCancelAll = true,
                                  .onStop = [this, filling = std::move(filling)] {
                                      isBusy_ = false;
                                      if (filling.callback) {
                                          filling.callback();
                                      } else if (!waiting_.empty()) {
                                          const auto next = std::move(waiting_.front());
                                          waiting_.pop_front();
                                          next();
                                      }
                                      if (filling.sound.sound) ZBAudio::stopSound(*filling.sound.sound);
                                  }});
}

void LevelBar::levelUp(LevelUp up) {
    if (isBusy_) {
        waiting_.push_back([this, up = std::move(up)] { levelUp(up); });
        return;
    }
    setPercentComplete({.percent = 100, .sound = up.barSound, .callback = [this, up] {
                            play(up.sound);
                            setLevelString(up.level);
                            setPercentComplete({});
                            up.callback();
                        }});
}

void LevelBar::pause() {
    filling_.pause();
    for (const SoundInfo* sound : sounds_) ZBAudio::pauseSound(*sound);
}

void LevelBar::resume() {
    filling_.resume();
    for (const SoundInfo* sound : sounds_) ZBAudio::resumeSound(*sound);
}

void LevelBar::stop() {
    filling_ = {};
    isBusy_ = false;
    waiting_.clear();
    stopAllSounds();
}

void LevelBar::stopAllSounds() {
    for (const SoundInfo* sound : std::exchange(sounds_, {})) ZBAudio::stopSound(*sound);
}

}  // namespace old::v1
