#pragma once

#include "engine/scene/Behaviour.h"
#include "modes/missions/ScriptedPathSeeker.h"

class AiActorController;

/// Leads a bot along a path, again and again, until something alarms him. He walks on his own feet.
class PathWalker : public Behaviour, public IScriptedPathSeekerCallbackTarget
{
public:
    static void Describe(Class<PathWalker>&) {}

    void Walk(ScriptedPath& path);
    void Update() override;
    void OnAnimationTriggered(AnimationModifier::Animation animation) override;

    ScriptedPathSeeker seeker{*this};
    Ref<ScriptedPath> way;

private:
    void TakeOver();
    void Release();
    void TurnHead() const;

    Ref<AiActorController> bot;
    bool isNotAlert = true; // as the path last said
    TimedAction sendAction{0.5f};
};

/// Lets those who walk on the paths below it wait for each other.
class ScriptedPathGroup : public Behaviour
{
public:
    static void Describe(Class<ScriptedPathGroup>&) {}

    void Update() override;
    static void Synchronize(const std::vector<ScriptedPathSeeker*>& seekers);
};
