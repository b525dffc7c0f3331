#include <gtest/gtest.h>

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <limits>

#include "platform/Frame.h"
#include "platform/Journal.h"
#include "platform/Stage.h"
#include "support/AudioFixture.h"
#include "support/Folders.h"
#include "support/RenderingTest.h"
#include "zblibrary/effects/FileEmitter.h"
#include "zblibrary/effects/ForceField.h"
#include "zblibrary/effects/ParticleEmitter.h"
#include "zblibrary/effects/Particles.h"

// The particle type `chip` is a red square of 10 by 10 units. The stage is black.
class ParticlesTest : public RenderingTest {
protected:
    void SetUp() override {
        RenderingTest::SetUp();
        writePicture("s-sheet.png", {"rrrrrrrrrr"}, 10);
        writeText("s-sheet.json", R"({"sheetContentWidth": 100, "sheetContentHeight": 10, "frames": [
            {"name": "chip", "x": 0, "y": 0, "width": 10, "height": 10}]})");
    }
    void TearDown() override { stage.clear(); }

    // The number of pixels that contain red, and their bounding box.
    struct LitArea {
        int pixels = 0;
        int left = 480, right = -1, top = 320, bottom = -1;
    };
    LitArea measure() {
        draw();
        LitArea area;
        for (int y = 0; y < 320; ++y)
            for (int x = 0; x < 480; ++x) {
                if (colorAt(x, y) < "100") continue;
                ++area.pixels;
                area.left = std::min(area.left, x);
                area.right = std::max(area.right, x);
                area.top = std::min(area.top, y);
                area.bottom = std::max(area.bottom, y);
            }
        return area;
    }

    const ParticleType chip{.image = "s-sheet.png", .frames = {"chip"}, .lifeTime = 500};
};

TEST_F(ParticlesTest, BurstEmitsInOneFrameAndOutlivesItsEmitter) {
    ParticleType right = chip;
    right.offset = {20, 0};
    right.velocityStart = 100;
    right.directionStart = 90;
    const WeakRef<ParticleEmitter> emitter = stage.add<ParticleEmitter>(
        {.types = {{chip, 1}, {right, 3.5}}, .position = {100, 100}, .autoDestroy = true});
    emitter->scaleTo(2);
    emitter->burst();
    EXPECT_EQ(Particles::count(), 0u);
    Frame::advance(100);
    EXPECT_FALSE(emitter);
    EXPECT_EQ(Particles::count(), 4u);
    const LitArea area = measure();
    EXPECT_EQ(area.left, 90);    // the first particle stands still, with twice its size
    EXPECT_EQ(area.right, 169);  // the centre of the other three is at 100 + 2 * (20 + 10)
    EXPECT_EQ(area.pixels, 2 * 20 * 20);
    Frame::advance(390);
    EXPECT_EQ(Particles::count(), 4u);
    Frame::advance(110);
    EXPECT_EQ(Particles::count(), 0u);
    EXPECT_TRUE(stage.children().empty());
}

TEST_F(ParticlesTest, KeepMovingWhenTheEmitterMovesRotatesOrIsRemoved) {
    ParticleType up = chip;
    up.velocityStart = 100;
    const WeakRef<ParticleEmitter> emitter =
        stage.add<ParticleEmitter>({.types = {{up, 1}}, .position = {100, 200}});
    emitter->rotation = 90;  // particles fly to the right
    emitter->burst();
    Frame::advance(100);
    emitter->moveTo({300, 50});
    emitter->rotation = 0;
    emitter->scaleTo(4);
    Frame::advance(100);
    EXPECT_EQ(measure().left, 115);
    emitter->remove();
    Frame::advance(100);
    EXPECT_EQ(measure().left, 125);
    EXPECT_EQ(measure().top, 195);
}

