/*
 * Puts a still vehicle on its stand and sets its rotors spinning. The vehicle must be set before
 * Awake.
 */
#include "menus/VehicleStand.h"

#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "menus/Splash.h"
#include "menus/StillModel.h"
#include "vehicles/flying/Rotor.h"

void VehicleStand::Describe(Class<VehicleStand>& type)
{
    type.Field("vehicle", &VehicleStand::vehicle);
    type.Field("team", &VehicleStand::team);
}

/// Whatever has rotors is in the air.
void VehicleStand::Awake()
{
    const GameObject* const model =
        StillModel::AddVehicle(vehicle, GetTransform(), team, GetGameObject().GetLayer());
    // Rotors are sought in the original, since the copy holds mesh renderers only. A path of names
    // such as Body/Rotor then leads to the same part in the copy.
    for (const Ref<Rotor>& rotor : vehicle->FindAllInChildren<Rotor>())
    {
        std::string path = rotor->GetGameObject().name;
        for (const Transform* above = rotor->GetTransform().GetParent(); above != &vehicle->GetTransform();
             above = above->GetParent())
            path = above->GetGameObject().name + "/" + path;
        Turn(*model->GetTransform().FindChild(path), rotor->rotationSpeed);
    }
}

void VehicleStand::Turn(Transform& blades, const Vector3& axis)
{
    Transform& hub = GameObject::Create("Hub", blades.GetParent()).GetTransform();
    hub.SetLocalPosition(blades.GetLocalPosition());
    // SplashRotor turns about z and overwrites the whole local rotation. The hub therefore holds
    // the tilt towards the axis, and a separate child does the turning.
    hub.SetLocalRotation(Quaternion::FromToRotation(Vector3::forward, axis));
    GameObject& turning = GameObject::Create("Turning", &hub);
    blades.SetParent(&turning.GetTransform());
    turning.AddComponent<SplashRotor>();
}
