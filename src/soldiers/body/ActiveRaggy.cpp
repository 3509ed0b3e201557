/*
 * Swaps a soldier between an animated body and its physical twin. Init pairs their bones by order
 * in the tree, and the rest relies on that pairing. Ragdoll copies the animated pose to the twin
 * and lets it fall, while Update turns its joints after the animation. Animate starts the way
 * back: StandOnGround moves the soldier to where he lay, then LateUpdate blends the twin into the
 * animation until StopRagdoll swaps the bodies again. The state tells which stage runs, and a new
 * fall may interrupt the getting up.
 */
#include "soldiers/body/ActiveRaggy.h"

#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/animation/Animator.h"
#include "engine/math/Maths.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Active.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <stdexcept>

namespace
{
constexpr float DEFAULT_DRIVE_SPRING = 1000, DEFAULT_DRIVE_DRAG = 3, MAXIMUM_DRIVE_FORCE = 5000;
constexpr float MAX_PROJECTION_DISTANCE = 2; // metres down to the ground on which he stands up
constexpr float HALFPOINT = 0.70710677f;     // the cosine of 45 degrees

// Lists a parent before its children and leaves out the root itself, so two trees of the same
// shape give lists that match index by index.
void Collect(const Transform& from, std::vector<Transform*>& all)
{
    for (Transform* child : from.GetChildren())
    {
        all.push_back(child);
        Collect(*child, all);
    }
}

Vector3 TransformVector(SignedAxis axis, const Transform& of)
{
    // In the order of the enumerators, since the value is the index: YNegative is 3 and gives {0,
    // -1, 0}.
    static constexpr Vector3 axes[]{{1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {0, 0, -1}};
    return of.GetRotation() * axes[static_cast<int>(axis)];
}

/// How deep the lowest of them lies in the ground.
float GetDepth(const std::vector<Ref<Rigidbody>>& limbs)
{
    // Starting from zero, limbs above the ground never pull him down: one 0.3 below and one 0.1
    // above give 0.3.
    float depth = 0;
    if (const Terrain* const land = FindActive<Terrain>())
        for (const Ref<Rigidbody>& limb : limbs)
        {
            const Vector3 place = limb->GetTransform().GetPosition();
            depth = std::max(depth, land->GetHeight(place.x, place.z) - place.y);
        }
    return depth;
}
} // namespace

void Describe(Enum<SignedAxis>& type)
{
    type.Value("X", SignedAxis::X)
        .Value("XNegative", SignedAxis::XNegative)
        .Value("Y", SignedAxis::Y)
        .Value("YNegative", SignedAxis::YNegative)
        .Value("Z", SignedAxis::Z)
        .Value("ZNegative", SignedAxis::ZNegative);
}

void ActiveRaggy::Describe(Class<ActiveRaggy>& type)
{
    type.Field("animatedObject", &ActiveRaggy::animatedObject);
    type.Field("ragdollObject", &ActiveRaggy::ragdollObject);
    type.Field("interpolateDuration", &ActiveRaggy::interpolateDuration);
    type.Field("autoDisableColliders", &ActiveRaggy::autoDisableColliders);
    type.Field("controlRenderers", &ActiveRaggy::controlRenderers);
    type.Field("alongAxis", &ActiveRaggy::alongAxis);
    type.Field("forwardAxis", &ActiveRaggy::forwardAxis);
    type.Field("rightAxis", &ActiveRaggy::rightAxis);
    type.Order(-1); // the soldier beside it relies on its lists
}

void ActiveRaggy::Awake()
{
    // Must come first, as the drive is set on the joints that it finds.
    Init();
    SetDriveDefault();
    ragdollObject->SetActive(false);
}

void ActiveRaggy::Init()
{
    if (!bones.empty())
        return;
    animator = animatedObject->FindComponent<Animator>();
    if (!animator)
        throw std::runtime_error("No animator component was found on the animated object");
    animatedRenderers = animatedObject->FindAllInChildren<MeshRenderer>(true);
    animatedColliders = animatedObject->FindAllInChildren<Collider>(true);
    rigidbodies = ragdollObject->FindAllInChildren<Rigidbody>(true);
    joints = ragdollObject->FindAllInChildren<ConfigurableJoint>(true);

    std::vector<Transform*> animated, ragdoll;
    Collect(animatedObject->GetTransform(), animated);
    Collect(ragdollObject->GetTransform(), ragdoll);
    // Only the counts are compared. The pairing also needs both trees to list their children in
    // the same order.
    if (animated.size() != ragdoll.size())
        throw std::runtime_error("The ragdoll has other bones than the animated body");
    for (std::size_t i = 0; i < animated.size(); ++i)
        bones.push_back({animated[i], ragdoll[i], {}, {}});
    // Keeps limbs[i] for joints[i]. It needs the finished bones, which RagdollToAnimated searches.
    for (const Ref<ConfigurableJoint>& joint : joints)
        limbs.push_back({RagdollToAnimated(joint->GetTransform()), {}});
}

void ActiveRaggy::SetDrive(float spring, float damping)
{
    for (const Ref<ConfigurableJoint>& joint : joints)
        joint->drive = {spring, damping, MAXIMUM_DRIVE_FORCE};
}

void ActiveRaggy::SetDriveDefault()
{
    SetDrive(DEFAULT_DRIVE_SPRING, DEFAULT_DRIVE_DRAG);
}

void ActiveRaggy::ShowAnimated(bool value)
{
    // Each flag stands alone: what it doesn't cover stays as it was.
    if (autoDisableColliders)
        for (const Ref<Collider>& collider : animatedColliders)
            collider->SetEnabled(value);
    if (controlRenderers)
        for (const Ref<MeshRenderer>& renderer : animatedRenderers)
            renderer->SetEnabled(value);
}

void ActiveRaggy::Ragdoll(const Vector3& velocity)
{
    // A further hit while he tumbles changes nothing, not even his speed. One while he gets up
    // throws him down again.
    if (state == RaggyState::Ragdoll)
        return;
    // Follow goes on reading the animated bones while their renderers may be off, and a culled
    // animator would no longer move them.
    animator->cullingMode = AnimatorCullingMode::AlwaysAnimate;
    if (OnStartRagdoll)
        OnStartRagdoll();
    ShowAnimated(false);
    ragdollObject->SetActive(true);
    // Read before the pose is copied, so that Follow measures from the rotation each limb had on
    // activation and not from the animated one.
    for (std::size_t i = 0; i < joints.size(); ++i)
        limbs[i].start = joints[i]->GetTransform().GetLocalRotation();
    ragdollObject->GetTransform().SetRotation({});
    // Parents come before their children here, so no later placement drags a finished bone away.
    for (const Bone& bone : bones)
    {
        bone.ragdoll->SetPositionAndRotation(bone.animated->GetPosition(), bone.animated->GetRotation());
        bone.ragdoll->SetLocalScale(bone.animated->GetLocalScale());
    }
    Transform& hips = *bones[0].ragdoll; // of whoever sat low in a vehicle they may lie in the ground
    // Measured only now, as GetDepth needs the limbs in their new places. The bones below the hips
    // rise with them.
    hips.SetPosition(hips.GetPosition() + Vector3::up * GetDepth(rigidbodies));
    // An earlier getting up left the bodies kinematic, so physics gets them back before they take
    // the speed. All get the same one and set off together.
    for (const Ref<Rigidbody>& body : rigidbodies)
    {
        body->isKinematic = false;
        body->SetVelocity(velocity);
    }
    state = RaggyState::Ragdoll;
}

void ActiveRaggy::Update()
{
    if (state == RaggyState::Ragdoll && hasControl)
        Follow();
}

/// Aims every joint at the posture of the animated body.
void ActiveRaggy::Follow()
{
    for (std::size_t i = 0; i < joints.size(); ++i)
    {
        ConfigurableJoint& joint = *joints[i];
        // The joint's own frame, built from its two axes, which mustn't be parallel. With X and Y
        // it comes out as no rotation at all.
        const Vector3 forward = Normalize(Cross(joint.axis, joint.secondaryAxis));
        const Quaternion space = Quaternion::LookRotation(forward, Cross(forward, joint.axis));
        // The turn runs backwards, from the animated posture to the start: a limb animated 30
        // degrees about X from an unturned start gives -30. The next line expresses it in the
        // joint's frame.
        const Quaternion turn = Inverse(limbs[i].target->GetLocalRotation()) * limbs[i].start;
        joint.targetRotation = Inverse(space) * turn * space;
    }
}

void ActiveRaggy::Animate()
{
    if (state != RaggyState::Ragdoll || !hasControl)
        return;
    state = RaggyState::PreInterpolate;
    // Kept in world space, so that moving the soldier in StandOnGround doesn't shift the pose from
    // which Blend starts.
    for (Bone& bone : bones)
    {
        bone.sourcePosition = bone.ragdoll->GetPosition();
        bone.sourceRotation = bone.ragdoll->GetRotation();
    }
    StartRoutine(StandOnGround());
}

Routine ActiveRaggy::StandOnGround()
{
    co_await PhysicsStep();
    if (state != RaggyState::PreInterpolate)
        co_return; // he has been hit again, or put on his feet
    const Vector3 hips = bones[0].sourcePosition;
    const auto ground = Physics::Raycast({hips, -Vector3::up}, MAX_PROJECTION_DISTANCE,
                                         Layers::walkable); // not his own legs
    // With no walkable ground within reach below the hips, he stands up at the height of the hips
    // themselves.
    GetTransform().SetPositionAndRotation(ground ? ground->point : hips,
                                          Quaternion::LookRotation(PlanarForward()));
    for (const Ref<Rigidbody>& body : rigidbodies)
        body->isKinematic = true; // from here on its limbs are only placed
    interpolateStartTime = Time::now;
    state = RaggyState::Interpolate;
}

void ActiveRaggy::LateUpdate()
{
    if (state == RaggyState::Interpolate)
        Blend();
}

void ActiveRaggy::Blend()
{
    // With 0.5 seconds to go, 0.2 seconds in gives 0.4. The clamp makes the end exactly 1, which
    // the comparison below relies on.
    const float share = Clamp01(static_cast<float>(Time::now - interpolateStartTime) / interpolateDuration);
    for (const Bone& bone : bones)
        bone.ragdoll->SetPositionAndRotation(Lerp(bone.sourcePosition, bone.animated->GetPosition(), share),
                                             Slerp(bone.sourceRotation, bone.animated->GetRotation(), share));
    if (share == 1)
        StopRagdoll();
}

void ActiveRaggy::StopRagdoll()
{
    // Called while the state still names the old stage. Setting Animate at the end also makes a
    // StandOnGround that is still waiting give up.
    if (OnEndRagdoll)
        OnEndRagdoll();
    ShowAnimated(true);
    ragdollObject->SetActive(false);
    animator->cullingMode = usualCulling;
    state = RaggyState::Animate;
}

void ActiveRaggy::DisableAnimatedAndRagdollObjects()
{
    // The state stays as it is, so this only hides the bodies, within the limits of the two flags.
    ShowAnimated(false);
    ragdollObject->SetActive(false);
}

Vector3 ActiveRaggy::Position() const
{
    // Once he blends, the soldier has already been moved to where he will stand, so the animated
    // hips count.
    const bool lies = state == RaggyState::Ragdoll || state == RaggyState::PreInterpolate;
    return (lies ? bones.at(0).ragdoll : bones.at(0).animated)->GetPosition();
}

Vector3 ActiveRaggy::Velocity() const
{
    return MainRigidbody().GetVelocity();
}

Rigidbody& ActiveRaggy::MainRigidbody() const
{
    return *rigidbodies.at(0);
}

Transform& ActiveRaggy::HumanBoneTransformAnimated(HumanBodyBones bone) const
{
    return *animator->GetBoneTransform(bone);
}

Transform& ActiveRaggy::HumanBoneTransformRagdoll(HumanBodyBones bone) const
{
    return AnimatedToRagdoll(HumanBoneTransformAnimated(bone));
}

Transform& ActiveRaggy::HumanBoneTransformActive(HumanBodyBones bone) const
{
    // Unlike Position, this turns to the animated body as soon as Animate is called.
    return IsRagdoll() ? HumanBoneTransformRagdoll(bone) : HumanBoneTransformAnimated(bone);
}

Transform& ActiveRaggy::AnimatedToRagdoll(const Transform& bone) const
{
    const auto found =
        std::ranges::find(bones, bone.GetId(), [](const Bone& b) { return b.animated->GetId(); });
    // The root of the animated body ends here too, since Collect leaves it out.
    if (found == bones.end())
        throw std::invalid_argument(bone.GetGameObject().GetPath() + " is no bone of this soldier");
    return *found->ragdoll;
}

Transform& ActiveRaggy::RagdollToAnimated(const Transform& bone) const
{
    const auto found =
        std::ranges::find(bones, bone.GetId(), [](const Bone& b) { return b.ragdoll->GetId(); });
    if (found == bones.end())
        throw std::invalid_argument(bone.GetGameObject().GetPath() + " is no bone of this soldier");
    return *found->animated;
}

bool ActiveRaggy::OnBack() const
{
    // His chest needs to point only slightly upwards to count as lying on his back.
    return TransformVector(forwardAxis, HumanBoneTransformRagdoll(HumanBodyBones::Spine)).y > 0;
}

bool ActiveRaggy::Upright() const
{
    const Vector3 spine = HumanBoneTransformRagdoll(HumanBodyBones::Spine).GetPosition(),
                  head = HumanBoneTransformRagdoll(HumanBodyBones::Head).GetPosition();
    // A head 0.4 above and 0.3 beside the spine gives 0.8, which is upright; 0.3 above and 0.4
    // beside gives 0.6, which isn't.
    return Normalize(head - spine).y > HALFPOINT;
}

Vector3 ActiveRaggy::PlanarForward() const
{
    const Transform& spine = HumanBoneTransformRagdoll(HumanBodyBones::Spine);
    // Upright, his chest shows the way. Lying, the line of his spine does, because his chest then
    // points mostly up or down.
    Vector3 forward = TransformVector(Upright() ? forwardAxis : alongAxis, spine);
    if (!Upright() && OnBack())
        forward = -forward; // his head comes up where it lies, so his feet are ahead
    return Normalize(ToGround(forward));
}

std::vector<Ref<Transform>> ActiveRaggy::GetBones() const
{
    // The twins stand side by side: animated, ragdoll, animated, ragdoll.
    std::vector<Ref<Transform>> all;
    for (const Bone& bone : bones)
        all.insert(all.end(), {bone.animated, bone.ragdoll});
    return all;
}
