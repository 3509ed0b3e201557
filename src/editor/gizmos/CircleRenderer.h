#pragma once

#include "editor/objects/IAllowInPrefabRenderer.h"
#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"

class Material;
class Mesh;

/// A flat circle, or a part of it, as a line or filled.
class CircleRenderer : public Behaviour, public IAllowInPrefabRenderer
{
public:
    static void Describe(Class<CircleRenderer>& type);

    void OnEnable() override { Update(); }
    void Update() override; // whatever has changed is seen at once
    void OnDestroy() override;

    static std::vector<Vector3> PointsOnCircle(float radius, float sliceAngle, int pointsPerRevolution);

    int pointsPerRevolution = 64;
    float radius = 1;       // metres
    float sliceAngle = 360; // degrees; below 0 it runs the other way
    bool isFilled = false;
    Color color;
    Ref<Material> material;

private:
    struct Look
    {
        int pointsPerRevolution = 0;
        float radius = 0, sliceAngle = 0;
        bool isFilled = false;
        Color color;
        Ref<Material> material;
        bool operator==(const Look&) const = default;
    };
    void DrawOutline(const std::vector<Vector3>& points);
    void DrawDisc(std::vector<Vector3> points);

    Look drawn;
    Ref<Mesh> disc;
};
