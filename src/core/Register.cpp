/*
 * Makes core's four sound types known to the engine, so that content can use them.
 */
#include "core/Register.h"

#include "core/SoundBank.h"
#include "core/SoundMgr.h"
#include "core/TimedSounds.h"
#include "engine/scene/Register.h"

void RegisterCore()
{
    Register<SoundBank>();
    Register<SoundMgr>();
    Register<PlayAudioAfterDelay>();
    Register<RepeatAudio>();
}
