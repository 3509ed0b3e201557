/*
 * Drives a soldier without any will of its own: it faces where its object faces, shifts the object
 * by the movement given, and has no spawn point, squad or target.
 */
#include "core/soldier/IdleController.h"

#include "core/soldier/Actor.h"
#include "modes/SpawnPoint.h"

Vector3 IdleController::FacingDirection()
{
    return GetTransform().GetForward();
}

void IdleController::Move(const Vector3& movement)
{
    GetTransform().SetPosition(GetTransform().GetPosition() + movement);
}

Ref<SpawnPoint> IdleController::SelectedSpawnPoint()
{
    return {};
}

Ref<Squad> IdleController::GetSquad()
{
    return {};
}

Ref<Actor> IdleController::GetTarget()
{
    return {};
}
