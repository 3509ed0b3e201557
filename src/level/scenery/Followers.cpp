/*
 * Components that take their place or turn from another object. The followers work in LateUpdate,
 * after the frame's updates, so they see where the target has gone in the same frame. The two that
 * inherit a change remember their own start and add the target's share to it, so errors don't pile
 * up. MoveToAndSetParent acts only when called.
 */
#include "level/scenery/Followers.h"

#include "core/ModFailures.h"
#include "engine/scene/Class.h"
#include "engine/scene/PutInto.h"

void CopyRotation::Describe(Class<CopyRotation>& type)
{
    type.Field("target", &CopyRotation::target);
}

void CopyRotation::LateUpdate()
{
    GetTransform().SetRotation(target->GetRotation());
}

void InheritDeltaPosition::Describe(Class<InheritDeltaPosition>& type)
{
    type.Field("target", &InheritDeltaPosition::target);
    type.Field("multiplier", &InheritDeltaPosition::multiplier);
}

Vector3 InheritDeltaPosition::GetTargetPlace() const
{
    const Transform* const parent = GetTransform().GetParent();
    // Without a parent, local space is the world's.
    return parent ? parent->InverseTransformPoint(target->GetPosition()) : target->GetPosition();
}

void InheritDeltaPosition::Start()
{
    localOrigin = GetTransform().GetLocalPosition();
    deltaLocalPosition = GetTargetPlace() - localOrigin;
}

void InheritDeltaPosition::LateUpdate()
{
    // Taking off the first distance leaves what the target has moved since Start. Along one axis,
    // with an origin of 1, a target that goes from 4 to 6 and a multiplier of 0.5, the result is 1
    // + (6 - 1 - 3) * 0.5 = 2.
    GetTransform().SetLocalPosition(localOrigin +
                                    (GetTargetPlace() - localOrigin - deltaLocalPosition) * multiplier);
}

void InheritDeltaRotation::Describe(Class<InheritDeltaRotation>& type)
{
    type.Field("target", &InheritDeltaRotation::target);
    type.Field("multiplier", &InheritDeltaRotation::multiplier);
}

void InheritDeltaRotation::Start()
{
    initialLocalEuler = GetTransform().GetLocalRotation().GetEuler();
}

void InheritDeltaRotation::LateUpdate()
try
{
    // The target's angles count from zero and not from Start: 30 degrees at 0.5 add 15 to the
    // initial angle, even if the target began like that.
    const Vector3 turned = target->GetLocalRotation().GetEuler() * multiplier;
    GetTransform().SetLocalRotation(Quaternion::Euler(turned + initialLocalEuler));
}
catch (const std::exception& error) // a mod may have forgotten the target
{
    HandleModException(error);
}

void MoveToAndSetParent::Describe(Class<MoveToAndSetParent>& type)
{
    type.Field("targets", &MoveToAndSetParent::targets);
    type.Method("MoveTo", &MoveToAndSetParent::MoveTo);
    type.Method("MoveToTargetIndex", &MoveToAndSetParent::MoveToTargetIndex);
}

void MoveToAndSetParent::MoveTo(const Ref<Transform>& target)
{
    Transform& own = GetTransform();
    PutInto(*target, own);
    // Set after the move, so that the scale is one within the new parent.
    own.SetLocalScale(Vector3::one);
}

void MoveToAndSetParent::MoveToTargetIndex(int index)
{
    // An index outside the list, negative ones too, throws std::out_of_range.
    MoveTo(targets.at(index));
}
