/*
 * Casts a ray along the weapon's aim each frame and uses the one result twice: to decide whether
 * the weapon fires by itself, and to show the name and health of the living soldier it meets.
 * Names appear even with automatic fire off.
 */
#include "player/PlayerAutoFire.h"

#include "battle/CurrentBattle.h"
#include "core/Layers.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "player/FpsActorController.h"
#include "player/touch/InputCancasRoot.h"
#include "player/touch/PlayerOperation.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorInfo.h"
#include "soldiers/body/Hitbox.h"
#include "weapons/Weapon.h"

namespace
{
constexpr float RANGE = 200, AIMING_RANGE = 1000; // metres
constexpr LayerMask SEEN = (Layers::shootable | Layer::SightBlocker) & ~Layer::FirstPerson;

Ref<Actor> FindSoldier(const Collider& collider)
{
    // A hitbox leads to its soldier through its parent; other colliders are searched upwards.
    if (const Ref<Hitbox> hitbox = collider.FindComponent<Hitbox>())
        return hitbox->parent->FindComponent<Actor>();
    return collider.GetGameObject().FindInParents<Actor>();
}
} // namespace

Ref<Weapon> PlayerAutoFire::FindWeapon() const
{
    const Ref<Weapon>& weapon = player.actor->activeWeapon;
    return weapon && weapon->configuration.autoFireSuport ? weapon : Ref<Weapon>();
}

void PlayerAutoFire::Update()
{
    const Ref<InputCancasRoot>& touch = InputCancasRoot::ins;
    const bool shootsByItself = touch && touch->IsAutoShot;
    const bool isAtWork = touch && !CurrentBattle::gameOver && !player.IsTakingPictures();
    // Without a weapon there is no ray and no soldier, so ShowName below also hides the last
    // label.
    const Ref<Weapon> weapon = isAtWork ? FindWeapon() : Ref<Weapon>();
    const float range = PlayerOperation::IsFireStarePressed() ? AIMING_RANGE : RANGE;
    const auto hit = weapon ? Physics::Raycast(weapon->GetAim(), range, SEEN, player.actor->hitboxColliders)
                            : std::optional<RaycastHit>();
    // The dead count as nobody: a ray that ends on one stops the firing, just as a wall does.
    const Ref<Actor> met = hit ? FindSoldier(*hit->collider) : Ref<Actor>(),
                     soldier = met && !met->dead ? met : Ref<Actor>();
    if (!shootsByItself || !weapon)
        isFiring = false;
    else if (hit) // who has just missed goes on
        isFiring = soldier && soldier->team != player.actor->team;
    ShowName(soldier);
}

void PlayerAutoFire::ShowName(const Ref<Actor>& soldier)
{
    // Hides the old label only when the target changes, so a steady aim doesn't switch it off and
    // on.
    if (named && named != soldier && named->ActorInfo)
        named->ActorInfo->GetGameObject().SetActive(false);
    named = soldier;
    if (!soldier || !soldier->ActorInfo)
        return;
    ActorInfo& label = *soldier->ActorInfo;
    label.GetGameObject().SetActive(true);
    label.ActorName->text = Texts::Translate(soldier->name); // officers get their rank late
    label.SetHealth(soldier->health / soldier->maxHealth);   // he may have been healed
}
