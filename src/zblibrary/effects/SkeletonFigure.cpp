#include "zblibrary/effects/SkeletonFigure.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <ranges>
#include <stdexcept>
#include <utility>

#include "platform/Clock.h"
#include "platform/Frame.h"
#include "platform/Painter.h"

SkeletonFigure::SkeletonFigure(Params params)
    : ZBGameObject(params.notifications),
      data_(SkeletonData::load(params.json, params.namesFromDataPath)),
      mixes_(std::move(params.mixes)) {
    moveTo(params.position);
    if (params.states.empty()) {
        State defaultState;
        for (const auto& animation : data_->animations) defaultState.animations.push_back(animation.name);
        params.states.push_back(std::move(defaultState));
    }
    for (State& state : params.states) layers_.push_back({std::move(state), {}});
    setToSetupPose();
}

void SkeletonFigure::setToSetupPose() {
    pose_ = {};
    for (const auto& bone : data_->bones) pose_.bones.push_back(bone.setup);
    for (const auto& slot : data_->slots) pose_.slots.push_back({slot.color, slot.initialAttachment});
}

// Returns the layer of the last state that contains the animation.
SkeletonFigure::Layer& SkeletonFigure::layerOf(std::string_view animation) {
    for (Layer& layer : layers_ | std::views::reverse)
        if (std::ranges::find(layer.state.animations, animation) != layer.state.animations.end())
            return layer;
    throw std::invalid_argument(
        fmt::format("SkeletonFigure: no state contains the animation \"{}\"", animation));
}

SkeletonFigure::Entry SkeletonFigure::entryFor(std::string_view animation, bool loop, int track) {
    Entry entry;
    entry.animation = &data_->animation(animation);
    entry.loop = loop && entry.animation->duration > 0;
    entry.track = track;
    entry.id = ++lastEntryId_;
    return entry;
}

double SkeletonFigure::mixTime(const PlayingAnimation& from, const PlayingAnimation& to) const {
    const auto found = std::ranges::find_if(mixes_, [&](const Mix& mix) {
        return mix.from == from.animation->name && mix.to == to.animation->name;
    });
    return found == mixes_.end() ? 0 : found->time / 1000;
}

void SkeletonFigure::setAnimationByName(std::string_view animation, bool loop, int track) {
    Layer& layer = layerOf(animation);
    Track& trackState = layer.tracks[track];
    trackState.next.clear();
    Entry entry = entryFor(animation, loop, track);
    if (trackState.current) entry.mixTime = mixTime(*trackState.current, entry);
    startEntry(layer, trackState, std::move(entry));
}

void SkeletonFigure::addAnimationByName(std::string_view animation, bool loop, int track) {
    Layer& layer = layerOf(animation);
    Track& trackState = layer.tracks[track];
    if (!trackState.current) return setAnimationByName(animation, loop, track);
    Entry entry = entryFor(animation, loop, track);
    const Entry& last = trackState.next.empty() ? *trackState.current : trackState.next.back();
    const double duration = last.animation->duration;
    const double passes = last.loop ? std::floor(last.time / duration) + 1 : 1;
    entry.mixTime = mixTime(last, entry);
    entry.startOffset = std::max(passes * duration - entry.mixTime, 0.0);
    trackState.next.push_back(std::move(entry));
}

void SkeletonFigure::startEntry(Layer& layer, Track& track, Entry entry) {
    if (entry.mixTime > 0) entry.mixedFrom = pose_;
    const int id = entry.id;
    const auto ended = std::exchange(track.current, std::move(entry));
    if (ended && ended->isStartNotified) layer.state.onEnd(*ended);
    // If `onEnd` has replaced or stopped the new animation, don't call `onStart`.
    if (!track.current || track.current->id != id) return;
    track.current->isStartNotified = true;
    layer.state.onStart(PlayingAnimation(*track.current));
}

void SkeletonFigure::clearTrack(Layer& layer, Track& track) {
    track.next.clear();
    if (const auto ended = std::exchange(track.current, {}); ended && ended->isStartNotified)
        layer.state.onEnd(*ended);
}

