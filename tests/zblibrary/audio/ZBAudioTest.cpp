#include <gtest/gtest.h>

#include <functional>
#include <optional>
#include <string>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Device.h"
#include "platform/Frame.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/audio/ZBAudio.h"
#include "zblibrary/core/AdNotifications.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

// All sounds use the same file, a tone of half a second.
const SoundInfo kMusic{.file = "tone.ogg", .isBackground = true, .loops = Sound::kForever};
const SoundInfo kPick{.file = "tone.ogg"};
const SoundInfo kFading{.file = "tone.ogg", .fadeout = 200};
const SoundInfo kOnThreeOrFour{.file = "tone.ogg", .channels = {3, 4}};
const SoundInfo kVoices{.variants = {kPick, kPick, kPick}};
const SoundInfo kSteps{.variants = {kPick, kPick, kPick}, .sequentialLoop = true};
const SoundInfo kMapMusic{.variants = {kMusic, kMusic}};
const SoundGroup kAll{&kMusic, &kPick, &kFading, &kOnThreeOrFour, &kVoices, &kSteps, &kMapMusic};

class Audio : public testing::Test {
protected:
    Audio() {
        Files::setFolder(Files::Folder::kResources, kTestData);
        ZBSettings::start({});
        ZBAudio::start();
        ZBAudio::loadSoundGroup(kAll);
    }
    ~Audio() override {
        ZBAudio::stop();
        ZBSettings::stop();
        Sound::stop();
    }

    // Returns the index of the variant that is played. Finds it by pausing one variant after the other.
    static size_t playVariant(const SoundInfo& sound) {
        const int channel = ZBAudio::playSound(sound);
        size_t found = 99;
        for (size_t i = 0; i < sound.variants.size(); ++i) {
            ZBAudio::pauseSound(sound.variants[i]);
            if (!Sound::isPlaying(channel) && found == 99) found = i;
        }
        Sound::stop(channel);
        return found;
    }

    const TemporaryFolder documents{Files::Folder::kDocuments};
};

}  // namespace

TEST_F(Audio, PlaysVariantsInTurnOrAtRandom) {
    for (const size_t expected : {0, 1, 2, 0}) EXPECT_EQ(playVariant(kSteps), expected);
    ZBAudio::stopSound(kSteps);
    EXPECT_EQ(playVariant(kSteps), 0u);

    size_t last = playVariant(kVoices);
    for (int i = 0; i < 30; ++i) {
        const size_t next = playVariant(kVoices);
        EXPECT_NE(next, last);
        last = next;
        if (i % 2) ZBAudio::stopWithFadeOut(kVoices, 60);  // unlike `stopSound`, remembers the last variant
    }

    last = playVariant(kMapMusic);
    for (int i = 0; i < 10; ++i) EXPECT_EQ(playVariant(kMapMusic), last);
}

TEST_F(Audio, StopsAllPlaybacksOfASound) {
    std::string log;
    const auto note = [&](bool completed) { log += completed ? "completed " : "stopped "; };
    const int first = ZBAudio::playSound(kPick, {.onComplete = note});
    Frame::advance();
    const int second = ZBAudio::playSound(kPick, {.onComplete = note});
    const int other = ZBAudio::playSound(kFading, {.onComplete = note});
    ZBAudio::stopSound(kPick);
    EXPECT_FALSE(Sound::isActive(first) || Sound::isActive(second));
    EXPECT_EQ(log, "stopped stopped ");
    ZBAudio::stopSound(kFading, true);
    Frame::advanceFor(150);
    EXPECT_TRUE(Sound::isPlaying(other));
    Frame::advanceFor(100);
    EXPECT_EQ(log, "stopped stopped stopped ");
    EXPECT_TRUE(ZBAudio::soundIsLoaded(kFading)) << "needed until the fade-out ended";
    ZBAudio::stopSound(kFading, true);
    EXPECT_FALSE(ZBAudio::soundIsLoaded(kFading));
}

