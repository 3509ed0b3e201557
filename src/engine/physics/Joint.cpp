/*
 * Ties a body to another one or to the world through a Bullet constraint that exists only while
 * both can take part. Awake and ConnectTo record how the two stand; BeforeStep builds a lacking
 * constraint from that record and then drives it. Because the record outlives the constraint, a
 * joint that was switched off or released comes back to its old rest and not to where the bodies
 * happen to be.
 */
#include "engine/physics/Joint.h"

#include "engine/math/Maths.h"
#include "engine/physics/DrivenJoint.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/Simulation.h"
#include "engine/scene/Active.h"
#include "engine/scene/Class.h"

Joint::Joint() = default;
Joint::~Joint() = default;

void Joint::Describe(Class<Joint>& type)
{
    type.Field("connectedBody", &Joint::connectedBody);
    type.Field("anchor", &Joint::anchor);
    type.Order(-1);
}

void Joint::Awake()
{
    if (const Transform* const above = GetTransform().GetParent(); above && !connectedBody)
        connectedBody = above->GetGameObject().FindInParents<Rigidbody>();
    // Remembered apart from connectedBody, so that Connect can tell a joint that was meant for the
    // world from one whose other body has gone.
    isHeldToWorld = !connectedBody;
    Measure();
}

void Joint::ConnectTo(Rigidbody& body)
{
    Disconnect();
    connectedBody = body;
    isHeldToWorld = false;
    Measure();
}

void Joint::Measure()
{
    // GetTurn is relative to connectedBody, so that must be set before this.
    rest = start = GetTurn();
    restPlace = GetTransform().GetPosition();
    if (connectedBody)
        restPlace = Inverse(connectedBody->GetRotation()) * (restPlace - connectedBody->GetPosition());
}

void Joint::OnEnable()
{
    start = GetTurn();
}

void Joint::OnDisable()
{
    Disconnect();
}

Quaternion Joint::GetTurn() const
{
    const Quaternion turn = GetTransform().GetRotation();
    return connectedBody ? Inverse(connectedBody->GetRotation()) * turn : turn;
}

void Joint::BeforeStep()
{
    // Joints that could not connect try again in the next step. A new kind of joint needs its own
    // line below, or it is neither connected nor driven.
    const auto work = [](Joint& joint) {
        if (!joint.joint)
            joint.Connect();
        if (joint.joint)
            joint.Drive(*joint.joint);
    };
    EachActive<ConfigurableJoint>(work);
    EachActive<HingeJoint>(work);
    EachActive<FixedJoint>(work);
}

void Joint::Release(Rigidbody& body)
{
    // Disconnect takes the constraint off the body's list, which ends the loop. This relies on the
    // user pointer that Connect sets.
    while (body.body->getNumConstraintRefs() > 0)
        static_cast<Joint*>(body.body->getConstraintRef(0)->getUserConstraintPtr())->Disconnect();
}

void Joint::Connect()
{
    const Rigidbody& child = GetComponent<Rigidbody>();
    if (!child.IsActiveAndEnabled() ||
        (!isHeldToWorld && (!connectedBody || !connectedBody->IsActiveAndEnabled())))
        return;
    const Freedom freedom = GetFreedom();
    axes = freedom.axes;
    // Bullet counts from the center of mass, hence the subtractions. With restPlace (0, 2, 0), no
    // turn, an arm of (0, -0.5, 0) and the other center at (0, 1, 0), inParent is (0, 0.5, 0).
    const Vector3 arm = anchor * GetTransform().GetWorldScale(), inChild = arm - child.GetCenterOfMass();
    const Vector3 inParent =
        restPlace + rest * arm - (connectedBody ? connectedBody->GetCenterOfMass() : Vector3());
    joint = std::make_unique<DrivenJoint>(
        connectedBody ? connectedBody->Get() : btTypedConstraint::getFixedBody(), child.Get(),
        ToBullet(inParent, rest * axes), ToBullet(inChild, axes));
    // The two frames coincide at rest, so the limits count from there.
    joint->SetLimits(freedom.low, freedom.high);
    joint->setUserConstraintPtr(this);
    // With true, Bullet also lists the constraint in both bodies, which is where Release looks for
    // it.
    Simulation::GetWorld().addConstraint(joint.get(), true);
}

void Joint::Disconnect()
{
    if (!joint)
        return;
    joint->getRigidBodyA().activate(); // they may fall now
    joint->getRigidBodyB().activate();
    // The world keeps a bare pointer, so it has to let go before the joint is destroyed.
    Simulation::GetWorld().removeConstraint(joint.get());
    joint.reset();
}

void JointDrive::Describe(Class<JointDrive>& type)
{
    type.Field("spring", &JointDrive::spring);
    type.Field("damper", &JointDrive::damper);
    type.Field("maximumForce", &JointDrive::maximumForce);
}

void HingeJoint::Describe(Class<HingeJoint>& type)
{
    type.Field("axis", &HingeJoint::axis);
    type.Field("lowest", &HingeJoint::lowest);
    type.Field("highest", &HingeJoint::highest);
    type.Field("drive", &HingeJoint::drive);
    type.Field("target", &HingeJoint::target);
}

Joint::Freedom HingeJoint::GetFreedom() const
{
    // The joint's x is laid on the hinge's axis; limits of 0 to 0 lock the other two.
    return {Quaternion::FromToRotation(Vector3::right, axis), {lowest, 0, 0}, {highest, 0, 0}};
}

void HingeJoint::Drive(DrivenJoint& joint)
{
    joint.SetDrive(drive.spring, drive.damper, drive.maximumForce);
    joint.Aim(Quaternion::AngleAxis(target, Vector3::right));
}

float HingeJoint::GetAngle() const
{
    const Quaternion turn = Inverse(rest) * GetTurn();
    const float half = std::atan2(Dot(Vector3{turn.x, turn.y, turn.z}, Normalize(axis)), turn.w);
    // A quaternion and its negative are the same turn. For 30 degrees half is 15 or -165, doubled
    // 30 or -330, and both come out as 30.
    return DeltaAngle(0, 2 * half * degreesPerRadian);
}

void ConfigurableJoint::Describe(Class<ConfigurableJoint>& type)
{
    type.Field("axis", &ConfigurableJoint::axis);
    type.Field("secondaryAxis", &ConfigurableJoint::secondaryAxis);
    type.Field("lowest", &ConfigurableJoint::lowest);
    type.Field("highest", &ConfigurableJoint::highest);
    type.Field("drive", &ConfigurableJoint::drive);
    type.Field("targetRotation", &ConfigurableJoint::targetRotation);
}

Joint::Freedom ConfigurableJoint::GetFreedom() const
{
    // Only the part of secondaryAxis at right angles to axis counts, so it may be askew but not
    // parallel.
    const Vector3 forward = Cross(axis, secondaryAxis);
    return {Quaternion::LookRotation(forward, Cross(forward, axis)), lowest, highest};
}

void ConfigurableJoint::Drive(DrivenJoint& joint)
{
    joint.SetDrive(drive.spring, drive.damper, drive.maximumForce);
    // Aim takes the child's frame as the other body's frame sees it. An unturned target thus asks
    // for the turn at the last switching on, and the identity if that was also the rest.
    joint.Aim(Inverse(rest * axes) * start * axes * Inverse(targetRotation));
}
