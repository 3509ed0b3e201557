#include "scripting/ASLMLock.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/render/Camera.h"
#include "engine/ui/Screen.h"
#include "soldiers/Actor.h"
#include "weapons/Weapon.h"

#include <cmath>

void ASLMLock::Start()
{
    const Ref<Weapon> weapon = FindComponent<Weapon>();
    if (!weapon || !weapon->user || weapon->user->aiControlled)
        return; // bots have no screen
    User = weapon->user;
    Showpoint = ObjectCast<GameObject>(&*targets.at(0).value);
}

void ASLMLock::Update()
{
    if (!User || CurrentBattle::IsPaused() || !Camera::FindMain())
        return;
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
    float best = 170; // pixels
    for (const Ref<Actor>& enemy : ActorManager::instance->actors)
    {
        if (enemy->team == User->team || enemy->dead || !ActorManager::ActorsCanSeeEachOther(*User, *enemy))
            continue;
        const Vector3 seen = eye.WorldToScreenPoint(enemy->CenterPosition() + head);
        const float away =
            std::hypot(seen.x - std::floor(Screen::size.x / 2), seen.y - std::floor(Screen::size.y / 2));
        if (!weapon.aiming || seen.z <= 0 || away >= best ||
            ActorManager::ActorsDistance(*User, *enemy) >= reach)
            continue;
        TraceTarg = enemy;
        best = std::floor(away);
    }
}

void ASLMLock::ShowMarker()
{
    const bool isKnown =
        TraceTarg && !TraceTarg->dead && ActorManager::ActorsCanSeeEachOther(*User, *TraceTarg);
    const Vector3 seen =
        isKnown ? Camera::FindMain()->WorldToScreenPoint(TraceTarg->CenterPosition()) : Vector3();
    isInView = seen.z > 0;
    Showpoint->SetActive(isInView);
    if (isInView)
        Showpoint->GetTransform().SetPosition(seen);
}
