#include <gtest/gtest.h>

#include <algorithm>

#include "platform/Frame.h"
#include "platform/Stage.h"
#include "support/Drawn.h"
#include "zblibrary/effects/FileEmitter.h"
#include "zblibrary/effects/ParticleEmitter.h"

// Red pictures of 10 by 10 units on a black stage; a dot of the text is a square of 10 by 10.
class Particles : public Drawn {
protected:
    void SetUp() override {
        Drawn::SetUp();
        writePicture("s-sheet.png", {"rrrrrrrrrr"}, 10);
        writeText("s-sheet.json", R"({"sheetContentWidth": 100, "sheetContentHeight": 10, "frames": [
            {"name": "chip", "x": 0, "y": 0, "width": 10, "height": 10}]})");
    }
    void TearDown() override { stage.clear(); }

    // How many pixels are lit, and the box around them.
    struct Seen {
        int pixels = 0;
        int left = 480, right = -1, top = 320, bottom = -1;
    };
    Seen look() {
        draw();
        Seen seen;
        for (int y = 0; y < 320; ++y)
            for (int x = 0; x < 480; ++x) {
                if (at(x, y) < "100") continue;
                ++seen.pixels;
                seen.left = std::min(seen.left, x);
                seen.right = std::max(seen.right, x);
                seen.top = std::min(seen.top, y);
                seen.bottom = std::max(seen.bottom, y);
            }
        return seen;
    }

    const ParticleType chip{.image = "s-sheet.png", .frames = {"chip"}, .lifeTime = 500};
};

TEST_F(Particles, ABurstComesAtOnceAndTheEmitterGoesWithTheLast) {
    ParticleType right = chip;
    right.offset = {20, 0};
    right.velocityStart = 100;
    right.directionStart = 90;
    const Ref<ParticleEmitter> emitter =
        stage.add<ParticleEmitter>({.types = {{chip, 1}, {right, 3.5}}, .position = {100, 100}});
    emitter->scaleTo(2);
    emitter->burst();
    EXPECT_EQ(emitter->countParticles(), 0u);
    Frame::advance(100);
    EXPECT_EQ(emitter->countParticles(), 4u);
    const Seen seen = look();
    EXPECT_EQ(seen.left, 90);    // one stands still, twice its size
    EXPECT_EQ(seen.right, 169);  // three fly together: 2 * (20 + 10) from the emitter
    EXPECT_EQ(seen.pixels, 2 * 20 * 20);
    Frame::advance(390);
    EXPECT_TRUE(emitter);
    Frame::advance(110);
    EXPECT_FALSE(emitter);
}

TEST_F(Particles, AContinuousEmitterKeepsItsRateAndLetsTheLastOnesLive) {
    auto& emitter = stage.add<ParticleEmitter>({.types = {{chip, 30}}, .position = {100, 100}});
    emitter.start();
    Frame::advanceFor(2000);
    EXPECT_NEAR(emitter.countParticles(), 15, 1);
    emitter.stop();
    Frame::advance();
    EXPECT_GT(emitter.countParticles(), 10u);
    Frame::advanceFor(500);
    EXPECT_EQ(emitter.countParticles(), 0u);
    emitter.start();
    Frame::advanceFor(100);
    EXPECT_GT(emitter.countParticles(), 0u);
}

TEST_F(Particles, FallFadeAndEndOffTheScreen) {
    const struct {
        const char* what;
        ParticleType type;
        double livesFor;
    } cases[] = {
        {"faded", {.fadeOutSpeed = -2, .fadeOutDelay = 300, .lifeTime = 9000}, 800},
        {"held by its least alpha", {.alphaMin = 0.5, .fadeOutSpeed = -2, .lifeTime = 900}, 900},
        {"fell out of sight", {.weight = 1, .lifeTime = 9000}, 670},  // 220 units at 980 / s²
        {"flew up and out", {.velocityStart = 200, .lifeTime = 9000}, 500},
    };
    for (const auto& each : cases) {
        ParticleType type = each.type;
        type.image = chip.image;
        type.frames = chip.frames;
        const Ref<ParticleEmitter> emitter =
            stage.add<ParticleEmitter>({.types = {{type, 1}}, .position = {200, 100}});
        emitter->burst();
        double lived = 0;
        for (; emitter && lived < 2000; lived += 10) Frame::advance(10);
        EXPECT_NEAR(lived, each.livesFor, 40) << each.what;
    }
}

TEST_F(Particles, OfAFileStayBehindWhenTheirEmitterMoves) {
    writePicture("dust.png", {"r"}, 10);
    writeText("dust.json", R"({"textureFileName": "dust.png", "duration": -1, "maxParticles": 20,
        "absolutePosition": true, "particleLifespan": 1, "angle": 90, "speed": 40, "gravityy": -80,
        "startParticleSize": 10, "finishParticleSize": 20, "rotationStart": 0, "rotationEnd": 0,
        "startColorRed": 1, "startColorGreen": 1, "startColorBlue": 1, "startColorAlpha": 1,
        "finishColorRed": 1, "finishColorGreen": 1, "finishColorBlue": 1, "finishColorAlpha": 1})");
    auto& emitter = stage.add<FileEmitter>({.filePath = "dust.json"});
    emitter.stop();
    Frame::advanceFor(500);
    EXPECT_EQ(look().pixels, 0);

    emitter.moveTo({100, 100});
    emitter.start();
    Frame::advance(60);  // one particle
    emitter.stop();
    emitter.moveTo({300, 100});
    Frame::advance(10);
    EXPECT_NEAR(look().left, 95, 1);
    for (int i = 0; i < 49; ++i) Frame::advance(10);
    const Seen highest = look();  // v² / 2g = 10 units up after half a second, and half grown
    EXPECT_NEAR(highest.top + highest.bottom, 2 * 90, 3);
    EXPECT_NEAR(highest.right - highest.left, 15, 1);
    Frame::advanceFor(600);
    EXPECT_EQ(look().pixels, 0);
    EXPECT_THROW(stage.add<FileEmitter>({.filePath = "s-sheet.json"}), std::runtime_error);
}
