// Points, rectangles, colours and 2D transforms. y points down, and angles are in degrees, clockwise. Lengths
// are usually in content units (see Screen.h), but can also be in local coordinates of a node, in pixels or
// in texture coordinates.
#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

struct Point {
    double x = 0;
    double y = 0;

    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator*(Point a, double k) { return {a.x * k, a.y * k}; }
    friend bool operator==(const Point&, const Point&) = default;
};

inline bool isFinite(Point p) { return std::isfinite(p.x) && std::isfinite(p.y); }

struct Size {
    double width = 0;
    double height = 0;

    bool hasArea() const { return width > 0 && height > 0; }
    friend bool operator==(const Size&, const Size&) = default;
};

struct Rect {
    double x = 0;
    double y = 0;
    double width = 0;
    double height = 0;

    double right() const { return x + width; }
    double bottom() const { return y + height; }
    Point center() const { return {x + width / 2, y + height / 2}; }
    bool isEmpty() const { return width <= 0 && height <= 0; }
    bool contains(Point p) const { return p.x >= x && p.x < right() && p.y >= y && p.y < bottom(); }

    friend bool operator==(const Rect&, const Rect&) = default;
};

// Returns the smallest rectangle that contains both. Ignores a rectangle without width and height.
inline Rect unite(const Rect& a, const Rect& b) {
    if (a.isEmpty()) return b;
    if (b.isEmpty()) return a;
    const double left = std::min(a.x, b.x);
    const double top = std::min(a.y, b.y);
    return {left, top, std::max(a.right(), b.right()) - left, std::max(a.bottom(), b.bottom()) - top};
}

// Red, green, blue and alpha from 0 to 1, not premultiplied.
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    friend bool operator==(const Color&, const Color&) = default;
};

inline Color mix(const Color& from, const Color& to, double fraction) {
    const auto t = static_cast<float>(fraction);
    return {std::lerp(from.r, to.r, t), std::lerp(from.g, to.g, t), std::lerp(from.b, to.b, t),
            std::lerp(from.a, to.a, t)};
}

// Converts a point from one coordinate system to another, for example from a node's local coordinates to
// those of its parent. (a b; c d) rotates and scales, (tx, ty) moves.
struct Transform {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    static Transform placed(Point position, double degrees, double xScale, double yScale) {
        if (degrees == 0) return {xScale, 0, 0, yScale, position.x, position.y};
        const double angle = degrees * std::numbers::pi / 180;
        const double cosine = std::cos(angle);
        const double sine = std::sin(angle);
        return {cosine * xScale, -sine * yScale, sine * xScale, cosine * yScale, position.x, position.y};
    }

    bool isFinite() const { return std::isfinite(a + b + c + d + tx + ty); }

    Point operator()(Point p) const { return {a * p.x + b * p.y + tx, c * p.x + d * p.y + ty}; }

    // Returns a transform that applies `inner` first, and then this one.
    Transform operator*(const Transform& inner) const {
        return {a * inner.a + b * inner.c,        a * inner.b + b * inner.d,
                c * inner.a + d * inner.c,        c * inner.b + d * inner.d,
                a * inner.tx + b * inner.ty + tx, c * inner.tx + d * inner.ty + ty};
    }

    // A transform with a scale of 0 has no inverse. The result then moves all points far away, where nothing
    // is drawn or touched.
    Transform inverse() const {
        const double determinant = a * d - b * c;
        if (determinant == 0) return {0, 0, 0, 0, 1e9, 1e9};
        const Transform linear{d / determinant, -b / determinant, -c / determinant, a / determinant, 0, 0};
        const Point origin = linear({tx, ty});
        return {linear.a, linear.b, linear.c, linear.d, -origin.x, -origin.y};
    }

    // Returns the axis-aligned bounding box of the transformed rectangle.
    Rect boundsOf(const Rect& r) const {
        const Point corners[] = {(*this)({r.x, r.y}), (*this)({r.right(), r.y}), (*this)({r.x, r.bottom()}),
                                 (*this)({r.right(), r.bottom()})};
        double left = corners[0].x, top = corners[0].y, right = left, bottom = top;
        for (const Point& p : corners) {
            left = std::min(left, p.x);
            right = std::max(right, p.x);
            top = std::min(top, p.y);
            bottom = std::max(bottom, p.y);
        }
        return {left, top, right - left, bottom - top};
    }
};