TEST_F(ParticlesTest, EmitterKeepsItsRateAndStopKeepsItsParticles) {
    auto& emitter = stage.add<ParticleEmitter>({.types = {{chip, 30}}, .position = {100, 100}});
    emitter.start();
    Frame::advanceFor(2000);
    EXPECT_NEAR(emitter.countParticles(), 15, 1);
    emitter.setEmissionRate(0, 60);
    Frame::advanceFor(1000);
    EXPECT_NEAR(emitter.countParticles(), 30, 1);
    emitter.stop();
    Frame::advance();
    EXPECT_GT(emitter.countParticles(), 20u);
    Frame::advanceFor(500);
    EXPECT_EQ(emitter.countParticles(), 0u);
    emitter.start();
    Frame::advanceFor(100);
    EXPECT_GT(emitter.countParticles(), 0u);
    emitter.clearParticles();
    EXPECT_EQ(emitter.countParticles(), 0u);
}

TEST_F(ParticlesTest, EachTypeHasItsOwnDelayAndDuration) {
    ParticleType brief = chip;
    brief.lifeTime = 0;
    const WeakRef<ParticleEmitter> emitter =
        stage.add<ParticleEmitter>({.types = {{brief, 10.1, 1000}, {brief, 10.1, 500, 2000}},
                                    .position = {100, 100},
                                    .autoDestroy = true});
    std::vector<int> emitted;
    emitter->onParticleKilled = [&](const Particle&) { ++emitted.back(); };
    emitter->start();
    for (int i = 0; i < 5; ++i) {
        emitted.push_back(0);
        Frame::advanceFor(500);
    }
    EXPECT_EQ(emitted, (std::vector{5, 5, 0, 0, 5}));
    EXPECT_TRUE(emitter);
    Frame::advance();
    EXPECT_FALSE(emitter);

    auto& loop =
        stage.add<ParticleEmitter>({.types = {{brief, 10, 200}}, .position = {100, 100}, .loop = true});
    int all = 0;
    loop.onParticleKilled = [&](const Particle&) { ++all; };
    loop.start();
    Frame::advanceFor(3000);
    EXPECT_GT(all, 20);
}

TEST_F(ParticlesTest, EmitterCanChangeTypesAndOutlineWhileItRuns) {
    ParticleType brief = chip;
    brief.lifeTime = 100;
    auto& emitter = stage.add<ParticleEmitter>({.types = {{chip, 30}}, .position = {100, 100}});
    emitter.start();
    Frame::advanceFor(200);
    const size_t before = emitter.countParticles();
    emitter.setTypes({{brief, 0}, {brief, 600}});
    emitter.setOutline({.segments = {{100, 0}, {100, 90}}, .cornersOnly = true});  // to the right, then down
    Frame::advanceFor(50);
    EXPECT_GT(emitter.countParticles(), before + 10) << "the old particles continue";
    EXPECT_EQ(measure().left, 95);
    EXPECT_EQ(measure().right, 204);
    Frame::advanceFor(600);
    EXPECT_NEAR(emitter.countParticles(), 60, 20);
    emitter.clearParticles();
    EXPECT_EQ(Particles::count(), 0u);

    constexpr double kInfinite = std::numeric_limits<double>::infinity();
    EXPECT_THROW(emitter.setEmissionRate(0, kInfinite), std::invalid_argument);
    EXPECT_THROW(emitter.setTypes({{chip, kInfinite}}), std::invalid_argument);
    Particles::freeze();
    emitter.setTypes({{chip, 30}});
    Particles::wake();
    Frame::advanceFor(200);
    EXPECT_TRUE(emitter.isActive());
    EXPECT_EQ(stage.children().size(), 2u) << "the emitter and its batch of particles";
}

TEST_F(ParticlesTest, SetTypeAlsoChangesLiveParticles) {
    writePicture("green.png", {"g"}, 4);
    stage.add<ForceField>({.mode = ForceField::Mode::kKill, .position = {200, 100}, .radius = 30, .fxID = 1});
    ParticleType lasting = chip;
    lasting.lifeTime = 9000;
    auto& emitter = stage.add<ParticleEmitter>({.types = {{lasting, 2, 1100}}, .position = {200, 100}});
    emitter.start();
    Frame::advanceFor(600);
    ParticleType growing{.imagePath = {"green.png"}, .offset = {100, 0}, .scaleInSpeed = 1, .lifeTime = 9000};
    emitter.setType(0, growing);
    Frame::advanceFor(1400);
    EXPECT_EQ(Particles::count(), 2u) << "one of each type, because the emission wasn't restarted";
    draw();
    EXPECT_EQ(colorAt(191, 100), "900") << "the first particle grows too, but keeps its image";
    EXPECT_EQ(colorAt(300, 100), "090");

    growing.fxID = 1;
    emitter.setType(0, growing);
    Frame::advance();
    EXPECT_EQ(Particles::count(), 1u);
}

