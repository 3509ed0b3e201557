#pragma once

#include "core/TimedAction.h"
#include "soldiers/ActorScore.h"
#include "soldiers/Hurtable.h"
#include "soldiers/TargetType.h"

#include <array>
#include <string>

class ActorController;
class CapturePoint;
class Ladder;
class Seat;
class Weapon;
enum class Stance;

/// What everybody may know of a soldier. Whoever only looks at him needs no more; Actor is who does things.
class Fighter : public Hurtable
{
public:
    static void Describe(Class<Fighter>& type);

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
    Ref<CapturePoint> GetCurrentCapturePoint() const;

    /// Others notice him more.
    void Highlight(float time);
    void MarkHighPriorityTarget(float duration); // 0: no longer
    bool IsHighlighted() const { return cachedIsHighlighted; }
    bool IsHighPriorityTarget() const { return !isHighPriotityTargetAction.TrueDone(); }

    Ref<ActorController> controller;
    std::string name = "Actor";
    int actorIndex = -1, teamActorIndex = -1;
    bool aiControlled = false;
    ActorScore score;

    float health = 500, maxHealth = 500, balance = 200, maxBalance = 200;
    bool dead = true, fallenOver = false, isDeactivated = false;
    bool isInvulnerable = false, hasHeroArmor = false, isIgnored = false;
    Stance stance{}; // he stands
    bool aiming = false, parachuteDeployed = false;

    Ref<Weapon> activeWeapon;
    std::array<Ref<Weapon>, 5> weapons; // primary, secondary, three of gear
    int activeWeaponSlot = 0;
    Ref<Seat> seat;
    Ref<Ladder> ladder;

protected:
    Vector3 cachedPosition, cachedVelocity; // worked out once a frame
    TargetType cachedTargetType = TargetType::Infantry;
    bool cachedIsHighlighted = false;
    TimedAction highlightAction{4}, isHighPriotityTargetAction{10};
};

/// So whoever has a Ref<Actor> can look at him without reading all of Actor.h.
template <>
inline constexpr bool isKindOf<Actor, Fighter> = true;
