// Particles as an emitter file describes them: the trail of the fairy that leads through the tutorial.
//
//     auto& smoke = scene.add<FileEmitter>({.filePath = "assets/Particles/smoke.json"});
//     smoke.addOnComplete([] { ... });  // and then it is gone
//     smoke.start();
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Files.h"
#include "platform/Listeners.h"
#include "platform/Node.h"
#include "platform/Texture.h"
#include "platform/Timer.h"

// The numbers of the file. Lengths are content units, times seconds; y points up and angles turn left.
struct EmitterSettings {
    // Chance changes the value by up to `variance`, either way.
    struct Spread {
        double value = 0;
        double variance = 0;
        double sample() const;
    };
    struct Tint {
        Spread red, green, blue, alpha;
    };

    std::string texture;        // its name
    double duration = -1;       // less than 0: until it is stopped
    int maxParticles = 0;       // at a time
    bool isWorldSpace = false;  // particles keep their place when the emitter moves

    Spread lifespan, x, y, angle, speed;
    double gravityX = 0;
    double gravityY = 0;
    Spread startSize, finishSize;
    Spread startRotation, finishRotation;
    Tint startColor, finishColor;
    bool isAdditive = false;  // its light adds to what lies beneath

    // Throws when the file can't be read or lacks something.
    static EmitterSettings load(const std::string& path, Files::Folder folder);
};

class FileEmitter : public Node {
public:
    struct Params {
        std::string filePath;
        Files::Folder baseDir = Files::Folder::kResources;  // of that file; downloaded ones lie elsewhere
        std::string assetsPath = "assets/Particles/";       // the folder of the texture
        std::string textureFileName;                        // left out: the file's own
    };
    explicit FileEmitter(const Params& params);
    ~FileEmitter() override;

    void start();
    // What is on its way goes on. A second stop drops the end: nobody is told of it any more.
    void stop();

    // Everything stands still, the time until its end too.
    void pause();
    void resume();

    Callback<void()> onStopped;  // nothing new comes: its time was over, or it was stopped
    Callback<void()> onEnded;    // and so much later that the last particle is gone

    // At its end calls back, once, and then removes the emitter unless it is to stay.
    void addOnComplete(Callback<void()> callback, bool keepAlive = false);

    Rect box() const override { return {}; }
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "particles"; }

protected:
    bool isAnchored() const override { return false; }
    void onRemove() override;

private:
    struct Particle;
    void advance();
    void emit(Point lastPosition);
    void stopEmission();
    void notifyEnded();

    const EmitterSettings settings_;
    std::shared_ptr<const Texture> texture_;
    std::vector<Particle> particles_;  // in the units of the parent where they stay behind
    bool isEmitting_ = false;
    bool isPaused_ = false;
    // Until nothing new comes, then until the last particle is gone. Particles, too, fly on when a game
    // pauses all timers.
    ServiceTimer timer_;
    struct Completion {
        Callback<void()> callback;
        bool keepAlive;
    };
    std::vector<Completion> completions_;
    double lastTime_ = 0;  // ms
    Point lastPosition_;
    double pendingParticles_ = 0;  // particles, with a fraction
    Subscription frames_;          // while there is anything to do
};
