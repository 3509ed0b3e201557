#pragma once

#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

#include <vector>

class Material;
class Mesh;
class ProceduralMesh;

/// Something whose form is made from a few numbers, when it is told to.
class ProceduralObject : public Behaviour
{
public:
    static void Describe(Class<ProceduralObject>& type);

    void OnDestroy() override;

    virtual void Generate();
    virtual void ApplyMesh(Mesh& mesh, const std::vector<Ref<Material>>& materials);

private:
    Ref<Mesh> generated; // its own
};

/// Walls around a floor plan.
class Building : public ProceduralObject
{
public:
    struct Hole
    {
        static void Describe(Class<Hole>& type);

        Vector3 center, scale, rotation;
    };

    static void Describe(Class<Building>& type);

    void Generate() override;
    void GenerateFacade(ProceduralMesh& mesh) const;
    void ApplyHoles(ProceduralMesh& mesh) const;
    bool ShouldFlipWallQuads() const; // the plan runs the other way round

    float floorHeight = 2.5f; // metres
    int floors = 3;
    std::vector<Vector2> vertices; // the plan's corners: x and z
    Ref<Material> wallMaterial;
    std::vector<Hole> holes; // not cut yet
};
