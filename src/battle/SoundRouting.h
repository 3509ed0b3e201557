/*
 * Declares a scene component that holds mixer groups and echo clips, with static calls that choose
 * the way a sound takes or play the echo of a shot. Distance and sight go into the choice for
 * combat and vehicles, and for vehicles also whether the player sits inside. An echo is asked for
 * by weapon, kind, volume and place.
 */
#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

#include <vector>

class AudioClip;
class AudioMixerGroup;
class AudioSource;
enum class ReflectionSound;

enum class AudioMixerType
{
    Master,
    Ingame,
    Important,
    FirstPerson,
    PlayerVehicle,
    PlayerVehicleInterior,
    World,
    Music,
    MusicSting
};

/// Which way each sound takes to the player's ear, and the echoes of shots.
class SoundRouting : public Behaviour
{
public:
    static void Describe(Class<SoundRouting>& type);

    void Awake() override;

    static void SetOutputAudioMixer(AudioSource& audio, AudioMixerType mixer);
    static void UpdateSoundOutputGroupCombat(AudioSource& audioSource, float distance, bool canSee);
    static Ref<AudioMixerGroup> GetSoundOutputGroupVehicle(float distance, bool playerIsInside, bool canSee);
    static void SetWorldSoundMixForObject(GameObject& parentObject);
    static void PlayReflectionSound(bool playerWeapon, bool isAuto, ReflectionSound reflectionType,
                                    float volume, const Vector3& position);

    // Static, because the calls above get no object of this class and need some way to the groups
    // and clips below.
    static inline Ref<SoundRouting> instance;

    // From the managers' template
    Ref<AudioMixerGroup> fpMixerGroup, playerVehicleMixerGroup, playerVehicleInteriorMixerGroup,
        reflectionMixerGroup, masterMixerGroup, ingameMixerGroup, importantMixerGroup, worldMixerGroup,
        combatMixerGroup, combatFarMixerGroup, combatMuffledMixerGroup, combatMuffledFarMixerGroup,
        vehiclesMixerGroup, vehiclesFarMixerGroup, musicMixerGroup, musicStingMixerGroup;
    std::vector<Ref<AudioClip>> reflectionsOpen, reflectionsClose;
    Ref<Transform> reflectionAudioSourceParent;

private:
    std::size_t FindReflectionSource(int priority) const;

    std::vector<Ref<AudioSource>> reflectionAudioSources;
    std::vector<int> reflectionAudioPriority;
};
