/*
 * Lets scripts work with solid bodies: Rigidbody, the collider shapes, the two enums that go with
 * them and the record of a hit. Many rows point straight at engine members; the helpers above the
 * tables work out the rest. GetColliders is at their base: bounds, explosions, density and sweeps
 * all start from the colliders that belong to one body. Sweep is the first result of SweepAll, and
 * the records that these and CastAt fill in can then be asked for their body and transform through
 * GetHitBody and GetHitPlace.
 */
#include "engine/math/Maths.h"
#include "engine/math/Vector2.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "scripting/Expose.h"
#include "scripting/bindings/Bindings.h"
#include "scripting/bindings/HitRecord.h"

#include <algorithm>

static void Describe(Enum<ForceMode>& type)
{
    type.Value("Force", ForceMode::Force).Value("Acceleration", ForceMode::Acceleration);
    type.Value("Impulse", ForceMode::Impulse).Value("VelocityChange", ForceMode::VelocityChange);
}
static void Describe(Enum<RigidbodyConstraints>& type)
{
    type.Value("None", RigidbodyConstraints(0)).Value("FreezePositionX", FreezePositionX);
    type.Value("FreezePositionY", FreezePositionY).Value("FreezePositionZ", FreezePositionZ);
    type.Value("FreezeRotationX", FreezeRotationX).Value("FreezeRotationY", FreezeRotationY);
    type.Value("FreezeRotationZ", FreezeRotationZ).Value("FreezePosition", FreezePosition);
    type.Value("FreezeRotation", FreezeRotation).Value("FreezeAll", FreezeAll);
}

namespace
{
// The member function is a template argument, so this one template serves the x, y, z forms of
// AddForce, AddRelativeForce, AddTorque and AddRelativeTorque.
template <void (Rigidbody::*push)(const Vector3&, ForceMode)>
void Push(Rigidbody& body, float x, float y, float z, ForceMode mode)
{
    (body.*push)({x, y, z}, mode);
}

std::vector<Ref<Collider>> GetColliders(const Rigidbody& body)
{
    std::vector<Ref<Collider>> own = body.GetGameObject().FindAllInChildren<Collider>();
    // A child object may carry a Rigidbody of its own. Its colliders turn up in the search too,
    // but they answer to that other body and must not count here.
    std::erase_if(own,
                  [&](const Ref<Collider>& collider) { return collider->GetRigidbody().Find() != &body; });
    return own;
}

Vector3 GetClosestOnBounds(const Rigidbody& body, const Vector3& position)
{
    const std::vector<Ref<Collider>> colliders = GetColliders(body);
    // Without colliders there is no box to measure, so the body's own position stands in. This
    // also keeps colliders[0] below from reading an empty list.
    if (colliders.empty())
        return body.GetPosition();
    // The box starts as the first collider's and grows from there, so nothing but the body's own
    // colliders decides its extent.
    Bounds whole = colliders[0]->GetBounds();
    for (const Ref<Collider>& collider : colliders)
        whole.Encapsulate(collider->GetBounds());
    return whole.GetClosestPoint(position);
}

/// Less the farther away it is. From an origin further down it throws things up.
void AddExplosionForce(Rigidbody& body, float force, const Vector3& position, float radius, float lower,
                       ForceMode mode)
{
    // The distance is taken from the nearest point of the bounds, not from the centre, so a large
    // body is reached as soon as its edge is within the radius.
    const Vector3 near = GetClosestOnBounds(body, position);
    // The force falls off in a straight line: with radius 10 and a distance of 4 the share is 0.6.
    // Beyond the radius it turns negative and nothing is pushed. A radius of 0 or less means full
    // force at any distance.
    const float share = radius > 0 ? 1 - Distance(near, position) / radius : 1;
    if (share > 0)
        body.AddForceAtPosition(Normalize(body.GetWorldCenterOfMass() - position + Vector3::up * lower) *
                                    (force * share),
                                near, mode);
}

float GetVolume(const Probe& form)
{
    const Vector3& half = form.core;
    const float r = form.radius;
    // A box with half sizes core, rounded by r on all sides: the box itself, a layer of thickness
    // r on its six faces, quarter cylinders along the edges and one whole sphere from the eight
    // corners. A sphere has core 0, so just the last term remains. A capsule with half.y = 1 and r
    // = 0.5 gives 1.57 for its cylinder and 0.52 for its ends, 2.09 in all.
    return 8 * half.x * half.y * half.z + 8 * r * (half.x * half.y + half.y * half.z + half.z * half.x) +
           2 * pi * r * r * (half.x + half.y + half.z) + 4 * pi / 3 * r * r * r;
}
void SetDensity(Rigidbody& body, float density)
{
    // The volumes are simply added up, so where two colliders overlap the shared space counts
    // twice.
    float volume = 0;
    for (const Ref<Collider>& collider : GetColliders(body))
        volume += GetVolume(collider->GetProbe());
    // The same limits as for the mass property. A body without colliders has volume 0 and gets the
    // smallest mass, never zero.
    body.mass = std::clamp(density * volume, 0.0001f, 1e9f);
}

/// The nearest first, and each thing once, whichever part of the body meets it.
std::vector<HitRecord> SweepAll(const Rigidbody& body, const Vector3& direction, float reach)
{
    constexpr int most = 100;
    const std::vector<Ref<Collider>> own = GetColliders(body);
    std::vector<HitRecord> all, hits;
    for (const Ref<Collider>& collider : own)
    {
        RaycastHit found[most];
        // The colliders are swept one by one, with room for 100 hits each. Scripts leave out the
        // distance as infinity, which is cut down to the longest reach that the physics uses.
        const int count = Physics::SweepAll(collider->GetProbe(), Normalize(direction), found,
                                            std::min(reach, Physics::endless), Physics::usualLayers, own);
        for (int i = 0; i < count; ++i)
            all.push_back({found[i]});
    }
    // Sorting has to come before the search for duplicates, because the first record of a collider
    // is the one that stays. Hits on a wall at 2, a floor at 3 and the wall again at 5 leave the
    // wall at 2 and the floor at 3.
    std::ranges::sort(all, {}, &HitRecord::distance);
    for (const HitRecord& hit : all)
        if (std::ranges::find(hits, hit.collider, &HitRecord::collider) == hits.end())
            hits.push_back(hit);
    return hits;
}
bool Sweep(const Rigidbody& body, const Vector3& direction, HitRecord& hit, float reach)
{
    const std::vector<HitRecord> hits = SweepAll(body, direction, reach);
    // The record is overwritten on a miss too, so a script that reuses one doesn't find an earlier
    // hit in it.
    hit = hits.empty() ? HitRecord() : hits[0];
    return !hits.empty();
}

bool CastAt(const Collider& collider, const Ray& ray, HitRecord& record, float reach)
{
    const std::optional<RaycastHit> hit = collider.Raycast(ray, std::min(reach, Physics::endless));
    record = hit ? HitRecord{*hit} : HitRecord();
    return hit.has_value();
}

Ref<Rigidbody> GetHitBody(const HitRecord& hit)
{
    return hit.collider ? hit.collider->GetRigidbody() : nullptr;
}
Transform* GetHitPlace(const HitRecord& hit)
{
    const Ref<Rigidbody> body = GetHitBody(hit);
    // The transform of the body goes before that of the collider, which may sit on a child object.
    // With neither, the result is null.
    return body ? &body->GetTransform() : hit.collider ? &hit.collider->GetTransform() : nullptr;
}
Vector2 NoTexture(const HitRecord&) // nothing solid has any here
{
    return {};
}
} // namespace

