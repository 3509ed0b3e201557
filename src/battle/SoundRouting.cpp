/*
 * Decides through which mixer group a sound is heard, and plays the echoes of shots. Awake stores
 * the instance that the routing functions read, so it has to run before them. PlayReflectionSound
 * has a fixed set of audio sources, with a priority kept for each; a new echo takes a source that
 * is silent or busy with something no more important, and is dropped if there is none.
 */
#include "battle/SoundRouting.h"

#include "ai/ways/CoverManager.h"
#include "battle/ActorManager.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "weapons/ReflectionSound.h"

#include <array>

// At exactly this distance a sound already goes to the far group.
constexpr float USE_FARAWAY_MIX_DISTANCE = 80; // metres

void SoundRouting::Describe(Class<SoundRouting>& type)
{
    type.Field("fpMixerGroup", &SoundRouting::fpMixerGroup);
    type.Field("playerVehicleMixerGroup", &SoundRouting::playerVehicleMixerGroup);
    type.Field("playerVehicleInteriorMixerGroup", &SoundRouting::playerVehicleInteriorMixerGroup);
    type.Field("reflectionMixerGroup", &SoundRouting::reflectionMixerGroup);
    type.Field("masterMixerGroup", &SoundRouting::masterMixerGroup);
    type.Field("ingameMixerGroup", &SoundRouting::ingameMixerGroup);
    type.Field("importantMixerGroup", &SoundRouting::importantMixerGroup);
    type.Field("worldMixerGroup", &SoundRouting::worldMixerGroup);
    type.Field("combatMixerGroup", &SoundRouting::combatMixerGroup);
    type.Field("combatFarMixerGroup", &SoundRouting::combatFarMixerGroup);
    type.Field("combatMuffledMixerGroup", &SoundRouting::combatMuffledMixerGroup);
    type.Field("combatMuffledFarMixerGroup", &SoundRouting::combatMuffledFarMixerGroup);
    type.Field("vehiclesMixerGroup", &SoundRouting::vehiclesMixerGroup);
    type.Field("vehiclesFarMixerGroup", &SoundRouting::vehiclesFarMixerGroup);
    type.Field("musicMixerGroup", &SoundRouting::musicMixerGroup);
    type.Field("musicStingMixerGroup", &SoundRouting::musicStingMixerGroup);
    type.Field("reflectionsOpen", &SoundRouting::reflectionsOpen);
    type.Field("reflectionsClose", &SoundRouting::reflectionsClose);
    type.Field("reflectionAudioSourceParent", &SoundRouting::reflectionAudioSourceParent);
}

void SoundRouting::Awake()
{
    instance = *this;
    AudioMixerGroup::usual = masterMixerGroup;
    if (reflectionAudioSourceParent)
        reflectionAudioSources =
            reflectionAudioSourceParent->GetGameObject().FindAllInChildren<AudioSource>(true);
    // Keeps one priority for each source, at the same index. Without a parent there are no
    // sources, and echoes are dropped.
    reflectionAudioPriority.resize(reflectionAudioSources.size());
}

void SoundRouting::SetOutputAudioMixer(AudioSource& audio, AudioMixerType mixer)
{
    const SoundRouting& mix = *instance;
    // The order has to follow AudioMixerType, whose value is the index. An added value without a
    // group here makes at() throw.
    const std::array groups{mix.masterMixerGroup,        // Master
                            mix.ingameMixerGroup,        // Ingame
                            mix.importantMixerGroup,     // Important
                            mix.fpMixerGroup,            // FirstPerson
                            mix.playerVehicleMixerGroup, // PlayerVehicle
                            mix.ingameMixerGroup,        // PlayerVehicleInterior
                            mix.worldMixerGroup,         // World
                            mix.musicMixerGroup,         // Music
                            mix.musicStingMixerGroup};   // MusicSting
    audio.output = groups.at(static_cast<std::size_t>(mixer));
}

void SoundRouting::UpdateSoundOutputGroupCombat(AudioSource& audioSource, float distance, bool canSee)
{
    const SoundRouting& mix = *instance;
    const bool isNear = distance < USE_FARAWAY_MIX_DISTANCE;
    if (canSee)
        audioSource.output = isNear ? mix.combatMixerGroup : mix.combatFarMixerGroup;
    else
        audioSource.output = isNear ? mix.combatMuffledMixerGroup : mix.combatMuffledFarMixerGroup;
}

