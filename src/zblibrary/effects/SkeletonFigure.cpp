#include "zblibrary/effects/SkeletonFigure.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "platform/Clock.h"
#include "platform/Frame.h"
#include "platform/Painter.h"

SkeletonFigure::SkeletonFigure(const Params& params) : data_(params.json) {
    moveTo(params.position);
    setToSetupPose();
}

void SkeletonFigure::setToSetupPose() {
    pose_ = {};
    for (const auto& bone : data_.bones) pose_.bones.push_back(bone.setup);
    for (const auto& slot : data_.slots) pose_.slots.push_back({slot.color, slot.attachment});
}

void SkeletonFigure::setAnimationByName(std::string_view wanted, const Playing& how) {
    const auto found = std::find_if(data_.animations.begin(), data_.animations.end(),
                                    [&](auto& animation) { return animation.name == wanted; });
    if (found == data_.animations.end())
        throw std::invalid_argument(fmt::format("SkeletonFigure: no animation \"{}\"", wanted));
    if (how.mixTime > 0) mixedFrom_ = pose_;
    current_ = {&*found, how};
}

void SkeletonFigure::setAttachment(std::string_view wanted, std::string_view attachment) {
    for (size_t i = 0; i < data_.slots.size(); ++i)
        if (data_.slots[i].name == wanted) {
            pose_.slots[i].attachment = data_.slots[i].find(attachment);
            return;
        }
    throw std::invalid_argument(fmt::format("SkeletonFigure: no slot \"{}\"", wanted));
}

void SkeletonFigure::onStart() {
    setToSetupPose();
    run();
}

void SkeletonFigure::onStop() {
    frames_.end();
    current_.reset();
}

void SkeletonFigure::run() {
    lastTime_.reset();
    frames_ = Frame::onEach([this] { advance(); });
}

void SkeletonFigure::advance() {
    const double now = Clock::now();
    const double seconds = (now - std::exchange(lastTime_, now).value_or(now)) / 1000;
    if (!current_) return;
    const SkeletonData::Animation& animation = *current_->animation;
    const double duration = animation.duration;
    const bool loop = current_->how.loop && duration > 0;
    const double before = current_->before;
    const double time = current_->time += seconds;
    current_->before = time;
    const int loopsBefore = loop && before > 0 ? static_cast<int>(before / duration) : 0;
    const int loops = loop ? static_cast<int>(time / duration) : time >= duration;
    const double inLoop = loop ? time - loops * duration : std::min(time, duration);

    for (const auto& timeline : animation.timelines) apply(timeline, inLoop);
    for (const auto& exchange : animation.exchanges)
        if (exchange.time <= inLoop) pose_.slots[exchange.slot].attachment = exchange.attachment;
    if (const double mixTime = current_->how.mixTime / 1000; time < mixTime) mix(time / mixTime);

    // The listeners may play something else, or stop the figure.
    if (!loop && loops > 0) current_.reset();
    if (const auto tell = onEvent)
        for (int pass = loopsBefore; pass <= (loop ? loops : 0); ++pass)
            for (const auto& event : animation.events) {
                const double due = pass * duration + event.time;
                if (due > before && due <= time) tell(event.name);
            }
    if (const auto tell = onComplete; tell && loops > loopsBefore) tell(loops);
}

// What the animation has not begun to change stays as it is.
void SkeletonFigure::apply(const SkeletonData::Timeline& timeline, double time) {
    using Kind = SkeletonData::Timeline::Kind;
    if (time < timeline.keys.front().time) return;
    const auto values = timeline.at(time);
    if (timeline.kind == Kind::kColor) {
        const auto part = [&](size_t i) { return static_cast<float>(values[i]); };
        pose_.slots[timeline.target].color = {part(0), part(1), part(2), part(3)};
        return;
    }
    const SkeletonData::Placement& setup = data_.bones[timeline.target].setup;
    SkeletonData::Placement& bone = pose_.bones[timeline.target];
    if (timeline.kind == Kind::kRotate) bone.rotation = setup.rotation + values[0];
    if (timeline.kind == Kind::kTranslate) bone.place = setup.place + Point{values[0], values[1]};
    if (timeline.kind == Kind::kScale) {
        bone.xScale = setup.xScale * values[0];
        bone.yScale = setup.yScale * values[1];
    }
}

void SkeletonFigure::mix(double part) {
    for (size_t i = 0; i < pose_.bones.size(); ++i) {
        const SkeletonData::Placement& from = mixedFrom_.bones[i];
        SkeletonData::Placement& bone = pose_.bones[i];
        bone.place = from.place + (bone.place - from.place) * part;
        bone.rotation = from.rotation + std::remainder(bone.rotation - from.rotation, 360) * part;
        bone.xScale = std::lerp(from.xScale, bone.xScale, part);
        bone.yScale = std::lerp(from.yScale, bone.yScale, part);
    }
    for (size_t i = 0; i < pose_.slots.size(); ++i) {
        const Color from = mixedFrom_.slots[i].color;
        Color& color = pose_.slots[i].color;
        const auto t = static_cast<float>(part);
        color = {std::lerp(from.r, color.r, t), std::lerp(from.g, color.g, t), std::lerp(from.b, color.b, t),
                 std::lerp(from.a, color.a, t)};
    }
}

Transform SkeletonFigure::toFigure(size_t bone) const {
    const SkeletonData::Placement& at = pose_.bones[bone];
    const Transform toParent = Transform::placed(at.place, at.rotation, at.xScale, at.yScale);
    const auto parent = data_.bones[bone].parent;
    return parent ? toFigure(*parent) * toParent : toParent;
}

Rect SkeletonFigure::box() const {
    Rect all;
    for (size_t i = 0; i < pose_.slots.size(); ++i) {
        const auto& [color, attachment] = pose_.slots[i];
        if (attachment && color.a > 0)
            all = unite(all, (toFigure(data_.slots[i].bone) * attachment->toBone).around(attachment->place));
    }
    return all;
}

void SkeletonFigure::draw(Painter& painter) const {
    for (size_t i = 0; i < pose_.slots.size(); ++i) {
        const auto& [color, attachment] = pose_.slots[i];
        if (attachment && color.a > 0)
            painter.picture(attachment->sheet->texture(), attachment->part, attachment->place,
                            toFigure(data_.slots[i].bone) * attachment->toBone, color);
    }
}
