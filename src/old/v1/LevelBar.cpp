#include "old/v1/LevelBar.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Checked.h"
#include "platform/Mask.h"

namespace old::v1 {

namespace {
constexpr double kPercentTime = 12;  // ms in which the bar fills by 1 %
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

void LevelBar::play(const SoundWithVolume& toPlay) {
    if (!toPlay.sound) return;
    playedSounds_.push_back(toPlay.sound);
    ZBAudio::playSound(*toPlay.sound, {.volume = toPlay.volume});
}

void LevelBar::setPercentComplete(Filling filling) {
    if (isBusy_) {
        queue_.push_back([this, filling = std::move(filling)] { setPercentComplete(filling); });
        return;
    }
    isBusy_ = true;
    // If a level needs no points, the caller divides by zero. Show such a level as full.
    if (!std::isfinite(filling.percent)) filling.percent = 100;
    const double fillX = params_.minX + filling.percent / 100 * (params_.maxX - params_.minX);
    const double percentChange =
        filling.percent - std::exchange(percent_, filling.percent).value_or(filling.percent);
    play(filling.sound);
    fillTween_ = Tween::to(*fill_, {.x = fillX,
                                    .time = std::max(kPercentTime * percentChange, 0.0),
                                    .completesOnCancelAll = true,
                                    .onStop = [this, filling = std::move(filling)] {
                                        isBusy_ = false;
                                        if (filling.callback) {
                                            filling.callback();
                                        } else if (!queue_.empty()) {
                                            const auto next = std::move(queue_.front());
                                            queue_.pop_front();
                                            next();
                                        }
                                        if (filling.sound.sound) ZBAudio::stopSound(*filling.sound.sound);
                                    }});
}

void LevelBar::levelUp(LevelUp up) {
    if (isBusy_) {
        queue_.push_back([this, up = std::move(up)] { levelUp(up); });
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
    fillTween_.pause();
    for (const SoundInfo* sound : playedSounds_) ZBAudio::pauseSound(*sound);
}

void LevelBar::resume() {
    fillTween_.resume();
    for (const SoundInfo* sound : playedSounds_) ZBAudio::resumeSound(*sound);
}

void LevelBar::stop() {
    fillTween_ = {};
    isBusy_ = false;
    queue_.clear();
    stopAllSounds();
}

void LevelBar::stopAllSounds() {
    for (const SoundInfo* sound : std::exchange(playedSounds_, {})) ZBAudio::stopSound(*sound);
}

}  // namespace old::v1
