// Unlike today's level bar it always moves, 12 ms a percent, has no callbacks at the start, and runs the
// callback of a new level while it empties.
#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Tween.h"
#include "zblibrary/widgets/LevelBar.h"

namespace old::v1 {

// A request waits while another one runs; the end of one with a callback lets nothing further in.
class LevelBar : public AnchoredGroup {
public:
    struct Params {
        LevelBarStyle style{};
        std::string levelStringFormat = "LEVEL %02d";
        int initialLevel = 1;
        double initialPercent = 0;
        Point position{};
        Point offset{5, -3};  // of the frame from the text
        double minX = 0;      // of the fill at 0 percent, and at 100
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

    double currentPercent() const { return *percent_; }  // the last that it was told to show
    bool isBusy() const { return isBusy_; }
    void pause();
    void resume();
    void stop();
    void stopAllSounds();  // that it has played

    Rect box() const override { return box_; }

protected:
    void onRemove() override { stop(); }

private:
    void play(const SoundWithVolume& toPlay);

    Params params_;
    Rect box_;  // of the frame, from the end of the label on: it stands still whatever comes
    StyledText* level_;
    Image* fill_;
    std::optional<double> percent_;
    bool isBusy_ = false;
    std::deque<Callback<void()>> queue_;
    std::vector<const SoundInfo*> playedSounds_;
    Tween fillTween_;
};

}  // namespace old::v1
