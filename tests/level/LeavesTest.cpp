/*
 * Compares, for each plant of the scenery that has a sight-blocking collider, what the camera
 * draws with what a ray through the same pixel meets. Pixels drawn but not blocked and pixels
 * blocked but not drawn are summed separately over six views, two yaws by three sideways offsets,
 * and each sum must stay below a fifth of the drawn pixels.
 */
#include "support/Eye.h"
#include "support/Project.h"

#include "core/Layers.h"
#include "engine/content/Content.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "game/Game.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
bool HasLeaves(const GameObject& plant)
{
    return std::ranges::any_of(plant.FindAllInChildren<Collider>(true), [](const Ref<Collider>& collider) {
        return collider->GetLayer() == Layer::SightBlocker;
    });
}
} // namespace

/// As high as soldiers are, whatever hides them from the player hides them from bots.
TEST(Leaves, HideWhatTheyCover)
{
    Game::Start(InProject("content"));
    Eye eye({});
    eye.camera.orthographic = true;
    eye.camera.orthographicSize = 1;
    eye.camera.clearing = 0;
    int plants = 0;
    for (const std::string& name : Content::List("scenery"))
    {
        const Ref<GameObject> blueprint = Content::Get<GameObject>("scenery/" + name);
        if (!HasLeaves(*blueprint))
            continue;
        ++plants;
        GameObject& plant = Instantiate(*blueprint);
        World::RunFrame(1 / 60.0f);
        int drawn = 0, transparent = 0, unseen = 0; // pixels
        for (const float yaw : {0.0f, 45.0f})
            for (const float x : {-2.0f, 0.0f, 2.0f})
            {
                const Quaternion turn = Quaternion::Euler({0, yaw, 0});
                eye.camera.GetTransform().SetPositionAndRotation(turn * Vector3{x, 1, -12}, turn);
                eye.Look();
                for (int pixel = 0; pixel < Eye::side * Eye::side; pixel += 3)
                {
                    const int column = pixel % Eye::side, row = pixel / Eye::side;
                    // The picture's rows run opposite to the screen's, hence the flipped row. Each
                    // pixel takes four values, and the offset 3 picks its alpha.
                    const bool isDrawn =
                        eye.picture.pixels.at(((Eye::side - 1 - row) * Eye::side + column) * 4 + 3) > 0;
                    // The added half aims the ray through the middle of the pixel. The camera
                    // stands 12 away, so a length of 30 passes right through the plant.
                    const bool hides =
                        Physics::Raycast(eye.camera.ScreenPointToRay({static_cast<float>(column) + 0.5f,
                                                                      static_cast<float>(row) + 0.5f}),
                                         30, Layers::opaque)
                            .has_value();
                    drawn += isDrawn;
                    transparent += isDrawn && !hides;
                    unseen += hides && !isDrawn;
                }
            }
        // Both comparisons are strict, so a plant that draws nothing fails as well: 0 < 0 is
        // false.
        EXPECT_LT(transparent, drawn * 0.2f) << name;
        EXPECT_LT(unseen, drawn * 0.2f) << name;
        // It has to be gone at once, or it would stand in the view of the next plant.
        DestroyNow(plant);
    }
    EXPECT_GT(plants, 10);
}
