// A picture file that contains many pictures, called frames. "X-sheet.png" has a descriptor, "X-sheet.json":
//
//     {"sheetContentWidth": 128, "sheetContentHeight": 64,
//      "frames": [{"name": "coin", "x": 0, "y": 0, "width": 20, "height": 20}]}
//
// tools/art creates both from drawings.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Geometry.h"
#include "platform/Texture.h"

class Sheet {
public:
    // All values are in content units. The transparent edges of a picture may be trimmed: then the file
    // contains only `packed`, but the frame is placed like the whole picture.
    struct Frame {
        std::string name;
        Rect sourceRect;  // in the sheet
        Point offset;     // of the packed part in the whole picture
        Size size;        // of the whole picture

        // Returns the packed part relative to the centre of the whole picture.
        Rect rect() const {
            return {offset.x - size.width / 2, offset.y - size.height / 2, sourceRect.width,
                    sourceRect.height};
        }
    };

    // Returns the sheet, shared by all its users. If the descriptor is missing or damaged, logs a warning and
    // returns a sheet without frames.
    static std::shared_ptr<const Sheet> load(std::string_view image);

    // Frames are numbered from 1 in the order of the descriptor, which tools/art sorts by name. Returns 0 for
    // an unknown name.
    int numberOf(std::string_view name) const;

    // For the sequences of a sprite. Keeps the order of `names`, and skips unknown ones.
    std::vector<int> numbersOf(const std::vector<std::string>& names) const;
    // "coin%02d" from 0 to 5 finds coin00 to coin05.
    std::vector<int> numbersOf(std::string_view pattern, int first, int last, int step = 1) const;

    const Frame* frame(int number) const;  // null when there is none
    const Frame* frame(std::string_view name) const { return frame(numberOf(name)); }
    int count() const { return static_cast<int>(frames_.size()); }

    const std::string& image() const { return image_; }
    const Texture& texture() const { return *texture_; }
    Rect uvOf(const Rect& sourceRect) const;  // converts to positions in the texture, 0 to 1

private:
    explicit Sheet(std::string_view image);

    std::string image_;
    std::shared_ptr<const Texture> texture_;
    Size size_;
    std::vector<Frame> frames_;
};
