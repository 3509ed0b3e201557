/*
 * Lets the player step into a bot's place in the middle of a battle. The player is spawned anew
 * with the bot's weapons, and then takes over his ammunition, his seat or stance, his active
 * weapon, his squad if he led it, and his ladder or parachute. All of it is read from the bot
 * while he is still there, so he is removed only at the end.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "engine/platform/Log.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

namespace
{
/// Gives the player the bot's ammunition for weapons that both have, and the slot of the bot's own.
int TakeAmmunition(Actor& player, const Actor& bot)
{
    // Stays -1 if the bot's active weapon isn't in a slot that both have filled; no switch follows
    // then.
    int activeSlot = -1;
    for (std::size_t slot = 0; slot < bot.weapons.size(); ++slot)
    {
        const Ref<Weapon> own = player.weapons[slot], other = bot.weapons[slot];
        if (!own || !other)
            continue;
        if (own->weaponEntry == other->weaponEntry)
        {
            own->ammo = other->ammo;
            own->spareAmmo = other->spareAmmo;
        }
        if (other == bot.activeWeapon)
            activeSlot = static_cast<int>(slot);
    }
    return activeSlot;
}

void TakePlace(Actor& player, Actor& bot)
{
    if (const Ref<Seat> seat = bot.seat)
    {
        bot.LeaveSeat(false);
        player.EnterSeat(seat);
    }
    else
        player.ForceStance(bot.fallenOver ? Stance::Prone : bot.stance);
}

void TakeSquad(const Actor& player, const Actor& bot)
{
    const Ref<Squad> own = player.controller->GetSquad();
    const AiActorController& controller = bot.GetComponent<AiActorController>();
    const Ref<Squad> other = controller.squad;
    if (!own || !other || !controller.isSquadLeader || other->team != own->team)
        return;
    // Noted before the members move, while the bot's squad is still whole.
    const Ref<Vehicle> vehicle = other->squadVehicle;
    // Goes through a copy, so that members may leave aiMembers while the loop runs.
    for (const Ref<AiActorController>& member : std::vector(other->aiMembers))
        member->ChangeToSquad(*own);
    if (vehicle)
        own->PlayerSquadTakeOverSquadVehicle(*vehicle);
}
} // namespace

LoadoutSet ActorManager::CopyLoadoutOfActor(const Actor& actor)
{
    const auto entry = [&](std::size_t slot) {
        return actor.weapons[slot] ? actor.weapons[slot]->weaponEntry : Ref<WeaponEntry>();
    };
    return {entry(0), entry(1), entry(2), entry(3), entry(4)};
}

void ActorManager::PlayerTakeOverBot(Actor& bot)
try
{
    Actor& player = *Ref<Actor>(instance->player);
    if (!player.dead)
        player.KillSilently();
    const LoadoutSet loadout = CopyLoadoutOfActor(bot);
    player.SpawnAt(bot.Position(), Quaternion::LookRotation(bot.controller->FacingDirection()), &loadout);
    const int slot = TakeAmmunition(player, bot);
    TakePlace(player, bot);
    if (slot >= 0)
        player.SwitchWeapon(slot);
    TakeSquad(player, bot);
    if (bot.IsOnLadder())
        player.GetOnLadderAtHeight(*bot.ladder, bot.ladderHeight);
    if (bot.parachuteDeployed)
        player.DeployParachute();
    player.AmmoChanged();
    // Comes last, since the steps above still read his seat, squad, ladder and parachute.
    bot.KillSilently();
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
}
