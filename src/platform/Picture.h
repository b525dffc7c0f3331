// A picture file, or a frame of a sheet, on the screen.
#pragma once

#include <memory>
#include <string>

#include "platform/Node.h"
#include "platform/Sheet.h"
#include "platform/Texture.h"

class Picture : public Node {
public:
    struct Params {
        // Path in the resources. For x.png there may be x-ipad.png, twice as large, and x-ipadhd.png, four
        // times; x.png stands in for one that is missing.
        std::string image;
        std::string frame;    // of a sheet: by name
        int frameNumber = 0;  // or by number, from 1
        Size size;            // of a whole file; left out: its natural size
        Color color;
        double rotation = 0;                               // degrees
        Files::Folder folder = Files::Folder::kResources;  // of a whole file; downloaded ones lie elsewhere
        Point position;
    };
    explicit Picture(const Params& params);

    void draw(Painter& painter) const override;
    Rect box() const override { return {-size_.width / 2, -size_.height / 2, size_.width, size_.height}; }
    std::string_view kind() const override { return "picture"; }
    std::string_view caption() const override { return caption_; }

    // What of a trimmed frame is really there; of every other picture, its size.
    Size packedSize() const { return {place_.width, place_.height}; }

protected:
    explicit Picture(std::shared_ptr<const Sheet> sheet) : sheet_(std::move(sheet)) {}
    const Sheet& sheet() const { return *sheet_; }
    void showFrame(int number);

private:
    std::shared_ptr<const Sheet> sheet_;  // one of the two
    std::shared_ptr<const Texture> texture_;
    std::string caption_;
    Rect part_{0, 0, 1, 1};  // of the texture
    Rect place_;             // of that part, in the node's own units
    Size size_;
};
