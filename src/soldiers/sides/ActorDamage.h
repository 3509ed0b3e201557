#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Ref.h"
#include "soldiers/DamageInfo.h"

class Actor;

/// What a hit does to a soldier, and how he gets over it.
class ActorDamage
{
public:
    explicit ActorDamage(Actor& actor) : actor(actor) {}

    DamageInfo WearHeroArmor(DamageInfo info);
    void DrainArmorDamage();
    bool IsShielded(const DamageInfo& info) const;
    void Bleed(const DamageInfo& info) const;
    void React(const Ref<Actor>& source, const DamageInfo& info);
    void Toss();
    void UpdateHurt();
    void StartRecoveryWait();
    void Recover();

    TimedAction recoveryAction{10}, armorIgnoresDamageAction{1};

private:
    void Hurt(float x);

    Actor& actor;
    float armorDamage = 0; // that counts against what it lets through
    TimedAction hurtAction{0.6f};
};