TEST_F(ParticlesTest, LoopingEmitterPlaysItsSoundOnceAtATime) {
    const AudioFixture sounds;
    auto& emitter =
        stage.add<ParticleEmitter>({.types = {{chip, 10, 200}},
                                    .loop = true,
                                    .sound = {.sound = &sounds.tone, .delay = 50, .stopsWithEmitter = true}});
    emitter.start();
    Frame::advanceFor(2000);
    EXPECT_EQ(AudioFixture::playingChannels(), 1) << "after several loops";
    emitter.start();
    emitter.stop();
    EXPECT_EQ(AudioFixture::playingChannels(), 0) << "also before the next start has played its sound";

    emitter.start();
    Frame::advanceFor(100);
    emitter.setSound({});
    EXPECT_EQ(AudioFixture::playingChannels(), 0);
    emitter.start();
    emitter.setSound({.sound = &sounds.tone});
    Frame::advanceFor(100);
    EXPECT_EQ(AudioFixture::playingChannels(), 1);
}

// Measures the lifetime of a particle that starts at 200, 100.
TEST_F(ParticlesTest, DieWhenTheyFadeShrinkOrLeaveTheScreen) {
    const struct {
        const char* what;
        ParticleType type;
        double expectedLifeTime;
    } cases[] = {
        {"faded", {.fadeOutSpeed = -2, .fadeOutDelay = 300, .lifeTime = 9000}, 800},
        {"fades in a loop", {.fadeOutSpeed = -2, .fadeLoop = true, .lifeTime = 900}, 900},
        {"limited by alphaMin", {.alphaMin = 0.5, .fadeOutSpeed = -2, .lifeTime = 900}, 900},
        {"shrank", {.scaleOutSpeed = -5, .scaleOutDelay = 100, .lifeTime = 9000}, 300},
        {"fell off the screen", {.weight = 1, .lifeTime = 9000}, 670},  // 220 units at 980 / s²
        {"flew up and out", {.velocityStart = 200, .lifeTime = 9000}, 500},
        {"left its drawArea",
         {.velocityStart = 200, .lifeTime = 9000, .drawArea = Rect{0, 60, 480, 100}},
         200},
        {"stays outside", {.velocityStart = 200, .lifeTime = 900, .killOutsideScreen = false}, 900},
        {"bounces", {.velocityStart = 200, .lifeTime = 900, .bounceY = true}, 900},
    };
    for (const auto& each : cases) {
        ParticleType type = each.type;
        type.image = chip.image;
        type.frames = chip.frames;
        auto& emitter = stage.add<ParticleEmitter>({.types = {{type, 1}}, .position = {200, 100}});
        emitter.burst();
        double lifeTime = 0;
        do {
            Frame::advance(10);
            lifeTime += 10;
        } while (Particles::count() > 0 && lifeTime < 2000);
        EXPECT_NEAR(lifeTime, each.expectedLifeTime, 40) << each.what;
    }
}

