#include "weapons/parts/FireSound.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/SoundRouting.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "soldiers/ActorController.h"
#include "soldiers/Fighter.h"
#include "weapons/Weapon.h"

void FireSound::Start()
{
    if (!weapon.audio)
        return;
    volume = weapon.audio->volume;
    if (weapon.UserIsAI())
        weapon.audio->pitch *= Random::Range(0.97f, 1.02f);
}

void FireSound::UseLoop(bool isLoop)
{
    fadeAction.Stop();
    if (!weapon.audio)
        return;
    weapon.audio->Stop();
    weapon.audio->volume = volume;
    weapon.audio->loop = isLoop;
}

void FireSound::StartLoop()
{
    isLooping = true;
    fadeAction.Stop();
    if (!weapon.audio)
        return;
    ChooseOutput();
    weapon.audio->volume = volume;
    weapon.audio->Play();
}

void FireSound::StopLoop()
{
    if (isLooping)
        fadeAction.Start();
    isLooping = false;
}

void FireSound::Update()
{
    const Ref<AudioSource>& audio = weapon.audio;
    if (isLooping || !audio || !weapon.configuration.auto_ || !audio->IsPlaying())
        return;
    audio->volume = (1 - fadeAction.Ratio()) * volume;
    if (fadeAction.TrueDone())
        audio->Stop();
}

void FireSound::PlayShot()
{
    PlayEcho();
    ChooseOutput();
    if (!weapon.configuration.auto_)
    {
        if (weapon.audio)
            weapon.audio->PlayOneShot(weapon.audio->clip);
    }
    else if (weapon.IsEmpty())
        StopLoop();
}

void FireSound::PlayEcho() const
{
    if (weapon.user && weapon.reflectionVolume > 0 && weapon.reflectionSound != ReflectionSound::None)
        SoundRouting::PlayReflectionSound(weapon.UserIsPlayer(), weapon.configuration.auto_,
                                          weapon.reflectionSound, weapon.reflectionVolume,
                                          weapon.GetTransform().GetPosition() +
                                              weapon.GetUserController().FacingDirection() * 30);
}

void FireSound::ChooseOutput() const
{
    if (!weapon.audio || CurrentBattle::IsSpectating() || !weapon.UserIsAI())
        return;
    const Ref<Fighter> user = weapon.user;
    SoundRouting::UpdateSoundOutputGroupCombat(*weapon.audio, ActorManager::ActorDistanceToPlayer(*user),
                                               ActorManager::ActorCanSeePlayer(*user));
}
