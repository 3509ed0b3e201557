/*
 * Compares what one sees of a soldier with what a shot hits. Eye draws a picture, and Count sends
 * a ray through each of its pixels and adds up where the two disagree. The camera must not move
 * between Look and Count, or rays and picture wouldn't match. One test takes standing soldiers
 * from several sides, the other a recruit who crouches, lies or tumbles; both allow a small share
 * of differences.
 */
#include "support/Eye.h"
#include "support/Project.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"

#include "engine/content/Content.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "game/Game.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"

#include <gtest/gtest.h>

namespace
{
struct Pixels
{
    int seen = 0, missed = 0, unseen = 0; // the latter are hit where nothing is drawn
};

/// Compares each pixel of the picture with a shot at it.
void Count(const Eye& eye, Pixels& all)
{
    // Adds to the sums without resetting them, so several views can be counted together.
    for (int y = 0; y < Eye::side; ++y)
        for (int x = 0; x < Eye::side; ++x)
        {
            // The middle of the pixel, not its corner.
            const Vector2 pixel{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
            // The picture begins with its top row while the screen counts from the bottom, so y =
            // 0 is found in row side - 1. Each pixel has four values, and the fourth, alpha, is
            // above 0 where something was drawn.
            const bool isDrawn = eye.picture.pixels.at(((Eye::side - 1 - y) * Eye::side + x) * 4 + 3) > 0;
            // The camera stands 10 away, so a ray of 20 reaches as far behind the soldier as it
            // does before him.
            const bool isHit =
                Physics::Raycast(eye.camera.ScreenPointToRay(pixel), 20, Layer::Hitbox | Layer::Ragdoll)
                    .has_value();
            all.seen += isDrawn;
            all.missed += isDrawn && !isHit;
            all.unseen += isHit && !isDrawn;
        }
}
} // namespace

TEST(Hitboxes, AreWhereOneSeesASoldier)
{
    Game::Start(InProject("content"));
    Eye eye({0, 0.95f, -10});
    // Parallel rays and a view 1 high, so that two pictures cover a whole soldier: around 1.45
    // from 0.95 to 1.95, around 0.45 from -0.05 to 0.95.
    eye.camera.orthographic = true;
    eye.camera.orthographicSize = 0.5f;
    for (const char* uniform : {"blue", "red"})
        for (const float yaw : {0.0f, 45.0f, 90.0f, 180.0f})
        {
            GameObject& soldier =
                Instantiate(Content::Get<GameObject>(std::string("soldiers/menu-") + uniform),
                            {.rotation = Quaternion::Euler({0, yaw, 0})});
            World::RunFrame(1 / 60.0f);
            Pixels all;
            for (const float height : {1.45f, 0.45f}) // close enough for all details
            {
                eye.camera.GetTransform().SetPosition({0, height, -10});
                eye.Look();
                Count(eye, all);
            }
            // The shares below mean nothing if hardly anything was drawn, so enough pixels must be
            // seen first.
            EXPECT_GT(all.seen, 2000);
            EXPECT_LT(all.missed, all.seen * 0.09f) << uniform << ", " << yaw << " degrees";
            EXPECT_LT(all.unseen, all.seen * 0.07f) << uniform << ", " << yaw << " degrees";
            // Otherwise the next soldier would stand in the same place and both would be drawn and
            // hit.
            DestroyNow(soldier);
        }
}

// The bounds are wider here than for standing soldiers: 12 instead of 9 percent missed, 8 instead
// of 7 hit where nothing is drawn.
TEST(Hitboxes, FollowHimAsHeCrouchesLiesAndTumbles)
{
    struct Case
    {
        const char* what;
        Stance stance;
        bool tumbles = false;
    };
    for (const Case& row : {Case{"crouches", Stance::Crouch}, Case{"lies", Stance::Prone},
                            Case{"tumbles", Stance::Stand, true}})
    {
        const TestLevel level;
        Recruit& recruit = Recruit::Add(1, {});
        recruit.stance = row.stance;
        if (row.tumbles)
            recruit.actor->KnockOver({0, 80, 150});
        // Crouching and lying get the time to be completed, while the tumbling recruit is looked
        // at after 0.6 seconds.
        TestLevel::Run(row.tumbles ? 0.6f : 1.3f);
        const ActiveRaggy& body = *recruit.actor->ragdoll;
        // The camera draws this layer alone. Without it, the ground and the rest of the level
        // would count as seen.
        for (const Ref<GameObject>& shown : {body.animatedObject, body.ragdollObject})
            shown->SetLayer(Layer::Picture);
        Eye eye({});
        eye.camera.orthographic = true;
        eye.camera.orthographicSize = 0.5f;
        eye.camera.cullingMask = Layer::Picture;
        const Vector3 spine = body.HumanBoneTransformActive(HumanBodyBones::Spine).GetPosition();
        for (const float yaw : {0.0f, 90.0f})
        {
            const Quaternion turn = Quaternion::Euler({0, yaw, 0});
            Pixels all;
            // Four views, each 1 by 1, make a square of 2 by 2 around the spine, wide enough for
            // someone who lies. The offset is turned with the camera, so that it looks at the
            // spine from 10 away at either angle.
            for (const float x : {-0.5f, 0.5f})
                for (const float y : {-0.5f, 0.5f})
                {
                    eye.camera.GetTransform().SetPositionAndRotation(spine + turn * Vector3{x, y, -10}, turn);
                    eye.Look();
                    Count(eye, all);
                }
            EXPECT_GT(all.seen, 1000) << row.what;
            EXPECT_LT(all.missed, all.seen * 0.12f) << row.what << ", " << yaw << " degrees";
            EXPECT_LT(all.unseen, all.seen * 0.08f) << row.what << ", " << yaw << " degrees";
        }
    }
}