TEST_F(ParticlesTest, StartWithinTheirEmissionShape) {
    // Many particles, so that some random positions are close to the ends.
    const auto emitAndMeasure = [&](ParticleType::Shape shape, double rotation) {
        ParticleType type = chip;
        type.emissionShape = shape;
        type.emissionRadius = 50;
        auto& emitter = stage.add<ParticleEmitter>({.types = {{type, 1000}}, .position = {200, 150}});
        emitter.rotation = rotation;
        emitter.burst();
        Frame::advance(10);
        const LitArea area = measure();
        stage.clear();
        return area;
    };
    const LitArea line = emitAndMeasure(ParticleType::Shape::kLine, 0);
    EXPECT_NEAR(line.right - line.left, 110, 5) << "across its direction";
    EXPECT_EQ(line.bottom - line.top, 9);
    const LitArea upright = emitAndMeasure(ParticleType::Shape::kLine, 90);
    EXPECT_NEAR(upright.bottom - upright.top, 110, 5);
    const LitArea ring = emitAndMeasure(ParticleType::Shape::kRing, 0);
    const LitArea disc = emitAndMeasure(ParticleType::Shape::kDisc, 0);
    EXPECT_NEAR(ring.right - ring.left, 110, 5);
    EXPECT_GT(disc.pixels, ring.pixels);

    // An outline with a corner: 40 to the right, then 30 down.
    auto& emitter = stage.add<ParticleEmitter>(
        {.types = {{chip, 300}}, .position = {100, 100}, .outline = {.segments = {{40, 0}, {30, 90}}}});
    emitter.burst();
    Frame::advance(10);
    const LitArea corner = measure();
    EXPECT_NEAR(corner.left + corner.right, 2 * 120, 4);
    EXPECT_NEAR(corner.top + corner.bottom, 2 * 115, 4);
    stage.clear();
    stage.add<ParticleEmitter>({.position = {100, 100}, .debugDraw = true});
    EXPECT_NEAR(measure().top, 74, 4) << "the arrow of the debug drawing";
}

TEST_F(ParticlesTest, ShowTextsImagesAndAnimations) {
    std::filesystem::create_directories(resources.path() / "assets/Fonts");
    std::filesystem::create_symlink(std::string(kBuiltResources) + "/assets/Fonts/default.ttf",
                                    resources.path() / "assets/Fonts/default.ttf");
    writePicture("plain.png", {"g"}, 4);
    writePicture("t-sheet.png", {"rg"}, 10);
    writeText("t-sheet.json", R"({"sheetContentWidth": 20, "sheetContentHeight": 10, "frames": [
        {"name": "a", "x": 0, "y": 0, "width": 10, "height": 10},
        {"name": "b", "x": 10, "y": 0, "width": 10, "height": 10}]})");
    const ParticleType kText{.text = "HI", .fontSize = 30, .colorStart = {1, 0, 0}};
    const ParticleType kFile{.imagePath = {"plain.png"}, .imageSize = {20, 20}, .offset = {100, 0}};
    const ParticleType kSprite{
        .image = "t-sheet.png", .animation = Sprite::Sequence{"", {1, 2}, 400}, .offset = {200, 0}};
    stage.add<ParticleEmitter>({.types = {{kText, 1}, {kFile, 1}, {kSprite, 1}}, .position = {100, 100}})
        .burst();
    Frame::advance(10);
    EXPECT_GT(measure().pixels, 300);
    EXPECT_LT(measure().left, 95);
    EXPECT_EQ(colorAt(209, 109), "090");
    EXPECT_EQ(colorAt(300, 100), "900");
    Frame::advance(250);
    draw();
    EXPECT_EQ(colorAt(300, 100), "090");
    EXPECT_THROW(stage.add<ParticleEmitter>({.types = {{ParticleType{}, 1}}}), std::invalid_argument);
}

TEST_F(ParticlesTest, AppearInTheirDrawParentWhileTheEmitterFollowsItsTarget) {
    Group& sky = stage.add<Group>();
    sky.moveTo({50, 0});
    sky.scaleTo(2);
    Group& ship = stage.add<Group>();
    ship.moveTo({10, 20});
    Node& mast = ship.add<Group>();
    mast.moveTo({100, 100});
    ParticleType type = chip;
    type.drawParent = sky;
    auto& emitter = stage.add<ParticleEmitter>({.types = {{type, 1}}});
    emitter.follow({.target = mast, .offset = {0, 5}});
    emitter.burst();
    Frame::advance(10);
    EXPECT_EQ(emitter.position(), (Point{110, 125}));
    EXPECT_EQ(measure().left, 100);
    EXPECT_EQ(measure().right, 119);
    ship.remove();
    emitter.burst();
    Frame::advance(10);
    EXPECT_EQ(emitter.countParticles(), 2u);
}

