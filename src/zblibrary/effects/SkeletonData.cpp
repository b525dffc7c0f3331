#include "zblibrary/effects/SkeletonData.h"

#include <fmt/core.h>

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <map>
#include <stdexcept>
#include <utility>

#include "platform/Files.h"
#include "platform/Json.h"

namespace {

constexpr double kDocumentUnit = 0.25;  // content units per unit of length in a skeleton document

using Kind = SkeletonData::Timeline::Kind;

std::map<std::pair<std::string, SkeletonData::Naming>, std::weak_ptr<const SkeletonData>> cache;

template <class Named>
size_t indexOf(const std::vector<Named>& all, const std::string& name) {
    const auto found = std::find_if(all.begin(), all.end(), [&](auto& each) { return each.name == name; });
    if (found == all.end()) throw std::runtime_error(fmt::format("unknown name \"{}\"", name));
    return static_cast<size_t>(found - all.begin());
}

const Json& member(const Json& json, const std::string& name) {
    static const Json kEmpty = Json::object();
    const auto found = json.find(name);
    return found == json.end() ? kEmpty : *found;
}

Point pointFrom(const Json& json) {
    return {json.value("x", 0.0) * kDocumentUnit, -json.value("y", 0.0) * kDocumentUnit};
}

SkeletonData::Placement placementFrom(const Json& json) {
    return {pointFrom(json), -json.value("rotation", 0.0), json.value("scaleX", 1.0),
            json.value("scaleY", 1.0)};
}

Color colorFrom(const std::string& text) {
    std::uint32_t value = 0;
    const char* const end = text.data() + text.size();
    if (text.empty() || std::from_chars(text.data(), end, value, 16).ptr != end)
        throw std::runtime_error(fmt::format("\"{}\" isn't a colour (rrggbbaa)", text));
    const auto channel = [value](int shift) { return static_cast<float>(value >> shift & 255) / 255; };
    return {channel(24), channel(16), channel(8), channel(0)};
}

SkeletonData::Attachment attachmentFrom(const std::string& name, const Json& json, const std::string& folder,
                                        SkeletonData::Naming naming) {
    const SkeletonData::PictureName picture = naming(name);
    const std::string image = folder + picture.sheetName + ".png";
    const auto sheet = Sheet::load(image);
    const Sheet::Frame* frame = sheet->frame(picture.imageName);
    if (!frame)
        throw std::runtime_error(fmt::format("{} has no frame for the attachment \"{}\"", image, name));

    SkeletonData::Placement placement = placementFrom(json);
    placement.xScale *= json.at("width").get<double>() * kDocumentUnit / frame->size.width;
    placement.yScale *= json.at("height").get<double>() * kDocumentUnit / frame->size.height;
    const Transform toBone =
        Transform::placed(placement.position, placement.rotation, placement.xScale, placement.yScale);
    return {sheet, sheet->uvOf(frame->sourceRect), frame->rect(), toBone};
}

SkeletonData::Curve curveFrom(const Json& key) {
    const auto curve = key.find("curve");
    if (curve == key.end() || *curve == "linear") return {};
    if (*curve == "stepped") return {.kind = SkeletonData::Curve::Kind::kStepped};
    return {SkeletonData::Curve::Kind::kBezier, {curve->at(0), curve->at(1)}, {curve->at(2), curve->at(3)}};
}

SkeletonData::Values valuesFrom(const Json& key, Kind kind) {
    switch (kind) {
        case Kind::kRotate: return {-key.at("angle").get<double>()};
        case Kind::kTranslate: return {pointFrom(key).x, pointFrom(key).y};
        case Kind::kScale: return {key.value("x", 1.0), key.value("y", 1.0)};
        case Kind::kColor: break;
    }
    const Color color = colorFrom(key.at("color"));
    return {color.r, color.g, color.b, color.a};
}

SkeletonData::Timeline timelineFrom(const Json& keys, Kind kind, size_t target) {
    SkeletonData::Timeline timeline{kind, target, {}};
    for (const Json& key : keys) {
        timeline.keys.push_back({key.value("time", 0.0), valuesFrom(key, kind), curveFrom(key)});
        const size_t count = timeline.keys.size();
        if (kind != Kind::kRotate || count < 2) continue;
        // Bones rotate in the shorter direction, by at most 180° between two keyframes.
        const double previousAngle = timeline.keys[count - 2].values[0];
        double& angle = timeline.keys[count - 1].values[0];
        angle = previousAngle + std::remainder(angle - previousAngle, 360);
    }
    if (timeline.keys.empty()) throw std::runtime_error("a timeline has no keys");
    return timeline;
}

SkeletonData::Animation animationFrom(const std::string& name, const Json& json, const SkeletonData& data) {
    SkeletonData::Animation animation{.name = name};
    const auto add = [&](const Json& timelines, const char* key, Kind kind, size_t target) {
        if (!timelines.contains(key)) return;
        animation.timelines.push_back(timelineFrom(timelines[key], kind, target));
        animation.duration = std::max(animation.duration, animation.timelines.back().keys.back().time);
    };
    for (const auto& [bone, timelines] : member(json, "bones").items()) {
        const size_t target = indexOf(data.bones, bone);
        add(timelines, "rotate", Kind::kRotate, target);
        add(timelines, "translate", Kind::kTranslate, target);
        add(timelines, "scale", Kind::kScale, target);
    }
    for (const auto& [slot, timelines] : member(json, "slots").items()) {
        const size_t target = indexOf(data.slots, slot);
        add(timelines, "color", Kind::kColor, target);
        for (const Json& key : member(timelines, "attachment")) {
            const Json& attachmentName = key.at("name");
            animation.attachmentChanges.push_back(
                {key.value("time", 0.0), target,
                 attachmentName.is_null() ? nullptr
                                          : data.slots[target].find(attachmentName.get<std::string>())});
            animation.duration = std::max(animation.duration, animation.attachmentChanges.back().time);
        }
    }
    for (const Json& event : member(json, "events")) {
        animation.events.push_back({event.value("time", 0.0), event.at("name")});
        animation.duration = std::max(animation.duration, animation.events.back().time);
    }
    std::stable_sort(animation.attachmentChanges.begin(), animation.attachmentChanges.end(),
                     [](auto& a, auto& b) { return a.time < b.time; });
    return animation;
}

}  // namespace

