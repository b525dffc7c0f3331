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
    // One picture of the sheet. All lengths are in content units. If the picture is trimmed, its transparent
    // edges are missing in the file, but it is drawn in the same place as the untrimmed picture.
    struct Frame {
        std::string name;
        Rect sourceRect;  // area of the trimmed picture in the sheet
        Point offset;     // position of the trimmed picture in the untrimmed one
        Size size;        // size of the untrimmed picture

        // Returns the area of the trimmed picture, relative to the centre of the untrimmed one.
        Rect rect() const {
            return {offset.x - size.width / 2, offset.y - size.height / 2, sourceRect.width,
                    sourceRect.height};
        }
    };

    // Returns the sheet, shared by all its users. If the .json file is missing or damaged, logs a warning and
    // returns a sheet without frames.
    static std::shared_ptr<const Sheet> load(std::string_view image);

    // Frames are numbered from 1 in the order of the .json file, which tools/art sorts by name. Returns 0 for
    // an unknown name.
    int numberOf(std::string_view name) const;

    // Returns the numbers of these frames, for a sequence of a sprite. Keeps the order of `names`, and skips
    // unknown names.
    std::vector<int> numbersOf(const std::vector<std::string>& names) const;
    // Returns the numbers of frames with numbered names: "coin%02d" from 0 to 5 finds coin00 to coin05.
    std::vector<int> numbersOf(std::string_view pattern, int first, int last, int step = 1) const;

    const Frame* frame(int number) const;  // null if there is no frame with this number
    const Frame* frame(std::string_view name) const { return frame(numberOf(name)); }
    int count() const { return static_cast<int>(frames_.size()); }

    const std::string& image() const { return image_; }
    const Texture& texture() const { return *texture_; }
    Rect uvOf(const Rect& sourceRect) const;  // converts content units to positions in the texture (0 to 1)

private:
    explicit Sheet(std::string_view image);

    std::string image_;
    std::shared_ptr<const Texture> texture_;
    Size size_;
    std::vector<Frame> frames_;
};
