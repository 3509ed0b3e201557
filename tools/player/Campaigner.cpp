#include "Campaigner.h"

#include "Photographer.h"

#include "battle/ActorManager.h"
#include "core/CalderscriptEvents.h"
#include "engine/Engine.h"
#include "engine/math/Maths.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "ui/loadout/LoadoutUi.h"
#include "weapons/Weapon.h"

#include <fmt/format.h>

#include <iostream>

Campaigner::Campaigner(Photographer& photographer, float skill)
    : photographer(photographer), spawnedAt(Time::now)
{
    hands.SetSkill(skill);
}

void Campaigner::Play(float seconds)
{
    gameEvents.onActorDied.AddListener(GameManager::instance->GetTransform(),
                                       [this](const Ref<Fighter>& actor, const Ref<Fighter>& killer, bool) {
                                           const Ref<Fighter>& player = ActorManager::instance->player;
                                           kills += killer == player && actor->team != player->team;
                                           if (actor == player)
                                               Report(killer);
                                       });
    constexpr float frame = 1 / 60.0f;
    for (float passed = 0; passed < seconds && !GameModeBase::instance->HasEnded(); passed += frame)
    {
        if (ActorManager::instance->player->dead)
            spawnedAt = Time::now;
        if (LoadoutUi::IsOpen())
            FpsActorController::instance->CloseLoadout();
        FindGoal();
        hands.Act();
        Engine::Run(frame);
        if (pictureIn >= 0 && (pictureIn -= frame) < 0)
            photographer.Shoot(fmt::format("death-{}.png", lives));
    }
    std::cout << fmt::format("{} deaths and {} kills, winner {}\n", lives, kills,
                             GameModeBase::instance->winner);
}

void Campaigner::FindGoal()
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    float nearest = infinity;
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
    {
        const Vector3 place = point->GetTransform().GetPosition();
        if (const float distance = Distance(place, player->Position());
            point->owner != player->team && distance < nearest)
        {
            nearest = distance;
            hands.GoTo(place);
        }
    }
}

void Campaigner::Report(const Ref<Fighter>& killer)
{
    constexpr float moment = 1; // second until the picture, when he sees who it was
    pictureIn = moment;
    const Ref<Fighter>& player = ActorManager::instance->player;
    const int lived = static_cast<int>(Time::now - spawnedAt),
              at = static_cast<int>(GameManager::ElapsedGameTime());
    std::cout << fmt::format("death {} at {}:{:02} after {} s, {} kills so far: ", ++lives, at / 60, at % 60,
                             lived, kills);
    if (killer)
        std::cout << fmt::format("by {} with {} over {:.0f} m\n", killer->name,
                                 killer->activeWeapon ? killer->activeWeapon->GetGameObject().name
                                                      : "a vehicle",
                                 Distance(killer->Position(), player->Position()));
    else
        std::cout << "by nobody\n";
}