const SkeletonData::Attachment* SkeletonData::SkinnedAttachment::forSkin(size_t skin) const {
    const auto& attachment = bySkin[skin] ? bySkin[skin] : bySkin.front();
    return attachment ? &*attachment : nullptr;
}

const SkeletonData::SkinnedAttachment* SkeletonData::Slot::find(std::string_view wanted) const {
    const auto found = std::ranges::find(attachments, wanted, &SkinnedAttachment::name);
    return found == attachments.end() ? nullptr : &*found;
}

const SkeletonData::Animation& SkeletonData::animation(std::string_view wanted) const {
    const auto found = std::ranges::find(animations, wanted, &Animation::name);
    if (found == animations.end())
        throw std::invalid_argument(fmt::format("SkeletonFigure: no animation \"{}\"", wanted));
    return *found;
}

SkeletonData::PictureName SkeletonData::nameByFolder(const std::string& attachment) {
    const size_t slash = attachment.find('/');
    if (slash == std::string::npos)
        throw std::runtime_error(fmt::format("the attachment name \"{}\" has no folder", attachment));
    std::string sheet = attachment.substr(0, slash) + "-sheet";
    sheet[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(sheet[0])));
    return {sheet, attachment.substr(slash + 1)};
}

std::shared_ptr<const SkeletonData> SkeletonData::load(const std::string& path, Naming naming) {
    std::weak_ptr<const SkeletonData>& cached = cache[{path, naming}];
    if (auto data = cached.lock()) return data;
    const std::shared_ptr<const SkeletonData> data(new SkeletonData(path, naming));
    cached = data;
    return data;
}

double SkeletonData::Curve::at(double fraction) const {
    if (kind == Kind::kStepped) return 0;
    if (kind == Kind::kLinear) return fraction;
    const auto bezier = [](double t, double a, double b) {
        return t * (3 * (1 - t) * ((1 - t) * a + t * b) + t * t);
    };
    // Binary search for the point with x = `fraction`: x never decreases along the curve. 20 steps are
    // precise enough for an animation.
    double low = 0, high = 1;
    for (int i = 0; i < 20; ++i) {
        const double middle = (low + high) / 2;
        (bezier(middle, controlPoint1.x, controlPoint2.x) < fraction ? low : high) = middle;
    }
    return bezier(high, controlPoint1.y, controlPoint2.y);
}

SkeletonData::Values SkeletonData::Timeline::at(double time) const {
    const auto next = std::find_if(keys.begin(), keys.end(), [&](const Key& key) { return key.time > time; });
    if (next == keys.end()) return keys.back().values;
    const Key& key = *std::prev(next);
    const double fraction = key.curve.at((time - key.time) / (next->time - key.time));
    Values values;
    for (size_t i = 0; i < values.size(); ++i)
        values[i] = std::lerp(key.values[i], next->values[i], fraction);
    return values;
}

SkeletonData::SkeletonData(const std::string& path, Naming naming) {
    std::string whyNot;
    const auto text = Files::read(path, Files::Folder::kResources, &whyNot);
    if (!text) throw std::runtime_error(whyNot);
    try {
        const Json json = Json::parse(*text);
        for (const Json& bone : json.at("bones")) {
            std::optional<size_t> parent;
            if (bone.contains("parent")) parent = indexOf(bones, bone["parent"]);
            bones.push_back({bone.at("name"), parent, placementFrom(bone)});
        }
        const std::string folder = path.substr(0, path.rfind('/') + 1);
        const Json& skinsJson = json.at("skins");
        skins.push_back("default");
        for (const auto& [name, skin] : skinsJson.items())
            if (name != skins.front()) skins.push_back(name);
        for (const Json& each : json.at("slots")) {
            Slot slot{.name = each.at("name"), .bone = indexOf(bones, each.at("bone"))};
            if (each.contains("color")) slot.color = colorFrom(each["color"]);
            slot.isAdditive = each.value("additive", false) || each.value("blend", "") == "additive";
            for (size_t skin = 0; skin < skins.size(); ++skin)
                for (const auto& [name, attachmentJson] :
                     member(member(skinsJson, skins[skin]), slot.name).items()) {
                    auto attachment = std::ranges::find(slot.attachments, name, &SkinnedAttachment::name);
                    if (attachment == slot.attachments.end())
                        attachment = slot.attachments.insert(
                            attachment, {name, decltype(SkinnedAttachment::bySkin)(skins.size())});
                    attachment->bySkin[skin] = attachmentFrom(name, attachmentJson, folder, naming);
                }
            slots.push_back(std::move(slot));
            slots.back().initialAttachment = slots.back().find(each.value("attachment", ""));
        }
        for (const auto& [name, animation] : json.at("animations").items())
            animations.push_back(animationFrom(name, animation, *this));
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", path, error.what()));
    }
}
