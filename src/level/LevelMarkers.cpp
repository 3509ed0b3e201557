/*
 * Most of these parts act once, in Awake: they publish themselves through instance, keep their
 * object, or note values for others to read.
 */
#include "level/LevelMarkers.h"

#include "engine/input/Input.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Class.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

void RestartLevel::Update()
{
    if (Input::GetKeyDown(KeyCode::I))
        Scene::Load(Scene::GetActive().GetBuildIndex());
}

void CanRunGameChecker::Awake()
{
    Scene::Keep(GetGameObject());
}

void LevelBounds::Awake()
{
    // The box is measured before the renderer is hidden, but does not need it: position and scale
    // are enough.
    SetupBounds();
    if (const Ref<MeshRenderer> renderer = FindComponent<MeshRenderer>())
        renderer->SetEnabled(false);
}

void LevelBounds::SetupBounds()
{
    instance = *this;
    // Half the scale goes to each side: an object at 0 with a scale of 100 reaches from -50 to 50.
    // Rotation and the scale of parents do not count. After the object has moved, SetupBounds has
    // to run again.
    bounds = {GetTransform().GetPosition(), GetTransform().GetLocalScale() / 2};
}

bool LevelBounds::IsInside(const Vector3& point)
{
    return !instance || instance->bounds.Contains(point);
}

void LevelGravity::Describe(Class<LevelGravity>& type)
{
    type.Field("gravity", &LevelGravity::gravity);
}

void DetailObjectQuality::Awake()
{
    instance = *this;
    const auto& terrain = GetComponent<Terrain>();
    maxDensity = terrain.plantDensity;
    maxDistance = terrain.plantDistance;
}

void RequireGameVersion::Describe(Class<RequireGameVersion>& type)
{
    type.Field("version", &RequireGameVersion::version);
}
