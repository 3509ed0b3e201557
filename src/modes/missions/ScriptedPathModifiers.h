#pragma once

#include "modes/missions/ScriptedPath.h"

/// Startles him, or calms him down.
class AlertModifier : public ScriptedPathEdgeModifier
{
public:
    static void Describe(Class<AlertModifier>& type);
    void OnPassed(ScriptedPathSeeker& seeker) override;

    bool isAlert = false;
};

/// Has him wave to his comrades.
class AnimationModifier : public ScriptedPathEdgeModifier
{
public:
    enum class Animation
    {
        SquadHail,
        SquadRegroup,
        SquadHalt,
        SquadMove,
        MeleeSwing
    };
    static void Describe(Class<AnimationModifier>& type);
    void OnPassed(ScriptedPathSeeker& seeker) override;

    Animation animation = Animation::SquadHail;
};
void Describe(Enum<AnimationModifier::Animation>& type);

class LeanModifier : public ScriptedPathEdgeModifier
{
public:
    static void Describe(Class<LeanModifier>& type);
    void OnPassed(ScriptedPathSeeker& seeker) override;

    bool stop = false;
    float lean = 0; // 1 to the right
};

/// Has him look at something while he walks on.
class LookAtModifier : public ScriptedPathEdgeModifier
{
public:
    enum class Target
    {
        Body,
        Head
    };
    static void Describe(Class<LookAtModifier>& type);
    void OnPassed(ScriptedPathSeeker& seeker) override;

    bool stop = false;
    Vector3 lookAtPoint; // in the path's space
    Target target = Target::Body;
};
void Describe(Enum<LookAtModifier::Target>& type);
