#include "zblibrary/effects/PreparedParticleType.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "platform/Sheet.h"
#include "platform/Text.h"

PreparedParticleType::PreparedParticleType(const ParticleType& source) : type(source) {
    type.scaleStart = std::max(type.scaleStart, 0.0001);
    hasVelocityChange =
        type.velocityChange != 0 || type.randomMotionMode != ParticleType::RandomMotion::kNone;
    hasLookChange = type.colorChange || type.animation;
    hasScaleChange = type.scaleInSpeed != 0 || type.scaleOutSpeed != 0 || type.scaleMax > 0;
    const auto addLook = [&](Look look, Size size) {
        look.rect.x += (0.5 - type.anchor.x) * size.width;
        look.rect.y += (0.5 - type.anchor.y) * size.height;
        looks.push_back(std::make_shared<const Look>(std::move(look)));
    };
    if (!type.image.empty()) {
        const auto sheet = Sheet::load(type.image);
        const auto addFrame = [&](const Sheet::Frame* frame, const std::string& frameName) {
            if (!frame)
                throw std::invalid_argument(
                    fmt::format("ParticleEmitter: {} has no frame \"{}\"", type.image, frameName));
            addLook({.texture = {sheet, &sheet->texture()},
                     .uv = sheet->uvOf(frame->sourceRect),
                     .rect = frame->rect()},
                    frame->size);
        };
        if (sheet->count() == 0)  // the file of the sheet is missing or damaged
            addLook({.texture = Texture::placeholder(), .uv = {0, 0, 1, 1}, .rect = {-16, -16, 32, 32}},
                    {32, 32});
        else if (type.animation)
            for (const int frameNumber : type.animation->frames)
                addFrame(sheet->frame(frameNumber), std::to_string(frameNumber));
        else
            for (const std::string& name : type.frames) addFrame(sheet->frame(name), name);
    } else if (!type.text.empty()) {
        const auto text =
            std::make_shared<Text>(Text::Params{.text = type.text, .font = type.font, .size = type.fontSize});
        text->anchor = type.anchor;
        const auto [x, y, width, height] = text->box();
        addLook({.rect = {-width / 2, -height / 2, width, height}, .text = text}, {width, height});
    } else {
        const Size& size = type.imageSize;
        for (const std::string& path : type.imagePath)
            addLook({.texture = Texture::load(path),
                     .uv = {0, 0, 1, 1},
                     .rect = {-size.width / 2, -size.height / 2, size.width, size.height}},
                    size);
    }
    if (looks.empty())
        throw std::invalid_argument("ParticleEmitter: a type has no frames, text or image files");
}

const std::shared_ptr<const PreparedParticleType::Look>& PreparedParticleType::lookAtAge(double age) const {
    const auto count = static_cast<double>(looks.size());
    double frameIndex = std::floor(age / std::max(1.0, type.animation->time) * count);
    if (type.animation->loopCount > 0)
        frameIndex = std::min(frameIndex, type.animation->loopCount * count - 1);
    return looks[static_cast<size_t>(std::fmod(std::max(frameIndex, 0.0), count))];
}
