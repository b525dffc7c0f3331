// What a skeleton document holds: bones, the pictures on them, and how they move.
//
// In a document lengths are four times a content unit, y points up and angles turn left. Here everything is
// in content units and turns clockwise like the rest of the program.
//
//     {"bones": [{"name": "root"}, {"name": "hip", "parent": "root", "y": 100}],
//      "slots": [{"name": "leg", "bone": "hip", "attachment": "runner/leg"}],
//      "skins": {"default": {"leg": {"runner/leg": {"y": -48, "width": 40, "height": 104}}}},
//      "animations": {"run": {"bones": {"hip": {"rotate": [{"time": 0, "angle": 40},
//                                                          {"time": 0.5, "angle": -40}]}}}}}
//
// shows the frame "leg" of the "Runner-sheet.png" that lies beside it.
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
    // Where a bone lies in its parent.
    struct Placement {
        Point position;
        double rotation = 0;  // degrees
        double xScale = 1;
        double yScale = 1;
    };
    struct Bone {
        std::string name;
        std::optional<size_t> parent;  // comes before it
        Placement setup;
    };

    struct Attachment {
        std::shared_ptr<const Sheet> sheet;
        Rect uv;  // of the texture
        Rect rect;
        Transform toBone;
    };
    // What a slot shows under a name: a picture in each skin that has one of its own.
    struct SkinnedAttachment {
        std::string name;
        std::vector<std::optional<Attachment>> bySkin;
        const Attachment* forSkin(size_t skin) const;  // what it lacks, the first skin answers; null: neither
    };
    // Drawn in this order, the first at the bottom.
    struct Slot {
        std::string name;
        size_t bone = 0;
        Color color;
        bool isAdditive = false;                               // its light adds to what lies beneath
        const SkinnedAttachment* initialAttachment = nullptr;  // at the start; null: nothing
        std::vector<SkinnedAttachment> attachments;

        // Null when there is none of that name.
        const SkinnedAttachment* find(std::string_view attachment) const;
    };

    // How a change goes from one key to the next: a curve through (0, 0), two points between, and (1, 1).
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
        size_t target = 0;  // a bone, or the slot whose colour it is
        std::vector<Key> keys;
        Values at(double time) const;  // not before the first key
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
        std::vector<AttachmentChange> attachmentChanges;  // in the order of time
        std::vector<Event> events;
    };

    std::vector<std::string> skins;  // "default" is the first
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Animation> animations;

    const Animation& animation(std::string_view name) const;  // throws when there is none

    // Where the picture of an attachment is: a sheet beside the document, without ".png", and its frame.
    struct PictureName {
        std::string sheetName;
        std::string imageName;
    };
    using Naming = PictureName (*)(const std::string& attachment);
    static PictureName nameByFolder(const std::string& attachment);  // "tools/pick": "pick" of "Tools-sheet"

    // Shared by all figures that live at the same time. Throws when something is missing.
    static std::shared_ptr<const SkeletonData> load(const std::string& path, Naming naming = nameByFolder);

    SkeletonData(const SkeletonData&) = delete;  // its parts point to each other
    SkeletonData& operator=(const SkeletonData&) = delete;

private:
    SkeletonData(const std::string& path, Naming naming);
};
