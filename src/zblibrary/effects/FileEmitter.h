// Emits particles as described in a JSON file, for example the fairy's light in the tutorial.
//
//     auto& smoke = scene.add<FileEmitter>({.filePath = "assets/Particles/smoke.json"});
//     smoke.addOnComplete([] { ... });  // after this callback, the emitter is removed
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

// The values of an emitter file. Lengths are in content units, times in seconds. Unlike elsewhere, y points
// up and angles are counterclockwise.
struct EmitterSettings {
    // A random value between `value - variance` and `value + variance`.
    struct Spread {
        double value = 0;
        double variance = 0;
        double sample() const;
    };
    struct Tint {
        Spread red, green, blue, alpha;
    };

    std::string texture;        // file name, without the folder
    double duration = -1;       // seconds; negative: until `stop` is called
    int maxParticles = 0;       // largest number at any time; emitted per second: `maxParticles` / `lifespan`
    bool isWorldSpace = false;  // particles don't move with the emitter

    Spread lifespan, x, y, angle, speed;
    double gravityX = 0;
    double gravityY = 0;
    Spread startSize, finishSize;
    Spread startRotation, finishRotation;
    Tint startColor, finishColor;
    bool isAdditive = false;  // particles brighten the colours behind them

    // Throws if the file can't be read or isn't valid.
    static EmitterSettings load(const std::string& path, Files::Folder folder);
};

class FileEmitter : public Node {
public:
    struct Params {
        std::string filePath;
        Files::Folder baseDir = Files::Folder::kResources;  // `filePath` is relative to this folder
        std::string assetsPath = "assets/Particles/";       // folder of the texture, ends with "/"
        std::string textureFileName;                        // default: the texture named in the file
    };
    explicit FileEmitter(const Params& params);
    ~FileEmitter() override;

    void start();
    // Stops the emission. Existing particles continue. When they are gone, `onEnded` and the callbacks of
    // `addOnComplete` are called. Don't call `stop` if the emission has already stopped, for example after
    // `duration`: then these callbacks would never be called.
    void stop();

    // Pauses the emission, the particles, and the time until `onStopped` or `onEnded`.
    void pause();
    void resume();

    Callback<void()> onStopped;  // called when the emission stops, after `duration` or by `stop`
    Callback<void()> onEnded;    // called afterwards, when the last particle is gone

    // Calls `callback` once, after `onEnded`. Then removes the emitter, unless `keepAlive` is true.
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
    std::vector<Particle> particles_;  // in local coordinates; with `isWorldSpace`, in parent coordinates
    bool isEmitting_ = false;
    bool isPaused_ = false;
    // Measures the time until `onStopped`, and then until `onEnded`. A ServiceTimer, because the particles
    // also continue when the game pauses all timers.
    ServiceTimer timer_;
    struct Completion {
        Callback<void()> callback;
        bool keepAlive;
    };
    std::vector<Completion> completions_;
    double lastTime_ = 0;  // ms; time of the last frame
    Point lastPosition_;
    double pendingParticles_ = 0;     // number of particles that are due, but not emitted yet, such as 0.4
    Subscription frameSubscription_;  // active while the emitter emits or has particles
};
