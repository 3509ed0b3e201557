/*
 * Shows a thin yellow line along a shot for a moment. Draw creates its object at the first shot
 * and uses it again later; Update takes the points away when the time is up.
 */
#include "weapons/parts/ShotLine.h"

#include "engine/render/LineRenderer.h"
#include "engine/scene/World.h"
#include "weapons/Weapon.h"

void ShotLine::Draw(const Vector3& direction)
{
    constexpr float length = 300; // metres
    if (!line)
    {
        line = GameObject::Create("Shoot line").AddComponent<LineRenderer>();
        line->startWidth = line->endWidth = 0.03f;
        line->startColor = line->endColor = {1, 1, 0, 1};
    }
    const auto& muzzles = weapon.configuration.muzzles;
    const Vector3 from =
        muzzles.empty() || !muzzles[0] ? weapon.GetTransform().GetPosition() : muzzles[0]->GetPosition();
    line->positions = {from, from + direction * length};
    action.Start();
}

void ShotLine::Update()
{
    if (line && action.TrueDone())
        line->positions.clear();
}

void ShotLine::Clear()
{
    action.Stop();
    Update();
}

void ShotLine::Remove()
{
    // The line sits on an object of its own, made in Draw, so it is destroyed separately.
    if (line)
        Destroy(line->GetGameObject());
}