TEST_F(ParticlesTest, CanBeTouched) {
    ParticleType type = chip;
    int touched = 0;
    type.onTouch = [&](const Particle& particle, const Touch& touch) {
        EXPECT_EQ(particle.position, (Point{200, 100}));
        touched += touch.phase == Touch::Phase::kBegan;
        if (touch.phase == Touch::Phase::kEnded) Particles::clear(&particle);
        return true;
    };
    auto& layer = Stage::root().add<Group>();
    layer.add<ParticleEmitter>({.types = {{type, 2}}, .position = {200, 100}}).burst();
    Frame::advance(10);
    for (const Point position : {Point{203, 97}, Point{220, 100}}) {
        Touches::press(1, position);
        Touches::release(1, position);
    }
    EXPECT_EQ(touched, 1);
    EXPECT_EQ(Particles::count(), 1u) << "one particle was removed";
    layer.remove();
}

TEST_F(ParticlesTest, CanBeFoundAndListedByTypeName) {
    Journal::startRecording();
    ParticleType bubble = chip;
    bubble.name = "bubble";
    auto& pond = stage.add<ParticleEmitter>({.types = {{bubble, 2}, {chip, 3}}});
    pond.name = "pond";
    const WeakRef<ParticleEmitter> spring =
        stage.add<ParticleEmitter>({.types = {{bubble, 1}}, .autoDestroy = true});
    pond.burst();
    spring->burst();
    Frame::advance(10);
    for (const Particle* one : Particles::all())
        if (one->type->name == "bubble") Particles::clear(one);
    EXPECT_EQ(Particles::all().size(), 3u);

    Journal::takeNotes();
    Particles::listEmitters();
    const std::string list = Journal::takeNotes().at(0);
    EXPECT_EQ(list.substr(list.find('\n')), R"(
---------------------------
2 PARTICLE TYPES:
- ''
- 'bubble'

1 EMITTERS:

EMITTER: 'pond'
|-bubble'
|-'
---------------------------
)");
}

TEST_F(ParticlesTest, LogEventsOnlyWhileDebugIsEnabled) {
    const bool wasEnabled = Particles::debug;
    const auto logOf = [this](bool isEnabled) {
        Particles::enableDebug(isEnabled);
        Journal::startRecording();
        ParticleType bubble = chip;
        bubble.name = "bubble";
        auto& pond =
            stage.add<ParticleEmitter>({.name = "pond", .types = {{bubble, 2}}, .autoDestroy = true});
        auto& wind = stage.add<ForceField>({.name = "wind"});
        pond.burst();
        Particles::freeze();
        Particles::wake();
        Frame::advance(10);
        Particles::clear();
        wind.remove();
        std::string lines;
        for (const std::string& note : Journal::takeNotes()) lines += note.substr(note.find(' ') + 1) + "\n";
        return lines;
    };
    EXPECT_EQ(logOf(true), R"(--> Particles.CreateEmitter(): ADDED EMITTER 'pond'
--> Particles.AddParticleType(): ADDED PARTICLE TYPE 'bubble' TO EMITTER 'pond'.
--> Particles.CreateFxField(): ADDED FX FIELD 'wind'
--> Particles.StartEmitter(): EMITTER 'pond' STARTED.
--> Particles.Freeze() - PARTICLE SYSTEM FROZEN.
--> Particles.WakeUp() - PARTICLE SYSTEM RESUMED.
--> Particles.StopEmitter(): EMITTER 'pond' STOPPED.
--> Particles.DeleteEmitter(): DELETED EMITTER 'pond'
--> Particles.ClearParticles()
--> Particles.DeleteFXField(): DELETED FX FIELD 'wind'
)");
    EXPECT_EQ(logOf(false), "");
    Particles::enableDebug(wasEnabled);
}

