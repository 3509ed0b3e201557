#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class Actor;
class ActorController;
class Camera;
class MountedWeapon;
class Vehicle;

enum class SeatType
{
    FreelookUnarmed,
    LockedAllowFreelookUnarmed, // the view follows the seat, except while aiming
    AlwaysLockedUnarmed,
    FreelookArmed // with his own weapons
};
void Describe(Enum<SeatType>& type);

enum class SitAnimation
{
    Chair,
    Quad,
    Standing,
    ChairRelaxed
};
void Describe(Enum<SitAnimation>& type);

enum class SoundMuffle
{
    Auto,
    On,
    Off
};
void Describe(Enum<SoundMuffle>& type);

/// A place in a vehicle, or behind a mounted gun.
class Seat : public Behaviour
{
public:
    static void Describe(Class<Seat>& type);

    void Awake() override;
    void Update() override;

    bool IsOccupied() const { return static_cast<bool>(occupant); }
    ActorController& GetController() const; // of whoever sits here
    bool IsDriverSeat() const;
    bool CanUsePersonalWeapons() const { return type == SeatType::FreelookArmed; }
    bool HasAnyMountedWeapons() const { return !weapons.empty(); }
    bool HasActiveWeapon() const { return static_cast<bool>(activeWeapon); }
    bool HasActiveWeaponNonHorn() const;
    int ActiveWeaponSlot() const; // -1: none
    bool HasHandIkTargets() const { return handTargetL || handTargetR; }
    bool UseMuffledSoundMix();

    // The seat's half of getting in and out. Soldiers do the rest.
    void SetOccupant(Actor& actor);
    void OccupantLeft();

    void SetHudRenderersEnabled(bool enabled);

    // From the vehicle's template
    SeatType type = SeatType::FreelookUnarmed;
    SitAnimation animation = SitAnimation::Chair;
    bool enclosed = false; // by armour
    bool enclosedDamagedByDirectFire = false;
    SoundMuffle soundMuffle = SoundMuffle::Auto;
    bool allowLean = false, allowUnderwater = false;
    Vector3 exitOffset; // in the seat's space
    std::vector<Ref<MountedWeapon>> weapons;
    Ref<Transform> handTargetL, handTargetR;
    Ref<Camera> camera, thirdPersonCamera;
    Ref<GameObject> hud; // what the player sees while he sits here
    float maxOccupantBalance = 200;

    Ref<Vehicle> vehicle;
    Ref<Actor> occupant;
    Ref<MountedWeapon> activeWeapon; // sets itself
};
