// Drawn shapes with smooth edges: rectangles, circles, polygons and lines.
#pragma once

#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "platform/Node.h"
#include "platform/Painter.h"
#include "platform/Texture.h"

// Changes from one colour to another across the whole shape. Default: transparent at the top, white at the
// bottom.
struct Gradient {
    enum class Towards { kUp, kDown, kLeft, kRight };
    Color from{0, 0, 0, 0};
    Color to;
    Towards towards = Towards::kDown;
};

// A picture that is repeated in both directions, starting at the top left corner.
struct Tiles {
    std::string image;
    Size size;  // of one tile; default: the size of the picture
};

using Fill = std::variant<Color, Gradient, Tiles>;

struct Outline {
    double width = 0;  // half of the outline is inside the shape, half is outside
    Color color;
};

class Shape : public Node {
public:
    Point tilesOffset;  // moves the tiles: {0.5, 0} is half a tile to the right; can be changed at any time

    void setFill(Fill fill);
    const Fill& fill() const { return fill_; }
    void setStrokeColor(const Color& color) { outline_.color = color; }

    Rect box() const override { return box_; }
    void draw(Painter& painter) const override;

protected:
    // `corners` are in local coordinates. The outline also connects the last corner to the first.
    Shape(std::vector<Point> corners, Fill fill, const Outline& outline);

private:
    Painter::Corner cornerAt(Point p) const;

    std::vector<Point> corners_;
    std::vector<Point> mitres_;   // by how much each corner moves if the edges move outwards by 1
    std::vector<int> triangles_;  // indices of three corners per triangle
    Rect box_;
    bool isRectangle_ = false;  // true for a rectangle with horizontal and vertical edges
    Fill fill_;
    std::shared_ptr<const Texture> tileTexture_;
    Size tileSize_;
    Outline outline_;
};

class Rectangle : public Shape {
public:
    struct Params {
        Size size;
        double cornerRadius = 0;
        Fill fill;
        Outline outline;
        Point position;
    };
    explicit Rectangle(Params params);
    std::string_view kind() const override { return "rectangle"; }
};

class Circle : public Shape {
public:
    struct Params {
        double radius = 0;
        Fill fill;
        Outline outline;
        Point position;
    };
    explicit Circle(Params params);
    std::string_view kind() const override { return "circle"; }
};

class Polygon : public Shape {
public:
    struct Params {
        std::vector<Point> corners;  // any outline that does not cross itself
        Fill fill;
        Outline outline;
        Point position;
    };
    explicit Polygon(Params params);
    std::string_view kind() const override { return "polygon"; }
};

// x and y are the position of the local origin, not of the bounding box.
class Line : public Node {
public:
    struct Params {
        std::vector<Point> points;
        double width = 1;
        bool closed = false;
        Point position;
    };
    explicit Line(Params params);
    void draw(Painter& painter) const override;
    Rect box() const override { return box_; }
    std::string_view kind() const override { return "line"; }

protected:
    bool isAnchored() const override { return false; }

private:
    std::vector<Point> points_;
    std::vector<Point> mitres_;
    double width_;
    bool closed_;
    Rect box_;
};
