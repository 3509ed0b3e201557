/*
 * Puts soldiers from the project's templates into the world and measures their bones while the
 * animator moves them: feet and hips against the ground, hands against the weapon, head and weapon
 * against a target. Parameters choose the movement, and a small listener lets a test set looks and
 * limbs at the moment when the animator asks for them. Bones are read after a frame has run, in
 * world space, and often frame by frame, since a fault may last only for a moment.
 */
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Register.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>

namespace
{
/// Does in the animator's moment for looks and limbs what a test asks for.
class Mind : public Component, public AnimatorIkListener
{
public:
    // An empty wish is skipped, so soldiers in tests that ask for nothing keep their plain
    // animation.
    void OnAnimatorIK() override
    {
        if (wish)
            wish(GetComponent<Animator>());
    }
    // The wishes capture locals of a test by reference, so no frame may run between the end of
    // those locals and the next assignment.
    std::function<void(Animator&)> wish;
};

class SoldierTest : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        Engine::Start(InProject("content"));
        Register<Mind>();
    }

    void TearDown() override { World::Clear(); }

    // Adds a Mind to the chosen soldier template, so that each test can set a wish without
    // building its own object.
    static Animator& MakeSoldier(const Vector3& place = {}, const std::string& kind = "body")
    {
        return Instantiate(
                   ReadTemplate(R"({ "use": "soldiers/)" + kind + R"(", "components": { "Mind": {} } })",
                                kind),
                   {.position = place})
            .GetComponent<Animator>();
    }

    static Vector3 GetPlace(Animator& animator, HumanBodyBones bone)
    {
        return animator.GetBoneTransform(bone)->GetPosition();
    }
};

TEST_F(SoldierTest, StandsOnTheGroundWithBothHandsOnHisWeapon)
{
    struct Row
    {
        const char* when;
        std::function<void(Animator&)> set;
        // Hips may differ from their value by 8 cm either way; the other number is a limit that
        // the higher foot must stay under.
        float hips, highestFoot; // metres above the ground
    };
    const auto walk = [](Animator& soldier, float x, float y) {
        soldier.SetBool("moving", true);
        soldier.SetFloat("movement x", x);
        soldier.SetFloat("movement y", y);
    };
    // Walking and running share one pair of floats, whose size gives the speed and whose sign the
    // direction. The faster the step, the higher a foot may rise.
    for (const Row& row :
         {Row{"standing", [](Animator&) {}, 0.93f, 0.1f},
          {"aiming", [](Animator& soldier) { soldier.SetLayerWeight(1, 1); }, 0.93f, 0.1f},
          {"walking", [&](Animator& soldier) { walk(soldier, 0, 1.5f); }, 0.88f, 0.3f},
          {"running askew", [&](Animator& soldier) { walk(soldier, 2, 2); }, 0.88f, 0.6f},
          {"running backwards", [&](Animator& soldier) { walk(soldier, 0, -3); }, 0.88f, 0.5f},
          {"crouching", [](Animator& soldier) { soldier.SetBool("crouched", true); }, 0.42f, 0.25f}})
    {
        Animator& soldier = MakeSoldier();
        Transform& weapon = *soldier.GetTransform().FindChild("hips/spine/chest/weapon");
        // Lowered before the row is applied, so that the "aiming" row can raise the layer again.
        soldier.SetLayerWeight(1, 0);
        row.set(soldier);
        Engine::Run(0.6f);
        // First the change of state gets 0.6 s to settle, then a whole second is checked frame by
        // frame, to catch a foot that sinks in or a hand that slips in the middle of a stride.
        for (int frame = 0; frame < 60; ++frame)
        {
            Engine::Run(1 / 60.0f);
            const float right = GetPlace(soldier, HumanBodyBones::RightFoot).y,
                        left = GetPlace(soldier, HumanBodyBones::LeftFoot).y;
            // The bone sits above the sole, so 5 cm lets a sole of 8 cm sink in by no more than 3
            // cm.
            EXPECT_GT(std::min(right, left), 0.05f) << row.when << ": a sole is 8 cm thick";
            // The lower of the two feet has to stay near the ground in each frame, even when
            // running, or the soldier would float.
            EXPECT_LT(std::min(right, left), 0.2f) << row.when;
            EXPECT_LT(std::max(right, left), row.highestFoot) << row.when;
            EXPECT_NEAR(GetPlace(soldier, HumanBodyBones::Hips).y, row.hips, 0.08f) << row.when;
            for (const HumanBodyBones hand : {HumanBodyBones::RightHand, HumanBodyBones::LeftHand})
            {
                const Vector3 grip = weapon.InverseTransformPoint(GetPlace(soldier, hand));
                EXPECT_LT(std::max(std::fabs(grip.x), std::fabs(grip.y + 0.03f)), 0.08f)
                    << row.when << ": beside the weapon";
            }
        }
        World::Clear();
    }
}