TEST_F(ParticlesTest, DontMoveWhileFrozenAndFollowTheTimeScale) {
    auto& emitter = stage.add<ParticleEmitter>({.types = {{chip, 1}}, .position = {200, 100}});
    emitter.burst();
    Particles::freeze();
    Frame::advanceFor(1000);
    EXPECT_EQ(Particles::count(), 0u);
    emitter.stop();
    emitter.burst();
    EXPECT_FALSE(emitter.isActive()) << "emitters don't start";
    Particles::wake();
    emitter.burst();
    Frame::advance(10);
    Frame::advance(390);
    Particles::freeze();
    Particles::freeze();
    Frame::advanceFor(5000);
    Particles::wake();
    Frame::advance(90);
    EXPECT_EQ(Particles::count(), 1u);
    Frame::advance(30);
    EXPECT_EQ(Particles::count(), 0u);

    ParticleType fast = chip;
    fast.velocityStart = 100;
    Particles::setTimeScale(0.5);
    stage.add<ParticleEmitter>({.types = {{fast, 1}}, .position = {200, 100}}).burst();
    Frame::advance(400);
    EXPECT_EQ(measure().top, 75);
    Frame::advance(490);
    Frame::advance(20);
    EXPECT_EQ(Particles::count(), 0u) << "the time scale doesn't change lifeTime";
    Particles::setTimeScale(1);
}

// A particle flies up from 200, 200 for 200 ms, with 100 units per second, through a field around 200, 150.
TEST_F(ParticlesTest, AreMovedByForceFields) {
    const struct {
        ForceField::Mode mode;
        double strength;
        Point min, max;  // velocity at the end, units per second
    } cases[] = {
        {ForceField::Mode::kAttract, 0.1, {-1, -125}, {1, -105}},  // accelerated towards the centre
        {ForceField::Mode::kRedirect, 50, {49, -10}, {51, 10}},    // the field is rotated to the right
        {ForceField::Mode::kRepel, 1, {-1, 90}, {1, 110}},         // turned back
        {ForceField::Mode::kPush, 1500, {500, -50}, {9999, 50}},   // accelerated to the right
    };
    ParticleType up = chip;
    up.velocityStart = 100;
    up.lifeTime = 200;
    up.fxID = 3;
    for (const auto& each : cases) {
        auto& field = stage.add<ForceField>(
            {.mode = each.mode, .position = {200, 150}, .strength = each.strength, .radius = 60, .fxID = 3});
        field.rotation = 90;
        stage.add<ForceField>(
            {.mode = ForceField::Mode::kKill, .position = {200, 200}, .radius = 99, .fxID = 4});
        auto& emitter = stage.add<ParticleEmitter>({.types = {{up, 1}}, .position = {200, 200}});
        Point speed;
        emitter.onParticleKilled = [&](const Particle& particle) { speed = particle.velocity * 1000; };
        emitter.burst();
        for (int i = 0; i < 25; ++i) Frame::advance(10);
        EXPECT_GE(speed.x, each.min.x);
        EXPECT_GE(speed.y, each.min.y);
        EXPECT_LE(speed.x, each.max.x);
        EXPECT_LE(speed.y, each.max.y);
        stage.clear();
    }
}

TEST_F(ParticlesTest, NotifyForceFieldsAndTheEmitter) {
    std::string received;
    Group& moved = stage.add<Group>();  // the field and the particles have different parents
    moved.moveTo({-100, 0});
    auto& gate = moved.add<ForceField>({.mode = ForceField::Mode::kAttract,
                                        .position = {300, 150},
                                        .strength = 0,
                                        .radius = 20,
                                        .debugDraw = true});
    gate.onEnter = [&, text = std::string("enter ")](const Particle&) {
        gate.onEnter = {};  // the callback may replace itself
        received += text;
    };
    gate.onLeave = [&](const Particle&) { received += "leave "; };
    stage.add<ForceField>({.mode = ForceField::Mode::kKill, .position = {200, 90}, .radius = 20});
    ParticleType up = chip;
    up.velocityStart = 100;
    up.lifeTime = 9000;
    auto& emitter = stage.add<ParticleEmitter>({.types = {{up, 1}}, .position = {200, 200}});
    emitter.onParticleKilled = [&](const Particle& particle) {
        received += "killed at " + std::to_string(std::lround(particle.position.y));
        emitter.remove();
    };
    emitter.burst();
    Frame::advance(10);
    draw();
    EXPECT_EQ(colorAt(200, 160), "022");
    for (int i = 0; i < 200; ++i) Frame::advance(10);
    EXPECT_EQ(received, "enter leave killed at 110");
}

