#include "zblibrary/core/ZBGeometryAndPhysics.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace ZBGeometryAndPhysics {

namespace {

double sumOf(const PhysicsParts& body, double (*measure)(const PhysicsPart&)) {
    double sum = 0;
    for (const PhysicsPart& part : body) sum += measure(part);
    return sum;
}

}  // namespace

PhysicsPart::Polygon scaleShapeDimensions(PhysicsPart::Polygon polygon, double xScale, double yScale) {
    for (Point& corner : polygon) corner = {corner.x * xScale, corner.y * yScale};
    if (xScale * yScale < 0) std::ranges::reverse(polygon);
    return polygon;
}

PhysicsParts scaleBodyDimensions(PhysicsParts body, double xScale, double yScale, double radiusScale) {
    for (PhysicsPart& part : body) {
        if (auto* polygon = std::get_if<PhysicsPart::Polygon>(&part.shape))
            *polygon = scaleShapeDimensions(std::move(*polygon), xScale, yScale);
        else
            std::get<PhysicsPart::Circle>(part.shape).radius *= std::abs(radiusScale);
    }
    return body;
}

double getShapeArea(const PhysicsPart::Polygon& polygon) {
    double sum = 0;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Point previous = polygon[(i + polygon.size() - 1) % polygon.size()];
        sum += (previous.x + polygon[i].x) * (previous.y - polygon[i].y);
    }
    return std::abs(sum) / 2;
}

double getPartArea(const PhysicsPart& part) {
    if (const auto* polygon = std::get_if<PhysicsPart::Polygon>(&part.shape)) return getShapeArea(*polygon);
    return std::numbers::pi * std::pow(std::get<PhysicsPart::Circle>(part.shape).radius, 2);
}

double getBodyArea(const PhysicsParts& body) { return sumOf(body, getPartArea); }
double getPartMass(const PhysicsPart& part) { return getPartArea(part) * part.density; }
double getBodyMass(const PhysicsParts& body) { return sumOf(body, getPartMass); }

PhysicsParts scaleBodyDensity(PhysicsParts body, double factor) {
    for (PhysicsPart& part : body) part.density *= factor;
    return body;
}

PhysicsParts setBodyMass(PhysicsParts body, double mass) {
    const double currentMass = getBodyMass(body);
    return currentMass > 0 ? scaleBodyDensity(std::move(body), mass / currentMass) : body;
}

}  // namespace ZBGeometryAndPhysics
