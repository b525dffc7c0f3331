// The appearance of a ButtonWidget. "over" in the name of a member means: while the button is pressed.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "platform/Files.h"
#include "platform/Shape.h"
#include "platform/Text.h"

template <class T>
struct ButtonStateValues {
    T normal;
    std::optional<T> over;  // while the button is pressed; default: `normal`

    const T& of(bool isPressed) const { return isPressed && over ? *over : normal; }
};

struct ButtonStyle {
    // `image` is the file of a sprite sheet. The other members are names of frames in this sheet.
    struct Frames {
        std::string image;
        std::string defaultImage;
        std::string overImage;  // default: `defaultImage`
    };

    // Builds the button from nine frames of the sprite sheet `image`. The corners keep their size, and the
    // other frames are stretched.
    struct NineSlice {
        std::string image;
        // Row by row from the top left. All corners must have the same size.
        std::array<std::string, 9> defaultImages;
        std::array<std::string, 9> overImages;  // default: `defaultImages`
        Size size;                              // required
    };

    struct ImageFiles {
        std::string defaultFile;
        std::string overFile;  // default: `defaultFile`
        Size size;             // default: the size of the image
        ::Files::Folder folder = ::Files::Folder::kResources;
    };

    struct VectorShape {
        enum class Shape { kRectangle, kRoundedRectangle, kCircle, kPolygon };
        Shape shape = Shape::kRectangle;
        Size size{150, 50};
        double cornerRadius = 4;
        double radius = 50;
        std::vector<Point> vertices{{-20, -25}, {20, 0}, {-20, 25}};
        ButtonStateValues<Color> fillColor;
        ButtonStateValues<Color> strokeColor;
        double strokeWidth = 0;
        std::string overFile;  // image of the pressed button; if `shape` is a rectangle, scaled to `size`
        ::Files::Folder folder = ::Files::Folder::kResources;  // folder of `overFile`
    };

    struct TextOnly {};

    struct Label {
        std::string font;
        double size = 14;
        ButtonStateValues<Color> color{Color{0, 0, 0, 1}, Color{1, 1, 1, 1}};
        ButtonStateValues<Point> scale{{1, 1}, {}};
        Point offset;
        double width = 0;  // lines wrap at this width; 0: no wrapping
        double height = 0;
        // Aligns the lines in the text box, and the text box on the button.
        Text::Align align = Text::Align::kCenter;
        double maxWidth = 0;  // wider texts are scaled down; 0: no limit
        bool emboss = false;
    };

    std::variant<TextOnly, Frames, NineSlice, ImageFiles, VectorShape> look;
    Label label;
    double touchMargin = 0;  // units around the button that also react to touches
};
