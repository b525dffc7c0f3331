/*
 * Plays sounds into memory instead of a device, and measures the rendered samples. The game and
 * the output move separately: `Frame::advance` lets the game react, for example by ending a sound,
 * and `Sound::render` consumes the samples. `loudness` does both in steps of 10 ms, so the calls
 * of it in a test form a timeline. Sounds, channels and reservations are static state, which is
 * why the fixture starts and stops the sound system around each test.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <limits>
#include <string>

#include "platform/Frame.h"
#include "platform/Sound.h"
#include "platform/SoundClip.h"
#include "platform/SoundOutput.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"

namespace {

// tone.ogg is a steady tone of 500 ms.
class Sounds : public testing::Test {
protected:
    // The folder has to be set before the clip is loaded.
    Sounds() {
        Files::setFolder(Files::Folder::kResources, kTestData);
        Sound::startInMemory();
        tone = Sound::load("tone.ogg");
    }
    // The members still exist while this body runs. That matters because the callbacks from
    // `recordEnd` write to `end`.
    ~Sounds() override { Sound::stop(); }

    // Runs the game for `ms`, and returns how loud the sound was (root mean square).
    static double loudness(double ms) {
        // The length is rounded up to steps of 10 ms. It has to be positive, otherwise there are
        // no samples to divide by.
        double sum = 0;
        size_t count = 0;
        for (; ms > 0; ms -= 10) {
            Frame::advance(10);
            for (const float sample : Sound::render(10)) {
                sum += sample * sample;
                ++count;
            }
        }
        return std::sqrt(sum / static_cast<double>(count));
    }

    // The callback refers to this fixture and notes whether the sound reached its end or was cut
    // off.
    Callback<void(bool)> recordEnd() {
        return [this](bool completed) { end = completed ? "completed" : "stopped"; };
    }

    Sound::Clip tone;
    std::string end;
};

}  // namespace

TEST_F(Sounds, PlayForTheirDurationAndThenEnd) {
    struct Case {
        const char* name;
        Sound::Params params;
        double duration;
    };
    // `loops` counts the repetitions after the first pass, so 2 loops last 3 * 500 = 1500 ms. A
    // start at 200 shortens just the first pass: 300 + 500 = 800. With the largest `int`, loops +
    // 1 would overflow.
    const Case cases[] = {
        {"once", {}, 500},
        {"three times", {.loops = 2}, 1500},
        {"cut short", {.loops = Sound::kForever, .duration = 800}, 800},
        {"the maximum number of loops", {.loops = std::numeric_limits<int>::max(), .duration = 800}, 800},
        {"an octave higher", {.pitch = 2}, 250},
        {"twice, first from 200 ms", {.loops = 1, .start = 200}, 800},
    };
    for (const auto loading : {Sound::Loading::kWhole, Sound::Loading::kStreamed}) {
        tone = Sound::load("tone.ogg", loading);
        for (const Case& c : cases) {
            SCOPED_TRACE(c.name);
            Sound::Params params = c.params;
            params.onComplete = recordEnd();
            end.clear();
            const int channel = Sound::play(tone, params);
            // The calls up to the check of `end` add up to 10 ms less than the duration: 50 +
            // (duration - 100) + 40. The sound must still be playing then, and be over 100 ms
            // later.
            loudness(50);
            EXPECT_GT(loudness(c.duration - 100), 0.1);
            EXPECT_TRUE(Sound::isPlaying(channel));
            EXPECT_GT(loudness(40), 0.1);
            EXPECT_EQ(end, "");
            loudness(100);
            EXPECT_EQ(end, "completed");
            EXPECT_FALSE(Sound::isActive(channel));
            EXPECT_LT(loudness(100), 0.001);
        }
    }
}

TEST_F(Sounds, RepeatWithoutAGap) {
    Sound::play(Sound::load("tone.ogg", Sound::Loading::kStreamed), {.loops = Sound::kForever});
    loudness(50);
    const double steady = loudness(100);
    // These 3 seconds contain about six repetitions of the tone. A gap would lower the loudness of
    // the interval that contains it.
    for (int i = 0; i < 30; ++i) EXPECT_NEAR(loudness(100), steady, steady * 0.1);
}

TEST_F(Sounds, ContinueOnANewOutput) {
    const auto clip = Sound::load("tone.ogg");
    Sound::stop();
    auto output = SoundOutput::openMemory();
    SoundVoice voice(SoundReader(clip, Sound::kForever, 0), 1, 1);
    output = SoundOutput::openMemory();  // destroys the first output
    // The voice was started on the output that is gone now. It must accept a new gain, and
    // continue on the second output after `advance`.
    voice.setGain(0.5);
    voice.advance();
    EXPECT_GT(std::ranges::max(output->render(100)), 0.1);
}

TEST_F(Sounds, AreSilentWhilePaused) {
    const int channel = Sound::play(tone, {.onComplete = recordEnd()});
    loudness(200);
    Sound::pause(channel);
    loudness(50);
    EXPECT_LT(loudness(1000), 0.001);
    EXPECT_TRUE(Sound::isActive(channel));
    EXPECT_FALSE(Sound::isPlaying(channel));
    Sound::resume(channel);
    loudness(50);
    EXPECT_GT(loudness(200), 0.1);
    EXPECT_EQ(end, "");
    // The time in the pause doesn't count: 200 + 50 + 200 ms have been played so far, and these 60
    // pass the end at 500.
    loudness(60);
    EXPECT_EQ(end, "completed");
}

TEST_F(Sounds, DoNotRestartIfResumedAtTheirEnd) {
    const int channel = Sound::play(tone);
    loudness(50);
    // Rendering without `Frame::advance` leaves the game unaware of the end, so the sound still
    // counts as playing.
    Sound::render(600);  // a long frame: the device has already played the whole sound
    Sound::pause(channel);
    Sound::resume(channel);
    EXPECT_TRUE(Sound::isPlaying(channel));
    EXPECT_LT(loudness(100), 0.001);
}

TEST_F(Sounds, FadeAndRespectTheirMaximumVolume) {
    const int channel = Sound::play(
        tone, {.loops = Sound::kForever, .volume = 0.5, .fadeIn = 1000, .onComplete = recordEnd()});
    const double quiet = loudness(200);
    loudness(300);
    const double half = loudness(500);  // the maximum volume is already reached
    // The fade rises towards full volume in 1000 ms and is capped at 0.5, which it reaches after
    // 500 ms. In the first 200 ms it climbs to 0.2, with a root mean square of about 0.12, or 0.23
    // of the maximum.
    EXPECT_NEAR(quiet / half, 0.2, 0.1);
    EXPECT_NEAR(loudness(500), half, half * 0.05);

    Sound::setVolume(channel, 0.25);
    loudness(50);
    EXPECT_NEAR(loudness(200), half / 2, half * 0.05);

    Sound::fadeOut(channel, 500);
    loudness(480);
    EXPECT_EQ(end, "");
    loudness(50);
    EXPECT_EQ(end, "stopped");
    EXPECT_LT(loudness(100), 0.001);

    const int negative = Sound::play(tone, {.volume = -0.5});
    EXPECT_LT(loudness(200), 0.001);
    Sound::stop(negative);

    const int paused = Sound::play(tone);
    Sound::pause(paused);
    Sound::fadeOut(paused, 500);
    EXPECT_FALSE(Sound::isActive(paused)) << "otherwise it would occupy its channel forever";

    const int quietSound = Sound::play(tone, {.loops = Sound::kForever, .volume = 0.25, .fadeIn = 500});
    loudness(1000);
    Sound::fadeOut(quietSound, 1000);
    // In half of its time the fade goes from 0.25 to 0.125, which is 0.75 of the volume on
    // average.
    EXPECT_NEAR(loudness(500), half / 2 * 0.75, half * 0.1) << "the fade starts at the current volume";
}

TEST_F(Sounds, UseFreeChannelsThatAreNotReserved) {
    Sound::reserveChannels(10);
    // Channels 1 to 10 are now used just on request, so the search starts at 11. The result 0
    // means that the sound isn't played.
    EXPECT_EQ(Sound::play(tone), 11);
    EXPECT_EQ(Sound::play(tone), 12);
    EXPECT_EQ(Sound::play(tone, {.channel = 12}), 0);
    EXPECT_EQ(Sound::play(tone, {.channel = 3}), 3);
    Sound::stop(11);
    EXPECT_EQ(Sound::play(tone), 11);
    for (int i = 13; i <= Sound::kChannels; ++i) Sound::play(tone);
    EXPECT_EQ(Sound::play(tone), 0);
    // The reservation would otherwise remain for later tests.
    Sound::reserveChannels(0);
}

TEST_F(Sounds, ReplaceAPausedSoundIfNoChannelIsFree) {
    for (int i = 1; i <= Sound::kChannels; ++i) Sound::play(tone, {.onComplete = recordEnd()});
    for (const int channel : {1, 20, 21}) Sound::pause(channel);
    // The paused channel with the highest number is replaced first, and its sound ends as stopped.
    EXPECT_EQ(Sound::play(tone), 21);
    EXPECT_EQ(end, "stopped");
    EXPECT_EQ(Sound::play(tone), 20);
    EXPECT_EQ(Sound::play(tone, {.channel = 1}), 0) << "a requested channel must be free";
    EXPECT_EQ(Sound::play(tone), 1);
    EXPECT_EQ(Sound::play(tone), 0);
}

TEST_F(Sounds, CanStartTheNextSoundInOnComplete) {
    Sound::play(tone, {.onComplete = [this](bool) { Sound::play(tone, {.onComplete = recordEnd()}); }});
    // The channel has to be free before the callback runs, because the next sound takes channel 1
    // again.
    Sound::stop(1);
    EXPECT_TRUE(Sound::isPlaying(1));
    loudness(600);
    EXPECT_EQ(end, "completed");
}

TEST_F(Sounds, EndOnTheFrameClockWithoutADevice) {
    Sound::stop();
    const int channel = Sound::play(tone, {.loops = 1, .onComplete = recordEnd()});
    // Two passes last 1000 ms. Nothing is rendered here, so the end can't depend on consumed
    // samples.
    Frame::advanceFor(900);
    EXPECT_TRUE(Sound::isPlaying(channel));
    Frame::advanceFor(150);
    EXPECT_EQ(end, "completed");
}

TEST_F(Sounds, LogWhyTheyCannotBeLoaded) {
    const TemporaryFolder resources(Files::Folder::kResources);
    // The temporary stream is closed at the end of this statement, so the file is complete before
    // it is loaded.
    std::ofstream(resources.path() / "noise.ogg") << "OggS without valid data";
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Sound::load("noise.ogg"));
    EXPECT_FALSE(Sound::load("none.ogg"));
    // A clip that couldn't be loaded can be passed to `play`, which then returns 0.
    EXPECT_EQ(Sound::play(Sound::load("none.ogg")), 0);
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_NE(log.find("noise.ogg: not an Ogg Vorbis sound"), std::string::npos) << log;
    EXPECT_NE(log.find("none.ogg"), std::string::npos) << log;
}
