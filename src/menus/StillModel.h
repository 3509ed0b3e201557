#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Ref.h"

class GameObject;
class Transform;
class WeaponEntry;

/// Vehicles and weapons as menus show them: all that can be seen of them, and nothing that works.
struct StillModel
{
    static GameObject* AddVehicle(const Ref<GameObject>& vehicle, Transform& stand, int team, Layer layer);
    static GameObject* AddWeapon(const Ref<WeaponEntry>& entry, Transform& hand, Layer layer);
    static void Clear(Transform& stand);
    static void Fit(GameObject& model, float longest); // metres, whichever way it is longest
};
