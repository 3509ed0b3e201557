/*
 * Decides through which mixer group a sound is heard and plays the echoes of shots. The routing
 * methods pick a group by kind, distance, sight or seat and keep no state. PlayReflectionSound
 * shares a fixed set of audio sources among the echoes: reflectionAudioPriority remembers, index
 * by index, how much the echo on each source matters, and a new one takes the first source it may.
 */
#include "ai/ways/CoverManager.h"
#include "battle/ActorManager.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Transform.h"
#include "game/GameManager.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "weapons/ReflectionSound.h"

#include <array>

void GameManager::SetOutputAudioMixer(AudioSource& audio, AudioMixerType mixer)
{
    const GameManager& game = *instance;
    // Rows follow the order of AudioMixerType, whose value is the index, so a new kind needs its
    // row at the same place. A value past the end makes at throw.
    const std::array groups{game.masterMixerGroup,        // Master
                            game.ingameMixerGroup,        // Ingame
                            game.importantMixerGroup,     // Important
                            game.fpMixerGroup,            // FirstPerson
                            game.playerVehicleMixerGroup, // PlayerVehicle
                            game.ingameMixerGroup,        // PlayerVehicleInterior
                            game.worldMixerGroup,         // World
                            game.musicMixerGroup,         // Music
                            game.musicMixerGroup};        // MusicSting
    audio.output = groups.at(static_cast<std::size_t>(mixer));
}

void GameManager::UpdateSoundOutputGroupCombat(AudioSource& audioSource, float distance, bool canSee)
{
    const GameManager& game = *instance;
    // Exactly at the limit counts as far.
    const bool isNear = distance < USE_FARAWAY_MIX_DISTANCE;
    if (canSee)
        audioSource.output = isNear ? game.combatMixerGroup : game.combatFarMixerGroup;
    else
        audioSource.output = isNear ? game.combatMuffledMixerGroup : game.combatMuffledFarMixerGroup;
}

Ref<AudioMixerGroup> GameManager::GetSoundOutputGroupVehicle(float distance, bool playerIsInside, bool)
{
    const GameManager& game = *instance;
    if (playerIsInside)
    {
        // An enclosed seat is heard through the world group; an open one, or none, through the
        // player's vehicle group. The player must exist when playerIsInside is true.
        const Ref<Seat> seat = ActorManager::instance->player->seat;
        return seat && seat->enclosed ? game.worldMixerGroup : game.playerVehicleMixerGroup;
    }
    return distance < USE_FARAWAY_MIX_DISTANCE ? game.vehiclesMixerGroup : game.vehiclesFarMixerGroup;
}

void GameManager::SetWorldSoundMixForObject(GameObject& parentObject)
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
// One row for each weapon kind from ReflectionSound::Handgun on, in the order of that enum.
constexpr std::array<Echo, 5> echoes{
    {{1, 10, 200}, {3, 10, 200}, {8, 20, 300}, {15, 40, 400}, {25, 100, 700}}};

int GetPriority(int base, float distance, bool playerWeapon, bool isAuto)
{
    const int nearness = distance < 30 ? 20 : distance < 60 ? 15 : distance < 100 ? 10 : 0;
    // Base 15 at 50 metres gives 30, or 22 for automatic fire; the player's own shots get 1000 and
    // so outrank these.
    return playerWeapon ? 1000 : base + nearness - (isAuto ? 8 : 0);
}
} // namespace

void GameManager::PlayReflectionSound(bool playerWeapon, bool isAuto, ReflectionSound reflectionType,
                                      float volume, const Vector3& position)
{
    const Ref<Actor>& player = ActorManager::instance->player;
    if (reflectionType == ReflectionSound::Auto || reflectionType == ReflectionSound::None || !player)
        return;
    GameManager& game = *instance;
    // Counts from Handgun as 0, to index both echoes and the clips; Auto and None, which have no
    // row, were turned away above.
    const std::size_t type =
        static_cast<std::size_t>(reflectionType) - static_cast<std::size_t>(ReflectionSound::Handgun);
    const Echo echo = echoes.at(type);
    const float distance = Distance(position, player->Position());
    const int priority = GetPriority(echo.priority, distance, playerWeapon, isAuto);

    for (std::size_t i = 0; i < game.reflectionAudioSources.size(); ++i)
    {
        AudioSource& source = *game.reflectionAudioSources[i];
        // An equal priority may cut off the echo that is playing; if every source plays something
        // higher, the new one is dropped.
        if (source.IsPlaying() && game.reflectionAudioPriority[i] > priority)
            continue;
        game.reflectionAudioPriority[i] = priority;
        source.priority = playerWeapon ? 50 : 255;
        source.GetTransform().SetPosition(position);
        source.output = playerWeapon ? game.worldMixerGroup : game.reflectionMixerGroup;
        source.minDistance = echo.minDistance;
        source.maxDistance = echo.maxDistance;
        source.volume = volume;
        source.Stop();
        const auto& clips =
            CoverManager::IsInCqcCell(position) ? game.reflectionsClose : game.reflectionsOpen;
        source.PlayOneShot(clips.at(type));
        return;
    }
}
