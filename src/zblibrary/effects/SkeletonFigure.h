// A figure of bones with pictures on them that plays the animations of its document.
//
//     SkeletonFigure& pick = grid.add<SkeletonFigure>({.json = "assets/General/pick.json"});
//     pick.start();
//     pick.setAttachment("pcik", "tools/pick_iron");
//     pick.setAnimationByName("strike");
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Listeners.h"
#include "platform/Node.h"
#include "zblibrary/effects/SkeletonData.h"
#include "zblibrary/life/ZBGameObject.h"

// Moves only while it is alive. A start puts it into the pose of the document; a stop leaves it as it stands.
class SkeletonFigure : public Node, public ZBGameObject {
public:
    struct Params {
        std::string json;  // in the resources
        Point position;
    };
    explicit SkeletonFigure(const Params& params);

    struct Playing {
        bool loop = false;
        double mixTime = 0;  // ms in which the pose that it has now gives way
    };
    void setAnimationByName(std::string_view animation, const Playing& how);
    void setAnimationByName(std::string_view animation) { setAnimationByName(animation, {}); }

    // What the slot doesn't know leaves it empty.
    void setAttachment(std::string_view slot, std::string_view attachment);

    std::function<void(int loops)> onComplete;              // an animation, or one pass of a loop, is over
    std::function<void(const std::string& event)> onEvent;  // before the end of the same frame's animation

    Rect box() const override;  // around all that shows
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "skeleton"; }

protected:
    bool isAnchored() const override { return false; }
    void onStart() override;
    void onPause() override { frames_.end(); }
    void onResume() override { run(); }
    void onStop() override;

private:
    struct SlotPose {
        Color color;
        const SkeletonData::Attachment* attachment;
    };
    struct Pose {
        std::vector<SkeletonData::Placement> bones;
        std::vector<SlotPose> slots;
    };
    struct Current {
        const SkeletonData::Animation* animation;
        Playing how;
        double time = 0;     // seconds since its start
        double before = -1;  // the same a frame ago
    };

    void setToSetupPose();
    void run();
    void advance();
    void apply(const SkeletonData::Timeline& timeline, double time);
    void mix(double part);
    Transform toFigure(size_t bone) const;

    const SkeletonData data_;
    Pose pose_;
    Pose mixedFrom_;
    std::optional<Current> current_;
    std::optional<double> lastTime_;  // ms; none before the first frame, so that loading takes no time
    Subscription frames_;
};
