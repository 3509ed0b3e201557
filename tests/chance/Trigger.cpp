/*
 * Chooses and tries weapons, and checks on every look that the one in hand fires when the trigger
 * is pulled and not otherwise. The static methods act: they fill the loadout, swap a weapon or
 * fire one and wait until it rests. The call operator only watches, comparing the present weapon,
 * press and last shot with those it kept from the look before.
 */
#include "chance/Trigger.h"

#include "chance/Gambler.h"
#include "support/Hands.h"
#include "support/PlaysOn.h"
#include "support/TestLevel.h"

#include "battle/CurrentBattle.h"
#include "core/Extensions.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/Camera.h"
#include "engine/scene/Time.h"
#include "player/FpsActorController.h"
#include "player/PlayerAutoFire.h"
#include "player/touch/PlayerOperation.h"
#include "soldiers/Fighter.h"
#include "weapons/ThrowableWeapon.h"
#include "weapons/WeaponEntry.h"
#include "weapons/WeaponManager.h"

#include <cmath>
#include <map>

namespace
{
// What counts is the sub-weapon in use, not the weapon that carries it.
Ref<Weapon> FindInHands()
{
    const Fighter& soldier = PlaysOn::GetSoldier();
    return soldier.activeWeapon ? Ref<Weapon>(soldier.activeWeapon->GetActiveSubWeapon()) : Ref<Weapon>();
}

/// He loads it, say, or its picture hangs in the middle of a motion.
bool IsBusy()
{
    // A weapon without an active animator can't be caught in a motion, so it is never busy.
    const Ref<Weapon> weapon = PlaysOn::IsOver() ? Ref<Weapon>() : FindInHands();
    if (!weapon || !weapon->HasActiveAnimator())
        return false;
    const std::string motion = weapon->animator->GetStateName();
    return weapon->reloading || !weapon->unholstered || (motion != "hold" && motion != "empty");
}

/// Whatever he has done with it, it lies in his hands as it always does, and nothing is heard on and on.
void CheckRest(Gambler& gambler)
{
    const Fighter& soldier = PlaysOn::GetSoldier();
    // Asked again after each run, because he may die, fall or open something meanwhile.
    const auto stands = [&] {
        return PlaysOn::Lives() && !soldier.fallenOver && soldier.stance == Stance::Stand &&
               PlaysOn::PrintOpen().empty() && soldier.activeWeapon;
    };
    if (!stands())
        return;
    // His gaze is brought to the horizon first, as the weapon's place is only comparable when he
    // looks straight ahead.
    const Transform& eye = FpsActorController::instance->fpCamera->GetTransform();
    KeyHands().LookAt(eye.GetPosition() + ToGround(eye.GetForward()) * 10);
    TestLevel::Run(1.5f);
    if (!stands() || IsBusy())
        return;

    for (const Ref<AudioSource>& sound : soldier.GetGameObject().FindAllInChildren<AudioSource>())
        if (sound->loop && sound->IsPlaying())
            gambler.Complain(sound->GetGameObject().GetPath() + " is heard on and on");

    const Ref<Transform> model = soldier.activeWeapon->GetTransform().FindChild("View/Gun/Model");
    // Measured from his eye, so that his own movement and turning don't count, only how the weapon
    // lies before him.
    const auto find = [&] { return eye.InverseTransformPoint(model->TransformPoint({0, 0, 0.5f})); };
    const Vector3 place = model ? find() : Vector3();
    TestLevel::Run(0.1f);
    // Two measurements a tenth of a second apart must agree within 5 millimetres, or the weapon is
    // still swaying and tells nothing.
    const bool isShaken = !model || !stands() || Distance(place, find()) > 0.005f; // by a grenade, say
    if (isShaken || std::abs(eye.GetForward().y) > 0.1f)
        return; // whoever looks up holds it higher
    // Kept for the whole run of the program. The first place seen under a name becomes the usual
    // one, with a distance of zero, and later ones may differ by 4 centimetres. Empty weapons have
    // a name of their own, as they may be held differently.
    static std::map<std::string, Vector3> usual;
    const Weapon& weapon = *FindInHands();
    const std::string name = weapon.GetGameObject().name + (weapon.HasLoadedAmmo() ? "" : " without rounds");
    if (Distance(place, usual.try_emplace(name, place).first->second) > 0.04f)
        gambler.Complain(name + " is held in another way");
}

/// Any that he can carry there.
Ref<WeaponEntry> Choose(Gambler& gambler, int place)
{
    // Place 3 may hold large gear; places 2 and 4 take only ordinary gear.
    const WeaponSlot slot = place == 0                       ? WeaponSlot::Primary
                            : place == 1                     ? WeaponSlot::Secondary
                            : place == 3 && gambler.Is(0.5f) ? WeaponSlot::LargeGear
                                                             : WeaponSlot::Gear;
    std::vector<Ref<WeaponEntry>> fitting;
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
        if (entry->slot == slot && !entry->hidden)
            fitting.push_back(entry);
    return gambler.AnyOf(fitting);
}

// Whether a press must lead to a shot now. Weapons that charge are left out, since they don't
// answer a press at once.
bool IsReady(Weapon& weapon)
{
    FpsActorController& player = *FpsActorController::instance;
    const Fighter& soldier = PlaysOn::GetSoldier();
    return weapon.unholstered && !weapon.configuration.useChargeTime && weapon.CanFire() &&
           PlaysOn::PrintOpen().empty() && !soldier.fallenOver && !soldier.IsOnLadder() &&
           !player.HoldingSprint() && !player.IsKicking();
}
} // namespace

