// The player's level beside a bar that fills on the way to the next one.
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
    std::string mask;  // of the fill
};

//     auto& bar = add<LevelBar>({.style = {.text = {.size = 14},
//                                          .background = {.image = "assets/bar.png"},
//                                          .fill = {.image = "assets/bar_fill.png"},
//                                          .mask = "assets/bar_mask.png"},
//                                .position = {80, 20}});
//     bar.setPercentComplete({.percent = 40});
//
// What is asked of it while it fills waits until it is done. What an `onComplete` asks for comes first.
class LevelBar : public AnchoredGroup {
public:
    struct Params {
        LevelBarStyle style;
        std::string levelStringFormat = "LEVEL %02d";
        int initialLevel = 1;
        double initialPercent = 0;
        Optional<Point> position;  // left out: the middle of the screen
        Point offset{5, -3};       // of the frame from the text
        // Of the fill's middle, seen from the middle of the frame, at 0 and at 100 percent.
        std::optional<double> minX{};  // left out: as far to the left as the fill is wide
        double maxX = 0;
    };
    explicit LevelBar(const Params& params);

    struct SoundWithVolume {
        const SoundInfo* sound = nullptr;
        double volume = 1;
    };
    struct Filling {
        double percent = 0;
        SoundWithVolume sound;  // while it fills
        bool notAnimated = false;
        double timeFactor = 12;  // ms a percent
        Callback<void()> onStart;
        Callback<void()> onComplete;
    };
    void setPercentComplete(Filling filling);

    // Fills the bar, shows the level and begins anew.
    struct LevelUp {
        int level = 1;
        SoundWithVolume sound;  // with the new level
        SoundWithVolume barSound;
        Callback<void()> onStart;
        Callback<void()> onComplete;
    };
    void levelUp(LevelUp up);

    std::string levelString(int level) const;
    void setLevelString(int level) { level_->setText(levelString(level)); }

    double currentPercent() const { return percent_; }  // the last that it was told to show
    bool isBusy() const { return isBusy_; }
    void pause();
    void resume();
    void stop();           // forgets what waits
    void stopAllSounds();  // that it has played

    Rect box() const override { return box_; }

protected:
    void onRemove() override { stop(); }

private:
    void play(const SoundWithVolume& toPlay);
    void complete(const Filling& filling, double fillX);

    Params params_;
    Rect box_;  // of the first label and the frame, which stand still whatever comes
    StyledText* level_;
    Image* fill_;
    double percent_;
    bool isBusy_ = false;
    std::deque<Callback<void()>> queue_;
    std::set<const SoundInfo*> playedSounds_;  // that it has played
    Tween fillTween_;
};
