#pragma once

class Transform;

/// Finds places behind walls and rocks, along the edges of the ground on which soldiers walk.
class CoverPlacer
{
public:
    static void Generate(Transform& parent); // cover points as its children
};
