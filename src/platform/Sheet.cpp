#include "platform/Sheet.h"

#include <fmt/core.h>

#include <algorithm>
#include <map>
#include <stdexcept>

#include "platform/Checked.h"
#include "platform/Errors.h"
#include "platform/Files.h"
#include "platform/Json.h"

namespace {

std::map<std::string, std::weak_ptr<const Sheet>, std::less<>> loadedSheets;

Sheet::Frame frameFrom(const Json& json) {
    Sheet::Frame frame{.name = json.at("name"),
                       .sourceRect = {json.at("x"), json.at("y"), json.at("width"), json.at("height")}};
    frame.size = {frame.sourceRect.width, frame.sourceRect.height};
    if (json.contains("sourceWidth")) {
        frame.offset = {json.at("sourceX"), json.at("sourceY")};
        frame.size = {json.at("sourceWidth"), json.at("sourceHeight")};
    }
    return frame;
}

}  // namespace

std::shared_ptr<const Sheet> Sheet::load(std::string_view image) {
    // If a sheet has no frames, load it again: its .json file may have been unavailable the first time.
    const auto found = loadedSheets.find(image);
    if (found != loadedSheets.end())
        if (auto sheet = found->second.lock(); sheet && sheet->count() > 0) return sheet;
    const std::shared_ptr<const Sheet> sheet(new Sheet(image));
    loadedSheets[sheet->image_] = sheet;
    return sheet;
}

Sheet::Sheet(std::string_view image) : image_(image), texture_(Texture::load(image)) {
    const std::string descriptor = image_.substr(0, image_.rfind('.')) + ".json";
    std::string whyNot;
    const auto text = Files::read(descriptor, Files::Folder::kResources, &whyNot);
    if (!text) {
        Errors::warn(whyNot);
        return;
    }
    try {
        const Json json = Json::parse(*text);
        size_ = {json.at("sheetContentWidth"), json.at("sheetContentHeight")};
        for (const Json& frame : json.at("frames")) frames_.push_back(frameFrom(frame));
    } catch (const Json::exception& error) {
        frames_.clear();
        Errors::warn(fmt::format("{}: {}", descriptor, error.what()));
    }
}

int Sheet::numberOf(std::string_view name) const {
    const auto found = std::ranges::find_if(frames_, [&](auto& frame) { return frame.name == name; });
    return found == frames_.end() ? 0 : static_cast<int>(found - frames_.begin()) + 1;
}

std::vector<int> Sheet::numbersOf(const std::vector<std::string>& names) const {
    std::vector<int> numbers;
    for (const std::string& name : names)
        if (const int number = numberOf(name)) numbers.push_back(number);
    return numbers;
}

std::vector<int> Sheet::numbersOf(std::string_view pattern, int first, int last, int step) const {
    if (step == 0) throw std::invalid_argument("Sheet: the step can't be 0");
    std::vector<std::string> names;
    for (int number = first; step > 0 ? number <= last : number >= last; number += step)
        names.push_back(checkedFormat(pattern, number));
    return numbersOf(names);
}

const Sheet::Frame* Sheet::frame(int number) const {
    return number >= 1 && number <= count() ? &frames_[number - 1] : nullptr;
}

Rect Sheet::uvOf(const Rect& sourceRect) const {
    return {sourceRect.x / size_.width, sourceRect.y / size_.height, sourceRect.width / size_.width,
            sourceRect.height / size_.height};
}