TEST_F(ParticlesTest, EnterTheNextFieldAfterTheFirstIsRemovedOrDisabled) {
    ParticleType up = chip;
    up.velocityStart = 100;
    up.lifeTime = 2000;
    for (const bool removesField : {false, true}) {
        std::string received;
        auto& first = stage.add<ForceField>({.position = {200, 190}, .strength = 0, .radius = 30});
        auto& second = stage.add<ForceField>({.position = {200, 100}, .strength = 0, .radius = 20});
        first.onEnter = [&](const Particle&) {
            removesField ? first.remove() : void(first.isEnabled = false);
        };
        second.onEnter = [&](const Particle&) { received += "enter "; };
        second.onLeave = [&](const Particle&) { received += "leave "; };
        stage.add<ParticleEmitter>({.types = {{up, 1}}, .position = {200, 200}}).burst();
        Frame::advanceFor(1500);
        EXPECT_EQ(received, "enter leave ") << removesField;
        stage.clear();
    }
}

TEST_F(ParticlesTest, CollideAsPhysicsBodies) {
    auto& floor = stage.add<Group>();
    floor.moveTo({200, 200});
    const Physics::Body floorBody(floor,
                                  {.parts = {{PhysicsPart::Polygon{{-50, 0}, {50, 0}, {50, 20}, {-50, 20}}}},
                                   .kind = Physics::Body::Kind::kStatic});
    ParticleType type = chip;
    type.physics = Physics::Body::Params{.fixedRotation = true};
    std::vector<const Node*> hit;
    type.onHit = [&](const Particle& particle, const Physics::Body& other) {
        EXPECT_NEAR(particle.position.y, 195, 1);
        hit.push_back(other.node());
    };
    type.lifeTime = 3000;
    auto& emitter = stage.add<ParticleEmitter>({.types = {{type, 1}}, .position = {200, 100}});
    emitter.burst();
    Frame::advanceFor(2000);
    EXPECT_NEAR(measure().bottom, 199, 1);
    EXPECT_EQ(hit, std::vector<const Node*>{&floor});
    stage.add<ForceField>(
        {.mode = ForceField::Mode::kRedirect, .position = {200, 190}, .strength = 100, .radius = 30});
    Frame::advance();
    Frame::advance();
    EXPECT_LT(measure().bottom, 198);
    emitter.clearParticles();
    EXPECT_EQ(measure().pixels, 0);
    Frame::advance();

    type.onHit = [&](const Particle& particle, const Physics::Body&) { Particles::clear(&particle); };
    type.fxID = 1;
    emitter.setTypes({{type, 1}});
    emitter.burst();
    Frame::advanceFor(2000);
    EXPECT_EQ(Particles::count(), 0u) << "onHit removed the particle";

    int hits = 0;
    type.onHit = [&](const Particle&, Physics::Body& other) {
        ++hits;
        other.node()->remove();
    };
    type.physics->filter = {.categoryBits = 2, .maskBits = 1};  // the particles don't touch each other
    emitter.setTypes({{type, 3}});
    emitter.burst();
    Frame::advanceFor(2000);
    EXPECT_EQ(hits, 1) << "the floor was removed after the first hit";
}

TEST_F(ParticlesTest, StayBehindWhenTheirFileEmitterMoves) {
    writePicture("dust.png", {"r"}, 10);
    writeText("dust.json", R"({"textureFileName": "dust.png", "duration": -1, "maxParticles": 20,
        "absolutePosition": true, "particleLifespan": 1, "angle": 90, "speed": 40, "gravityy": -80,
        "startParticleSize": 10, "finishParticleSize": 20, "rotationStart": 0, "rotationEnd": 0,
        "startColorRed": 1, "startColorGreen": 1, "startColorBlue": 1, "startColorAlpha": 1,
        "finishColorRed": 1, "finishColorGreen": 1, "finishColorBlue": 1, "finishColorAlpha": 1})");
    auto& emitter = stage.add<FileEmitter>({.filePath = "dust.json", .assetsPath = ""});
    emitter.stop();
    Frame::advanceFor(500);
    EXPECT_EQ(measure().pixels, 0);

    emitter.moveTo({100, 100});
    emitter.start();
    Frame::advance(60);  // one particle
    emitter.stop();
    emitter.moveTo({300, 100});
    Frame::advance(10);
    EXPECT_NEAR(measure().left, 95, 1);
    for (int i = 0; i < 49; ++i) Frame::advance(10);
    const LitArea highest = measure();  // after half a second: v² / 2g = 10 units up, size 15
    EXPECT_NEAR(highest.top + highest.bottom, 2 * 90, 3);
    EXPECT_NEAR(highest.right - highest.left, 15, 1);
    Frame::advanceFor(600);
    EXPECT_EQ(measure().pixels, 0);
    EXPECT_THROW(stage.add<FileEmitter>({.filePath = "s-sheet.json"}), std::runtime_error);
}

