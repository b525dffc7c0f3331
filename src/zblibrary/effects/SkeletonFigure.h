// A figure of bones with pictures on them that plays the animations of its document.
//
//     SkeletonFigure& pick = grid.add<SkeletonFigure>({.json = "assets/General/pick.json"});
//     pick.start();
//     pick.setAttachment("pcik", "tools/pick_iron");
//     pick.setAnimationByName("strike");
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

// Moves only while it is alive. A start puts it into the pose of the document; a stop leaves it as it stands.
class SkeletonFigure : public Node, public ZBGameObject {
public:
    struct PlayingAnimation {
        const SkeletonData::Animation* animation = nullptr;
        bool loop = false;
        int track = 0;
        double time = 0;  // seconds since its start
    };

    // Animations that belong together, such as those of the legs; those of the face may run beside them. Each
    // runs on one of the state's tracks, of which a later one overrides those before it.
    struct State {
        std::string name;
        std::vector<std::string> animations;
        Callback<void(const PlayingAnimation&)> onStart;
        Callback<void(const PlayingAnimation&)> onEnd;                  // it left its track, complete or not
        Callback<void(const PlayingAnimation&, int loops)> onComplete;  // or one pass of a loop
        Callback<void(const PlayingAnimation&, const std::string& event)> onEvent;
    };

    // The time in which the pose of one animation gives way to the next.
    struct Mix {
        std::string from, to;
        double time = 0;  // ms
    };

    struct Params {
        std::string json;  // in the resources
        Point position;
        std::vector<State> states;  // the first overrides all others; left out: one for every animation
        std::vector<Mix> mixes;
        GameObjectNotifications notifications;
        SkeletonData::Naming namesFromDataPath = SkeletonData::nameByFolder;
    };
    explicit SkeletonFigure(Params params);

    void startWithCurrentPose();  // keeps the pose

    void setAnimationByName(std::string_view animation, bool loop = false, int track = 0);
    // After those that the track already has; a loop ends with its pass.
    void addAnimationByName(std::string_view animation, bool loop = false, int track = 0);
    void stopAllAnimations();
    // Null while nothing runs there.
    const PlayingAnimation* getCurrentAnimationData(std::string_view state = {}, int track = 0) const;

    // What the slot doesn't know leaves it empty.
    void setAttachment(std::string_view slot, std::string_view attachment);
    void changeSkin(std::string_view skin);  // in the pose of the document

    double timeScale = 1;

    // Of every state.
    Callback<void(int loops)> onComplete;              // an animation, or one pass of a loop, is over
    Callback<void(const std::string& event)> onEvent;  // before the end of the same frame's animation
    Callback<void()> onFrame;                          // before each step

    Rect box() const override;  // around all that shows
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "skeleton"; }

protected:
    bool isAnchored() const override { return false; }
    void onRemove() override { stop(); }
    void onStart() override;
    void onPause() override { frames_.cancel(); }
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
        double startOffset = 0;  // seconds after the start of the one before it
        double mixTime = 0;      // seconds
        double lastTime = -1;    // the time a frame ago
        Pose mixedFrom;
        int id = 0;
        bool isStartNotified = false;  // that it has begun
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
    std::optional<double> lastTime_;  // ms; none before the first frame, so that loading takes no time
    Subscription frames_;
};
