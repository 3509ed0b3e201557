#include "engine/physics/DrivenJoint.h"

#include "engine/math/Maths.h"

#include <algorithm>
#include <initializer_list>

namespace
{
constexpr int driveRows = 3;
}

DrivenJoint::DrivenJoint(btRigidBody& parent, btRigidBody& child, const btTransform& inParent,
                         const btTransform& inChild)
    : btGeneric6DofSpring2Constraint(parent, child, inParent, inChild, RO_ZYX)
{
    setLinearLowerLimit({0, 0, 0});
    setLinearUpperLimit({0, 0, 0});
    for (int axis = 0; axis < 3; ++axis)
        setParam(BT_CONSTRAINT_STOP_ERP, 0.5f, axis); // closes a torn joint sooner; more makes it tremble
}

void DrivenJoint::SetLimits(const Vector3& low, const Vector3& high)
{
    // Bullet counts angles the other way round. Where the lower limit is the higher one, there is none.
    for (int axis = 0; axis < 3; ++axis)
        if (const bool isFree = high[axis] - low[axis] >= 360; isFree)
            setLimit(axis + 3, 1, -1);
        else
            setLimit(axis + 3, -high[axis] / degreesPerRadian, -low[axis] / degreesPerRadian);
}

void DrivenJoint::SetDrive(float newSpring, float newDamping, float newMaximum)
{
    constexpr float most = 1e9f; // more can't be computed with
    spring = std::clamp(newSpring, 0.0f, most);
    damping = std::clamp(newDamping, 0.0f, most);
    maximum = std::clamp(newMaximum, 0.0f, most);
}

void DrivenJoint::Aim(const Quaternion& turn)
{
    const btQuaternion wanted = ToBullet(turn);
    if (std::fabs(wanted.dot(target)) < 0.99999f)
        m_rbB.activate();
    target = wanted;
}

float DrivenJoint::GetGap() const
{
    const btVector3 parent = m_rbA.getWorldTransform() * m_frameInA.getOrigin();
    return parent.distance(m_rbB.getWorldTransform() * m_frameInB.getOrigin());
}

void DrivenJoint::getInfo1(btConstraintInfo1* info)
{
    btGeneric6DofSpring2Constraint::getInfo1(info);
    if (IsDriven())
        info->m_numConstraintRows += driveRows;
}

void DrivenJoint::getInfo2(btConstraintInfo2* info)
{
    if (!IsDriven())
        return btGeneric6DofSpring2Constraint::getInfo2(info);

    // The spring is solved for the end of the step: v + softness * impulse = pull. This can't overshoot,
    // however stiff the spring and however light the limb.
    const float step = 1 / info->fps, stiffness = step * spring + damping + 1e-6f;
    const btQuaternion parent = m_rbA.getWorldTransform().getRotation() * m_frameInA.getRotation();
    const btQuaternion child = m_rbB.getWorldTransform().getRotation() * m_frameInB.getRotation();
    btQuaternion error = parent * target * child.inverse();
    if (error.w() < 0)
        error = -error;
    const btVector3 sine(error.x(), error.y(), error.z());
    const float length = sine.length();
    const btVector3 angle = length > 1e-6f ? sine * (2 * btAtan2(length, error.w()) / length) : sine * 2;

    for (int i = 0; i < driveRows; ++i)
    {
        const int row = i * info->rowskip;
        info->m_J1angularAxis[row + i] = -1;
        info->m_J2angularAxis[row + i] = 1;
        info->m_constraintError[row] = spring * angle[i] / stiffness;
        info->cfm[row] = 1 / (step * stiffness);
        info->m_lowerLimit[row] = -maximum * step;
        info->m_upperLimit[row] = maximum * step;
    }

    // Limits and the ball itself come last, so that they have the last word in every iteration.
    btConstraintInfo2 rest = *info;
    const int skip = driveRows * info->rowskip;
    for (btScalar** pointer :
         {&rest.m_J1linearAxis, &rest.m_J1angularAxis, &rest.m_J2linearAxis, &rest.m_J2angularAxis,
          &rest.m_constraintError, &rest.cfm, &rest.m_lowerLimit, &rest.m_upperLimit})
        *pointer += skip;
    rest.cfm[0] = 0;
    btGeneric6DofSpring2Constraint::getInfo2(&rest);
}

void SoftJointSolver::convertJoints(btTypedConstraint** joints, int count, const btContactSolverInfo& info)
{
    btSequentialImpulseConstraintSolver::convertJoints(joints, count, info);
    for (int i = 0; i < m_tmpSolverNonContactConstraintPool.size(); ++i)
    {
        btSolverConstraint& row = m_tmpSolverNonContactConstraintPool[i];
        const btScalar scale = 1 / (1 + row.m_cfm * row.m_jacDiagABInv);
        row.m_rhs *= scale;
        row.m_jacDiagABInv *= scale;
        row.m_cfm *= row.m_jacDiagABInv;
    }
}