TEST_F(ParticlesTest, FileEmitterSupportsATinyLifespan) {
    writeText("spark.json", R"({"textureFileName": "s-sheet.png", "duration": -1, "maxParticles": 9,
        "particleLifespan": 1e-9, "angle": 90, "speed": 0,
        "startParticleSize": 10, "finishParticleSize": 10, "rotationStart": 0, "rotationEnd": 0,
        "startColorRed": 1, "startColorGreen": 1, "startColorBlue": 1, "startColorAlpha": 1,
        "finishColorRed": 1, "finishColorGreen": 1, "finishColorBlue": 1, "finishColorAlpha": 1})");
    stage.add<FileEmitter>({.filePath = "spark.json", .assetsPath = ""}).start();
    const std::clock_t start = std::clock();
    Frame::advance();
    EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC);
}

TEST_F(ParticlesTest, FileEmitterReportsItsEnd) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    std::ofstream(documents.path() / "puff.json")
        << R"({"textureFileName": "unknown.png", "duration": 2, "maxParticles": 20,
        "particleLifespan": 1.5, "particleLifespanVariance": 0.5, "angle": 90, "speed": 0,
        "startParticleSize": 10, "finishParticleSize": 10, "rotationStart": 0, "rotationEnd": 0,
        "startColorRed": 1, "startColorGreen": 1, "startColorBlue": 1, "startColorAlpha": 1,
        "finishColorRed": 1, "finishColorGreen": 1, "finishColorBlue": 1, "finishColorAlpha": 1})";
    std::string received;
    const auto make = [&]() -> FileEmitter& {
        auto& emitter = stage.add<FileEmitter>({.filePath = "puff.json",
                                                .baseDir = Files::Folder::kDocuments,
                                                .assetsPath = "",
                                                .textureFileName = "s-sheet.png"});
        emitter.moveTo({100, 100});
        emitter.onStopped = [&] { received += "stopped "; };
        emitter.onEnded = [&] { received += "ended "; };
        return emitter;
    };
    const WeakRef<FileEmitter> emitter = make();
    emitter->addOnComplete([&] { received += "completed "; });
    emitter->stop();
    EXPECT_EQ(received, "");
    emitter->start();
    Frame::advanceFor(1000);
    EXPECT_GT(measure().pixels, 0);
    emitter->pause();
    Frame::advanceFor(9000);
    emitter->resume();
    Frame::advanceFor(900);
    emitter->start();  // does nothing, because it is running
    EXPECT_EQ(received, "");
    Frame::advanceFor(200);
    EXPECT_EQ(received, "stopped ");
    Frame::advanceFor(1800);
    EXPECT_EQ(received, "stopped ");
    Frame::advanceFor(200);
    EXPECT_EQ(received, "stopped ended completed ");
    EXPECT_FALSE(emitter);

    received.clear();
    FileEmitter& other = make();
    other.start();
    other.pause();
    other.start();  // resumes
    Frame::advanceFor(2100);
    other.stop();  // cancels `onEnded`
    Frame::advanceFor(3000);
    EXPECT_EQ(received, "stopped ");
    other.start();
    Frame::advanceFor(500);
    other.stop();
    Frame::advanceFor(500);
    other.start();  // before the last particle is gone, so `onEnded` isn't called
    Frame::advanceFor(1900);
    other.remove();
    Frame::advanceFor(5000);
    EXPECT_EQ(received, "stopped stopped ");
}
