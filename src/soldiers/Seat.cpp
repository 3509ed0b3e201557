/*
 * Ties together a vehicle, the soldier sitting in it and the weapons mounted at his place. Awake
 * finds the vehicle and links the weapons to the seat, and has to come before anyone sits down.
 * SetOccupant and OccupantLeft change the occupant and the user of each weapon together, and tell
 * the vehicle last, when the seat is already in its new state.
 */
#include "soldiers/Seat.h"

#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedWeapon.h"

#include <algorithm>

void Describe(Enum<SeatType>& type)
{
    type.Value("FreelookUnarmed", SeatType::FreelookUnarmed)
        .Value("LockedAllowFreelookUnarmed", SeatType::LockedAllowFreelookUnarmed)
        .Value("AlwaysLockedUnarmed", SeatType::AlwaysLockedUnarmed)
        .Value("FreelookArmed", SeatType::FreelookArmed);
}

void Describe(Enum<SitAnimation>& type)
{
    type.Value("Chair", SitAnimation::Chair)
        .Value("Quad", SitAnimation::Quad)
        .Value("Standing", SitAnimation::Standing)
        .Value("ChairRelaxed", SitAnimation::ChairRelaxed);
}

void Describe(Enum<SoundMuffle>& type)
{
    type.Value("Auto", SoundMuffle::Auto).Value("On", SoundMuffle::On).Value("Off", SoundMuffle::Off);
}

void Seat::Describe(Class<Seat>& type)
{
    // Vehicle and occupant are not in this list, as Awake and SetOccupant fill them in.
    type.Field("type", &Seat::type);
    type.Field("animation", &Seat::animation);
    type.Field("enclosed", &Seat::enclosed);
    type.Field("enclosedDamagedByDirectFire", &Seat::enclosedDamagedByDirectFire);
    type.Field("soundMuffle", &Seat::soundMuffle);
    type.Field("allowLean", &Seat::allowLean);
    type.Field("allowUnderwater", &Seat::allowUnderwater);
    type.Field("exitOffset", &Seat::exitOffset);
    type.Field("weapons", &Seat::weapons);
    type.Field("handTargetL", &Seat::handTargetL);
    type.Field("handTargetR", &Seat::handTargetR);
    type.Field("camera", &Seat::camera);
    type.Field("thirdPersonCamera", &Seat::thirdPersonCamera);
    type.Field("hud", &Seat::hud);
    type.Field("maxOccupantBalance", &Seat::maxOccupantBalance);
}

void Seat::Awake()
{
    // Searched upwards, so the seat has to sit below its vehicle in the hierarchy.
    vehicle = GetGameObject().FindInParents<Vehicle>();
    GetGameObject().SetLayer(Layer::Seat);
    for (const Ref<MountedWeapon>& weapon : weapons)
        weapon->seat = *this;
    if (hud)
        hud->SetActive(false);
}

void Seat::Update()
{
    // Only a ceiling: with a limit of 100, a balance of 200 drops to 100 and one of 60 stays.
    if (occupant)
        occupant->balance = std::min(occupant->balance, maxOccupantBalance);
}

ActorController& Seat::GetController() const
{
    // Needs an occupant.
    return *occupant->controller;
}

bool Seat::IsDriverSeat() const
{
    // The driver's seat is whichever comes first in the vehicle's list, so reordering that list
    // changes who drives.
    return vehicle->seats.at(0) == Ref<Seat>(const_cast<Seat&>(*this));
}

bool Seat::HasActiveWeaponNonHorn() const
{
    // A horn sits in a weapon slot but does not count as being armed.
    return activeWeapon && activeWeapon->GetClass().name != "CarHorn";
}

int Seat::ActiveWeaponSlot() const
{
    const auto found = std::ranges::find(weapons, activeWeapon);
    // -1 when no weapon is active. Checking activeWeapon as well keeps an empty entry in the list
    // from passing for a match.
    return activeWeapon && found != weapons.end() ? static_cast<int>(found - weapons.begin()) : -1;
}

bool Seat::UseMuffledSoundMix()
{
    // Auto is settled at the first question and overwritten, so later changes to enclosed no
    // longer matter.
    if (soundMuffle == SoundMuffle::Auto)
        soundMuffle = enclosed && !enclosedDamagedByDirectFire ? SoundMuffle::On : SoundMuffle::Off;
    return soundMuffle == SoundMuffle::On;
}

void Seat::SetOccupant(Actor& actor)
{
    occupant = actor;
    for (const Ref<MountedWeapon>& weapon : weapons)
        weapon->user = actor;
    if (!actor.aiControlled)
    {
        if (hud)
            hud->SetActive(true);
        // The renderers have a switch of their own, which making the HUD active does not turn back
        // on.
        SetHudRenderersEnabled(true);
    }
    vehicle->OccupantEntered(*this);
}

void Seat::OccupantLeft()
{
    // Kept aside, because the vehicle is told who left only after the seat is empty. Somebody must
    // be sitting here when this is called.
    const Ref<Actor> leaver = occupant;
    occupant = {};
    // Done before the users are cleared, so the weapon still has its user while it is put away.
    if (activeWeapon)
        activeWeapon->Holster();
    for (const Ref<MountedWeapon>& weapon : weapons)
        weapon->user = {};
    if (hud)
        hud->SetActive(false);
    vehicle->OccupantLeft(*this, *leaver);
}

void Seat::SetHudRenderersEnabled(bool enabled)
{
    if (!hud)
        return;
    // Switches only what draws; the HUD object itself stays active or inactive as it was.
    for (const Ref<MeshRenderer>& renderer : hud->FindAllInChildren<MeshRenderer>(true))
        renderer->SetEnabled(enabled);
    for (const Ref<Canvas>& canvas : hud->FindAllInChildren<Canvas>(true))
        canvas->SetEnabled(enabled);
}
