// The look of a button, at rest and pressed.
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
    std::optional<T> over;  // pressed; left out: as at rest

    const T& of(bool isOver) const { return isOver && over ? *over : normal; }
};

struct ButtonStyle {
    // Frames of a sheet.
    struct Frames {
        std::string image;
        std::string defaultImage;
        std::string overImage;  // left out: as at rest
    };

    // Frames of a sheet, stretched between corners that keep their size.
    struct NineSlice {
        std::string image;
        // Row by row from the top left. The corners have one size.
        std::array<std::string, 9> defaultImages;
        std::array<std::string, 9> overImages;  // left out: as at rest
        Size size;
    };

    // Whole picture files.
    struct ImageFiles {
        std::string defaultFile;
        std::string overFile;  // left out: as at rest
        Size size;             // left out: their own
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
        std::string overFile;  // a picture that is shown instead while it is pressed, as large as a rectangle
        ::Files::Folder folder = ::Files::Folder::kResources;  // of that picture
    };

    struct TextOnly {};

    struct Label {
        std::string font;
        double size = 14;
        ButtonStateValues<Color> color{Color{0, 0, 0, 1}, Color{1, 1, 1, 1}};
        ButtonStateValues<Point> scale{{1, 1}, {}};
        Point offset;
        double width = 0;  // of its box, in which it wraps
        double height = 0;
        Text::Align align = Text::Align::kCenter;  // in its box, and on the button
        double maxWidth = 0;                       // a wider text is drawn smaller; 0: as wide as it is
        bool emboss = false;
    };

    std::variant<TextOnly, Frames, NineSlice, ImageFiles, VectorShape> look;
    Label label;
    double touchMargin = 0;  // units around the look where a finger still counts
};
