/*
 * Ties a map blip to one soldier and answers where it is, which way it looks and whether the
 * player may see it. SetActor comes first; from then on LateUpdate recolours the blip, switches
 * the cone and hands over to MinimapBlip.
 */
#include "ui/map/ActorBlip.h"

#include "battle/CurrentBattle.h"
#include "core/ColorScheme.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"

void ActorBlip::Describe(Class<ActorBlip>& type)
{
    type.Field("sightConePrefab", &ActorBlip::sightConePrefab);
}

void ActorBlip::SetActor(Fighter& soldier, bool useSightCone)
{
    actor = soldier;
    // LateUpdate reads the controller, so a blip without one is switched off before it gets there.
    if (!soldier.controller)
        return SetEnabled(false); // a dummy
    updateTransformWhenInvisible = useSightCone;
    if (!useSightCone)
        return;
    sightCone = Instantiate(*sightConePrefab, {.parent = &GetTransform()});
    auto& place = static_cast<RectTransform&>(sightCone->GetTransform());
    place.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    place.SetAnchoredPosition({});
}

Vector3 ActorBlip::GetWorldPosition() const
{
    return actor->Position();
}

float ActorBlip::GetYAngle() const
{
    // The player's own soldier takes its direction from the active camera instead of from its
    // controller.
    const Vector3 view = actor->aiControlled
                             ? actor->controller->FacingDirection()
                             : FpsActorController::instance->GetActiveCamera()->GetTransform().GetForward();
    return Quaternion::LookRotation(view).GetEuler().y;
}

bool ActorBlip::IsVisible() const
{
    return !actor->dead && !actor->IsSeated() &&
           (CurrentBattle::IsSpectating() || actor->team == CurrentBattle::PlayerTeam() ||
            actor->IsHighlighted());
}

void ActorBlip::LateUpdate()
{
    // The overrides above use actor unchecked, so a blip whose soldier is gone ends before the
    // base class has its turn.
    if (!actor)
        return Destroy(GetGameObject());
    const float whiteness = actor->controller->IsOnPlayerSquad() ? 0.8f : 0.2f;
    // The player's squad is 0.8 of the way from the team's colour to the default one, others 0.2,
    // so the squad stands out.
    image->color = Lerp(ColorScheme::TeamColor(actor->team), Color(), whiteness);
    // IsVisible is false for a seated soldier, so being seated is asked separately to keep the
    // cone.
    if (sightCone)
        sightCone->SetActive(actor->IsSeated() || IsVisible());
    MinimapBlip::LateUpdate();
}
