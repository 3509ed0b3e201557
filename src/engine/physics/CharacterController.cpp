#include "engine/physics/CharacterController.h"

#include "engine/math/Maths.h"
#include "engine/physics/Search.h"
#include "engine/scene/Class.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float skin = 0.01f; // metres that it keeps away from everything

Vector3 Level(const Vector3& a)
{
    return {a.x, 0, a.z};
}
} // namespace

void CharacterController::Describe(Class<CharacterController>& type)
{
    type.Field("center", &CharacterController::center);
    type.Field("height", &CharacterController::height);
    type.Field("radius", &CharacterController::radius);
    type.Field("stepOffset", &CharacterController::stepOffset);
    type.Field("slopeLimit", &CharacterController::slopeLimit);
}

Probe CharacterController::MakeForm(const Vector3&) const
{
    const Vector3 straight{0, std::max(0.0f, height / 2 - radius), 0};
    return Probe::Capsule(center - straight, center + straight, radius);
}

void CharacterController::Move(const Vector3& motion)
{
    if (!IsActiveAndEnabled())
        return;
    const std::optional<Vector3> free = LeaveSolids(GetTransform().GetPosition());
    const Vector3 start = free.value_or(GetTransform().GetPosition()), level = Level(motion);
    Vector3 end = Slide(start, level);
    if (isGrounded && motion.y <= 0 && Distance(start, end) < 0.9f * Length(level))
        end = Climb(start, level, end);
    if (!free && IsWallBetween(start, end))
        end = start;    // it may squeeze past things, but not through them
    isGrounded = !free; // or it would fall through the ground that it is stuck in
    GetTransform().SetPosition(!free          ? end
                               : motion.y > 0 ? Slide(end, {0, motion.y, 0})
                                              : Sink(end, -motion.y));
}

std::optional<RaycastHit> CharacterController::Sweep(const Vector3& from, const Vector3& motion) const
{
    Probe capsule = MakeForm({});
    capsule.center += from;
    return Search(capsule, motion, Length(motion) + skin, allLayers).For(*this).FindFirst();
}

bool CharacterController::IsWalkable(const Vector3& normal) const
{
    return normal.y > std::cos(slopeLimit / degreesPerRadian);
}

/// On an edge what counts is the surface behind it.
bool CharacterController::CanStandOn(const RaycastHit& ground) const
{
    if (IsWalkable(ground.normal))
        return true;
    constexpr float near = 0.02f;
    const Vector3 behind = ground.point - Normalize(Level(ground.normal)) * near + Vector3::up * near;
    const auto surface = Search({behind, -Vector3::up}, 2 * near, allLayers).For(*this).FindFirst();
    return surface && IsWalkable(surface->normal);
}

bool CharacterController::IsWallBetween(const Vector3& from, const Vector3& to) const
{
    return Search({from + center, to - from}, Distance(from, to), allLayers)
        .For(*this)
        .FindFirst()
        .has_value();
}

/// The place beside what has moved into it, or what it has grown into. There may be none: each of several
/// would push it into the next one, and all together far away. Then it stays, and may walk out.
std::optional<Vector3> CharacterController::LeaveSolids(const Vector3& from) const
{
    float farthest = 1; // metres
    Vector3 place = from;
    for (int tries = 0; tries < 16; ++tries) // corners need several
    {
        Probe capsule = MakeForm({});
        capsule.center += place;
        const Vector3 push = Search(capsule, {}, 0, allLayers).For(*this).FindPush();
        if (push == Vector3()) // the slightest touch counts: sweeps ignore whatever they begin in
            return tries == 0 || (Distance(from, place) <= farthest && !IsWallBetween(from, place))
                       ? std::optional(place)
                       : std::nullopt;
        place += push + Normalize(push) * skin;
        if (tries == 0) // it may be deep in a single one
            farthest = std::max(farthest, Distance(from, place));
    }
    return {};
}

/// Goes around whatever stands in the way, and up where it can walk.
Vector3 CharacterController::Slide(Vector3 from, Vector3 motion) const
{
    const Vector3 wanted = motion;
    for (int turns = 0; turns < 4 && Dot(motion, wanted) > 1e-8f; ++turns)
    {
        const auto hit = Sweep(from, motion);
        if (!hit)
            return from + motion;
        const float length = Length(motion), way = std::clamp(hit->distance - skin, 0.0f, length);
        from += motion * (way / length);
        const Vector3 wall =
            IsWalkable(hit->normal) || wanted.y > 0 ? hit->normal : Normalize(Level(hit->normal));
        motion = ProjectOnPlane(motion * (1 - way / length), wall);
    }
    return from;
}

/// Up, ahead and down again. Steps count only if there is a place to stand on them.
Vector3 CharacterController::Climb(const Vector3& from, const Vector3& motion, const Vector3& instead) const
{
    const auto ceiling = Sweep(from, {0, stepOffset, 0});
    const float lift = ceiling ? std::max(0.0f, ceiling->distance - skin) : stepOffset;
    const Vector3 above = Slide(from + Vector3{0, lift, 0}, motion);
    const auto ground = Sweep(above, {0, -lift, 0});
    if (!ground || !CanStandOn(*ground) || Dot(above - instead, motion) < 1e-6f)
        return instead;
    const float feet = from.y + center.y - height / 2;
    if (ground->point.y - feet > stepOffset + skin)
        return instead; // its round end would roll over it bit by bit
    return above - Vector3{0, ground->distance - skin, 0};
}

Vector3 CharacterController::Sink(Vector3 from, float depth)
{
    const auto ground = Sweep(from, {0, -depth - skin, 0});
    isGrounded = ground && CanStandOn(*ground);
    if (!ground)
        return from - Vector3{0, depth, 0};
    const float way = std::clamp(ground->distance - skin, 0.0f, depth);
    from.y -= way;
    return isGrounded ? from : Slide(from, ProjectOnPlane({0, way - depth, 0}, ground->normal));
}
