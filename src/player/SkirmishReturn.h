#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class Actor;
class AudioClip;
class AudioSource;
class SkirmishMode;

/// How the dead player gets back into a skirmish: he jumps with the reinforcements when there are some on
/// their way, and else becomes one of his comrades, whom he first sees from above.
class SkirmishReturn : public Behaviour
{
public:
    static void Describe(Class<SkirmishReturn>& type);

    void Awake() override;
    void Update() override;
    void LateUpdate() override;

    Ref<AudioClip> satelliteAudio, controlBotAudio;

private:
    enum class Way
    {
        None, // he fights, or nobody does any more
        Jump,
        TakeOver
    };

    Way FindWay() const;
    Routine WaitToJump();
    Routine TakeOver();
    void ShowFromAbove(Actor& bot);
    void LetGo();
    static void ShowWayOut();

    Ref<SkirmishMode> mode;
    Ref<AudioSource> audioSource;
    Way way = Way::None;
    Ref<Actor> takeOverTarget;
    TimedAction takeOverTargetAction{4.2f};
};
