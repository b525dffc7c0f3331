#include "zblibrary/widgets/LevelBar.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Checked.h"
#include "platform/Mask.h"
#include "platform/Screen.h"

LevelBar::LevelBar(const Params& params) : params_(params), percent_(params.initialPercent) {
    const LevelBarStyle& style = params_.style;
    moveTo(params_.position.value_or(Screen::geometry().visible.center()));
    level_ = &add<StyledText>(
        {.style = style.text, .label = levelString(params_.initialLevel), .anchor = {1, 0.5}});
    Image& frame = withErrorContext("newLevelBar - Cant find level bar background",
                                    [&]() -> Image& { return add<Image>(style.background); });
    frame.moveTo(params_.offset + Point{frame.width() / 2, 0});
    box_ = Group::box();
    Group& masked = add<Group>();
    masked.moveTo(frame.position());
    if (!style.mask.empty()) masked.mask = Mask::load(style.mask);
    fill_ = &withErrorContext("newLevelBar - Cant find level bar fill",
                              [&]() -> Image& { return masked.add<Image>(style.fill); });
    setPercentComplete({.percent = params_.initialPercent, .notAnimated = true});
}

std::string LevelBar::levelString(int level) const { return checkedFormat(params_.levelStringFormat, level); }

void LevelBar::play(const SoundWithVolume& toPlay) {
    if (!toPlay.sound) return;
    playedSounds_.insert(toPlay.sound);
    ZBAudio::playSound(*toPlay.sound, {.volume = toPlay.volume});
}

void LevelBar::setPercentComplete(Filling filling) {
    if (isBusy_) {
        queue_.push_back([this, filling = std::move(filling)] { setPercentComplete(filling); });
        return;
    }
    isBusy_ = true;
    // If a level needs no points, the caller may have divided by 0. Such a level counts as complete.
    if (!std::isfinite(filling.percent)) filling.percent = 100;
    filling.onStart();
    if (!isBusy_) return;  // `onStart` has called `stop`
    const double empty = params_.minX.value_or(params_.maxX - fill_->width());
    const double fillX = empty + filling.percent / 100 * (params_.maxX - empty);
    const double percentChange = filling.percent - std::exchange(percent_, filling.percent);
    play(filling.sound);
    if (filling.notAnimated) return complete(filling, fillX);
    const double time = std::max(0.0, filling.timeFactor * percentChange);  // no animation if the value falls
    fillTween_ =
        Tween::to(*fill_, {.x = fillX, .time = time, .onStop = [this, filling = std::move(filling), fillX] {
                               complete(filling, fillX);
                           }});
}

// Ends the filling and runs the next queued call. But if `onComplete` has already started another filling,
// the queue waits for it.
void LevelBar::complete(const Filling& filling, double fillX) {
    fill_->x = fillX;
    isBusy_ = false;
    if (filling.sound.sound) ZBAudio::stopSound(*filling.sound.sound);
    filling.onComplete();
    if (isBusy_ || queue_.empty()) return;
    const auto next = std::move(queue_.front());
    queue_.pop_front();
    next();
}

void LevelBar::levelUp(LevelUp up) {
    if (isBusy_) {
        queue_.push_back([this, up = std::move(up)] { levelUp(up); });
        return;
    }
    setPercentComplete(
        {.percent = 100, .sound = up.barSound, .onStart = up.onStart, .onComplete = [this, up] {
             play(up.sound);
             setLevelString(up.level);
             setPercentComplete({.percent = 0, .onComplete = up.onComplete});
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
