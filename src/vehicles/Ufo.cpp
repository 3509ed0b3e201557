#include "vehicles/Ufo.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"

void Ufo::Describe(Class<Ufo>& type)
{
    type.Field("health", &Ufo::health);
    type.Field("turret", &Ufo::turret);
    type.Field("muzzle", &Ufo::muzzle);
    type.Field("projectilePrefab", &Ufo::projectilePrefab);
    type.Field("tractorBeamEffect", &Ufo::tractorBeamEffect);
    type.Field("deactivateOnDeath", &Ufo::deactivateOnDeath);
    type.Field("muzzleFlash", &Ufo::muzzleFlash);
    type.Field("damageParticles", &Ufo::damageParticles);
    type.Field("explosionParticles", &Ufo::explosionParticles);
    type.Field("fireSound", &Ufo::fireSound);
    type.Field("explosionClip", &Ufo::explosionClip);
    type.Field("explosionRenderer", &Ufo::explosionRenderer);
}

void Ufo::Damage()
{
    if (!dead && --health <= 0)
        dead = true;
}