TEST_F(Audio, ResumesMusicWhereItFadedOut) {
    const auto fade = [](const SoundInfo& sound) {
        ZBAudio::playSound(sound);
        Frame::advanceFor(700);  // until its second loop
        ZBAudio::stopWithFadeOut(sound, 60);
        Frame::advanceFor(100);
    };
    fade(kMusic);
    EXPECT_NEAR(Sound::positionOf(ZBAudio::playSound(kMusic)), 200, 20);
    ZBAudio::stopSound(kMusic);
    EXPECT_EQ(Sound::positionOf(ZBAudio::playSound(kMusic)), 0);
    ZBAudio::stopSound(kMusic);

    fade(kMusic);
    EXPECT_EQ(Sound::positionOf(ZBAudio::playSingleSound(kMusic)), 0);
    ZBAudio::stopSound(kMusic);

    const SoundInfo drip{.file = "tone.ogg", .loops = Sound::kForever};
    ZBAudio::loadSound(drip);
    fade(drip);
    EXPECT_EQ(Sound::positionOf(ZBAudio::playSound(drip)), 0) << "only music resumes";
    ZBAudio::stopSound(drip);
}

TEST_F(Audio, PlaysASoundSeveralTimesAtOnce) {
    std::string log;
    const int low = ZBAudio::playSound(kPick, {.onComplete = [&](bool) { log += "low "; }});
    const int high = ZBAudio::playSound(kPick, {.pitch = 2, .onComplete = [&](bool) { log += "high "; }});
    EXPECT_NE(low, high);
    Frame::advanceFor(600);
    EXPECT_EQ(log, "high low ");
}

TEST_F(Audio, TriesTheChannelsOfASoundInOrder) {
    testing::internal::CaptureStderr();
    for (const int expected : {3, 4, 0}) {
        EXPECT_EQ(ZBAudio::playSound(kOnThreeOrFour), expected);
        ZBAudio::pauseSound(kOnThreeOrFour);
    }
    EXPECT_TRUE(Sound::isActive(3) && Sound::isActive(4));
    EXPECT_NE(testing::internal::GetCapturedStderr().find("no channel"), std::string::npos);
}

TEST_F(Audio, ReportsAMissingSoundAsNotLoaded) {
    static const SoundInfo missing{.file = "missing.ogg"};
    EXPECT_EQ(ZBAudio::playSound(missing), 0);
    EXPECT_FALSE(ZBAudio::soundIsLoaded(missing));
}

TEST_F(Audio, ObeysThePlayersSettings) {
    const int song = ZBAudio::playSound(kMusic);
    const int pick = ZBAudio::playSound(kPick);
    ZBAudio::setEnableBgm(false);
    EXPECT_FALSE(Sound::isActive(song));
    EXPECT_TRUE(Sound::isPlaying(pick));
    EXPECT_EQ(ZBAudio::playSound(kMusic), 0);
    EXPECT_NE(ZBAudio::playSound(kPick), 0);

    ZBAudio::stop();
    ZBAudio::start();  // the next start of the game
    EXPECT_FALSE(ZBAudio::getEnableBgm());
    EXPECT_TRUE(ZBAudio::getEnableSfx());
    ZBAudio::setEnableBgm(true);
    EXPECT_EQ(ZBSettings::read<bool>("kZBBgmEnabled"), true);
}

TEST_F(Audio, MutesGroups) {
    const SoundGroup steps{&kSteps};
    ZBAudio::muteGroup(steps);
    EXPECT_EQ(ZBAudio::playSound(kSteps), 0);
    EXPECT_NE(ZBAudio::playSound(kPick), 0);
    ZBAudio::unmuteGroup(steps);
    EXPECT_EQ(playVariant(kSteps), 1u);  // the muted call has chosen variant 0
}

