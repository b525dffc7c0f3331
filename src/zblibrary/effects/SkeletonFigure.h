// A skeletal animation: images on moving bones, loaded from a JSON document (see SkeletonData.h).
//
//     SkeletonFigure& weapon = grid.add<SkeletonFigure>({.json = "assets/General/weapon.json"});
//     weapon.start();
//     weapon.setAttachment("weapon", "tools/weapon_iron");
//     weapon.setAnimationByName("attack");
#pragma once

#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"
#include "zblibrary/effects/SkeletonData.h"
#include "zblibrary/screens/ZBGameObject.h"

// Animations only run after `start`, which resets the figure to its initial pose. After `stop`, the figure
// keeps its last pose.
class SkeletonFigure : public Node, public ZBGameObject {
public:
    struct PlayingAnimation {
        const SkeletonData::Animation* animation = nullptr;
        bool loop = false;
        int track = 0;
        double time = 0;  // seconds since the start of the animation
    };

    // A group of animations, for example for the legs. States play at the same time. Each state plays one
    // animation per track. If two tracks move the same bone, the track with the higher number wins.
    struct State {
        std::string name;
        std::vector<std::string> animations;
        Callback<void(const PlayingAnimation&)> onStart;
        Callback<void(const PlayingAnimation&)> onEnd;  // called when an animation stops, complete or not
        // Called at the end of an animation, and after each loop. `loops` is the number of loops so far.
        Callback<void(const PlayingAnimation&, int loops)> onComplete;
        Callback<void(const PlayingAnimation&, const std::string& event)> onEvent;
    };

    // The duration of the transition from one animation to another.
    struct Mix {
        std::string from, to;
        double time = 0;  // ms
    };

    struct Params {
        std::string json;  // path of the skeleton document; relative to the resource folder
        Point position;
        // If two states move the same bone, the first one wins. Default: one state with all animations.
        std::vector<State> states;
        std::vector<Mix> mixes;
        GameObjectNotifications notifications;
        SkeletonData::Naming namesFromDataPath = SkeletonData::nameByFolder;
    };
    explicit SkeletonFigure(Params params);

    void startWithCurrentPose();

    void setAnimationByName(std::string_view animation, bool loop = false, int track = 0);
    // Plays the animation after the current one and after those that already wait on this track. If the
    // previous animation loops, it ends after its current loop. A transition (see `Mix`) starts before the
    // end of the previous animation, so the last `onComplete` of that animation is usually not called.
    void addAnimationByName(std::string_view animation, bool loop = false, int track = 0);
    void stopAllAnimations();
    // Returns null if no animation is playing on this track.
    const PlayingAnimation* getCurrentAnimationData(std::string_view state = {}, int track = 0) const;

    // Shows another image in a slot. If the slot has no image with this name, the slot becomes empty.
    void setAttachment(std::string_view slot, std::string_view attachment);
    void changeSkin(std::string_view skin);  // also resets the figure to its initial pose

    double timeScale = 1;

    // `onComplete` and `onEvent` are called like those in `State`, but for the animations of all states.
    Callback<void(int loops)> onComplete;
    Callback<void(const std::string& event)> onEvent;  // called at events that the skeleton document defines
    Callback<void()> onFrame;                          // called in each frame before the animations advance

    Rect box() const override;  // bounding box of all visible attachments
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "skeleton"; }

protected:
    bool isAnchored() const override { return false; }
    void onRemove() override { stop(); }
    void onStart() override;
    void onPause() override { frameSubscription_.cancel(); }
    void onResume() override { run(); }
    void onStop() override;

private:
    struct SlotPose {
        Color color;
        const SkeletonData::SkinnedAttachment* attachment;
    };
    struct Pose {
        std::vector<SkeletonData::Placement> bones;
        std::vector<SlotPose> slots;
    };
    struct Entry : PlayingAnimation {
        double startOffset = 0;  // seconds after the start of the previous animation
        double mixTime = 0;      // seconds; duration of the transition to this animation
        double lastTime = -1;    // `time` in the last frame; -1: not shown yet
        Pose mixedFrom;
        int id = 0;
        bool isStartNotified = false;  // whether `onStart` was called; if not, `onEnd` isn't called either
    };
    struct Track {
        std::optional<Entry> current;
        std::deque<Entry> next;
    };
    struct Layer {
        State state;
        std::map<int, Track> tracks;
    };

    void setToSetupPose();
    void run();
    void advance();
    void advance(Layer& layer, Track& track, double seconds);
    void updateTrack(Layer& layer, Track& track);
    void startEntry(Layer& layer, Track& track, Entry entry);
    static void clearTrack(Layer& layer, Track& track);
    Layer& layerOf(std::string_view animation);
    Entry entryFor(std::string_view animation, bool loop, int track);
    double mixTime(const PlayingAnimation& from, const PlayingAnimation& to) const;  // seconds
    void apply(const SkeletonData::Timeline& timeline, double time, const Pose* mixedFrom, double fraction);
    const SkeletonData::Attachment* visibleAttachment(const SlotPose& slot) const;
    Transform toFigure(size_t bone) const;

    const std::shared_ptr<const SkeletonData> data_;
    const std::vector<Mix> mixes_;
    std::vector<Layer> layers_;
    Pose pose_;
    size_t skin_ = 0;
    int lastEntryId_ = 0;
    bool keepsPose_ = false;
    std::optional<double> lastTime_;  // ms; nullopt until the first frame after `start` or `resume`
    Subscription frameSubscription_;
};