void SkeletonFigure::stopAllAnimations() {
    for (Layer& layer : layers_)
        for (auto& [number, track] : layer.tracks) clearTrack(layer, track);
}

const SkeletonFigure::PlayingAnimation* SkeletonFigure::getCurrentAnimationData(std::string_view state,
                                                                                int track) const {
    const auto layer = std::ranges::find(
        layers_, state, [](const Layer& each) -> auto& { return each.state.name; });
    if (layer == layers_.end())
        throw std::invalid_argument(fmt::format("SkeletonFigure: no state \"{}\"", state));
    const auto found = layer->tracks.find(track);
    return found == layer->tracks.end() || !found->second.current ? nullptr : &*found->second.current;
}

void SkeletonFigure::setAttachment(std::string_view wanted, std::string_view attachment) {
    const auto slot = std::ranges::find(data_->slots, wanted, &SkeletonData::Slot::name);
    if (slot == data_->slots.end())
        throw std::invalid_argument(fmt::format("SkeletonFigure: no slot \"{}\"", wanted));
    pose_.slots[static_cast<size_t>(slot - data_->slots.begin())].attachment = slot->find(attachment);
}

void SkeletonFigure::changeSkin(std::string_view wanted) {
    const auto skin = std::ranges::find(data_->skins, wanted);
    if (skin == data_->skins.end())
        throw std::invalid_argument(fmt::format("SkeletonFigure: no skin \"{}\"", wanted));
    skin_ = static_cast<size_t>(skin - data_->skins.begin());
    setToSetupPose();
}

void SkeletonFigure::startWithCurrentPose() {
    keepsPose_ = true;
    start();
}

void SkeletonFigure::onStart() {
    if (!std::exchange(keepsPose_, false)) setToSetupPose();
    run();
}

void SkeletonFigure::onStop() {
    keepsPose_ = false;  // set if `startWithCurrentPose` was called while the figure was running
    frameSubscription_.cancel();
    stopAllAnimations();
}

void SkeletonFigure::run() {
    lastTime_.reset();
    frameSubscription_ = Frame::onEach([this] { advance(); });
}

void SkeletonFigure::advance() {
    const double now = Clock::frameTimestamp();
    const double seconds = (now - std::exchange(lastTime_, now).value_or(now)) / 1000 * timeScale;
    onFrame();
    for (Layer& layer : layers_ | std::views::reverse)
        for (auto& [number, track] : layer.tracks)
            if (track.current) advance(layer, track, seconds);
}

// An animation that has ended is kept until the next frame, so that its last pose is shown.
void SkeletonFigure::advance(Layer& layer, Track& track, double seconds) {
    Entry& current = *track.current;
    const bool wasShown = current.lastTime >= 0;
    if (wasShown && !track.next.empty() && current.time >= track.next.front().startOffset) {
        Entry next = std::move(track.next.front());
        track.next.pop_front();
        next.time = current.time + seconds - next.startOffset;
        startEntry(layer, track, std::move(next));
    } else if (wasShown && !current.loop && current.time >= current.animation->duration) {
        clearTrack(layer, track);
    } else {
        current.time += seconds;
    }
    if (track.current) updateTrack(layer, track);
}

void SkeletonFigure::updateTrack(Layer& layer, Track& track) {
    Entry& current = *track.current;
    const SkeletonData::Animation& animation = *current.animation;
    const double duration = animation.duration;
    const bool loop = current.loop;
    const double time = current.time;
    const double lastTime = std::exchange(current.lastTime, time);
    const int lastLoops = loop && lastTime > 0 ? static_cast<int>(lastTime / duration) : 0;
    const int loops = loop ? static_cast<int>(time / duration) : time >= duration;
    const double timeInLoop = loop ? time - loops * duration : std::min(time, duration);

    const bool isMixing = time < current.mixTime;
    for (const auto& timeline : animation.timelines)
        apply(timeline, timeInLoop, isMixing ? &current.mixedFrom : nullptr, time / current.mixTime);
    for (const auto& change : animation.attachmentChanges)
        if (change.time <= timeInLoop) pose_.slots[change.slot].attachment = change.attachment;

    // A copy, because the callbacks may start another animation or stop the figure.
    const PlayingAnimation playing = current;
    const auto isStillPlaying = [&track, id = current.id] {
        return track.current && track.current->id == id;
    };
    for (int pass = lastLoops; pass <= (loop ? loops : 0); ++pass)
        for (const auto& event : animation.events) {
            const double due = pass * duration + event.time;
            if (due <= lastTime || due > time) continue;
            layer.state.onEvent(playing, event.name);
            onEvent(event.name);
            if (!isStillPlaying()) return;
        }
    if (loops <= lastLoops || (!loop && lastTime >= duration)) return;
    layer.state.onComplete(playing, loops);
    onComplete(loops);
}

