#pragma once

class Transform;

/// Finds places behind walls and rocks, along the edges of the ground on which soldiers walk. Marks water and
/// slopes on all graphs on the way.
class CoverPlacer
{
public:
    static void Generate(Transform& parent); // cover points as its children, in place of earlier ones
};
