#pragma once

#include "engine/scene/Layer.h"

class GameObject;
class Transform;
class Weapon;

/// What every weapon and vehicle goes through before its first use.
struct TemplatePreparation
{
    static void SetupRecursiveLayer(Transform& transform, Layer layer);
    static void SetupWeaponPrefab(Weapon& weapon);
    static void SetupVehiclePrefab(GameObject& parentObject);
};
