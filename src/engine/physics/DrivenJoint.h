#pragma once

#include "engine/physics/Bullet.h"

#include <BulletDynamics/ConstraintSolver/btGeneric6DofSpring2Constraint.h>
#include <BulletDynamics/ConstraintSolver/btSequentialImpulseConstraintSolver.h>

/// A ball joint with limits, whose spring pulls the child towards a turn, the shortest way.
class DrivenJoint : public btGeneric6DofSpring2Constraint
{
public:
    DrivenJoint(btRigidBody& parent, btRigidBody& child, const btTransform& inParent,
                const btTransform& inChild);

    void SetLimits(const Vector3& low, const Vector3& high); // degrees; 360 apart: free
    void SetDrive(float newSpring, float newDamping, float newMaximum);
    void Aim(const Quaternion& turn); // of the child, as its parent sees it

    float GetGap() const; // metres between what it should hold together

    void getInfo1(btConstraintInfo1* info) override;
    void getInfo2(btConstraintInfo2* info) override;

private:
    bool IsDriven() const { return spring + damping > 0; }

    btQuaternion target = btQuaternion::getIdentity();
    float spring = 0, damping = 0, maximum = 0; // N m per radian, N m s per radian, N m
};

/// Bullet's solver, with joints that may be as soft as they say. Its own use of a row's softness diverges as
/// soon as the softness exceeds the row's inverse mass.
class SoftJointSolver : public btSequentialImpulseConstraintSolver
{
protected:
    void convertJoints(btTypedConstraint** joints, int count, const btContactSolverInfo& info) override;
};
