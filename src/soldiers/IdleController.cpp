/*
 * Gives the few answers of an idle soldier that need more than a constant in the header, mostly
 * empty references.
 */
#include "soldiers/IdleController.h"

#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"

Vector3 IdleController::FacingDirection()
{
    return GetTransform().GetForward();
}

void IdleController::Move(const Vector3& movement)
{
    GetTransform().SetPosition(GetTransform().GetPosition() + movement);
}

void IdleController::SetPositionAndRotation(const Vector3& position, const Quaternion& rotation)
{
    // Places the actor's transform, whereas Move shifts the controller's own.
    actor->GetTransform().SetPositionAndRotation(position, rotation);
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
