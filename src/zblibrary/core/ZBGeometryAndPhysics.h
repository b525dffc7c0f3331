// Scales physics bodies, and computes their area and mass. A body consists of polygons and circles.
#pragma once

#include "platform/Physics.h"

namespace ZBGeometryAndPhysics {

// Scales the corners of a polygon. If one scale is negative, the polygon is mirrored. The order of its
// corners is then reversed, so that clockwise corners stay clockwise.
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
