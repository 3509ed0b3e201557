/*
 * Plays a weapon's shots through its one audio source. If the source loops, the sound runs from
 * StartLoop to StopLoop and Update fades it out; otherwise PlayShot plays the clip once for each
 * shot. Awake has to come before UseLoop, which overwrites the volume and loop setting that Awake
 * remembers.
 */
#include "weapons/parts/FireSound.h"

#include "battle/ActorManager.h"
#include "battle/BattleMusic.h"
#include "battle/CurrentBattle.h"
#include "battle/SoundRouting.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "soldiers/ActorController.h"
#include "soldiers/Fighter.h"
#include "weapons/Weapon.h"

void FireSound::Awake()
{
    volume = weapon.audio->volume;
    isSteady = weapon.audio->loop;
}

void FireSound::Start()
{
    if (weapon.audio && weapon.UserIsAI())
        weapon.audio->pitch *= Random::Range(0.97f, 1.02f);
}

void FireSound::UseLoop(bool isAutomatic)
{
    fadeAction.Stop();
    if (!weapon.audio)
        return;
    weapon.audio->Stop();
    weapon.audio->volume = volume;
    // isSteady keeps what the source was set to at first, so a change to single shots and back
    // brings the loop back.
    weapon.audio->loop = isAutomatic && isSteady;
}

void FireSound::StartLoop()
{
    isLooping = true;
    fadeAction.Stop();
    if (!HasLoop())
        return;
    ChooseOutput();
    weapon.audio->volume = volume;
    weapon.audio->Play();
}

void FireSound::StopLoop()
{
    // Only the first call starts the fade. Reload and an empty weapon may call again, and a new
    // start would raise the volume once more.
    if (isLooping)
        fadeAction.Start();
    isLooping = false;
}

void FireSound::Update()
{
    const Ref<AudioSource>& audio = weapon.audio;
    if (isLooping || !HasLoop() || !audio->IsPlaying())
        return;
    // At a ratio of 0.25 three quarters of the volume are left. StartLoop and UseLoop set it back
    // to full.
    audio->volume = (1 - fadeAction.Ratio()) * volume;
    if (fadeAction.TrueDone())
        audio->Stop();
}

void FireSound::PlayShot()
{
    PlayEcho();
    ChooseOutput();
    if (HasLoop())
    {
        // The loop already contains the sound of this shot, so all that is left to do is end it
        // after the last one.
        if (weapon.IsEmpty())
            StopLoop();
    }
    else if (weapon.audio)
        weapon.audio->PlayOneShot(weapon.audio->clip);
}

bool FireSound::HasLoop() const
{
    return weapon.audio && weapon.audio->loop;
}

void FireSound::PlayEcho() const
{
    if (!weapon.user || weapon.reflectionVolume <= 0 || weapon.reflectionSound == ReflectionSound::None)
        return;
    const Vector3 position = weapon.GetTransform().GetPosition();
    BattleMusic::HearShot(position);
    SoundRouting::PlayReflectionSound(weapon.UserIsPlayer(), weapon.configuration.auto_,
                                      weapon.reflectionSound, weapon.reflectionVolume,
                                      position + weapon.GetUserController().FacingDirection() * 30);
}

void FireSound::ChooseOutput() const
{
    // PlayShot comes here even without a source. Only the weapons of AI users are routed by
    // distance and sight to the player.
    if (!weapon.audio || CurrentBattle::IsSpectating() || !weapon.UserIsAI())
        return;
    const Ref<Fighter> user = weapon.user;
    SoundRouting::UpdateSoundOutputGroupCombat(*weapon.audio, ActorManager::ActorDistanceToPlayer(*user),
                                               ActorManager::ActorCanSeePlayer(*user));
}
