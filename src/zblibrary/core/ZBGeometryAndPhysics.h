// Sizes and masses of physical bodies, which are made of polygons and circles.
#pragma once

#include "platform/Physics.h"

namespace ZBGeometryAndPhysics {

// A mirrored polygon keeps the direction in which its corners follow each other.
PhysicsPart::Polygon scaleShapeDimensions(PhysicsPart::Polygon polygon, double xScale, double yScale);
PhysicsParts scaleBodyDimensions(PhysicsParts body, double xScale, double yScale, double radiusScale);

double getShapeArea(const PhysicsPart::Polygon& polygon);
double getPartArea(const PhysicsPart& part);
double getBodyArea(const PhysicsParts& body);

double getPartMass(const PhysicsPart& part);
double getBodyMass(const PhysicsParts& body);
PhysicsParts scaleBodyDensity(PhysicsParts body, double factor);
PhysicsParts setBodyMass(PhysicsParts body, double mass);  // a body without mass stays as it is

}  // namespace ZBGeometryAndPhysics
