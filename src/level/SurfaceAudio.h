#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class AudioClip;
class AudioSource;
class Texture;
struct RaycastHit;
struct Vector3;

/// What is heard when feet or bullets meet one kind of surface.
struct SurfaceSounds
{
    static void Describe(Class<SurfaceSounds>& type);

    std::vector<Ref<Texture>> textures; // of ground
    std::vector<std::string> colors;    // of models: names from the palette
    LayerMask layers;                   // on which everything is made of it
    Ref<AudioClip> step, hit, ricochet; // none: it has no sound of its own
};

/// Knows what everything is made of. What bullets hit near the player is heard from a few sources that take
/// turns, so that a battle stays clear.
class SurfaceAudio : public Behaviour
{
public:
    static void Describe(Class<SurfaceAudio>& type);

    void Awake() override;

    static Ref<AudioClip> FindStep(const RaycastHit& ground);
    static void PlayHit(const RaycastHit& hit, const Vector3& direction);
    static void PlaySplash(const Vector3& place);

    std::vector<SurfaceSounds> surfaces; // whatever is none of them is the last
    Ref<AudioClip> splash;

private:
    static bool IsNear(const Vector3& place);
    const SurfaceSounds& GetSurface(const RaycastHit& hit) const;
    void Play(const Ref<AudioClip>& clip, const Vector3& place);

    static inline Ref<SurfaceAudio> instance;

    std::vector<Ref<AudioSource>> sources;
    std::size_t next = 0;
};
