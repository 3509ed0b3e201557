/*
 * Holds the settings and state of breakable scenery, together with the tests a caller needs before
 * harming it. Damage checks no rating and applies no multiplier; whoever calls it does both first,
 * as OnExplosion does.
 */
#pragma once

#include "engine/scene/Behaviour.h"
#include "weapons/ArmorRating.h"
#include "weapons/ExplosionConfiguration.h"

class Actor;
class Rigidbody;

/// Scenery that breaks: some of its parts take the place of others.
class Destructible : public Behaviour
{
public:
    static void Describe(Class<Destructible>& type);

    void Start() override;

    virtual void Damage(Ref<Actor> source, float amount);
    void Shatter() { Die(); }
    // Relies on ArmorRating being ordered from weak to strong; the limit itself already does harm.
    bool IsDamagedByRating(ArmorRating rating) const { return rating >= armorDamagedBy; }
    bool IsShatteredByRating(ArmorRating rating) const
    {
        return canInstantShatter && rating >= armorInstantShatteredBy;
    }
    float GetDamageMultiplier(ArmorRating rating) const;

    float smallArmsMultiplier = 1, heavyArmsMultiplier = 1, antiTankMultiplier = 1;
    ArmorRating armorDamagedBy = ArmorRating::HeavyArms; // nothing weaker harms it
    bool canInstantShatter = false;
    ArmorRating armorInstantShatteredBy = ArmorRating::HeavyArms;
    std::vector<Ref<GameObject>> activateOnDeath, disableOnDeath;
    // Start reads takeSplashDamage once, so a later change has no effect.
    bool showHitIndicator = true, takeSplashDamage = false;
    float health = 300;
    // Ask this, not health, whether it is broken: Shatter leaves health as it was.
    bool isDead = false;

protected:
    virtual void SetupActivatedRigidbody(Rigidbody& rigidbody);

private:
    void Die();
    void Release(GameObject& piece);
    void OnExplosion(Ref<Actor> source, ArmorRating rating);
};
