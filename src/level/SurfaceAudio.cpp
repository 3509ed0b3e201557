/*
 * Finds out what a ray has hit and plays the sound of that surface there. GetSurface takes the
 * texture of a terrain or the colour of a mesh triangle and looks for the first entry that fits.
 * PlayHit and PlaySplash drop what is too far from the listener and leave the rest to Play, which
 * uses the sources in turn.
 */
#include "level/SurfaceAudio.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/ui/drawing/Texture.h"
#include "level/WaterLevel.h"

#include <algorithm>

void SurfaceSounds::Describe(Class<SurfaceSounds>& type)
{
    type.Field("textures", &SurfaceSounds::textures);
    type.Field("colors", &SurfaceSounds::colors);
    type.Field("layers", &SurfaceSounds::layers);
    type.Field("step", &SurfaceSounds::step);
    type.Field("hit", &SurfaceSounds::hit);
    type.Field("ricochet", &SurfaceSounds::ricochet);
}

void SurfaceAudio::Describe(Class<SurfaceAudio>& type)
{
    type.Field("surfaces", &SurfaceAudio::surfaces);
    type.Field("splash", &SurfaceAudio::splash);
}

void SurfaceAudio::Awake()
{
    instance = *this;
    // Collected once: their number is how many of these sounds can be heard at the same time.
    sources = GetGameObject().FindAllInChildren<AudioSource>();
}

const SurfaceSounds& SurfaceAudio::GetSurface(const RaycastHit& hit) const
{
    Ref<Texture> texture;
    std::string color;
    if (const Ref<Terrain> terrain = hit.collider->FindComponent<Terrain>())
    {
        // Ground without a cover leaves the texture empty, and then only the layer or the colour
        // can decide.
        const TerrainLayer* const cover = terrain->FindCover(hit.point);
        texture = cover ? cover->texture : Ref<Texture>();
    }
    else if (const auto* const model = dynamic_cast<const MeshCollider*>(&*hit.collider);
             model && hit.triangle >= 0)
        color = model->GetColor(hit.triangle);

    // One match of the three is enough, and the order of the list counts: an early entry with the
    // right layer wins over a later one with the right texture.
    const auto found = std::ranges::find_if(surfaces, [&](const SurfaceSounds& surface) {
        return surface.layers.Has(hit.collider->GetLayer()) ||
               (texture && std::ranges::find(surface.textures, texture) != surface.textures.end()) ||
               std::ranges::find(surface.colors, color) != surface.colors.end();
    });
    // The last entry is the fallback, so the list must hold at least one.
    return found == surfaces.end() ? surfaces.back() : *found;
}

Ref<AudioClip> SurfaceAudio::FindStep(const RaycastHit& ground)
{
    return instance ? instance->GetSurface(ground).step : Ref<AudioClip>();
}

/// What comes in at a flat angle may fly on, singing.
void SurfaceAudio::PlayHit(const RaycastHit& hit, const Vector3& direction)
{
    constexpr float flat = 0.35f; // the sine of that angle
    // IsNear comes first, as it also makes sure that there is an instance and a source for the
    // lines below.
    if (!IsNear(hit.point) || WaterLevel::IsInWater(hit.point))
        return;
    const SurfaceSounds& surface = instance->GetSurface(hit);
    // The dot product is negative for what flies into the surface, hence the minus. With both of
    // length 1, a bullet at 20 degrees to the surface gives 0.34 and sings; at 30 degrees it gives
    // 0.5 and hits. A surface without a ricochet always gives its hit.
    const bool isFlat = surface.ricochet && -Dot(direction, hit.normal) < flat;
    instance->Play(isFlat ? surface.ricochet : surface.hit, hit.point);
}

void SurfaceAudio::PlaySplash(const Vector3& place)
{
    if (IsNear(place))
        instance->Play(instance->splash, place);
}

bool SurfaceAudio::IsNear(const Vector3& place)
{
    const Ref<AudioListener> ears = AudioListener::Find();
    // The reach of the first source stands for that of all.
    return instance && ears && !instance->sources.empty() &&
           Distance(place, ears->GetTransform().GetPosition()) < instance->sources[0]->maxDistance;
}

void SurfaceAudio::Play(const Ref<AudioClip>& clip, const Vector3& place)
{
    AudioSource& source = *sources[next];
    // Three sources are used as 0, 1, 2, 0. The one taken is the one started longest ago, even if
    // it is still playing. IsNear has ruled out an empty list, so the division is sound.
    next = (next + 1) % sources.size();
    source.GetTransform().SetPosition(place);
    source.clip = clip;
    source.Play();
}
