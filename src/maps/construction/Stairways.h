#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class Mesh;

/// Steps from its object to a target, which are built when the thing is placed.
class Stairways : public Behaviour
{
public:
    static void Describe(Class<Stairways>& type);

    void OnDestroy() override;

    Vector3 target;                // the upper end, as its object sees it
    float targetStepHeight = 0.2f; // metres, as nearly as whole steps allow
    float width = 2;               // metres of the treads
    float depth = 1;               // how many steps thick it is
    bool leftEdge = true, rightEdge = true;
    float edgeWidth = 0.2f; // metres

    Ref<Mesh> built; // its own
};

class StairwaysExtensions
{
public:
    static bool IsBuilt(const Stairways& stairway);
    static void Build(Stairways& stairway); // what is seen, and what is walked on
    static Mesh& BuildMesh(const Stairways& stairway, int steps, float stepHeight, float stepDepth,
                           const Vector3& forward, const Vector3& right);
};
