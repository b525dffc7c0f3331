#include "platform/Picture.h"

#include <fmt/core.h>

#include "platform/Errors.h"
#include "platform/Painter.h"

Picture::Picture(const Params& params) {
    moveTo(params.position);
    tint = params.color;
    rotation = params.rotation;
    if (!params.frame.empty() || params.frameNumber != 0) {
        sheet_ = Sheet::load(params.image);
        showFrame(params.frame.empty() ? params.frameNumber : sheet_->numberOf(params.frame));
        if (caption_.empty())
            Errors::warn(
                fmt::format("{}: no frame \"{}\"", params.image,
                            params.frame.empty() ? std::to_string(params.frameNumber) : params.frame));
        return;
    }
    texture_ = Texture::load(params.image, Texture::Edge::kClamp, Texture::Mipmaps::kOff, params.folder);
    caption_ = params.image;
    size_ = params.size.hasArea() ? params.size : texture_->size();
    rect_ = box();
}

void Picture::showFrame(int number) {
    const Sheet::Frame* frame = sheet_->frame(number);
    if (!frame) {
        size_ = {32, 32};
        texture_ = Texture::placeholder();
        rect_ = box();
        return;
    }
    texture_ = nullptr;
    caption_ = frame->name;
    size_ = frame->size;
    uv_ = sheet_->uvOf(frame->sourceRect);
    rect_ = frame->rect();
}

void Picture::draw(Painter& painter) const {
    painter.drawTexture(texture_ ? *texture_ : sheet_->texture(), uv_, rect_);
}