Ref<AudioMixerGroup> SoundRouting::GetSoundOutputGroupVehicle(float distance, bool playerIsInside, bool)
{
    const SoundRouting& mix = *instance;
    if (playerIsInside)
    {
        // The player has to exist if playerIsInside is set. In an enclosed seat he hears the
        // vehicle through the world's group, in an open one or without a seat through that of his
        // vehicle.
        const Ref<Seat> seat = ActorManager::instance->player->seat;
        return seat && seat->enclosed ? mix.worldMixerGroup : mix.playerVehicleMixerGroup;
    }
    return distance < USE_FARAWAY_MIX_DISTANCE ? mix.vehiclesMixerGroup : mix.vehiclesFarMixerGroup;
}

void SoundRouting::SetWorldSoundMixForObject(GameObject& parentObject)
{
    for (const Ref<AudioSource>& source : parentObject.FindAllInChildren<AudioSource>(true))
        source->output = instance->worldMixerGroup;
}

namespace
{
/// How the echo of a kind of weapon is heard.
struct Echo
{
    int priority;
    float minDistance, maxDistance; // metres
};
constexpr std::array<Echo, 5> echoes{
    {{1, 10, 200}, {3, 10, 200}, {8, 20, 300}, {15, 40, 400}, {25, 100, 700}}};

int GetPriority(int base, float distance, bool playerWeapon, bool isAuto)
{
    const int nearness = distance < 30 ? 20 : distance < 60 ? 15 : distance < 100 ? 10 : 0;
    // A bot's automatic weapon with base 8 at 50 m gets 8 + 15 - 8 = 15. The highest a bot can
    // reach is 25 + 20 = 45, so the player's 1000 goes before all of them.
    return playerWeapon ? 1000 : base + nearness - (isAuto ? 8 : 0);
}
} // namespace

/// One that is silent, or that plays something less important; their number when there is none.
std::size_t SoundRouting::FindReflectionSource(int priority) const
{
    std::size_t place = 0;
    // Takes the first that fits, not the least important. With sources playing at 45, 15 and 9, a
    // priority of 15 takes the second, as equals give way; so the player's latest shot can replace
    // his earlier one.
    while (place < reflectionAudioSources.size() && reflectionAudioSources[place]->IsPlaying() &&
           reflectionAudioPriority[place] > priority)
        ++place;
    return place;
}

void SoundRouting::PlayReflectionSound(bool playerWeapon, bool isAuto, ReflectionSound reflectionType,
                                       float volume, const Vector3& position)
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    if (reflectionType == ReflectionSound::Auto || reflectionType == ReflectionSound::None || !player)
        return;
    SoundRouting& mix = *instance;
    // Handgun becomes 0. The result picks from echoes and from the clips, so both have to keep the
    // order of ReflectionSound; a value below Handgun would wrap around to a huge one and make
    // at() throw.
    const std::size_t type =
        static_cast<std::size_t>(reflectionType) - static_cast<std::size_t>(ReflectionSound::Handgun);
    const Echo echo = echoes.at(type);
    const float distance = Distance(position, player->Position());
    const int priority = GetPriority(echo.priority, distance, playerWeapon, isAuto);
    const std::size_t place = mix.FindReflectionSource(priority);
    if (place == mix.reflectionAudioSources.size())
        return;

    // Has to be noted along with the new echo, or the next search would judge this source by its
    // last one.
    mix.reflectionAudioPriority[place] = priority;
    AudioSource& source = *mix.reflectionAudioSources[place];
    source.priority = playerWeapon ? 50 : 255;
    source.GetTransform().SetPosition(position);
    source.output = playerWeapon ? mix.worldMixerGroup : mix.reflectionMixerGroup;
    source.minDistance = echo.minDistance;
    source.maxDistance = echo.maxDistance;
    source.volume = volume;
    // Ends the echo that the source may still be playing, so that the two don't mix.
    source.Stop();
    // The place of the sound decides, not that of the player.
    const auto& clips = CoverManager::IsInCqcCell(position) ? mix.reflectionsClose : mix.reflectionsOpen;
    source.PlayOneShot(clips.at(type));
}
