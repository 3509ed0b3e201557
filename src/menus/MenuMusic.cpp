/*
 * Plays the music of the menu and decides which source of it survives a scene change.
 * BackGroundMusic keeps one object across scenes through instance, MenuMusic steps through a list
 * of clips, and MusicSwitch removes the kept object when its preference exists.
 */
#include "menus/MenuMusic.h"

#include "battle/CurrentBattle.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"

void BackGroundMusic::Describe(Class<BackGroundMusic>& type)
{
    type.Field("BGMs", &BackGroundMusic::BGMs);
}

void BackGroundMusic::Start()
{
    // The newcomer wins: the older object goes before instance is overwritten, or two tunes would
    // play at once.
    if (instance)
        Destroy(instance->GetGameObject());
    instance = *this;
    audioSource = FindComponent<AudioSource>();
    Scene::Keep(GetGameObject());
    audioSource->Play();
}

void BackGroundMusic::Update()
{
    const Ref<CurrentBattle>& battle = CurrentBattle::instance;
    battle && battle->ingame ? audioSource->Pause() : audioSource->UnPause();
}

void BackGroundMusic::ChangeBgm(int i)
{
    // The source is found in Start, so a call before that changes nothing.
    if (!instance || !instance->audioSource)
        return;
    AudioSource& source = *instance->audioSource;
    const Ref<AudioClip> wanted =
        i < static_cast<int>(instance->BGMs.size()) ? instance->BGMs.at(i) : Ref<AudioClip>();
    // Asking for the tune that is already playing doesn't start it afresh.
    if (source.clip == wanted && source.IsPlaying())
        return;
    source.Stop();
    source.clip = wanted;
    if (wanted)
        source.Play();
}

void MenuMusic::Describe(Class<MenuMusic>& type)
{
    type.Field("audio", &MenuMusic::audio);
    type.Field("clips", &MenuMusic::clips);
    type.Method("Play", &MenuMusic::Play);
}

void MenuMusic::Update()
{
    if (audio->IsPlaying())
        return;
    audio->PlayOneShot(clips.at(index));
    // With three clips the index runs 0, 1, 2, 0. The list must not be empty.
    index = (index + 1) % static_cast<int>(clips.size());
}

void MenuMusic::Play()
{
    index = 0;
    audio->PlayOneShot(clips.at(index));
}

void MusicSwitch::Describe(Class<MusicSwitch>& type)
{
    type.Field("backgroundSound", &MusicSwitch::backgroundSound);
    type.Field("backgroundMusic", &MusicSwitch::backgroundMusic);
}

void MusicSwitch::Awake()
{
    // Only the presence of the key counts, not its value.
    if (!Preferences::Has(KEY))
        return;
    if (BackGroundMusic::instance)
        Destroy(BackGroundMusic::instance->GetGameObject());
    backgroundSound->SetActive(false);
    backgroundMusic->SetActive(true);
}
