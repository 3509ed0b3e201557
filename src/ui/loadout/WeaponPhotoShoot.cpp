/*
 * Takes one picture of a weapon and writes it to disk. Render, which Start calls, has FindTarget
 * pick and prepare the model, lets Frame place the camera and measure the model, and from that
 * measure sets how much the camera sees. The scene is changed on the way: materials, animator and
 * position aren't put back.
 */
#include "ui/loadout/WeaponPhotoShoot.h"

#include "engine/animation/Animator.h"
#include "engine/math/Bounds.h"
#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Picture.h"
#include "engine/scene/Class.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "weapons/Weapon.h"

void WeaponPhotoShoot::Describe(Class<WeaponPhotoShoot>& type)
{
    type.Field("large", &WeaponPhotoShoot::large);
    type.Field("sizeMultiplier", &WeaponPhotoShoot::sizeMultiplier);
    type.Field("material", &WeaponPhotoShoot::material);
    type.Field("fallbackTarget", &WeaponPhotoShoot::fallbackTarget);
}

/// Without the player's arms, and standing still.
Transform* WeaponPhotoShoot::FindTarget() const
{
    const Ref<Weapon> weapon =
        GetGameObject().FindScene()->GetTransform().GetGameObject().FindInChildren<Weapon>();
    // A weapon found in the scene goes before fallbackTarget; with neither, the result is null and
    // Render stops with a log entry.
    Transform* const target = weapon ? &weapon->GetTransform() : fallbackTarget ? &*fallbackTarget : nullptr;
    if (!target)
        return nullptr;
    if (Transform* const arms = target->FindChild("Arms"))
        arms->GetGameObject().SetActive(false);
    if (const Ref<Animator> animator = target->GetGameObject().FindComponent<Animator>())
        animator->SetEnabled(false);
    target->SetPosition({});
    return target;
}

float WeaponPhotoShoot::Frame(Camera& camera, const Transform& target) const
{
    Bounds box;
    for (const Ref<MeshRenderer>& renderer : target.GetGameObject().FindAllInChildren<MeshRenderer>())
        if (renderer->IsEnabled())
        {
            // At least one slot is filled, so a renderer with an empty list gets the material too;
            // one with three slots gets it three times.
            renderer->materials.assign(std::max<std::size_t>(renderer->materials.size(), 1), material);
            renderer->Refresh();
            box.Encapsulate(renderer->GetBounds());
        }
    constexpr float distance = 10; // metres
    // The camera stands at x = -10 whatever the model's size, level with the middle of its box in
    // y and z.
    camera.GetTransform().SetPosition({-distance, box.center.y, box.center.z});
    return box.extents.z;
}

void WeaponPhotoShoot::Render()
{
    Transform* const target = FindTarget();
    if (!target)
        return Log(LogKind::Error, "No weapon target");
    Camera& camera = GetComponent<Camera>();
    const float depth = Frame(camera, *target);
    constexpr float margin = 0.1f; // metres
    constexpr int height = 608, width = 840, wide = 1760, samples = 4;
    const float room = large ? 0.5f : 0.85f; // a long one has none above it
    // With depth 0.5 and sizeMultiplier 1 the middle term is 0: (0.5 + 0 + 0.1) * 0.85 = 0.51. At
    // 0.9 it adds 0.5 * 0.5 = 0.25, which gives 0.7225.
    camera.orthographicSize = (depth + depth * (5 - 5 * sizeMultiplier) + margin) * room;
    Picture& picture = Picture::Create(large ? wide : width, height, samples);
    camera.target = picture;
    camera.Render();
    camera.SetEnabled(false);
    picture.Save(FILE_NAME);
    Log(std::string("The weapon's picture is in ") + FILE_NAME);
}