// Changes nothing before the first keyframe of the timeline. `mixedFrom` is null, except during a transition
// from another animation. Then it is the pose at the start of the transition, and `fraction` is the progress
// of the transition from 0 to 1.
void SkeletonFigure::apply(const SkeletonData::Timeline& timeline, double time, const Pose* mixedFrom,
                           double fraction) {
    using Kind = SkeletonData::Timeline::Kind;
    if (time < timeline.keys.front().time) return;
    const auto values = timeline.at(time);
    const size_t target = timeline.target;
    if (timeline.kind == Kind::kColor) {
        const auto channel = [&](size_t i) { return static_cast<float>(values[i]); };
        Color& color = pose_.slots[target].color;
        color = {channel(0), channel(1), channel(2), channel(3)};
        if (mixedFrom) color = mix(mixedFrom->slots[target].color, color, fraction);
        return;
    }
    const SkeletonData::Placement& setup = data_->bones[target].setup;
    const SkeletonData::Placement* from = mixedFrom ? &mixedFrom->bones[target] : nullptr;
    SkeletonData::Placement& bone = pose_.bones[target];
    if (timeline.kind == Kind::kRotate) {
        bone.rotation = setup.rotation + values[0];
        if (from)
            bone.rotation = from->rotation + std::remainder(bone.rotation - from->rotation, 360) * fraction;
    }
    if (timeline.kind == Kind::kTranslate) {
        bone.position = setup.position + Point{values[0], values[1]};
        if (from) bone.position = from->position + (bone.position - from->position) * fraction;
    }
    if (timeline.kind == Kind::kScale) {
        bone.xScale = setup.xScale * values[0];
        bone.yScale = setup.yScale * values[1];
        if (!from) return;
        bone.xScale = std::lerp(from->xScale, bone.xScale, fraction);
        bone.yScale = std::lerp(from->yScale, bone.yScale, fraction);
    }
}

const SkeletonData::Attachment* SkeletonFigure::visibleAttachment(const SlotPose& slot) const {
    return slot.attachment && slot.color.a > 0 ? slot.attachment->forSkin(skin_) : nullptr;
}

Transform SkeletonFigure::toFigure(size_t bone) const {
    const SkeletonData::Placement& placement = pose_.bones[bone];
    const Transform toParent =
        Transform::placed(placement.position, placement.rotation, placement.xScale, placement.yScale);
    const auto parent = data_->bones[bone].parent;
    return parent ? toFigure(*parent) * toParent : toParent;
}

Rect SkeletonFigure::box() const {
    Rect bounds;
    for (size_t i = 0; i < pose_.slots.size(); ++i)
        if (const auto* attachment = visibleAttachment(pose_.slots[i]))
            bounds = unite(bounds,
                           (toFigure(data_->slots[i].bone) * attachment->toBone).boundsOf(attachment->rect));
    return bounds;
}

void SkeletonFigure::draw(Painter& painter) const {
    for (size_t i = 0; i < pose_.slots.size(); ++i) {
        const SkeletonData::Slot& slot = data_->slots[i];
        if (const auto* attachment = visibleAttachment(pose_.slots[i]))
            painter.drawTexture(attachment->sheet->texture(), attachment->uv, attachment->rect,
                                toFigure(slot.bone) * attachment->toBone, pose_.slots[i].color,
                                slot.isAdditive ? Blend::kAdditive : Blend::kNormal);
    }
}
