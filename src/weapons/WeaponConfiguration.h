#pragma once

#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/scene/Ref.h"
#include "engine/scene/types/EnumType.h"
#include "level/MaterialTarget.h"

#include <string>
#include <vector>

class AudioSource;
class GameObject;
class Particles;
class Projectile;
class Transform;
template <class T>
class Class;

/// How well a weapon suits a kind of target.
enum class Effectiveness
{
    No,
    Yes,
    Preferred
};
void Describe(Enum<Effectiveness>& type);

/// When a bot stops to shoot.
enum class HaltStrategy
{
    Auto,
    Never,
    PreferredLongRange,
    PreferredAnyRange,
    AlwaysLongRange,
    Always
};
void Describe(Enum<HaltStrategy>& type);

struct SightMode
{
    static void Describe(Class<SightMode>& type);

    bool overrideFov = false;
    float fov = 50; // degrees
    std::string name;
};

/// How a weapon works. Times are in seconds, spreads are tangents.
struct WeaponConfiguration
{
    static void Describe(Class<WeaponConfiguration>& type);
    Ref<Projectile> FindProjectile() const; // none for blades

    bool auto_ = false; // keeps firing while the trigger is held
    int ammo = 10;      // shots in a full magazine; -1: endless
    int spareAmmo = 50; // -2: endless; no weapon with less than 0 is resupplied
    int resupplyNumber = 10;
    float reloadTime = 2, cooldown = 0.2f;
    float unholsterTime = 1.2f, changeFireModeTime = 0.3f;
    bool unholsterIsReload = false, changeFireModeIsReload = false;
    float autoReloadDelay = 0; // seconds after the last shot
    bool forceAutoReload = false;
    bool dropAmmoWhenReloading = false;
    int maxRemainingAmmoAfterDrop = 0;
    bool useMaxAmmoPerReload = false;
    int maxAmmoPerReload = 30;
    bool advancedReload = false; // the player's, in motions that load as many shots as listed
    std::vector<int> allowedReloads;

    float aimFov = 50; // degrees
    bool alwaysUseFineAim = false, forceSniperAimSensitivity = false, canBeAimedWhileReloading = false;
    float aimSensitivityMultiplier = 1;
    std::vector<SightMode> sightModes;
    Ref<GameObject> scopeAimObject; // before the eye while aiming

    bool loud = true; // gives the shooter away
    bool forceWorldAudioOutput = false, autoFireSuport = true;
    std::vector<Ref<Transform>> muzzles, optionalThirdPersonMuzzles;
    std::vector<Ref<Particles>> casingParticles;
    bool fireFromAllMuzzles = false;
    int projectilesPerShot = 1; // from each muzzle
    Ref<GameObject> projectilePrefab;

    float kickback = 2, randomKick = 0.2f, kickbackProneMultiplier = 0.6f;
    float snapMagnitude = 0.3f, snapDuration = 0.4f, snapFrequency = 4, snapProneMultiplier = 0.5f;
    float spread = 0, spreadProneMultiplier = 1;
    float followupSpreadGain = 0, followupMaxSpreadHip = 0, followupMaxSpreadAim = 0;
    float followupSpreadStayTime = 0, followupSpreadDissipateTime = 1, followupSpreadProneMultiplier = 0.5f;

    float aiAllowedAimSpread = 1, aiAimSwing = 0; // metres at the target
    Effectiveness effInfantry = Effectiveness::Yes, effInfantryGroup = Effectiveness::No,
                  effUnarmored = Effectiveness::Yes, effArmored = Effectiveness::No,
                  effAir = Effectiveness::No, effAirFastMover = Effectiveness::No;
    float effectiveRange = 600; // metres
    HaltStrategy haltStrategy = HaltStrategy::Auto;
    int pose = 0; // how a soldier holds it

    bool applyHeat = false;      // overheats at 1
    MaterialTarget heatMaterial; // glows
    float heatGainPerShot = 0, heatDrainRate = 0.25f;
    Color heatColor{0, 0, 0, 0};
    Curve heatColorGain;
    Ref<Particles> overheatParticles;
    Ref<AudioSource> overheatSound;
    bool useChargeTime = false; // the trigger has to be held before the first shot
    float chargeTime = 0.5f;
    Ref<AudioSource> chargeSound;
};
