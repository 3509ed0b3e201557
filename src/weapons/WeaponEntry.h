#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"

#include <string>
#include <vector>

class GameObject;

enum class WeaponSlot
{
    Primary,
    Secondary,
    Gear,
    LargeGear
};

/// A weapon that can be chosen. Two with the same name are still two.
class WeaponEntry : public Object
{
public:
    std::string name = "Weapon";
    int nameHash = -1; // -1: not yet known
    WeaponSlot slot = WeaponSlot::Primary;
    Ref<GameObject> prefab;
    bool isAvailableByDefault = true;
};
