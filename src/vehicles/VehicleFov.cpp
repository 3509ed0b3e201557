/*
 * Keeps one field of view for all vehicle cameras and reapplies it when it is set.
 */
#include "vehicles/VehicleFov.h"

#include "engine/render/Camera.h"
#include "engine/scene/World.h"

void VehicleFov::Awake()
{
    GetComponent<Camera>().fieldOfView = degrees;
}

void VehicleFov::Set(float value)
{
    degrees = value;
    for (const Ref<VehicleFov>& camera : World::FindAll<VehicleFov>())
        camera->Awake();
}
