// A picture file that holds many pictures, and the descriptor beside it ("X-sheet.json" for "X-sheet.png"):
//
//     {"sheetContentWidth": 128, "sheetContentHeight": 64,
//      "frames": [{"name": "coin", "x": 0, "y": 0, "width": 20, "height": 20}]}
//
// tools/art makes both from drawings.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Geometry.h"
#include "platform/Texture.h"

class Sheet {
public:
    // In content units, whichever resolution of the file is shown. A trimmed frame keeps only `packed` of the
    // whole picture, and behaves as the whole.
    struct Frame {
        std::string name;
        Rect packed;   // in the sheet
        Point offset;  // of the packed part in the whole picture
        Size size;     // of the whole picture

        // The packed part, seen from the middle of the whole.
        Rect place() const {
            return {offset.x - size.width / 2, offset.y - size.height / 2, packed.width, packed.height};
        }
    };

    // Shared with everybody who uses the file and freed with the last one. A missing or damaged descriptor is
    // reported and leaves a sheet without frames.
    static std::shared_ptr<const Sheet> load(std::string_view image);

    // Numbers run from 1 in the order of the descriptor, which is that of the names; 0 for an unknown name.
    int numberOf(std::string_view name) const;

    // For the sequences of a sprite, in this order; names that the sheet lacks are left out.
    std::vector<int> numbersOf(const std::vector<std::string>& names) const;
    // "coin%02d" from 0 to 5: coin00 to coin05.
    std::vector<int> numbersOf(std::string_view pattern, int first, int last, int step = 1) const;

    const Frame* frame(int number) const;  // null when there is none
    const Frame* frame(std::string_view name) const { return frame(numberOf(name)); }
    int count() const { return static_cast<int>(frames_.size()); }

    const std::string& image() const { return image_; }
    const Texture& texture() const { return *texture_; }
    Rect partOf(const Rect& packed) const;  // of the texture, 0 to 1

private:
    explicit Sheet(std::string_view image);

    std::string image_;
    std::shared_ptr<const Texture> texture_;
    Size size_;
    std::vector<Frame> frames_;
};
