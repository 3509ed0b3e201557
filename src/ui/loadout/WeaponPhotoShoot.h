#pragma once

#include "engine/scene/Behaviour.h"

class Camera;
class Material;

/// Stands beside a camera in the scene WeaponPhotoShoot and writes the weapon there as a flat silhouette into
/// weapon_render.png.
class WeaponPhotoShoot : public Behaviour
{
public:
    static constexpr const char* FILE_NAME = "weapon_render.png";

    static void Describe(Class<WeaponPhotoShoot>& type);

    void Start() override { Render(); }
    void Render();

    bool large = false;            // a wide picture
    float sizeMultiplier = 1;      // 1 frames the weapon tightly, less leaves more room
    Ref<Material> material;        // that every part gets
    Ref<Transform> fallbackTarget; // if the scene has no weapon

private:
    Transform* FindTarget() const;
    float Frame(Camera& camera, const Transform& target) const; // gives half its depth
};
