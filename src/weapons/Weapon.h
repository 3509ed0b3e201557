#pragma once

#include "core/Actor.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "vehicles/ArmorRating.h"

struct SightMode
{
    bool overrideFov = false;
    float fov = 50; // degrees
    std::string name;
};

/// How a weapon works.
struct WeaponConfiguration
{
    int ammo = 10, spareAmmo = 50; // shots; below 0: endless
    float aimFov = 50;             // degrees
    int pose = 0;                  // how a soldier holds it
    std::vector<SightMode> sightModes;
};

/// What a soldier holds or a seat carries.
class Weapon : public Behaviour
{
public:
    virtual void Fire(const Vector3& /*direction*/, bool /*useMuzzleDirection*/) {}
    void StopFire() {}
    virtual void SetAiming(bool value) { aiming = value; }
    virtual bool CanBeAimed() const { return true; }
    virtual void Reload(bool /*overrideHolstered*/) {}
    void CancelReload() { reloading = false; }
    void InstantlyReload() { ammo = configuration.ammo; }
    virtual bool Resupply() { return false; }
    bool AllowsResupply() const { return configuration.spareAmmo >= 0; }

    virtual void Equip(Actor& soldier) { user = soldier; }
    virtual void Drop() { Destroy(GetGameObject()); }
    virtual void Unholster() { unholstered = true; }
    virtual void Holster()
    {
        unholstered = aiming = false;
        GetGameObject().SetActive(false);
    }
    virtual void Hide() { isHidden = true; }
    virtual void Show() { isHidden = false; }
    virtual void CullFpsObjects() {}
    virtual void FindRenderers(bool /*thirdperson*/) {}
    void SetupFirstPerson() {}
    /// A copy for those who see the player from outside, and which part of it is his weapon.
    Ref<GameObject> CreateTpImposter(Ref<Transform>& /*thirdPersonNode*/) { return {}; }
    void OnWeaponAnimatorActivated() {}

    virtual bool IsToggleable() const { return false; }
    virtual Weapon& GetActiveSubWeapon() { return *this; }
    void SwitchFireMode() {}
    virtual bool NextSightMode() { return false; }
    virtual bool PreviousSightMode() { return false; }
    float GetAimFov() const { return configuration.aimFov; }
    virtual Transform& CurrentMuzzle() { return GetTransform(); }

    WeaponConfiguration configuration;
    Ref<Transform> thirdPersonTransform; // what others see of it
    Vector3 thirdPersonOffset, thirdPersonRotation{0, 0, -90};
    float thirdPersonScale = 1;

    Ref<Actor> user;
    Ref<WeaponEntry> weaponEntry;
    int slot = -1, ammo = 10, spareAmmo = 50;
    bool reloading = false, aiming = false, unholstered = false, isHidden = false;
    ArmorRating projectileArmorRating = ArmorRating::SmallArms;
    Ref<Weapon> parentWeapon;
    bool useParentWeaponSightModes = false;
    int activeSightModeIndex = 0;
};
