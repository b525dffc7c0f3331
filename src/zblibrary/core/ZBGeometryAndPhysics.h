// Scales physics bodies, and computes their area and mass. A body consists of polygons and circles.
#pragma once

#include "platform/Physics.h"

namespace ZBGeometryAndPhysics {

// Scales the corners. If one scale is negative, the polygon is mirrored, and its corners would change from
// clockwise to counterclockwise. So their order is then reversed.
PhysicsPart::Polygon scaleShapeDimensions(PhysicsPart::Polygon polygon, double xScale, double yScale);
PhysicsParts scaleBodyDimensions(PhysicsParts body, double xScale, double yScale, double radiusScale);

double getShapeArea(const PhysicsPart::Polygon& polygon);
double getPartArea(const PhysicsPart& part);
double getBodyArea(const PhysicsParts& body);

double getPartMass(const PhysicsPart& part);
double getBodyMass(const PhysicsParts& body);
PhysicsParts scaleBodyDensity(PhysicsParts body, double factor);
PhysicsParts setBodyMass(PhysicsParts body, double mass);  // a body without mass isn't changed

}  // namespace ZBGeometryAndPhysics
