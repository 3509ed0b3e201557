/*
 * Keeps the drawn parts of placed things as simple solids and answers whether they block a line,
 * leave room for a body or offer cover. Add reads a model once, moves its parts to their place on
 * the map and stores them as shapes; the queries see only what was added before them. A thing owns
 * an unbroken range of shapes and a sphere around them all, which lets queries skip distant things
 * cheaply. Leaves block lines of sight but neither bodies nor room.
 */
#include "Obstacles.h"

#include "Plane.h"

#include "engine/content/Template.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Transform.h"

#include <algorithm>

// The larger distance from the origin on each axis: low {-1, -2} and high {3, 1} give {3, 2}.
Vector2 Footprint::GetReach() const
{
    return {std::max(std::abs(low.x), std::abs(high.x)), std::max(std::abs(low.y), std::abs(high.y))};
}

Obstacles::Model Obstacles::ReadModel(const std::string& name)
{
    const Ref<GameObject> object = ReadTemplate(R"({ "use": "models/)" + name + R"(" })", name);
    const Mesh& mesh = *object->GetComponent<MeshRenderer>().mesh;
    // Starts inside out so that the first corner sets both ends. A model with nothing below two
    // metres stays that way, with low above high.
    Model model{{}, {{PlaneField::far, PlaneField::far}, {-PlaneField::far, -PlaneField::far}}};
    auto& [low, high] = model.footprint;
    for (Mesh::Part part : mesh.parts)
    {
        if (part.isDistant)
            continue;
        const std::string& bone = mesh.bones.at(part.bone);
        const Transform& root = object->GetTransform();
        // Goes from the space of the bone through the world into that of the root, so parts of all
        // bones share one space. Without a bone the two root matrices cancel out.
        part.place =
            Inverse(root.GetWorld()) * (bone.empty() ? root : *root.FindChild(bone)).GetWorld() * part.place;
        model.parts.push_back(part);
        for (int i = 0; i < 8; ++i)
        {
            // The three bits of i choose the signs of a corner: 5 is {1, -1, 1}.
            const Vector3 corner =
                part.place * Vector3{i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f};
            if (corner.y >= 2)
                continue;
            low = {std::min(low.x, corner.x), std::min(low.y, corner.z)};
            high = {std::max(high.x, corner.x), std::max(high.y, corner.z)};
        }
    }
    return model;
}

// Reads a model on first use only. References stay valid when others are added, because a std::map
// doesn't move its elements.
const Obstacles::Model& Obstacles::GetModel(const std::string& name)
{
    const auto found = models.find(name);
    return found == models.end() ? models.emplace(name, ReadModel(name)).first->second : found->second;
}

const Footprint& Obstacles::GetFootprint(const std::string& model)
{
    return GetModel(model).footprint;
}

void Obstacles::Add(const std::string& model, const PlacedThing& placed)
{
    const Matrix place = placed.GetPlace();
    Thing thing{placed.at, 0, shapes.size(), 0, false};
    for (const Mesh::Part& part : GetModel(model).parts)
    {
        // The axes of `whole` are half the part's extents in metres, so their combined length
        // reaches its corners: 3, 4 and 12 give a radius of 13.
        const Matrix whole = place * part.place, back = Inverse(whole);
        const float radius = Length(Vector3{Length(whole.x), Length(whole.y), Length(whole.z)});
        // How far a local coordinate can change per metre, whatever the part's turn: 0.5 if it is
        // 2 metres from middle to side.
        const auto getRow = [&](int axis) {
            return Length(Vector3{back.x[axis], back.y[axis], back.z[axis]});
        };
        shapes.push_back(
            {back, {getRow(0), getRow(1), getRow(2)}, whole.position, radius, part.solid, part.sway > 0});
        thing.isPlant |= part.sway > 0;
        // Grows the sphere until it encloses this part too; the queries would miss parts sticking
        // out of it.
        thing.radius = std::max(thing.radius, Distance(thing.center, whole.position) + radius);
    }
    thing.end = shapes.size();
    things.push_back(thing);
}

bool Obstacles::Shape::Holds(const Vector3& point, float margin) const
{
    if (Distance(point, center) > radius + margin)
        return false;
    const Vector3 local = toLocal * point, limit = Vector3::one + perMetre * margin, away = Abs(local);
    if (solid == Solid::Sphere)
        return Length(Vector3{local.x / limit.x, local.y / limit.y, local.z / limit.z}) < 1;
    if (solid == Solid::Wedge && local.y > -local.z + margin)
        return false;
    // A cone narrows from 1 at its bottom, y = -1, to 0 at its top. Capsules count as cylinders.
    if (solid == Solid::Cylinder || solid == Solid::Cone || solid == Solid::Capsule)
        return away.y < limit.y && Length(Vector2{local.x / limit.x, local.z / limit.z}) <
                                       (solid == Solid::Cone ? 0.5f - local.y * 0.5f : 1.0f);
    return away.x < limit.x && away.y < limit.y && away.z < limit.z;
}