TEST_F(Audio, IsSilentWhileAVideoAdPlays) {
    const int playing = ZBAudio::playSound(kMusic);
    const int paused = ZBAudio::playSound(kPick);
    ZBAudio::pauseSound(kPick);
    ZBNotification::notify(kZBAdsWillStartVideo);
    EXPECT_FALSE(Sound::isPlaying(playing));
    EXPECT_FALSE(ZBAudio::getEnableBgm());
    EXPECT_EQ(ZBAudio::playSound(kPick), 0);
    ZBNotification::notify(kZBAdsDidStopVideo);
    EXPECT_TRUE(Sound::isPlaying(playing));
    EXPECT_FALSE(Sound::isPlaying(paused));
    EXPECT_TRUE(ZBAudio::getEnableBgm());
}

TEST_F(Audio, ResumesAfterAnAdHoweverItEnds) {
    double now = 1000;
    Clock::replaceWallTime([&] { return now; });
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"told", [] { ZBNotification::notify(kZBAdsDidStopVideo); }},
        {"closed", [] { ZBNotification::notify(kZBInterstitialClosedEvent); }},
        {"left by its link", [&] {
             Application::suspend();
             now += 40;
             Application::resume();
         }}};
    for (const auto& [name, end] : ends) {
        ZBNotification::notify(kZBAdsWillStartVideo);
        ZBAudio::playMusic(kMusic);  // by the next screen, below the ad
        const int music = ZBAudio::playSound(kMusic);
        EXPECT_TRUE(Sound::isActive(music) && !Sound::isPlaying(music)) << name;
        ZBAudio::resumeAllChannels();
        EXPECT_FALSE(Sound::isPlaying(music)) << name;
        end();
        EXPECT_TRUE(Sound::isPlaying(music)) << name;
        EXPECT_TRUE(ZBAudio::getEnableBgm()) << name;
        ZBAudio::stopSound(kMusic);
    }
    Clock::replaceWallTime({});
}

TEST_F(Audio, ReturnsTheNumberOfAffectedChannels) {
    const int first = ZBAudio::playSound(kPick);
    Frame::advance();
    const int second = ZBAudio::playSound(kPick);
    const int music = ZBAudio::playSound(kMusic);
    const ZBAudio::Channels all{first, second, music, 31};
    EXPECT_EQ(ZBAudio::pauseChannels(all), 3);
    EXPECT_EQ(ZBAudio::pauseChannels(all), 0);
    EXPECT_EQ(ZBAudio::resumeChannels({first, 31}), 1);
    EXPECT_TRUE(Sound::isPlaying(first));
    EXPECT_FALSE(Sound::isPlaying(music));
    EXPECT_EQ(ZBAudio::stopChannels({first, 31}), 1);
    EXPECT_EQ(ZBAudio::stopSfx(), 1);
    ZBAudio::playSound(kFading);
    EXPECT_EQ(ZBAudio::stopSound(kFading), 0) << "channels that fade out aren't counted";
    EXPECT_EQ(ZBAudio::stopAll(), 2);
}

TEST_F(Audio, SilencesSoundsThatAreFadingOut) {
    const std::pair<const char*, void (*)()> cases[] = {
        {"the player's switch", [] { ZBAudio::setEnableSfx(false); }},
        {"a pause", ZBAudio::pauseAllChannels},
        {"an ad", [] { ZBNotification::notify(kZBAdsWillStartVideo); }},
        {"the end of the service", ZBAudio::stop},
    };
    for (const auto& [name, action] : cases) {
        const int channel = ZBAudio::playSound(kFading);
        ZBAudio::stopWithFadeOut(kFading, 3000);
        action();
        EXPECT_FALSE(Sound::isPlaying(channel)) << name;
        ZBAudio::stop();
        ZBSettings::write("kZBSfxEnabled", true);
        ZBAudio::start();
        ZBAudio::loadSound(kFading);
        Frame::advance();
    }
}

TEST_F(Audio, ResumesPausedMusicForTheNextScreen) {
    const int music = ZBAudio::playSound(kMusic);
    ZBAudio::pauseAllChannels();
    ZBAudio::playMusic(kMusic);
    EXPECT_TRUE(Sound::isPlaying(music));
    EXPECT_EQ(ZBAudio::stopSound(kMusic), 1);
}

