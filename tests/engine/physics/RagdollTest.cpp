/*
 * Drives a body of jointed limbs after an animated one and checks that it follows, falls limp and
 * gets up without a jump. The fixture pairs the two skeletons by index: limbs[i] belongs to
 * bones[i]. Fall switches the ragdoll on in the animated posture, and Follow then hands that
 * posture to the joints as their target. Follow relies on the rotations that Fall has recorded, so
 * Fall has to come first.
 */
#include "support/TestWorld.h"

#include "engine/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/math/Maths.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Instantiate.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
constexpr float frame = 1 / 60.0f;

/// A soldier with an animated body and its twin of rigid bodies, switched from one to the other as a game
/// does.
class RagdollTest : public testing::Test, protected TestWorld
{
protected:
    // The members below are already set up when this body runs. Time then passes with the ragdoll
    // switched off, so that the animation has posed its bones before a test begins.
    RagdollTest()
    {
        AddBox({0, -1, 0}, {40, 2, 40});
        // Both trees are walked in the same order, so twins get the same index only as long as the
        // two skeletons have the same branches in the same order.
        Collect(ragdoll, limbs);
        Collect(animator.GetTransform(), bones);
        for (Transform* limb : limbs)
        {
            if (const auto body = limb->FindComponent<Rigidbody>())
                bodies.push_back(&*body);
            if (const auto joint = limb->FindComponent<ConfigurableJoint>())
                joints.push_back(&*joint);
        }
        ragdoll.GetGameObject().SetActive(false);
        Engine::Run(0.5f);
    }

    // Puts a parent before its children and leaves out the starting transform itself. Fall needs
    // this order: moving a parent later would drag along children that were already placed.
    static void Collect(const Transform& from, std::vector<Transform*>& all)
    {
        for (Transform* child : from.GetChildren())
        {
            all.push_back(child);
            Collect(*child, all);
        }
    }

    // The limb must be one of limbs; for another the index would lie past the end of bones.
    Transform& GetTwin(const Component& limb) const
    {
        return *bones[std::ranges::find(limbs, &limb.GetTransform()) - limbs.begin()];
    }

    void Fall(const Vector3& velocity)
    {
        ragdoll.GetGameObject().SetActive(true);
        start.clear();
        // Taken after switching on and before the limbs are posed, because Follow measures its
        // targets from the rotations the joints had at that moment.
        for (const ConfigurableJoint* joint : joints)
            start.push_back(joint->GetTransform().GetLocalRotation());
        for (std::size_t i = 0; i < limbs.size(); ++i)
        {
            limbs[i]->SetPosition(bones[i]->GetPosition());
            limbs[i]->SetRotation(bones[i]->GetRotation());
        }
        for (Rigidbody* body : bodies)
            body->SetVelocity(velocity);
    }

    /// The joints pull the limbs into the posture of the animated body.
    void Follow()
    {
        // The target is relative to the start: if the bone stands at the start rotation, the
        // product is no turn at all.
        for (std::size_t i = 0; i < joints.size(); ++i)
            joints[i]->targetRotation = Inverse(GetTwin(*joints[i]).GetLocalRotation()) * start[i];
    }

    // Has to stay above animator and ragdoll, which are found in it; members are set up in the
    // order they are declared.
    GameObject& soldier = Instantiate(ReadTemplate(R"({ "name": "Soldier", "children": [
        { "use": "bodies/soldier", "components": { "Animator": { "controller": "content:animators/soldier" } } },
        { "use": "ragdolls/soldier" } ] })",
                                                   "soldier"));
    Animator& animator = soldier.GetTransform().FindChild("Body")->GetComponent<Animator>();
    Transform& ragdoll = *soldier.GetTransform().FindChild("Ragdoll");
    std::vector<Transform*> limbs, bones;
    std::vector<ConfigurableJoint*> joints;
    std::vector<Rigidbody*> bodies; // the hips first
    std::vector<Quaternion> start;
};
} // namespace

TEST_F(RagdollTest, FollowsItsAnimatedTwin)
{
    Fall({});
    bodies[0]->isKinematic = true; // its hips are carried along
    animator.SetBool("crouched", true);
    animator.SetBool("moving", true);
    animator.SetFloat("movement y", 1.4f);

    float errors = 0, worst = 0;
    // Five seconds, of which the first 60 frames are left out of the measurement to let the limbs
    // catch up.
    for (int i = 0; i < 300; ++i)
    {
        Follow();
        const Transform& hips = GetTwin(*bodies[0]);
        bodies[0]->MoveTo(hips.GetPosition(), hips.GetRotation());
        std::vector<Quaternion> wanted;
        // Noted before time runs on, since Engine::Run moves the bones past the posture the joints
        // were just given.
        for (const ConfigurableJoint* joint : joints)
            wanted.push_back(GetTwin(*joint).GetLocalRotation());
        Engine::Run(frame);
        for (std::size_t j = 0; i >= 60 && j < joints.size(); ++j)
        {
            const float error = Angle(joints[j]->GetTransform().GetLocalRotation(), wanted[j]);
            // Dividing each error by 240 frames times the number of joints makes the sum an
            // average.
            errors += error / static_cast<float>(240 * joints.size());
            worst = std::max(worst, error);
        }
    }
    EXPECT_LT(errors, 3) << "degrees";
    EXPECT_LT(worst, 30);
}