void ExposeBodies()
{
    Expose<ForceMode>("ForceMode");
    ExposeMask<RigidbodyConstraints>("RigidbodyConstraints");

    // Position and rotation are read from the body but written through its transform. MovePosition
    // and MoveRotation go through MoveTo instead, which takes both at once, so each passes on the
    // current value of the other.
    Expose<Rigidbody>("Rigidbody") = {
        {"Rigidbody()", MakeNowhere<Rigidbody>},
        {"velocity", &Rigidbody::GetVelocity, &Rigidbody::SetVelocity},
        {"angularVelocity", &Rigidbody::GetAngularVelocity, &Rigidbody::SetAngularVelocity},
        {"position", &Rigidbody::GetPosition,
         [](Rigidbody& body, const Vector3& value) { body.GetTransform().SetPosition(value); }},
        {"rotation", &Rigidbody::GetRotation,
         [](Rigidbody& body, const Quaternion& value) { body.GetTransform().SetRotation(value); }},
        {"centerOfMass", &Rigidbody::GetCenterOfMass, &Rigidbody::SetCenterOfMass},
        {"worldCenterOfMass", &Rigidbody::GetWorldCenterOfMass},
        {"inertiaTensor", &Rigidbody::GetInertia, &Rigidbody::SetInertia},
        {"inertiaTensorRotation", Kept<Quaternion>()}, // bodies turn about their own axes
        {"mass", &Rigidbody::mass,
         [](Rigidbody& body, float value) { body.mass = std::clamp(value, 0.0001f, 1e9f); }},
        {"drag", &Rigidbody::drag},
        {"angularDrag", &Rigidbody::angularDrag},
        {"maxAngularVelocity", &Rigidbody::maxAngularVelocity},
        {"maxDepenetrationVelocity", &Rigidbody::maxDepenetrationVelocity},
        {"sleepThreshold", &Rigidbody::sleepThreshold},
        {"solverIterations", Kept<int, 6>()},
        {"solverVelocityIterations", Kept<int, 1>()},
        {"useGravity", &Rigidbody::useGravity},
        {"isKinematic", &Rigidbody::isKinematic},
        {"detectCollisions", &Rigidbody::detectCollisions},
        {"freezeRotation",
         [](const Rigidbody& body) { return (body.constraints & FreezeRotation) == FreezeRotation; },
         [](Rigidbody& body, bool value) {
             // All rotation bits are cleared first and then set together, so frozen positions
             // survive either way. Reading gives true only if all three axes are frozen, not for
             // one or two.
             body.constraints = (body.constraints & ~FreezeRotation) | (value ? FreezeRotation : 0);
         }},
        {"constraints", [](const Rigidbody& body) { return RigidbodyConstraints(body.constraints); },
         [](Rigidbody& body, RigidbodyConstraints value) { body.constraints = value; }},

        {"AddForce(force, mode = 0)", &Rigidbody::AddForce},
        {"AddForce(x, y, z, mode = 0)", Push<&Rigidbody::AddForce>},
        {"AddRelativeForce(force, mode = 0)", &Rigidbody::AddRelativeForce},
        {"AddRelativeForce(x, y, z, mode = 0)", Push<&Rigidbody::AddRelativeForce>},
        {"AddTorque(torque, mode = 0)", &Rigidbody::AddTorque},
        {"AddTorque(x, y, z, mode = 0)", Push<&Rigidbody::AddTorque>},
        {"AddRelativeTorque(torque, mode = 0)", &Rigidbody::AddRelativeTorque},
        {"AddRelativeTorque(x, y, z, mode = 0)", Push<&Rigidbody::AddRelativeTorque>},
        {"AddForceAtPosition(force, position, mode = 0)", &Rigidbody::AddForceAtPosition},
        {"AddExplosionForce(explosionForce, explosionPosition, explosionRadius, upwardsModifier = 0, mode = "
         "0)",
         AddExplosionForce},
        {"ClosestPointOnBounds(position)", GetClosestOnBounds},
        {"GetPointVelocity(worldPoint)", &Rigidbody::GetPointVelocity},
        {"GetRelativePointVelocity(relativePoint)",
         [](const Rigidbody& body, const Vector3& point) {
             // The point is given in the body's own space, while GetPointVelocity expects one in
             // the world.
             return body.GetPointVelocity(body.GetTransform().TransformPoint(point));
         }},
        {"MovePosition(position)",
         [](Rigidbody& body, const Vector3& position) { body.MoveTo(position, body.GetRotation()); }},
        {"MoveRotation(rot)",
         [](Rigidbody& body, const Quaternion& rotation) { body.MoveTo(body.GetPosition(), rotation); }},
        {"SetDensity(density)", SetDensity},
        {"ResetCenterOfMass()", &Rigidbody::ResetCenterOfMass},
        {"ResetInertiaTensor()", &Rigidbody::ResetInertia},
        {"Sleep()", &Rigidbody::Sleep},
        {"WakeUp()", &Rigidbody::WakeUp},
        {"IsSleeping()", &Rigidbody::IsSleeping},
        {"SweepTest(direction, hitInfo, maxDistance = inf)", Sweep},
        {"SweepTestAll(direction, maxDistance = inf)", SweepAll},
    };

    Expose<Collider>("Collider") = {
        {"Collider()", MakeNowhere<Collider>},
        {"isTrigger", &Collider::isTrigger},
        {"contactOffset", Kept<float, 0.01f>()},
        {"attachedRigidbody", &Collider::GetRigidbody},
        {"bounds", &Collider::GetBounds},
        {"ClosestPoint(position)", &Collider::GetClosestPoint},
        {"ClosestPointOnBounds(position)",
         [](const Collider& collider, const Vector3& position) {
             // This asks the box around the collider, so the answer may lie off its real surface;
             // ClosestPoint asks the shape itself.
             return collider.GetBounds().GetClosestPoint(position);
         }},
        {"Raycast(ray, hitInfo, maxDistance)", CastAt},
    };
    Expose<BoxCollider>("BoxCollider") = {
        {"BoxCollider()", MakeNowhere<BoxCollider>},
        {"center", &BoxCollider::center},
        {"size", &BoxCollider::size},
    };
    Expose<SphereCollider>("SphereCollider") = {
        {"SphereCollider()", MakeNowhere<SphereCollider>},
        {"center", &SphereCollider::center},
        {"radius", &SphereCollider::radius},
    };
    Expose<CapsuleCollider>("CapsuleCollider") = {
        {"CapsuleCollider()", MakeNowhere<CapsuleCollider>},
        {"center", &CapsuleCollider::center},
        {"radius", &CapsuleCollider::radius},
        {"height", &CapsuleCollider::height},
        {"direction", &CapsuleCollider::direction},
    };

    Expose<HitRecord>("RaycastHit") = {
        {"RaycastHit()",
         [] {
             // A record that a script makes itself has triangle index 0, whatever HitRecord starts
             // with.
             HitRecord empty;
             empty.triangle = 0;
             return empty;
         }},
        {"point", &HitRecord::point},
        {"normal", &HitRecord::normal},
        {"distance", &HitRecord::distance},
        {"barycentricCoordinate", &HitRecord::barycentricCoordinate},
        {"const triangleIndex", &HitRecord::triangle},
        {"const collider", &HitRecord::collider},
        {"rigidbody", GetHitBody},
        {"transform", GetHitPlace},
        {"textureCoord", NoTexture},
        {"textureCoord2", NoTexture},
        {"lightmapCoord", NoTexture},
        {"ToString()", [](const HitRecord&) { return "RaycastHit"; }},
    };
}
