/*
 * Looks in each frame for the enemy nearest to the middle of the screen and puts a marker on him.
 * Start leaves User empty for bots, which makes Update return at once. Scan runs before
 * ShowMarker, so the marker follows this frame's choice.
 */
#include "scripting/ASLMLock.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/render/Camera.h"
#include "engine/ui/Screen.h"
#include "soldiers/Fighter.h"
#include "weapons/Weapon.h"

#include <cmath>

void ASLMLock::Start()
{
    const Ref<Weapon> weapon = FindComponent<Weapon>();
    if (!weapon || !weapon->UserIsPlayer())
        return; // bots have no screen
    User = weapon->user;
    marker = ObjectCast<GameObject>(&*targets.at(0).value);
}

void ASLMLock::Update()
{
    if (!User || !Camera::FindMain())
        return;
    if (CurrentBattle::IsPaused())
        return marker->SetActive(false);
    Scan();
    ShowMarker();
}

/// The closest to the middle of the screen counts, in whole pixels.
void ASLMLock::Scan()
{
    constexpr float reach = 1200;            // metres
    const Vector3 head = Vector3::up * 0.4f; // above a soldier's centre
    const Camera& eye = *Camera::FindMain();
    const Weapon& weapon = GetComponent<Weapon>();
    const Ref<Fighter> user = User;
    // Both the widest distance allowed and the best so far. It is rounded down after a find, so
    // after one at 50.7 another at 50.3 is no better, as best is 50 by then.
    float best = 170; // pixels
    for (const Ref<Actor>& actor : ActorManager::instance->actors)
    {
        const Ref<Fighter> enemy = actor;
        if (!enemy || enemy->team == user->team || enemy->dead ||
            !ActorManager::ActorsCanSeeEachOther(*user, *enemy))
            continue;
        const Vector3 seen = eye.WorldToScreenPoint(enemy->CenterPosition() + head);
        const float away =
            std::hypot(seen.x - std::floor(Screen::size.x / 2), seen.y - std::floor(Screen::size.y / 2));
        if (!weapon.aiming || seen.z <= 0 || away >= best ||
            ActorManager::ActorsDistance(*user, *enemy) >= reach)
            continue;
        // Set only on a find: when nobody qualifies, or the player stops aiming, the former target
        // remains.
        tracedTarget = actor;
        best = std::floor(away);
    }
}

void ASLMLock::ShowMarker()
{
    const Ref<Fighter> user = User, target = tracedTarget;
    const bool isKnown = target && !target->dead && ActorManager::ActorsCanSeeEachOther(*user, *target);
    // Without a visible target the depth stays at zero, which hides the marker just as a target
    // behind the camera does.
    const Vector3 seen =
        isKnown ? Camera::FindMain()->WorldToScreenPoint(target->CenterPosition()) : Vector3();
    isInView = seen.z > 0;
    marker->SetActive(isInView);
    if (isInView)
        marker->GetTransform().SetPosition(seen);
}
