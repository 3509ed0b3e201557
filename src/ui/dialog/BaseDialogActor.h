#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class AudioClip;

/// A portrait that talks, word by word.
class BaseDialogActor : public Behaviour
{
public:
    static constexpr float PAUSE_BETWEEN_TALK_FRAMES = 0.1f, PAUSE_BETWEEN_WORDS = 0.2f; // seconds
    static constexpr int MIN_FRAMES_PER_WORD = 3, MAX_FRAMES_PER_WORD = 7;               // exclusive

    void StartTalking();
    void StopTalking();
    bool IsTalking() const { return isTalking; }

    virtual void NextTalkFrame() {}
    virtual void SetMouthIdleFrame() {}
    virtual void Blink() {}
    virtual void TriggerPose(const std::string& name);

    Ref<AudioClip> blipSound;    // of the current pose
    bool forceMouthIdle = false; // no new word begins

private:
    Routine Talk();

    RoutineHandle talkCoroutine;
    bool isTalking = false;
};
