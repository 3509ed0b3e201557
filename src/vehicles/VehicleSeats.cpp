/*
 * Answers who sits in a vehicle, reacts when someone gets in or out, and ties the vehicle to the
 * squad that claims it. The queries take seat 0 for the driver's. Entering and leaving first
 * settle ownerTeam and playerIsInside, and UpdateTeamColor then derives the colours and the arrow
 * from them. A claim is held in claimedBySquad and claimingSquad, which are set and cleared
 * together, and the order point is switched along with them if there is one.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "ai/squads/SquadOrderPoint.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/scene/Transform.h"
#include "level/WaterLevel.h"
#include "soldiers/ActorController.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "vehicles/OwnColors.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"
#include "vehicles/guns/MountedWeapon.h"

#include <algorithm>
#include <utility>

bool Vehicle::HasDriver() const
{
    return !seats.empty() && seats[0]->IsOccupied();
}

Ref<Actor> Vehicle::Driver() const
{
    return seats.empty() ? Ref<Actor>() : seats[0]->occupant;
}

// Throws if there are no seats, so ask HasDriver first.
ActorController& Vehicle::GetDriverController() const
{
    return seats.at(0)->GetController();
}

bool Vehicle::AnySeatsTaken() const
{
    return std::ranges::any_of(seats, [](const Ref<Seat>& seat) { return seat->IsOccupied(); });
}

int Vehicle::EmptySeats() const
{
    return static_cast<int>(
        std::ranges::count_if(seats, [](const Ref<Seat>& seat) { return !seat->IsOccupied(); }));
}

bool Vehicle::SeatsActor(const Ref<Actor>& actor) const
{
    return std::ranges::any_of(
        seats, [&](const Ref<Seat>& seat) { return seat->IsOccupied() && seat->occupant == actor; });
}

// Takes the first free seat in list order. Without allowDriverSeat the search starts at 1, so a
// vehicle with a single seat gives an empty reference even when nobody sits in it.
Ref<Seat> Vehicle::GetEmptySeat(bool allowDriverSeat) const
{
    for (std::size_t i = allowDriverSeat ? 0 : 1; i < seats.size(); ++i)
        if (!seats[i]->IsOccupied())
            return seats[i];
    return {};
}

/// Whatever swims only takes a wave over.
bool Vehicle::IsFlooded() const
{
    // One seat is enough: the point a unit above it must be in water, and the seat must not allow
    // that.
    return !IsWatercraft() && !IsAmphibious() && std::ranges::any_of(seats, [](const Ref<Seat>& seat) {
        return !seat->allowUnderwater &&
               WaterLevel::IsInWater(seat->GetTransform().GetPosition() + Vector3::up);
    });
}

// The seat must already hold its occupant, who is read here without a check.
void Vehicle::OccupantEntered(Seat& seat)
{
    if (seat.IsDriverSeat())
        OnDriverEntered();
    const Ref<Fighter> occupant = seat.occupant;
    // The latest to enter decides the team, whatever it was before.
    ownerTeam = occupant->team;
    if (!occupant->aiControlled)
    {
        // Only a player who takes the driver's seat brings the crew under his squad; as a
        // passenger he leaves the claim alone.
        if (const Ref<Squad> players = occupant->controller->GetSquad(); players && seat.IsDriverSeat())
            TakeOverCrew(*players);
        playerIsInside = true;
        // Taken back in OccupantLeft, so the two calls must come in pairs for a player or the
        // count drifts.
        ++reservedSeats;
        OnPlayerEntered();
        if (burning && fireAlarmSound)
            fireAlarmSound->Play();
        if (interiorAudioSource)
        {
            interiorAudioSource->priority = 1;
            interiorAudioSource->Play();
        }
        engine.RaisePriority();
    }
    UpdateTeamColor();
    CancelInvoke("AutoDamage");
}

/// Whoever was about to ride in it follows the player now, unless it was stolen from him.
void Vehicle::TakeOverCrew(Squad& players)
{
    // An unclaimed vehicle stays unclaimed here, and a squad that already holds it has nothing to
    // take over.
    if (!claimingSquad || claimingSquad == Ref<Squad>(players))
        return;
    if (claimingSquad->team == players.team)
        claimingSquad->JoinSquad(players);
    else
        KickOutSquad();
    // Claimed last, so that the player's squad stands as the owner whatever the former one did to
    // the claim while joining or getting out.
    SquadClaim(players);
}

// The leaver is handed over separately, so nothing here depends on the seat still holding him.
void Vehicle::OccupantLeft(Seat& seat, const Fighter& leaver)
{
    if (seat.IsDriverSeat())
        DriverExited();
    if (!leaver.aiControlled)
    {
        playerIsInside = false;
        --reservedSeats;
        OnPlayerExited();
        for (const Ref<AudioSource>& inside : {fireAlarmSound, interiorAudioSource})
            if (inside)
                inside->Stop();
        engine.RestorePriority();
    }
    // Only the last one out gives up the team; while others remain, ownerTeam stays as it was.
    if (IsEmpty())
    {
        StartAutoDamage();
        ownerTeam = -1;
    }
    UpdateTeamColor();
}

/// He hears his own guns from where he sits.
void Vehicle::OnPlayerEntered()
{
    for (const Ref<Seat>& seat : seats)
        for (const Ref<MountedWeapon>& weapon : seat->weapons)
            if (seat->IsOccupied() && seat->GetController().IsPlayer())
                weapon->AssignFpVehicleAudioMix();
            else
                weapon->AssignPlayerVehicleAudioMix();
}

void Vehicle::OnPlayerExited()
{
    for (const Ref<Seat>& seat : seats)
        for (const Ref<MountedWeapon>& weapon : seat->weapons)
            weapon->ResetAudioMix();
}

namespace
{
/// All but its commander, who is there as well.
void Paint(const GameObject& part, const Ref<Palette>& colors)
{
    for (const Ref<MeshRenderer>& renderer : part.FindAllInChildren<MeshRenderer>(true))
        if (!renderer->GetGameObject().FindInParents<Fighter>() && !HasOwnColors(*renderer))
        {
            renderer->palette = colors;
            renderer->Refresh();
        }
}
} // namespace

/// Its marks and the arrow above it have the colour of those who sit in it. The player knows his own, and
/// the arrow would hang before his eyes.
void Vehicle::UpdateTeamColor()
{
    static const char* const palettes[]{"palettes/blue", "palettes/red"};
    // Team 0 takes blue and team 1 red. A negative team takes an empty palette and must not reach
    // the array as an index.
    const Ref<Palette> colors = ownerTeam < 0 ? Ref<Palette>() : Content::Get<Palette>(palettes[ownerTeam]);
    for (const Ref<GameObject>& part : disableOnDeath)
        if (part)
            Paint(*part, colors);
    if (!m_Jiantou)
        return;
    m_Jiantou->SetActive(ownerTeam >= 0 && !playerIsInside);
    const std::vector<Transform*>& signs = m_Jiantou->GetTransform().GetChildren();
    if (signs.size() < 2)
        return; // mods may have one for both teams
    // The first child is for team 1 and the second for team 0, the reverse of the palette order
    // above.
    signs.at(0)->GetGameObject().SetActive(ownerTeam == 1);
    signs.at(1)->GetGameObject().SetActive(ownerTeam == 0);
}

void Vehicle::DriverExited()
{
    engine.enabled = false;
    engine.targetThrottle = 0;
}

void Vehicle::OnDriverEntered()
{
    engine.enabled = true;
    engine.PlayOnce(engine.ignitionClip);
    // The exchange gives the old value and sets the flag, so the spawner and the ActorManager hear
    // of the first driver only, while the engine starts for each one.
    if (std::exchange(reportedFirstDriver, true))
        return;
    if (spawner)
        spawner->FirstDriverEntered(*this);
    ActorManager::SetVehicleTaken(*this);
}

void Vehicle::SquadClaim(const Ref<Squad>& squad)
{
    claimedBySquad = true;
    claimingSquad = squad;
    if (!squadOrderPoint)
        return;
    // Only the player's team gets to see the order point of a claimed vehicle. It offers an exit
    // if a player leads the claiming squad, and commandeering otherwise.
    squadOrderPoint->SetEnabled(squad->team == CurrentBattle::PlayerTeam());
    squadOrderPoint->type = squad->HasPlayerLeader() ? ObjectiveType::Exit : ObjectiveType::Commandeer;
}

/// Whoever had it comes along, if he may.
void Vehicle::CommandeerBySquad(Squad& squad)
{
    // Held in a local, because SquadClaim overwrites claimingSquad and the former squad is still
    // needed afterwards.
    const Ref<Squad> former = claimingSquad;
    if (former)
        former->DropSquadVehicleClaim();
    SquadClaim(squad);
    squad.squadVehicle = *this; // or its crew would get out
    // The first AI member speaks for the whole squad; the test for an empty list guards that
    // index.
    if (former && !former->aiMembers.empty() && former->aiMembers[0]->modifier.canJoinPlayerSquad)
        former->JoinSquad(squad);
}

void Vehicle::KickOutSquad()
{
    // A squad led by a player is never made to get out.
    if (claimingSquad && !claimingSquad->HasPlayerLeader())
        claimingSquad->ExitVehicle();
}

void Vehicle::DropSquadClaim()
{
    claimedBySquad = false;
    claimingSquad = {};
    if (!squadOrderPoint)
        return;
    // Free again, it is offered to either team for entering, but not once it is dead.
    squadOrderPoint->SetEnabled(!dead);
    squadOrderPoint->type = ObjectiveType::Enter;
}
