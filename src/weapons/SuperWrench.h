/*
 * Declares a wrench that overrides just the melee hit and leaves the rest to its base.
 */
#pragma once

#include "weapons/MeleeWeapon.h"

class Material;
class Particles;

/// Knocks loose things away and turns them to gold.
class SuperWrench : public Wrench
{
public:
    static void Describe(Class<SuperWrench>& type);

    Ref<Material> goldMaterial;
    Ref<Particles> cashParticles;

protected:
    void ShootMeleeRay() override;

private:
    void KnockAway(Rigidbody& body, const Vector3& point) const;
    Routine Gild(Ref<GameObject> thing);
    // Static, since it works on the soldier alone and takes the material as a parameter.
    static Routine GildSoldier(Actor& soldier, Ref<Material> gold);
};
