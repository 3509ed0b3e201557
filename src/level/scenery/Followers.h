#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

// Small things that do as another object does.

/// Is turned as its target is.
class CopyRotation : public Behaviour
{
public:
    static void Describe(Class<CopyRotation>& type);

    void LateUpdate() override;

    Ref<Transform> target;
};

/// Moves as far as its target does, more or less along each of its parent's axes.
class InheritDeltaPosition : public Behaviour
{
public:
    static void Describe(Class<InheritDeltaPosition>& type);

    void Start() override;
    void LateUpdate() override;

    Ref<Transform> target;
    Vector3 multiplier{1, 1, 1};

private:
    Vector3 GetTargetPlace() const; // in the parent's space

    Vector3 localOrigin, deltaLocalPosition;
};

/// Turns as far as its target does, more or less about each axis.
class InheritDeltaRotation : public Behaviour
{
public:
    static void Describe(Class<InheritDeltaRotation>& type);

    void Start() override;
    void LateUpdate() override;

    Ref<Transform> target;
    Vector3 multiplier{1, 1, 1};

private:
    Vector3 initialLocalEuler;
};

/// Changes its place for another one when it is told to.
class MoveToAndSetParent : public Component
{
public:
    static void Describe(Class<MoveToAndSetParent>& type);

    void MoveTo(const Ref<Transform>& target);
    void MoveToTargetIndex(int index);

    std::vector<Ref<Transform>> targets;
};
