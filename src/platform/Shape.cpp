#include "platform/Shape.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>
#include <utility>

#include "platform/Painter.h"
#include "platform/Screen.h"

namespace {

double cross(Point a, Point b) { return a.x * b.y - a.y * b.x; }
double cross(Point a, Point b, Point c) { return cross(b - a, c - a); }

Rect boundsOf(const std::vector<Point>& points) {
    if (points.empty()) return {};
    const auto [left, right] =
        std::minmax_element(points.begin(), points.end(), [](Point a, Point b) { return a.x < b.x; });
    const auto [top, bottom] =
        std::minmax_element(points.begin(), points.end(), [](Point a, Point b) { return a.y < b.y; });
    return {left->x, top->y, right->x - left->x, bottom->y - top->y};
}

// Returns by how much each point moves if all lines between the points move 1 unit to the left, seen in the
// direction of the line. In a clockwise outline, left is outwards. `drawBand` uses the result to give lines a
// width.
std::vector<Point> mitresOf(const std::vector<Point>& points, bool closed) {
    const size_t count = points.size();
    const auto normal = [&](size_t from) {
        const Point along = points[(from + 1) % count] - points[from];
        const double length = std::max(std::hypot(along.x, along.y), 1e-9);
        return Point{along.y / length, -along.x / length};
    };
    std::vector<Point> mitres;
    for (size_t i = 0; i < count; ++i) {
        const bool isStart = !closed && i == 0;
        const bool isEnd = !closed && i + 1 == count;
        const Point before = normal(isStart ? i : (i + count - 1) % count);
        const Point after = isEnd ? before : normal(i);
        const double sharpness = 1 + before.x * after.x + before.y * after.y;
        mitres.push_back((before + after) * (1 / std::max(sharpness, 0.25)));
    }
    return mitres;
}

// Splits a clockwise outline into triangles by ear clipping. Returns the indices of three corners per
// triangle.
std::vector<int> trianglesOf(const std::vector<Point>& corners) {
    std::vector<int> remaining(corners.size());
    std::iota(remaining.begin(), remaining.end(), 0);
    const auto at = [&](int i) { return corners[i]; };
    const auto isEar = [&](int a, int b, int c) {
        if (cross(at(a), at(b), at(c)) < 0) return false;
        return std::ranges::none_of(remaining, [&](int i) {
            return i != a && i != b && i != c && cross(at(a), at(b), at(i)) >= 0 &&
                   cross(at(b), at(c), at(i)) >= 0 && cross(at(c), at(a), at(i)) >= 0;
        });
    };
    std::vector<int> triangles;
    while (remaining.size() >= 3) {
        const size_t count = remaining.size();
        size_t ear = 0;
        while (ear + 1 < count &&
               !isEar(remaining[(ear + count - 1) % count], remaining[ear], remaining[(ear + 1) % count]))
            ++ear;
        for (const size_t i : {ear + count - 1, ear, ear + 1}) triangles.push_back(remaining[i % count]);
        remaining.erase(remaining.begin() + static_cast<std::ptrdiff_t>(ear));
    }
    return triangles;
}

// Returns how many corners a circle needs to look round on this screen.
int cornersInCircle(double radius) {
    const double pixels = std::max(radius * Screen::geometry().scale, 1.0);
    return std::clamp(
        static_cast<int>(std::ceil(std::numbers::pi / std::acos(1 - std::min(0.1 / pixels, 1.0)))), 12, 200);
}

void addArc(std::vector<Point>& points, Point center, double radius, double startAngle, double arcAngle,
            int steps) {
    for (int i = 0; i <= steps; ++i) {
        const double angle = (startAngle + arcAngle * i / steps) * std::numbers::pi / 180;
        points.push_back({center.x + radius * std::cos(angle), center.y + radius * std::sin(angle)});
    }
}

std::vector<Point> roundedRectangle(Size size, double radius) {
    const Point half{size.width / 2, size.height / 2};
    if (radius <= 0) return {{-half.x, -half.y}, {half.x, -half.y}, {half.x, half.y}, {-half.x, half.y}};
    radius = std::min({radius, half.x, half.y});
    const int steps = cornersInCircle(radius) / 4;
    const Point inner = half - Point{radius, radius};
    std::vector<Point> points;
    addArc(points, {-inner.x, -inner.y}, radius, 180, 90, steps);
    addArc(points, {inner.x, -inner.y}, radius, 270, 90, steps);
    addArc(points, {inner.x, inner.y}, radius, 0, 90, steps);
    addArc(points, {-inner.x, inner.y}, radius, 90, 90, steps);
    return points;
}

std::vector<Point> circle(double radius) {
    std::vector<Point> points;
    const int corners = cornersInCircle(radius);
    addArc(points, {}, radius, 0, 360.0 * (corners - 1) / corners, corners - 1);
    return points;
}

std::vector<Point> clockwise(std::vector<Point> corners) {
    double area = 0;
    for (size_t i = 0; i < corners.size(); ++i) area += cross(corners[i], corners[(i + 1) % corners.size()]);
    if (area < 0) std::ranges::reverse(corners);
    return corners;
}

// Draws a line along the points, with a smooth edge of one pixel.
void drawBand(Painter& painter, const std::vector<Point>& points, const std::vector<Point>& mitres,
              bool closed, double width, Color color) {
    const double pixel = 1 / painter.scale();
    const double core = std::max(width - pixel, 0.0) / 2;
    color.a *= static_cast<float>(std::min(width / pixel, 1.0));
    Color clear = color;
    clear.a = 0;
    const struct {
        double offset;
        Color color;
    } rails[] = {{core + pixel, clear}, {core, color}, {-core, color}, {-core - pixel, clear}};
    for (size_t i = 0; i + (closed ? 0 : 1) < points.size(); ++i) {
        const size_t next = (i + 1) % points.size();
        for (size_t rail = 0; rail < 3; ++rail) {
            const auto& [near, nearColor] = rails[rail];
            const auto& [far, farColor] = rails[rail + 1];
            painter.drawQuad(nullptr, {{{points[i] + mitres[i] * near, {}, nearColor},
                                        {points[next] + mitres[next] * near, {}, nearColor},
                                        {points[next] + mitres[next] * far, {}, farColor},
                                        {points[i] + mitres[i] * far, {}, farColor}}});
        }
    }
}

}  // namespace

