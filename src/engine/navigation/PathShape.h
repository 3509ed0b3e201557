#pragma once

#include "engine/navigation/NavWorld.h"
#include "engine/navigation/Path.h"

/// The points of a way through the nodes: a taut string, with points in between that keep to the ground.
std::vector<Vector3> ShapePath(const NavWorld& world, std::span<const NodeId> nodes, const Vector3& from,
                               const Vector3& to, const Traveller& traveller);