TEST_F(SoldierTest, NoMovementJumps)
{
    for (const auto& [when, parameter, speed] : {std::tuple{"climbing", "ladder y", 1.0f},
                                                 {"swim", "movement y", 1.0f},
                                                 {"prone", "movement y", 0.8f},
                                                 {"moving", "movement y", 3.8f},
                                                 {"sprinting", "movement x", 0.0f},
                                                 {"parachute", "movement y", 0.0f}})
    {
        Animator& soldier = MakeSoldier();
        // Rows with a speed of 0 test the stance itself; in the others the soldier has to move as
        // well.
        soldier.SetBool("moving", speed > 0);
        soldier.SetBool(std::string(when), true);
        soldier.SetFloat(std::string(parameter), speed);
        soldier.SetLayerWeight(1, 0);
        // Leaves out the change into the stance, as only the steady movement is measured.
        Engine::Run(1.5f);
        for (const HumanBodyBones bone : {HumanBodyBones::LeftHand, HumanBodyBones::RightFoot})
        {
            Vector3 last = GetPlace(soldier, bone);
            // One bone is followed for 90 frames, then the other for the next 90, so together they
            // cover 3 s.
            for (int frame = 0; frame < 90; ++frame)
            {
                Engine::Run(1 / 60.0f);
                // 0.2 m in a sixtieth of a second is 12 m/s, more than a limb needs here but less
                // than a leap between two poses.
                EXPECT_LT(Distance(last, GetPlace(soldier, bone)), 0.2f) << when << ", in a frame";
                last = GetPlace(soldier, bone);
            }
        }
        World::Clear();
    }
}

TEST_F(SoldierTest, LooksAndAimsWhereHeShould)
{
    // Away from the origin and turned, so that mixing up the soldier's space with the world's
    // would show.
    Animator& soldier = MakeSoldier({3, 0, 5});
    soldier.GetTransform().SetRotation(Quaternion::Euler({0, 130, 0}));
    Transform& weapon = *soldier.GetTransform().FindChild("hips/spine/chest/weapon");
    Transform& head = *soldier.GetBoneTransform(HumanBodyBones::Head);
    for (const auto& [pitch, yaw] : {std::pair{0.0f, 0.0f}, {-40.0f, 0.0f}, {35.0f, -50.0f}, {10.0f, 70.0f}})
        for (const bool turnsBody : {true, false})
        {
            // Pitch and yaw are meant from the soldier's view: they turn the forward axis first,
            // and his own rotation then brings it into the world.
            const Vector3 way = soldier.GetTransform().GetRotation() *
                                (Quaternion::Euler({pitch, yaw, 0}) * Vector3::forward);
            const Vector3 aim = soldier.GetTransform().GetPosition() + Vector3{0, 1.5f, 0} + way * 50;
            // Replaced in each pass before the next frame runs, because it refers to this pass's
            // aim and turnsBody.
            soldier.GetComponent<Mind>().wish = [&](Animator& animator) {
                animator.SetLookAtPosition(aim);
                animator.SetLookAtWeight(1, turnsBody ? 1.0f : 0.0f, 1);
            };
            Engine::Run(0.5f);
            // Measured from the bone's own position, as head and weapon are in different places
            // and need slightly different directions to the same point.
            const auto getError = [&](const Transform& bone) {
                return Angle(bone.GetRotation(), Quaternion::LookRotation(aim - bone.GetPosition()));
            };
            EXPECT_LT(getError(head), 25) << pitch << " " << yaw;
            // Works both ways: the weapon must be on target when the body turns along and must be
            // off it when only the head looks.
            EXPECT_EQ(getError(weapon) < 1.5f, turnsBody) << pitch << " " << yaw;
        }
}

