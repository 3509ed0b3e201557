#pragma once

#include "engine/render/meshes/Solid.h"

/// The primitives, in the order of Solid::Kind.
std::vector<Solid> MakeSolids();