Shape::Shape(std::vector<Point> corners, Fill fill, const Outline& outline)
    : corners_(clockwise(std::move(corners))),
      mitres_(mitresOf(corners_, true)),
      triangles_(trianglesOf(corners_)),
      box_(boundsOf(corners_)),
      outline_(outline) {
    isRectangle_ =
        corners_.size() == 4 && std::ranges::all_of(corners_, [&](Point p) {
            return (p.x == box_.x || p.x == box_.right()) && (p.y == box_.y || p.y == box_.bottom());
        });
    setFill(std::move(fill));
}

void Shape::setFill(Fill fill) {
    fill_ = std::move(fill);
    tileTexture_ = nullptr;
    if (const auto* tiles = std::get_if<Tiles>(&fill_)) {
        tileTexture_ = Texture::load(tiles->image, Texture::Edge::kRepeat);
        tileSize_ = tiles->size.hasArea() ? tiles->size : tileTexture_->size();
    }
}

Painter::Corner Shape::cornerAt(Point p) const {
    Painter::Corner corner{.position = p};
    if (const auto* color = std::get_if<Color>(&fill_)) corner.color = *color;
    if (tileTexture_)
        corner.uv = {(p.x - box_.x) / tileSize_.width - tilesOffset.x,
                     (p.y - box_.y) / tileSize_.height - tilesOffset.y};
    if (const auto* gradient = std::get_if<Gradient>(&fill_)) {
        const double down = (p.y - box_.y) / box_.height;
        const double right = (p.x - box_.x) / box_.width;
        const double fractions[] = {1 - down, down, 1 - right, right};
        corner.color = mix(gradient->from, gradient->to,
                           std::clamp(fractions[static_cast<size_t>(gradient->towards)], 0.0, 1.0));
    }
    return corner;
}

void Shape::draw(Painter& painter) const {
    const auto quad = [&](const Painter::Quad& corners) { painter.drawQuad(tileTexture_.get(), corners); };
    if (isRectangle_ && painter.isUpright()) {
        quad({cornerAt(corners_[0]), cornerAt(corners_[1]), cornerAt(corners_[2]), cornerAt(corners_[3])});
    } else {
        const double half = 0.5 / painter.scale();
        const auto inside = [&](size_t i) { return cornerAt(corners_[i] - mitres_[i] * half); };
        const auto outside = [&](size_t i) {
            Painter::Corner corner = cornerAt(corners_[i] + mitres_[i] * half);
            corner.color.a = 0;
            return corner;
        };
        for (size_t i = 0; i < triangles_.size(); i += 3) {
            const Painter::Corner last = inside(static_cast<size_t>(triangles_[i + 2]));
            quad({inside(static_cast<size_t>(triangles_[i])), inside(static_cast<size_t>(triangles_[i + 1])),
                  last, last});
        }
        for (size_t i = 0; i < corners_.size(); ++i) {
            const size_t next = (i + 1) % corners_.size();
            quad({outside(i), outside(next), inside(next), inside(i)});
        }
    }
    if (outline_.width > 0) drawBand(painter, corners_, mitres_, true, outline_.width, outline_.color);
}

Rectangle::Rectangle(Params params)
    : Shape(roundedRectangle(params.size, params.cornerRadius), std::move(params.fill), params.outline) {
    moveTo(params.position);
}

Circle::Circle(Params params) : Shape(circle(params.radius), std::move(params.fill), params.outline) {
    moveTo(params.position);
}

Polygon::Polygon(Params params) : Shape(std::move(params.corners), std::move(params.fill), params.outline) {
    moveTo(params.position);
}

Line::Line(Params params)
    : points_(std::move(params.points)),
      mitres_(mitresOf(points_, params.closed)),
      width_(params.width),
      closed_(params.closed),
      box_(boundsOf(points_)) {
    moveTo(params.position);
}

void Line::draw(Painter& painter) const { drawBand(painter, points_, mitres_, closed_, width_, {}); }
