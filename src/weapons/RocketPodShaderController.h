#pragma once

#include "engine/scene/Behaviour.h"

#include <limits>

class Material;
class Weapon;

/// Shows as many rockets in their pod as are left.
class RocketPodShaderController : public Behaviour
{
public:
    static void Describe(Class<RocketPodShaderController>& type);

    void Awake() override;
    void Update() override;

    Ref<Weapon> weapon;

private:
    void UpdateMaterial();

    int lastAmmo = std::numeric_limits<int>::min();
    Ref<Material> material;
};