TEST_F(RagdollTest, GoesLimpAndLiesStill)
{
    const int layer = animator.GetLayerIndex("ragdoll");
    for (ConfigurableJoint* joint : joints)
        joint->drive = {50, 1, 5000};
    int asleep = 0;
    // Each round falls 45 degrees further round than the last, so eight of them make a full
    // circle.
    for (int fall = 0; fall < 8; ++fall)
    {
        // Brings the animated body back from the last round's death before the ragdoll takes over
        // its posture.
        animator.SetLayerWeight(layer, 0);
        animator.SetBool("dead", false);
        Engine::Run(0.5f);
        Fall(Quaternion::Euler({0, fall * 45.0f, 0}) * Vector3{0, 1, 4});
        bodies[0]->AddForce({0, 100, 200}, ForceMode::Impulse);
        animator.SetLayerWeight(layer, 1);
        animator.SetBool("dead", true);
        // Skips five seconds of animation at once, so that Follow takes the posture found at the
        // end of it.
        animator.Update(5);
        Follow(); // once: he sprawls like this as far as the ground lets him
        Engine::Run(10);
        asleep += bodies[0]->IsSleeping();
        for (const Rigidbody* body : bodies)
        {
            EXPECT_LT(Length(body->GetVelocity()), 0.5f) << body->GetGameObject().name;
            EXPECT_LT(body->GetWorldCenterOfMass().y, 0.5f) << body->GetGameObject().name;
            // The ground's top is at y = 0; a limb's centre lower than this would have sunk into
            // it.
            EXPECT_GT(body->GetWorldCenterOfMass().y, 0.03f) << body->GetGameObject().name;
        }
        ragdoll.GetGameObject().SetActive(false);
    }
    // Two of the eight falls may leave the hips awake after ten seconds.
    EXPECT_GE(asleep, 6);
}

TEST_F(RagdollTest, GetsUpAgainWithoutAJump)
{
    const int layer = animator.GetLayerIndex("ragdoll");
    animator.SetLayerWeight(layer, 1);
    animator.SetBool("ragdolled", true);
    Fall({0, 0, 2});
    bodies[0]->AddForce({60, 100, -230}, ForceMode::Impulse);
    const Transform& spine = ragdoll.FindChild("hips/spine")->GetTransform();
    for (int i = 0; i < 180; ++i)
    {
        animator.SetBool("falling", Length(bodies[0]->GetVelocity()) > 2);
        // When the front of the spine points upwards, he lies on his back.
        animator.SetBool("onBack", spine.GetForward().y > 0);
        Follow();
        Engine::Run(frame);
    }
    EXPECT_LT(Length(bodies[0]->GetVelocity()), 0.5f);

    // From here on the twin is only placed between where it lies and the animated body.
    std::vector<Vector3> seen, source;
    std::vector<Quaternion> sourceTurns;
    for (const Transform* limb : limbs)
    {
        source.push_back(limb->GetPosition());
        sourceTurns.push_back(limb->GetRotation());
    }
    // From now on the limbs are placed by hand, and forces or joints must not move them in
    // between.
    for (Rigidbody* body : bodies)
        body->isKinematic = true;
    // The spine's up points to the head. Lying on his back he will face away from it, and on his
    // belly towards it. The height is dropped to keep him upright.
    Vector3 ahead = spine.GetUp() * (spine.GetForward().y > 0 ? -1.0f : 1.0f);
    ahead.y = 0;
    const auto ground = Physics::Raycast({source[0], -Vector3::up}, 2);
    ASSERT_TRUE(ground);
    soldier.GetTransform().SetPosition(ground->point);
    soldier.GetTransform().SetRotation(Quaternion::LookRotation(ahead));
    animator.SetBool("ragdolled", false);

    seen = source;
    float longestStep = 0;
    for (int i = 1; i <= 150; ++i)
    {
        // The weight stays 1 up to frame 60, is 0.5 at frame 90 and reaches 0 at frame 120.
        animator.SetLayerWeight(layer, Clamp01((1 - i / 120.0f) * 2));
        Engine::Run(frame);
        // After 30 frames the share is 1 and the limbs sit exactly on the bones.
        const float share = Clamp01(i / 30.0f);
        for (std::size_t limb = 0; limb < limbs.size(); ++limb)
        {
            limbs[limb]->SetPosition(Lerp(source[limb], bones[limb]->GetPosition(), share));
            limbs[limb]->SetRotation(Slerp(sourceTurns[limb], bones[limb]->GetRotation(), share));
            // Compares with the frame before, and the first time with where he lay, so a jump at
            // the changeover counts too.
            longestStep = std::max(longestStep, Distance(limbs[limb]->GetPosition(), seen[limb]));
            seen[limb] = limbs[limb]->GetPosition();
        }
    }
    EXPECT_LT(longestStep, 0.06f) << "metres a frame";
    // With the head this high he must be standing again.
    EXPECT_GT(ragdoll.FindChild("hips/spine/chest/head")->GetPosition().y, 1.4f);
}
