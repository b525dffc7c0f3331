// The player's level, and a bar that shows the progress to the next level.
#pragma once

#include <deque>
#include <optional>
#include <set>
#include <string>

#include "platform/Callback.h"
#include "platform/Optional.h"
#include "platform/Tween.h"
#include "zblibrary/audio/ZBAudio.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/StyledText.h"

struct LevelBarStyle {
    TextStyle text;
    ImageParams background;
    ImageParams fill;
    std::string mask;  // file of the mask for the fill
};

//     auto& bar = add<LevelBar>({.style = {.text = {.size = 14},
//                                          .background = {.image = "assets/bar.png"},
//                                          .fill = {.image = "assets/bar_fill.png"},
//                                          .mask = "assets/bar_mask.png"},
//                                .position = {80, 20}});
//     bar.setPercentComplete({.percent = 40});
//
// While the bar is filling, further calls of `setPercentComplete` and `levelUp` are queued. But the first
// call from an `onComplete` callback runs immediately, before the queued calls.
class LevelBar : public AnchoredGroup {
public:
    struct Params {
        LevelBarStyle style;
        std::string levelStringFormat = "LEVEL %02d";
        int initialLevel = 1;
        double initialPercent = 0;
        Optional<Point> position;  // default: the centre of the screen
        Point offset{5, -3};       // from the right end of the text to the left end of the background
        // Horizontal position of the fill's centre, relative to the centre of the background.
        std::optional<double> minX{};  // at 0 %; default: `maxX` minus the width of the fill
        double maxX = 0;               // at 100 %
    };
    explicit LevelBar(const Params& params);

    struct SoundWithVolume {
        const SoundInfo* sound = nullptr;
        double volume = 1;
    };
    struct Filling {
        double percent = 0;
        SoundWithVolume sound;  // plays while the bar fills
        bool notAnimated = false;
        double timeFactor = 12;  // ms per percent
        Callback<void()> onStart;
        Callback<void()> onComplete;
    };
    void setPercentComplete(Filling filling);

    struct LevelUp {
        int level = 1;
        SoundWithVolume sound;  // plays when the new level is shown
        SoundWithVolume barSound;
        Callback<void()> onStart;
        Callback<void()> onComplete;
    };
    // Fills the bar to 100 %, shows the new level and empties the bar.
    void levelUp(LevelUp up);

    std::string levelString(int level) const;
    void setLevelString(int level) { level_->setText(levelString(level)); }

    double currentPercent() const { return percent_; }  // already the new value while the bar is filling
    bool isBusy() const { return isBusy_; }
    void pause();
    void resume();

    // Stops the fill and the sounds, and discards queued fills and level-ups. Doesn't call any `onComplete`.
    void stop();
    void stopAllSounds();  // stops all playbacks of the sounds that this bar has played

    Rect box() const override { return box_; }

protected:
    void onRemove() override { stop(); }

private:
    void play(const SoundWithVolume& toPlay);
    void complete(const Filling& filling, double fillX);

    Params params_;
    // Calculated with the first label, so that a longer text doesn't move the bar.
    Rect box_;
    StyledText* level_;
    Image* fill_;
    double percent_;
    bool isBusy_ = false;
    std::deque<Callback<void()>> queue_;
    std::set<const SoundInfo*> playedSounds_;
    Tween fillTween_;
};
