/*
 * Plays the battle through a pair of artificial hands and prints what becomes of the player. Each
 * frame Play looks for a goal, lets the hands act and runs the engine, while listeners set up by
 * Watch count kills and call Report from within that run when the player dies. Report starts a
 * countdown that Play carries on, so the picture is taken between two frames and not inside an
 * event. The listeners are bound to a witness object, which goes with the campaigner.
 */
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
#include "soldiers/Seat.h"
#include "ui/loadout/LoadoutUi.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <fmt/format.h>

#include <iostream>
#include <utility>

namespace
{
/// Minutes and seconds of the battle.
std::string PrintTime()
{
    // Fractions are cut off: 125.9 seconds become 125 and print as 2:05.
    const int seconds = static_cast<int>(GameManager::ElapsedGameTime());
    return fmt::format("{}:{:02}", seconds / 60, seconds % 60);
}
} // namespace

Campaigner::Campaigner(Photographer& photographer, float skill)
    : photographer(photographer), witness(GameObject::Create("Witness")), spawnedAt(Time::now)
{
    hands.SetSkill(skill);
}

// The listeners hold a bare this, so their owner mustn't outlast the campaigner. The reference is
// empty if the scene has already taken the witness with it.
Campaigner::~Campaigner()
{
    if (witness)
        DestroyNow(*witness);
}

void Campaigner::Play(float seconds)
{
    // Meant for one Play per campaigner: a second would add the listeners again and count each
    // kill twice.
    Watch();
    constexpr float frame = 1 / 60.0f;
    for (float passed = 0; passed < seconds && !GameModeBase::instance->HasEnded(); passed += frame)
    {
        // Moves along for as long as he is dead, so that a life is measured from his return and
        // not from the last death.
        if (ActorManager::instance->player->dead)
            spawnedAt = Time::now;
        if (LoadoutUi::IsOpen())
            FpsActorController::instance->CloseLoadout();
        FindGoal();
        hands.Act();
        Engine::Run(frame);
        // Falls below zero just once per countdown and then stays there, so each countdown gives
        // one picture. Report has already raised lives, so the first is death-1.png.
        if (pictureIn >= 0 && (pictureIn -= frame) < 0)
            photographer.Shoot(fmt::format("death-{}.png", lives));
    }
    std::cout << fmt::format("{} deaths and {} kills, winner {}\n", lives, kills,
                             GameModeBase::instance->winner);
}

void Campaigner::Watch()
{
    Component& owner = witness->GetTransform();
    gameEvents.onActorDied.AddListener(owner,
                                       [this](const Ref<Fighter>& actor, const Ref<Fighter>& killer, bool) {
                                           const Ref<Fighter>& player = ActorManager::instance->player;
                                           // The comparison adds 0 or 1. The team check keeps out
                                           // comrades and the player himself.
                                           kills += killer == player && actor->team != player->team;
                                           if (actor == player)
                                               Report(killer);
                                       });
    // The teams are 0 and 1, so 1 minus ours is the other. Enemies who join after this call aren't
    // listened to.
    for (const Ref<Fighter> enemy : ActorManager::ActorsOnTeam(1 - ActorManager::instance->player->team))
        enemy->onTakeDamage.AddListener(
            owner, [this](const Ref<Fighter>& actor, const Ref<Fighter>& source, const DamageInfo&) {
                // The exchange is reached only when the player is the source, so hits by others
                // don't use up the first one.
                if (source == ActorManager::instance->player && !std::exchange(hasHit, true))
                    std::cout << fmt::format("first hit at {}, over {:.0f} m\n", PrintTime(),
                                             Distance(actor->Position(), source->Position()));
            });
}

void Campaigner::FindGoal()
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    float nearest = infinity;
    // The hands are sent anew whenever a closer place turns up: with 80, 120 and 50 metres they
    // are told of the first and the third, so the last word is the nearest. If every place is
    // ours, they get no new goal.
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
    // A further death within that second starts the countdown again, and the earlier one gets no
    // picture.
    pictureIn = moment;
    const Ref<Fighter>& player = ActorManager::instance->player;
    // lives counts those that have ended, so it is raised here, before the number is printed.
    std::cout << fmt::format("death {} at {} after {} s, {} kills so far: ", ++lives, PrintTime(),
                             static_cast<int>(Time::now - spawnedAt), kills);
    // There may be no killer, and a killer may hold no weapon, which is then put down to a
    // vehicle.
    if (killer)
        std::cout << fmt::format(
            "by {} with {} over {:.0f} m{}\n", killer->name,
            killer->activeWeapon ? killer->activeWeapon->GetGameObject().name : "a vehicle",
            Distance(killer->Position(), player->Position()),
            killer->IsSeated() ? fmt::format(" from {} at {:.0f} m/s", killer->seat->vehicle->name,
                                             Length(killer->Velocity()))
                               : "");
    else
        std::cout << "by nobody\n";
}
