// Particles as an emitter file describes them: the trail of the fairy that leads through the tutorial.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/Listeners.h"
#include "platform/Node.h"
#include "platform/Texture.h"

// The numbers of the file. Lengths are content units, times seconds; y points up and angles turn left.
struct EmitterFile {
    // Chance changes the value by up to `variance`, either way.
    struct Spread {
        double value = 0;
        double variance = 0;
        double draw() const;
    };
    struct Tint {
        Spread red, green, blue, alpha;
    };

    std::string texture;       // beside the file
    double duration = -1;      // less than 0: until it is stopped
    int maxParticles = 0;      // at a time
    bool staysBehind = false;  // particles keep their place when the emitter moves

    Spread lifespan, x, y, angle, speed;
    double gravityX = 0;
    double gravityY = 0;
    Spread startSize, finishSize;
    Spread startRotation, finishRotation;
    Tint startColor, finishColor;
    bool isGlowing = false;  // its light adds to what lies beneath

    // Throws when the resource can't be read or lacks something.
    static EmitterFile load(const std::string& path);
};

class FileEmitter : public Node {
public:
    struct Params {
        std::string filePath;  // in the resources
    };
    explicit FileEmitter(const Params& params);
    ~FileEmitter() override;

    void start();
    void stop();  // what is on its way goes on

    Rect box() const override { return {}; }
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "particles"; }

protected:
    bool isAnchored() const override { return false; }

private:
    struct Particle;
    void advance();
    void emit(Point before);

    const EmitterFile file_;
    std::shared_ptr<const Texture> texture_;
    std::vector<Particle> particles_;  // in the units of the parent where they stay behind
    bool isEmitting_ = false;
    double startTime_ = 0;  // ms
    double lastTime_ = 0;
    Point lastPlace_;
    double owed_ = 0;      // particles, with a fraction
    Subscription frames_;  // while there is anything to do
};
