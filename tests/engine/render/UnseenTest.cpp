/*
 * Places soldiers before and behind a camera, tells them all to crouch and checks how much of the
 * work each animator did. The height of the hips shows whether bones were moved, the name of the
 * state whether the animation went on at all. Then the camera turns round, and those left behind
 * have to catch up.
 */
#include "support/OffScreen.h"
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/render/Camera.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace
{
// `ahead` is the place along z, negative behind the camera. `more` goes in after the components,
// so it has to begin with a comma.
Animator& MakeSoldier(float ahead, AnimatorCullingMode mode, const std::string& more = "")
{
    const std::string text = R"({ "use": "models/figure", "components": {
        "Animator": { "controller": "content:animators/soldier" } })" +
                             more + "}";
    Animator& soldier = Instantiate(ReadTemplate(text, "soldier"), {.position = Vector3{0, 0, ahead}})
                            .GetComponent<Animator>();
    soldier.cullingMode = mode;
    return soldier;
}

float GetHeight(Animator& soldier)
{
    return soldier.GetBoneTransform(HumanBodyBones::Hips)->GetPosition().y;
}
} // namespace

TEST(Unseen, AnimatorsSaveWorkButStayWhereShotsMustFindThem)
{
    Engine::Start(InProject("content"));
    OffScreen screen(64, 64);
    Painter painter;
    Camera& camera =
        Instantiate(ReadTemplate(R"({ "components": { "Camera": { "shadowRange": 0 } } })", "eye"))
            .GetComponent<Camera>();
    using enum AnimatorCullingMode;
    Animator& seen = MakeSoldier(10, CullUpdateTransforms);
    Animator& unseen = MakeSoldier(-10, CullUpdateTransforms);
    // Stands out of sight like the one before it, but a collider hangs on its hips. Its bones must
    // move all the same, or a shot would meet the collider where the soldier no longer is.
    Animator& target =
        MakeSoldier(-12, CullUpdateTransforms,
                    R"(, "children": [ { "name": "hips", "components": { "BoxCollider": {} } } ])");
    Animator& stopped = MakeSoldier(-14, CullCompletely);
    // Draws before each step of the engine, so the animators go by a fresh picture. 30 frames are
    // half a second, time enough to crouch.
    const auto run = [&] {
        for (int frame = 0; frame < 30; ++frame)
        {
            painter.Draw(camera);
            Engine::Run(1 / 60.0f);
        }
    };
    for (Animator* soldier : {&seen, &unseen, &target, &stopped})
        soldier->SetBool("crouched", true);
    run();
    EXPECT_LT(GetHeight(seen), 0.6f);
    // The hips are still up while the state is already "crouch": only the writing of bones was
    // saved. The stopped one hasn't even left "stand".
    EXPECT_GT(GetHeight(unseen), 0.9f);
    EXPECT_LT(GetHeight(target), 0.6f);
    EXPECT_EQ(unseen.GetStateName(), "crouch");
    EXPECT_EQ(stopped.GetStateName(), "stand");

    // Half a turn brings the soldiers at negative z into view. Nobody sets "crouched" again, so
    // the stopped one must still have it from before.
    camera.GetTransform().SetRotation(Quaternion::Euler({0, 180, 0}));
    run();
    EXPECT_LT(GetHeight(unseen), 0.6f);
    EXPECT_EQ(stopped.GetStateName(), "crouch");
    World::Clear();
}
