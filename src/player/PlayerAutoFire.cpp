#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "player/FpsActorController.h"
#include "player/touch/InputButtons.h"
#include "player/touch/InputCancasRoot.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorInfo.h"
#include "soldiers/body/Hitbox.h"
#include "weapons/Weapon.h"

namespace
{
constexpr float RANGE = 200, AIMING_RANGE = 1000; // metres

Ref<Actor> FindSoldier(const Collider& collider)
{
    if (const Ref<Hitbox> hitbox = collider.FindComponent<Hitbox>())
        return hitbox->parent->FindComponent<Actor>();
    return collider.GetGameObject().FindInParents<Actor>();
}
} // namespace

/// Shows the name of whoever is before his weapon, and fires at enemies if the player wants that.
void FpsActorController::LookAhead()
{
    const Ref<InputCancasRoot>& touch = InputCancasRoot::ins;
    const bool shootsByItself = touch && touch->IsAutoShot;
    if (!shootsByItself)
        AutoShot = false;
    if (!touch || !actor->activeWeapon || !actor->activeWeapon->configuration.autoFireSuport)
        return;
    const auto hit = Physics::Raycast({actor->activeWeapon->CurrentMuzzle().GetPosition(), FacingDirection()},
                                      InputFireStare::isPressed ? AIMING_RANGE : RANGE, -1,
                                      std::vector<Ref<Collider>>(actor->hitboxColliders));
    if (!hit)
        return; // who has just missed goes on
    const Ref<Actor> met = FindSoldier(*hit->collider), soldier = met && !met->dead ? met : Ref<Actor>();
    if (shootsByItself)
        AutoShot = soldier && soldier->team != actor->team;
    if (OldActor && OldActor != soldier && OldActor->ActorInfo)
        OldActor->ActorInfo->GetGameObject().SetActive(false);
    OldActor = soldier;
    if (soldier && soldier->ActorInfo)
        soldier->ActorInfo->GetGameObject().SetActive(true);
}