TEST_F(Audio, DoesNotConfuseANewSoundWithADestroyedOne) {
    std::optional<SoundInfo> tune(kMusic);  // the next `emplace` creates a sound at the same address
    ZBAudio::loadSound(*tune);
    const int first = ZBAudio::playSound(*tune);
    tune.reset();
    EXPECT_TRUE(Sound::isPlaying(first));
    tune.emplace(kPick);
    EXPECT_FALSE(ZBAudio::soundIsLoaded(*tune) || ZBAudio::soundIsPlaying(*tune));
    ZBAudio::loadSound(*tune);
    *tune = SoundInfo{.file = "other.ogg"};
    EXPECT_FALSE(ZBAudio::soundIsLoaded(*tune));
    tune.reset();
    ZBAudio::setEnableSfx(false);
    EXPECT_TRUE(Sound::isPlaying(first));
    EXPECT_EQ(ZBAudio::stopBgm(), 1);
}

TEST_F(Audio, MayBeStoppedByACompletionCallback) {
    for (const bool endsAll : {false, true}) {
        const auto stop = [&](bool) {
            ZBAudio::stopSound(kFading);
            if (endsAll) ZBAudio::stop();
        };
        for (int i = 0; i < 2; ++i, Frame::advance()) ZBAudio::playSound(kFading, {.onComplete = stop});
        ZBAudio::pauseSound(kFading);
        ZBAudio::stopSound(kFading);  // paused sounds stop immediately, inside this call
        Frame::advance();
        EXPECT_FALSE(ZBAudio::soundIsPlaying(kFading));
    }
    EXPECT_EQ(ZBAudio::stopSound(kFading), 0) << "the service has stopped";
    ZBAudio::start();
}

TEST_F(Audio, IsSilentIfThePlayerHearsOtherMusic) {
    deviceInfo = {.system = "iphone os", .isOtherAudioPlaying = true};
    ZBAudio::stop();
    ZBAudio::start();
    deviceInfo = {};
    EXPECT_FALSE(ZBAudio::getEnableBgm() || ZBAudio::getEnableSfx());
    EXPECT_EQ(ZBSettings::read("kZBSfxEnabled", true), true) << "the saved setting must not change";
    ZBAudio::setEnableSfx(false);
    EXPECT_FALSE(ZBSettings::read<bool>("kZBSfxEnabled")) << "unchanged, so not written";
    ZBAudio::setEnableSfx(false, true);
    EXPECT_EQ(ZBSettings::read<bool>("kZBSfxEnabled"), false);
}

TEST_F(Audio, AppliesCallsToAllVariantsOfASound) {
    const SoundInfo drip{.file = "tone.ogg", .loops = Sound::kForever};
    const SoundInfo drips{.variants = {drip, drip}};
    testing::internal::CaptureStderr();
    ZBAudio::loadSound(drips);
    EXPECT_TRUE(ZBAudio::soundIsLoaded(drips));
    const int first = ZBAudio::playSound(drips);
    Frame::advance();
    const int second = ZBAudio::playSound(drips);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
    ASSERT_NE(first, second);
    ZBAudio::pauseSound(drips);
    EXPECT_FALSE(Sound::isPlaying(first) || Sound::isPlaying(second));
    EXPECT_EQ(ZBAudio::stopSound(drips, true), 2);
    EXPECT_FALSE(ZBAudio::soundIsPlaying(drips) || ZBAudio::soundIsLoaded(drips));
}

TEST_F(Audio, StopsAllSoundsWithTheService) {
    std::string log;
    const int music = ZBAudio::playSound(kMusic, {.onComplete = [&](bool) {
                                             log += "ended";
                                             ZBAudio::playSound(kMusic);
                                         }});
    ZBAudio::stop();
    EXPECT_EQ(log, "ended");
    EXPECT_FALSE(Sound::isActive(music));
    ZBAudio::start();
}
