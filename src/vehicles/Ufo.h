#pragma once

#include "engine/scene/Behaviour.h"

#include <vector>

class AudioClip;
class AudioSource;
class MeshRenderer;
class Particles;
class Transform;

/// A hostile saucer, which ordinary shots don't harm.
class Ufo : public Behaviour
{
public:
    static void Describe(Class<Ufo>& type);

    void Damage();

    int health = 1; // hits
    bool dead = false;

    // From its template
    Ref<Transform> turret, muzzle;
    Ref<GameObject> projectilePrefab, tractorBeamEffect;
    std::vector<Ref<GameObject>> deactivateOnDeath;
    Ref<Particles> muzzleFlash, damageParticles, explosionParticles;
    Ref<AudioSource> fireSound;
    Ref<AudioClip> explosionClip;
    Ref<MeshRenderer> explosionRenderer;
};
