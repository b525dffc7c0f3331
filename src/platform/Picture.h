// A node that shows a picture file or a frame of a sheet.
#pragma once

#include <memory>
#include <string>

#include "platform/Node.h"
#include "platform/Sheet.h"
#include "platform/Texture.h"

class Picture : public Node {
public:
    struct Params {
        // Path of the picture file, such as "assets/x.png". On a screen with a high resolution, x-ipad.png
        // (twice the resolution) or x-ipadhd.png (four times) is shown instead, if the file exists.
        std::string image;
        std::string frame;    // name of a frame, if `image` is a sheet
        int frameNumber = 0;  // instead of `frame`: number of the frame, counted from 1
        Size size;            // ignored for frames; default: the natural size
        Color color;
        double rotation = 0;                               // degrees
        Files::Folder folder = Files::Folder::kResources;  // ignored for frames
        Point position;
    };
    explicit Picture(const Params& params);

    void draw(Painter& painter) const override;
    Rect box() const override { return {-size_.width / 2, -size_.height / 2, size_.width, size_.height}; }
    std::string_view kind() const override { return "picture"; }
    std::string_view caption() const override { return caption_; }

    // Returns the size without the transparent edges that were trimmed from a frame.
    Size trimmedSize() const { return {rect_.width, rect_.height}; }

protected:
    explicit Picture(std::shared_ptr<const Sheet> sheet) : sheet_(std::move(sheet)) {}
    const Sheet& sheet() const { return *sheet_; }
    void showFrame(int number);

private:
    std::shared_ptr<const Sheet> sheet_;  // null if the picture is a whole file
    std::shared_ptr<const Texture> texture_;
    std::string caption_;
    Rect uv_{0, 0, 1, 1};  // shown area of the texture, 0 to 1
    Rect rect_;            // where this area is drawn, in local coordinates
    Size size_;
};
