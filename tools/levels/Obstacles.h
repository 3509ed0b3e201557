#pragma once

#include "PlaneField.h"

#include "engine/math/Matrix.h"
#include "engine/render/meshes/Mesh.h"

#include <map>

/// One thing on the map.
struct PlacedThing
{
    Matrix GetPlace() const { return Matrix::Place(at, Quaternion::Euler(turn), Vector3::one * size); }

    std::string kind;
    Vector3 at, turn; // degrees
    float size = 1;
};

/// The seen-from-above rectangle around a thing, in its own space.
struct Footprint
{
    Vector2 GetSize() const { return high - low; }
    Vector2 GetMiddle() const { return (low + high) / 2; }
    Vector2 GetReach() const; // from the thing's own middle

    Vector2 low, high;
};

/// What stands in the way of bodies, bullets and eyes: the very shapes that are drawn.
class Obstacles
{
public:
    void Add(const std::string& model, const PlacedThing& thing);
    bool IsBetween(const Vector3& from, const Vector3& to) const;
    bool HasRoom(const Vector3& floor, float radius) const;  // for somebody who stands there
    const Footprint& GetFootprint(const std::string& model); // of what stands below two metres

    /// Marks where bodies can't go and where a crouching soldier finds cover, 0 there.
    void Mark(PlaneField& bodies, PlaneField& cover,
              const std::function<float(const Vector2&)>& getFloor) const;

private:
    struct Shape
    {
        bool Holds(const Vector3& point, float margin) const;
        bool IsCut(const Vector3& from, const Vector3& to) const;

        Matrix toLocal; // where it reaches from -1 to 1
        Vector3 perMetre, center;
        float radius;
        int solid;
        bool isLeaves;
    };
    struct Thing
    {
        Vector3 center;
        float radius;
        std::size_t first, end; // among the shapes
        bool isPlant;
    };
    struct Model
    {
        std::vector<Mesh::Part> parts; // in the space of the whole
        Footprint footprint;
    };

    static Model ReadModel(const std::string& name);
    const Model& GetModel(const std::string& name);
    void Mark(const Shape& shape, bool isPlant, PlaneField& bodies, PlaneField& cover,
              const std::function<float(const Vector2&)>& getFloor) const;

    std::map<std::string, Model> models;
    std::vector<Shape> shapes;
    std::vector<Thing> things;
};
