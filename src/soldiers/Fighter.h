#pragma once

#include "core/ScriptEvent.h"
#include "core/TimedAction.h"
#include "soldiers/ActorScore.h"
#include "soldiers/Hurtable.h"
#include "soldiers/TargetType.h"

#include <array>
#include <concepts>
#include <string>

class ActorController;
class CapturePoint;
class Ladder;
class Seat;
class Vehicle;
class Weapon;
class WeaponEntry;
struct LoadoutSet;
struct Quaternion;
enum class Stance;

/// What everybody may know of a soldier, and do with him. Most of the game needs no more of him; the whole
/// man is an Actor.
class Fighter : public Hurtable
{
public:
    static void Describe(Class<Fighter>& type);
    template <std::same_as<Actor> T>
    operator Ref<T>() // all of them are
    {
        return Ref<Fighter>(*this);
    }

    virtual Vector3 Position() const { return cachedPosition; }
    virtual Vector3 Velocity() const { return cachedVelocity; }
    virtual Vector3 CenterPosition() const = 0;
    virtual TargetType GetTargetType() const { return cachedTargetType; }

    bool IsReadyToSpawn() const { return dead && !isDeactivated; }
    bool IsAiming() const { return aiming; }
    bool IsOnLadder() const { return static_cast<bool>(ladder); }
    bool IsSeated() const { return static_cast<bool>(seat); }
    bool IsDriver() const;
    bool IsPassenger() const;
    virtual bool IsSwimming() const = 0;
    Ref<CapturePoint> GetCurrentCapturePoint() const;

    /// Others notice him more.
    void Highlight(float time);
    void MarkHighPriorityTarget(float duration); // 0: no longer
    bool IsHighlighted() const { return cachedIsHighlighted; }
    bool IsHighPriorityTarget() const { return !isHighPriorityTargetAction.TrueDone(); }

    virtual void SpawnAt(const Vector3& position, const Quaternion& rotation,
                         const LoadoutSet* forcedLoadout = nullptr) = 0;
    virtual void Freeze() = 0;
    virtual void KnockOver(const Vector3& force) = 0;
    virtual void Die(const Vector3& impactForce, Ref<Actor> killer, bool isSilentKill) = 0;
    virtual void KillSilently() = 0;
    virtual Ref<Weapon> EquipNewWeaponEntry(const Ref<WeaponEntry>& entry, int slot, bool autoEquip) = 0;
    virtual void DropWeapon(int slot) = 0;
    virtual void SwitchWeapon(int slot) = 0;
    virtual bool EnterVehicle(Vehicle& vehicle) = 0;
    virtual bool EnterSeat(Ref<Seat> seat, bool kickOutOccupant = false) = 0;
    virtual void LeaveSeat(bool forcedByFallingOver) = 0;

    Ref<ActorController> controller;
    std::string name = "Actor";
    int actorIndex = -1, teamActorIndex = -1;
    bool aiControlled = false;
    ActorScore score;

    // Each kind of soldier has its own figures in its template.
    float health = 500, maxHealth = 500, balance = 200, maxBalance = 200;
    bool dead = true, fallenOver = false, isDeactivated = false;
    double deathTimestamp = 0; // game time
    bool isInvulnerable = false, hasHeroArmor = false, isIgnored = false;
    Stance stance{}; // he stands
    bool aiming = false, parachuteDeployed = false;

    Ref<Weapon> activeWeapon;
    std::array<Ref<Weapon>, 5> weapons; // primary, secondary, three of gear
    int activeWeaponSlot = 0;
    Ref<Seat> seat;
    Ref<Ladder> ladder;

    ScriptEvent<Ref<Actor>, Ref<Actor>, DamageInfo> onTakeDamage; // he, who did it, and how hard

private:
    friend Actor; // is the only kind
    Fighter() = default;

    Vector3 cachedPosition, cachedVelocity; // worked out once a frame
    TargetType cachedTargetType = TargetType::Infantry;
    bool cachedIsHighlighted = false;
    TimedAction highlightAction{4}, isHighPriorityTargetAction{10};
};

/// Either Ref turns into the other, whether or not Actor.h is read.
template <>
inline constexpr bool isKindOf<Actor, Fighter> = true;
template <>
inline constexpr bool isKindOf<Fighter, Actor> = true;
inline bool operator==(const Ref<Actor>& a, const Ref<Fighter>& b)
{
    return a.Find() == b.Find();
}