TEST_F(SoldierTest, HandsReachTheirGoalsForAsLongAsSomebodyAsks)
{
    Animator& soldier = MakeSoldier();
    const Vector3 wheel{-0.2f, 1.2f, 0.45f};
    Mind& mind = soldier.GetComponent<Mind>();
    // The goals are given in world space and at full weight, so the hand has to be there exactly
    // and not part of the way.
    mind.wish = [&](Animator& animator) {
        animator.SetIKPosition(AvatarIKGoal::LeftHand, wheel);
        animator.SetIKPositionWeight(AvatarIKGoal::LeftHand, 1);
        animator.SetIKRotation(AvatarIKGoal::LeftHand, Quaternion::Euler({0, 40, 0}));
        animator.SetIKRotationWeight(AvatarIKGoal::LeftHand, 1);
    };
    Engine::Run(0.1f);
    EXPECT_LT(Distance(GetPlace(soldier, HumanBodyBones::LeftHand), wheel), 0.01f);
    EXPECT_LT(Angle(soldier.GetBoneTransform(HumanBodyBones::LeftHand)->GetRotation(),
                    Quaternion::Euler({0, 40, 0})),
              1);
    const LogRecorder log;
    // Throws before it sets a goal. The exception must not leave the run, and a goal lasts only
    // for the frame that asked for it, so the hand goes back to the animation.
    mind.wish = [](Animator&) { throw std::runtime_error("no such target"); };
    Engine::Run(0.1f);
    EXPECT_GT(Distance(GetPlace(soldier, HumanBodyBones::LeftHand), wheel), 0.1f);
}

TEST_F(SoldierTest, StandsInMenusWithWhatHeWasGiven)
{
    Animator& soldier = MakeSoldier({}, "preview");
    // One soldier goes through all rows, so each state has to be reachable from the one before.
    // The last row returns to pose 0 and finds "guard" with stance 2 as well as with 0; only
    // stance 1 kneels.
    for (const auto& [stance, pose, state] :
         {std::tuple{0, 0, "guard"}, {1, 0, "kneel"}, {2, 2, "launcher"}, {0, 3, "thing"}, {2, 0, "guard"}})
    {
        soldier.SetInteger("stance", stance);
        soldier.SetInteger("pose", pose);
        Engine::Run(0.5f);
        EXPECT_EQ(soldier.GetStateName(), state);
    }
}

TEST_F(SoldierTest, TheSameSeedGivesTheSameMovements)
{
    const auto play = [] {
        World::Clear();
        // After the clearing, so that soldiers of an earlier round draw no more numbers, and
        // before the new ones are made, so that whatever they draw is repeatable from the start.
        Random::Seed(7);
        std::vector<Animator*> soldiers;
        for (int i = 0; i < 5; ++i)
        {
            soldiers.push_back(&MakeSoldier({static_cast<float>(i), 0, 0}));
            soldiers.back()->SetBool("idle", true);
        }
        std::vector<Vector3> places;
        // Twenty seconds with five soldiers give 100 places, ordered by second and then by
        // soldier.
        for (int second = 0; second < 20; ++second)
        {
            Engine::Run(1);
            for (Animator* soldier : soldiers)
                places.push_back(GetPlace(*soldier, HumanBodyBones::Head));
        }
        return places;
    };
    const std::vector<Vector3> first = play();
    // Compared without any tolerance: the second round has to repeat the first exactly.
    EXPECT_EQ(first, play());
    // The last two entries are the fifth and fourth soldier at the same second. They stand 1 m
    // apart along x, so heads moving in step would differ by just that.
    EXPECT_NE(first.end()[-1] - first.end()[-2], Vector3(1, 0, 0)) << "but not all look about at once";
}
} // namespace
