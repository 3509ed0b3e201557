#pragma once

#include "engine/scene/Ref.h"

#include <vector>

class GameObject;
class MeshRenderer;
class Particles;

/// What can be seen of a weapon, and where.
struct WeaponModel
{
    std::vector<Ref<MeshRenderer>> renderers;
    std::vector<Ref<Particles>> muzzleFlashes; // one a muzzle
    Ref<GameObject> imposter;                  // what others see in the player's hands
    float sightMode = 0;                       // blends between those that it has
};
