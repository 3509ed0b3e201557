/*
 * Compares what the player sees and hears with the state of the game, and lets a Gambler complain
 * where the two disagree. LookForLies is the way in: it hands over a table of questions, whose
 * predicates are true while something false is shown, and then deals with the overlay's line
 * separately. In a predicate the guard, such as SeesWeapon, has to stand first in the && chain,
 * since what follows dereferences what it has tested. Nothing is remembered here between two
 * calls.
 */
#include "chance/Lies.h"

#include "chance/Gambler.h"
#include "support/PlaysOn.h"

#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/ColorScheme.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "modes/GameModeBase.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "player/cameras/KillCamera.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorInfo.h"
#include "soldiers/body/ActiveRaggy.h"
#include "ui/hud/EffectUi.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/OverlayUi.h"
#include "ui/hud/ScoreboardActorEntry.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/hud/SpawnCountdownUi.h"
#include "ui/loadout/WeaponPicture.h"
#include "ui/map/MinimapUi.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <cmath>

namespace
{
// Dereferences the active weapon without a test, so callers ask SeesWeapon first.
Weapon& GetWeapon() // or what is attached to it and in use
{
    return PlaysOn::GetSoldier().activeWeapon->GetActiveSubWeapon();
}

const IngameUi& GetDisplay()
{
    return *IngameUi::instance;
}

template <class T>
bool IsShown()
{
    return T::instance->template GetComponent<Canvas>().IsEnabled();
}

bool IsAnybody(bool (*isSo)(const Actor&))
{
    // Empty entries in the list are skipped, so the predicates can take a reference.
    return std::ranges::any_of(ActorManager::instance->actors,
                               [&](const Ref<Actor>& actor) { return actor && isSo(*actor); });
}

bool IsNamed(const Actor& actor) // above his head
{
    return actor.ActorInfo && actor.ActorInfo->GetGameObject().IsActive();
}

bool StandsDead(const Actor& actor)
{
    constexpr float fall = 2.5f; // seconds
    // The first 2.5 seconds after a death are left alone: one who died at 10 isn't counted at 12
    // but is at 13, if his animated body is still active then.
    return actor.aiControlled && actor.dead && !actor.isDeactivated && actor.Position().y < 5000 &&
           Time::now - actor.deathTimestamp > fall && actor.ragdoll->animatedObject->IsActive();
}

/// A weapon that fires one shot after the other has a sound without an end.
bool SoundsForNothing(const Actor& actor)
{
    const Ref<Weapon> gun = actor.activeWeapon;
    // With a cooldown of 0.1 and a last shot at 20, a loop still heard after 20.6 counts. A volume
    // up to 0.02 passes for silence.
    return gun && gun->audio && gun->audio->loop && gun->audio->IsPlaying() && gun->audio->volume > 0.02f &&
           Time::now - gun->lastFiredTimestamp > gun->configuration.cooldown + 0.5;
}

/// Engines run down, sirens and horns end.
bool SoundsThoughEmpty(const Ref<AudioSource>& source)
{
    // Volume and pitch are multiplied, so an engine at volume 0.1 and pitch 0.05 gives 0.005 and
    // counts as run down.
    if (!source->loop || !source->IsPlaying() || source->volume * source->pitch < 0.01f)
        return false;
    const Ref<Vehicle> vehicle = source->GetGameObject().FindInParents<Vehicle>();
    // A source outside a vehicle finds no parent and is no lie. Burning or rolling vehicles may
    // make noise with nobody in them.
    return vehicle && !vehicle->burning && vehicle->IsEmpty() && Length(vehicle->Velocity()) < 0.3f;
}

bool IsWrong(const Ref<ScoreboardActorEntry>& row)
{
    // The names are bound by position, so they must follow the order of the members in score.
    const auto& [kills, deaths, flags, vehicles] = row->actor->score;
    return row->kText->text != std::to_string(kills) || row->dText->text != std::to_string(deaths) ||
           row->fText->text != std::to_string(flags) || row->vText->text != std::to_string(vehicles);
}

bool IsWrongOnMap(const std::pair<const Ref<SpawnPoint>, Ref<Button>>& mark)
{
    const auto& [place, button] = mark;
    // The button's own flag is compared, not whether it can be seen, so a map whose parent is
    // switched off isn't taken for a wrong one.
    return button->GetGameObject().IsActiveSelf() != place->IsActiveAndEnabled() ||
           button->colors.normal != ColorScheme::TeamColor(place->owner);
}

bool IsDead()
{
    return !PlaysOn::Lives() && !CurrentBattle::IsSpectating();
}

bool SeesDisplay()
{
    return PlaysOn::Lives() && GetDisplay().canvas->IsEnabled();
}

bool SeesWeapon()
{
    return SeesDisplay() && PlaysOn::GetSoldier().activeWeapon;
}

const Gambler::Question<> lies[]{
    {"his eyes are closed", 3, [] { return PlaysOn::Lives() && EffectUi::instance->fadeImage->IsEnabled(); }},
    {"his killer is shown though he lives", 1, [] { return PlaysOn::Lives() && IsShown<KillCamera>(); }},
    {"the way back is shown though he lives", 1,
     [] { return PlaysOn::Lives() && IsShown<SpawnCountdownUi>(); }},
    {"he should have come back", 3,
     [] {
         const SpawnCountdownUi& way = *SpawnCountdownUi::instance;
         return IsDead() && IsShown<SpawnCountdownUi>() && way.respawnPanel->IsActive() &&
                way.respawnTimeBigText->text == "0";
     }},
    {"there is no display", 4,
     [] {
         // A missing display is excused while it is hidden or covered, once the game has ended and
         // while PlaysOn::PrintOpen has something to report.
         return PlaysOn::Lives() && !GetDisplay().canvas->IsEnabled() && !IngameUi::IsHidden() &&
                !IngameUi::IsCovered() && !GameModeBase::instance->HasEnded() && PlaysOn::PrintOpen().empty();
     }},
    {"another health is shown", 1,
     [] {
         // Health is rounded up before it is compared, and a difference of one is let through:
         // 56.2 becomes 57, so 56 on the display passes and 55 doesn't.
         return SeesDisplay() && std::abs(std::atof(GetDisplay().health->text.c_str()) -
                                          std::ceil(PlaysOn::GetSoldier().health)) > 1;
     }},
    {"a vehicle's health is shown on foot, or none in a vehicle", 3,
     [] {
         return SeesDisplay() &&
                PlaysOn::GetSoldier().IsSeated() != GetDisplay().vehicleHealthBackground->IsActive();
     }},
    {"another weapon's name is shown", 2,
     [] {
         return SeesWeapon() &&
                GetDisplay().weaponName->text != WeaponPicture::GetName(*PlaysOn::GetSoldier().activeWeapon);
     }},
    {"another number of rounds is shown", 1,
     [] {
         return SeesWeapon() && GetWeapon().ammo >= 0 &&
                GetDisplay().currentAmmo->text != std::to_string(GetWeapon().ammo);
     }},
    {"he loads and isn't told, or is told and doesn't", 1,
     [] { return SeesWeapon() && GetDisplay().reloadingText->IsEnabled() != GetWeapon().reloading; }},
    {"dead comrades are counted", 1,
     [] {
         const Ref<Squad> squad = FpsActorController::instance->playerSquad;
         return SeesDisplay() && squad &&
                std::ranges::any_of(squad->members, [](const auto& one) { return one->actor->dead; });
     }},
    {"the name of somebody dead is shown", 1,
     [] { return IsAnybody([](const Actor& actor) { return actor.dead && IsNamed(actor); }); }},
    {"another health is shown above somebody", 1,
     [] {
         return IsAnybody([](const Actor& actor) {
             // For somebody at half health a bar at 0.53 is a lie, one at 0.51 isn't.
             return IsNamed(actor) && std::abs(actor.ActorInfo->ActorHealth->fillAmount -
                                               actor.health / actor.maxHealth) > 0.02f;
         });
     }},
    {"the scoreboard has another number", 1,
     [] {
         return std::ranges::any_of(ScoreboardUi::instance->entriesOfTeam,
                                    [](const auto& rows) { return std::ranges::any_of(rows, IsWrong); });
     }},
    {"the map is wrong about a place", 1,
     [] { return std::ranges::any_of(MinimapUi::instance->GetButtons(), IsWrongOnMap); }},
    {"somebody dead stands", 0.5f, [] { return IsAnybody(StandsDead); }},
    {"an empty vehicle sounds on", 12,
     [] { return std::ranges::any_of(World::FindAll<AudioSource>(), SoundsThoughEmpty); }},
    {"a gun sounds on", 0.5f, [] { return IsAnybody(SoundsForNothing); }},
};
} // namespace

void LookForLies(Gambler& gambler)
{
    if (PlaysOn::IsOver() || CurrentBattle::IsPaused())
        return;
    gambler.Ask(lies);
    // The complaint quotes the text on show, so it can't be a fixed entry of the table.
    if (const Text& line = *OverlayUi::instance->overlayText; line.IsEnabled())
        gambler.ComplainAfter(20, "he still reads: " + line.text, true);
}
