#pragma once

#include "engine/animation/Animator.h"
#include "engine/math/Quaternion.h"
#include "engine/physics/Joint.h"
#include "engine/scene/Behaviour.h"

#include <functional>

class Collider;
class MeshRenderer;

/// An axis of a bone, and which way along it.
enum class SignedAxis
{
    X,
    XNegative,
    Y,
    YNegative,
    Z,
    ZNegative
};
void Describe(Enum<SignedAxis>& type);

enum class RaggyState
{
    Animate,
    Ragdoll,
    PreInterpolate, // until he has found the ground to get up from
    Interpolate
};

/// A soldier's two bodies: one follows its animations, its twin of rigid bodies tumbles and tries to keep the
/// same posture. The i-th bone of one is the twin of the i-th of the other.
class ActiveRaggy : public Behaviour
{
public:
    static void Describe(Class<ActiveRaggy>& type);

    void Awake() override;
    void Update() override;
    void LateUpdate() override;

    void Init(); // a second call does nothing

    void Ragdoll(const Vector3& velocity);
    void Animate(); // gets up from where he lies
    void StopRagdoll();
    void InstantAnimate() { StopRagdoll(); }
    void DisableAnimatedAndRagdollObjects();
    void SetDrive(float spring, float damping);
    void SetDriveDefault();
    void SetControl(bool control) { hasControl = control; }
    void Follow(); // aims his limbs at the posture of the animated body

    bool IsRagdoll() const { return state == RaggyState::Ragdoll; }
    Vector3 Position() const; // of the hips
    Vector3 Velocity() const;
    Rigidbody& MainRigidbody() const; // the hips
    Transform& HumanBoneTransformAnimated(HumanBodyBones bone) const;
    Transform& HumanBoneTransformRagdoll(HumanBodyBones bone) const;
    Transform& HumanBoneTransformActive(HumanBodyBones bone) const;
    Transform& AnimatedToRagdoll(const Transform& bone) const;
    Transform& RagdollToAnimated(const Transform& bone) const;
    bool OnBack() const;
    bool Upright() const;
    Vector3 PlanarForward() const;                // where he will look once he stands
    std::vector<Ref<Transform>> GetBones() const; // of both bodies

    // From the template
    Ref<GameObject> animatedObject, ragdollObject;
    float interpolateDuration = 0.5f; // seconds from lying to the first posture of getting up
    bool autoDisableColliders = false, controlRenderers = true; // of the animated body while he tumbles
    SignedAxis alongAxis = SignedAxis::Y, forwardAxis = SignedAxis::Z,
               rightAxis = SignedAxis::X; // of the spine

    Ref<Animator> animator;
    std::vector<Ref<MeshRenderer>> animatedRenderers;
    std::vector<Ref<Collider>> animatedColliders;
    std::vector<Ref<Rigidbody>> rigidbodies; // the hips first
    std::vector<Ref<ConfigurableJoint>> joints;
    std::function<void()> OnStartRagdoll, OnEndRagdoll;
    AnimatorCullingMode usualCulling = AnimatorCullingMode::CullUpdateTransforms; // while he isn't a ragdoll
    RaggyState state = RaggyState::Animate;
    bool hasControl = true; // the limbs follow the animation, and he may get up

private:
    struct Bone
    {
        Ref<Transform> animated, ragdoll;
        Vector3 sourcePosition; // these two as he began to get up
        Quaternion sourceRotation;
    };
    struct Limb
    {
        Ref<Transform> target;
        Quaternion start; // how it was turned when he fell
    };

    void ShowAnimated(bool value);
    Routine StandOnGround();
    void Blend();

    std::vector<Bone> bones;
    std::vector<Limb> limbs;         // one a joint
    double interpolateStartTime = 0; // game time
};