void Trigger::ChooseWeapons(Gambler& gambler)
{
    LoadoutSet& set = CurrentBattle::instance->loadout;
    std::string names;
    int place = 0;
    // Pointers let the loop write into the loadout itself. Their order must match the places that
    // Choose knows, 0 to 4, so gear2 is the one that may be large.
    for (Ref<WeaponEntry>* const entry : {&set.primary, &set.secondary, &set.gear1, &set.gear2, &set.gear3})
    {
        *entry = Choose(gambler, place++);
        names += " " + (*entry)->prefab->name;
    }
    gambler.Note("takes" + names);
}

void Trigger::FindWeapon(Gambler& gambler)
{
    if (!PlaysOn::Lives())
        return;
    const int place = gambler.Below(5);
    const Ref<WeaponEntry> weapon = Choose(gambler, place);
    gambler.Note("finds " + weapon->prefab->name);
    PlaysOn::GetSoldier().EquipNewWeaponEntry(weapon, place, gambler.Is(0.5f));
}

void Trigger::TryWeapon(Gambler& gambler)
{
    if (PlaysOn::IsOver())
        return;
    const int slot = gambler.Below(5);
    const Fighter& soldier = PlaysOn::GetSoldier();
    if (!PlaysOn::Fires(slot))
        gambler.Complain(soldier.weapons[slot]->GetGameObject().name + " doesn't fire");
    TestLevel::Run(3);
    // Long motions get up to 15 more seconds, but the wait ends as soon as the weapon rests.
    for (int seconds = 0; seconds < 15 && IsBusy(); ++seconds)
        TestLevel::Run(1);
    if (IsBusy())
        gambler.Complain(soldier.activeWeapon->GetGameObject().name + " doesn't come to rest");
    CheckRest(gambler);
}

void Trigger::operator()(Gambler& gambler)
{
    // With no weapon, the member becomes empty. The next one found then differs from it, and
    // nothing is judged across the gap.
    const Ref<Weapon> former = std::exchange(weapon, PlaysOn::IsOver() ? Ref<Weapon>() : FindInHands());
    if (!weapon)
        return;
    // Another weapon has its own time of the last shot, so a difference means a shot only while
    // the weapon stays the same.
    const bool isPressed =
                   PlayerOperation::IsFirePressed() || FpsActorController::instance->autoFire->IsFiring(),
               isSame = weapon == former, hasFired = isSame && weapon->lastFiredTimestamp != lastShot;
    // Renewed while the trigger is held, so that long bursts count as wanted.
    if (isPressed)
        lastPress = Time::now;

    constexpr float breath = 0.2f, swing = 1; // seconds until he fires after running, until a grenade flies
    const bool isThrown = dynamic_cast<const ThrowableWeapon*>(&*weapon);
    // Two pictures are added for the delay between press and shot. With pictures of 0.02 seconds
    // this gives 0.24 seconds, and 1.24 for something thrown.
    const double latest = breath + 2 * Time::delta;
    if (hasFired && Time::now - lastPress > latest + (isThrown ? swing : 0))
        gambler.Complain(weapon->GetGameObject().name + " fires by itself");

    // Only a fresh press counts, and only if the weapon was ready at the look before. Letting go
    // doesn't lift the duty to fire.
    if (isPressed && !wasPressed && wasReady)
        due = Time::now + latest;
    // A shot, a change of weapon or anything that stops him from firing cancels the wait.
    if (hasFired || !isSame || !IsReady(*weapon))
        due = infinity;
    else if (Time::now > due)
        gambler.Complain(weapon->GetGameObject().name + " ignores a press");

    // Stored last, since everything above compares with the look before.
    lastShot = weapon->lastFiredTimestamp;
    wasPressed = isPressed;
    wasReady = isSame && IsReady(*weapon);
}