// Follows the line in local space as a share from 0 to 1. The ends must differ, as the sphere
// divides by their squared distance.
bool Obstacles::Shape::IsCut(const Vector3& from, const Vector3& to) const
{
    const Vector3 start = toLocal * from, way = toLocal * to - start;
    if (solid == Solid::Sphere)
        return Length(start + way * Clamp01(-Dot(start, way) / Dot(way, way))) < 0.95f;
    // Round shapes are tested as boxes with narrower sides, a compromise between their corners and
    // their flanks.
    const float side = solid == Solid::Cone                                  ? 0.6f
                       : solid == Solid::Cylinder || solid == Solid::Capsule ? 0.85f
                                                                             : 1;
    float enter = 0, leave = 1;
    for (int axis = 0; axis < 3; ++axis)
    {
        // A line along a side would divide by zero; the tiny value instead pushes both crossings
        // far away, to opposite ends if the start is inside and to the same end if it isn't.
        const float limit = axis == 1 ? 1 : side,
                    perShare = 1 / (std::abs(way[axis]) < 1e-6f ? 1e-6f : way[axis]);
        const float a = (-limit - start[axis]) * perShare, b = (limit - start[axis]) * perShare;
        // The line is inside between the last entry and the first exit. From -3 to 3 across a
        // limit of 1 that is 1/3 to 2/3.
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    return enter < leave;
}

bool Obstacles::IsBetween(const Vector3& from, const Vector3& to) const
{
    const Vector3 way = to - from;
    const float squared = Dot(way, way);
    // Compares the nearest point of the line with a sphere, in squares to save the root.
    const auto isNear = [&](const Vector3& center, float radius) {
        const Vector3 gap = from + way * Clamp01(Dot(center - from, way) / squared) - center;
        return Dot(gap, gap) <= radius * radius;
    };
    for (const Thing& thing : things)
        if (isNear(thing.center, thing.radius))
            for (std::size_t i = thing.first; i < thing.end; ++i)
                if (isNear(shapes[i].center, shapes[i].radius) && shapes[i].IsCut(from, to))
                    return true;
    return false;
}

bool Obstacles::HasRoom(const Vector3& floor, float radius) const
{
    const Vector3 middle = floor + Vector3{0, 1, 0};
    // The extra metre covers the heights tested below, which are at most 0.8 from `middle`.
    for (const Thing& thing : things)
        if (Distance(thing.center, middle) < thing.radius + radius + 1)
            for (std::size_t i = thing.first; i < thing.end; ++i)
                for (const float height : {0.6f, 1.0f, 1.4f, 1.8f})
                    if (!shapes[i].isLeaves && shapes[i].Holds(floor + Vector3{0, height, 0}, radius))
                        return false;
    return true;
}

void Obstacles::Mark(PlaneField& bodies, PlaneField& cover,
                     const std::function<float(const Vector2&)>& getFloor) const
{
    for (const Thing& thing : things)
        for (std::size_t i = thing.first; i < thing.end; ++i)
        {
            const Shape& shape = shapes[i];
            if (shape.isLeaves)
                continue;
            // Plants are left out of cover in the other Mark, so trunks are entered here.
            if (thing.isPlant && shape.center.y < thing.center.y + 3 && 1 / shape.perMetre.x > 0.25f)
                cover[{shape.center.x, shape.center.z}] = 0; // a trunk half a metre thick hides a soldier
            Mark(shape, thing.isPlant, bodies, cover, getFloor);
        }
}

void Obstacles::Mark(const Shape& shape, bool isPlant, PlaneField& bodies, PlaneField& cover,
                     const std::function<float(const Vector2&)>& getFloor) const
{
    constexpr float waist = 0.75f, bodyHalf = 0.3f; // metres
    const Vector2 middle{shape.center.x, shape.center.z};
    bodies.EachNear(middle, shape.radius + 0.4f, [&](float& value, float) {
        // EachNear hands out references into `values`, so the address gives the index. It is used
        // for `cover` as well, which therefore needs the same grid as `bodies`.
        const auto index = static_cast<int>(&value - bodies.values.data());
        const Vector2 place = bodies.GetMiddle(index);
        const float floor = getFloor(place);
        if (shape.center.y - shape.radius > floor + 2 || shape.center.y + shape.radius < floor + 0.5f)
            return;
        const auto isIn = [&](float height, float margin) {
            return shape.Holds({place.x, floor + height, place.y}, margin);
        };
        // With the margin these heights span 0.45 to 1.9 metres above the floor.
        if (isIn(waist, bodyHalf) || isIn(1.15f, bodyHalf) || isIn(1.6f, bodyHalf)) // kerbs stop nobody
            value = 0;
        if (!isPlant && isIn(waist, cover.GetCell() / 2))
            cover.values[index] = 0;
    });
}
