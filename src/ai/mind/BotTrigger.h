#pragma once

#include "ai/mind/BotSide.h"
#include "core/TimedAction.h"

/// When a bot shoots, strikes or throws.
class BotTrigger : public BotSide
{
public:
    using BotSide::BotSide;

    void Start();
    void Think();
    void MeetTarget();

    bool isPulled = false;
    Vector3 smokeTarget;
    TimedAction meleeChargeAction{10}, deploySmokeAction{2};

private:
    void Use(const Ref<Weapon>& weapon, bool wasPulled);
    bool MayPull() const;
    void ShootAtTarget(Weapon& weapon);
    void StepAside();
    bool IsFriendInTheWay(const Vector3& muzzle, const Vector3& direction, float distance) const;
    bool WouldHurtFriends(const Vector3& muzzle, const Vector3& direction, float distance) const;

    // BotGuidedWeapons.cpp: whether this is one, and dealt with
    bool UseGuidedWeapon(Weapon& weapon);

    // BotSupplies.cpp: whether he is at it
    bool UseSmoke();
    bool UseBags();
    bool UseBag(bool isCarried, int slot, bool isNeeded, bool isCoolingDown, void (Squad::*thrown)());
    void ReloadEverything();
    Ref<Actor> FindPlayerNearby(float range) const; // of his own team, alive

    bool isReady = false, isDeployingSmoke = false; // the first at every other thought, for single shots
    TimedAction allowInstantReloadAction{4}, justFiredAction{1.5f}, holdDownFireAction{1},
        forceAimFireAction{4}, clearLineAction{1.5f}, dropBombsAction{2};
};
