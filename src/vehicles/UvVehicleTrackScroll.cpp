/*
 * Scrolls a texture by how far the vehicle above it in the hierarchy moves along one of its own
 * axes.
 */
#include "vehicles/UvVehicleTrackScroll.h"

#include "engine/scene/Class.h"
#include "vehicles/Vehicle.h"

void UvVehicleTrackScroll::Describe(Class<UvVehicleTrackScroll>& type)
{
    type.Field("speedAxis", &UvVehicleTrackScroll::speedAxis);
    type.Field("offsetPerSpeed", &UvVehicleTrackScroll::offsetPerSpeed);
}

void UvVehicleTrackScroll::Awake()
{
    UvOffset::Awake();
    vehicle = GetGameObject().FindInParents<Vehicle>();
}

void UvVehicleTrackScroll::Update()
{
    // The dot product turns negative in reverse, so the treads then run backwards.
    IncrementOffset(offsetPerSpeed * (Dot(vehicle->LocalVelocity(), speedAxis) * Time::delta));
}
