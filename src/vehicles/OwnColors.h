#pragma once

#include "engine/render/MeshRenderer.h"
#include "engine/render/Palette.h"

/// A mod's vehicle may have its own, which no team changes.
inline bool HasOwnColors(const MeshRenderer& renderer)
{
    return renderer.palette && renderer.palette->name != "blue" && renderer.palette->name != "red";
}
