// The content of a skeleton document: bones, the images on them, and animations.
//
// In documents, a length of 4 is one content unit, y points up and angles are counterclockwise. Here, lengths
// are in content units, y points down and angles are clockwise, as in the rest of the game.
//
// This document shows the frame "leg" of "Runner-sheet.png", which is in the same folder:
//
//     {"bones": [{"name": "root"}, {"name": "hip", "parent": "root", "y": 100}],
//      "slots": [{"name": "leg", "bone": "hip", "attachment": "runner/leg"}],
//      "skins": {"default": {"leg": {"runner/leg": {"y": -48, "width": 40, "height": 104}}}},
//      "animations": {"run": {"bones": {"hip": {"rotate": [{"time": 0, "angle": 40},
//                                                          {"time": 0.5, "angle": -40}]}}}}}
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Geometry.h"
#include "platform/Sheet.h"

struct SkeletonData {
    // Relative to the parent bone.
    struct Placement {
        Point position;
        double rotation = 0;  // degrees
        double xScale = 1;
        double yScale = 1;
    };
    struct Bone {
        std::string name;
        std::optional<size_t> parent;  // index of an earlier bone
        Placement setup;
    };

    struct Attachment {
        std::shared_ptr<const Sheet> sheet;
        Rect uv;  // area of the texture, in coordinates from 0 to 1
        Rect rect;
        Transform toBone;
    };
    // An attachment is an image on a bone. Each skin can show this image at another position and size.
    // `bySkin` has an element for each skin: nullopt if the skin doesn't contain the attachment.
    struct SkinnedAttachment {
        std::string name;
        std::vector<std::optional<Attachment>> bySkin;
        // Returns the element for this skin, or else the element for the first skin, or else null.
        const Attachment* forSkin(size_t skin) const;
    };
    // Shows one of its images (attachments) at a time on a bone. Later slots are drawn above earlier ones.
    struct Slot {
        std::string name;
        size_t bone = 0;
        Color color;
        bool isAdditive = false;                               // the image brightens the colours behind it
        const SkinnedAttachment* initialAttachment = nullptr;  // null: the slot is empty
        std::vector<SkinnedAttachment> attachments;

        const SkinnedAttachment* find(std::string_view attachment) const;
    };

    // The easing from one keyframe (`Key`) to the next. A Bezier curve leads from (0, 0) to (1, 1).
    struct Curve {
        enum class Kind { kLinear, kStepped, kBezier } kind = Kind::kLinear;
        Point controlPoint1, controlPoint2;
        double at(double fraction) const;
    };
    using Values = std::array<double, 4>;
    struct Key {
        double time = 0;  // seconds
        Values values{};
        Curve curve;
    };
    struct Timeline {
        enum class Kind { kRotate, kTranslate, kScale, kColor } kind;
        size_t target = 0;  // index of the bone; for kColor, of the slot
        std::vector<Key> keys;
        Values at(double time) const;  // `time` must not be before the first keyframe
    };
    struct AttachmentChange {
        double time = 0;
        size_t slot = 0;
        const SkinnedAttachment* attachment = nullptr;
    };
    struct Event {
        double time = 0;
        std::string name;
    };
    struct Animation {
        std::string name;
        double duration = 0;  // seconds
        std::vector<Timeline> timelines;
        std::vector<AttachmentChange> attachmentChanges;  // sorted by time
        std::vector<Event> events;
    };

    std::vector<std::string> skins;  // the first is "default"
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Animation> animations;

    const Animation& animation(std::string_view name) const;  // throws if it doesn't exist

    // The frame `imageName` of the sprite sheet `sheetName` + ".png". The sheet is in the same folder as the
    // skeleton document.
    struct PictureName {
        std::string sheetName;
        std::string imageName;
    };
    using Naming = PictureName (*)(const std::string& attachment);
    // Returns the frame "pick" of "Tools-sheet" for "tools/pick". Sheet names start with a capital letter.
    static PictureName nameByFolder(const std::string& attachment);

    // Loads a skeleton document. While the result is in use, calls with the same `path` and `naming` return
    // the same object. Throws if a file is missing or invalid.
    static std::shared_ptr<const SkeletonData> load(const std::string& path, Naming naming = nameByFolder);

    SkeletonData(const SkeletonData&) = delete;  // contains pointers to its own members
    SkeletonData& operator=(const SkeletonData&) = delete;

private:
    SkeletonData(const std::string& path, Naming naming);
};
