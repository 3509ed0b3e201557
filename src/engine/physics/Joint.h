#pragma once

#include "engine/math/Quaternion.h"
#include "engine/scene/Component.h"

#include <memory>

class DrivenJoint;
class Rigidbody;

/// Holds the Rigidbody beside it to another one: by itself to the nearest above it, as the two were when it
/// first woke, and without one to the world. The two don't collide.
class Joint : public Component
{
public:
    Joint();
    ~Joint() override;
    static void Describe(Class<Joint>& type);

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    void ConnectTo(Rigidbody& body); // as the two are now

    Vector3 anchor; // in the object's space

protected:
    /// The angles that it leaves free, in degrees about three axes that are given as a turn of the object's
    /// own.
    struct Freedom
    {
        Quaternion axes;
        Vector3 low, high;
    };
    virtual Freedom GetFreedom() const = 0; // asked when the two are connected
    virtual void Drive(DrivenJoint&) {}     // before each step

    Quaternion GetTurn() const; // of the object, as the other body sees it

    Quaternion rest, start; // the same when the two were connected, and when it was last switched on
    Quaternion axes;        // of its present freedom

private:
    friend class Rigidbody;
    friend class Simulation;

    static void BeforeStep();
    static void Release(Rigidbody& body); // until it is back
    void Measure();
    void Connect();
    void Disconnect();

    Ref<Rigidbody> connectedBody;
    bool isHeldToWorld = false;
    Vector3 restPlace; // of the object, as the other body saw it
    std::unique_ptr<DrivenJoint> joint;
};

/// Welds two bodies together. Destroy it to part them.
class FixedJoint : public Joint
{
public:
    static void Describe(Class<FixedJoint>&) {}

protected:
    Freedom GetFreedom() const override { return {}; }
};

/// A spring that turns a joint, and no harder than it may.
struct JointDrive
{
    static void Describe(Class<JointDrive>& type);

    float spring = 0, damper = 0; // newton metres per radian, and per radian a second
    float maximumForce = 1e9f;    // newton metres
};

/// Lets a body turn about one axis. Angles are degrees from where it first woke.
class HingeJoint : public Joint
{
public:
    static void Describe(Class<HingeJoint>& type);

    float GetAngle() const;

    Vector3 axis{1, 0, 0};
    float lowest = -180, highest = 180; // between -180 and 180 nothing stops it
    JointDrive drive;
    float target = 0;

protected:
    Freedom GetFreedom() const override;
    void Drive(DrivenJoint& joint) override;
};

/// A ball joint with limits, and a spring that pulls it the shortest way towards a turn.
class ConfigurableJoint : public Joint
{
public:
    static void Describe(Class<ConfigurableJoint>& type);

    Vector3 axis{1, 0, 0}, secondaryAxis{0, 1, 0}; // x and y of the joint's space, as the object sees them
    /// Degrees about these axes: about y within 90; about the others 360 apart is free.
    Vector3 lowest, highest;
    JointDrive drive;
    /// In the joint's space, from the wanted turn back to that when it was switched on.
    Quaternion targetRotation;

protected:
    Freedom GetFreedom() const override;
    void Drive(DrivenJoint& joint) override;
};
