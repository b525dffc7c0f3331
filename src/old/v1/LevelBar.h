// Older level bar. Use zblibrary/widgets/LevelBar.h instead. This version has no `notAnimated`, `timeFactor`
// and `onStart`, and calls the callback of `levelUp` before the bar is empty again.
#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Tween.h"
#include "zblibrary/widgets/LevelBar.h"

namespace old::v1 {

// While the bar is filling, further calls of `setPercentComplete` and `levelUp` wait in a queue. A filling
// with a callback doesn't continue the queue, so its callback must start another filling.
class LevelBar : public AnchoredGroup {
public:
    struct Params {
        LevelBarStyle style{};
        std::string levelStringFormat = "LEVEL %02d";
        int initialLevel = 1;
        double initialPercent = 0;
        Point position{};
        Point offset{5, -3};  // from the right end of the text to the left end of the frame
        // The fill isn't stretched, but moves sideways. Its centre is at `minX` for 0 % and at `maxX` for
        // 100 %, relative to the centre of the frame.
        double minX = 0;
        double maxX = 0;
    };
    explicit LevelBar(const Params& params);

    using SoundWithVolume = ::LevelBar::SoundWithVolume;
    struct Filling {
        double percent = 0;
        SoundWithVolume sound{};
        Callback<void()> callback{};
    };
    void setPercentComplete(Filling filling);

    struct LevelUp {
        int level = 1;
        SoundWithVolume sound{};
        SoundWithVolume barSound{};
        Callback<void()> callback{};
    };
    void levelUp(LevelUp up);

    std::string levelString(int level) const;
    void setLevelString(int level) { level_->setText(levelString(level)); }

    double currentPercent() const { return *percent_; }  // already the new value while the bar is filling
    bool isBusy() const { return isBusy_; }
    void pause();
    void resume();
    void stop();
    void stopAllSounds();  // stops all playbacks of the sounds that this bar has played

    Rect box() const override { return box_; }

protected:
    void onRemove() override { stop(); }

private:
    void play(const SoundWithVolume& toPlay);

    Params params_;
    Rect box_;  // the bounding box with an empty text, so that a longer text doesn't move the bar
    StyledText* level_;
    Image* fill_;
    std::optional<double> percent_;
    bool isBusy_ = false;
    std::deque<Callback<void()>> queue_;
    std::vector<const SoundInfo*> playedSounds_;
    Tween fillTween_;
};

}  // namespace old::v1
