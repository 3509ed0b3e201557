/*
 * Sets simple colliders and a rigid body into a world and checks what the physics answers. The
 * first test changes one scene step by step and asks again after each change, so its lines depend
 * on their order; the second lets time run and looks at where a crate ends up.
 */
#include "support/TestWorld.h"

#include "engine/Engine.h"
#include "engine/math/Maths.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Listeners.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/render/Terrain.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace
{
class PhysicsTest : public testing::Test, protected TestWorld
{
protected:
    static std::string Name(const std::optional<RaycastHit>& hit)
    {
        return hit ? hit->collider->GetGameObject().name : "";
    }
};
} // namespace

TEST_F(PhysicsTest, RaysMeetWhatIsThereNow)
{
    const Ray ahead{{0, 0, -5}, Vector3::forward};
    auto& box = Add<BoxCollider>("Box", {0, 0, 5});
    auto hit = Physics::Raycast(ahead);
    ASSERT_EQ(Name(hit), "Box");
    // The box is one metre deep around z = 5, so its front is at 4.5, and from -5 that is 9.5
    // away.
    EXPECT_NEAR(hit->distance, 9.5f, 1e-4f);
    EXPECT_EQ(hit->normal, -Vector3::forward);

    auto& ball = Add<SphereCollider>("Ball", {0, 0, 2}, Layer::Vehicle);
    EXPECT_EQ(Name(Physics::Raycast(ahead)), "Ball");
    EXPECT_EQ(Name(Physics::Raycast(ahead, 100, Layer::Scenery)), "Box") << "only the scenery was asked for";
    const Ref<Collider> ignored = ball;
    EXPECT_EQ(Name(Physics::Raycast(ahead, 100, allLayers, {&ignored, 1})), "Box");
    ball.SetEnabled(false);
    EXPECT_EQ(Name(Physics::Raycast(ahead)), "Box");
    // At x = 3 the box spans 2.5 to 3.5, clear of the ray.
    box.GetTransform().SetPosition({3, 0, 5});
    EXPECT_EQ(Name(Physics::Raycast(ahead)), "");
    ball.SetEnabled(true);
    ball.GetGameObject().SetLayer(Layer::Ignored);
    EXPECT_EQ(Name(Physics::Raycast(ahead)), "") << "rays ignore it unless told otherwise";
    EXPECT_EQ(Name(Physics::Raycast({{0, 0, 2}, Vector3::forward}, 100, allLayers)), "") << "from inside";
}

TEST_F(PhysicsTest, BodiesFallAndComeToRest)
{
    Add<BoxCollider>("Ground", {0, -0.5f, 0}).GetTransform().SetLocalScale({50, 1, 50});
    auto& box = Add<BoxCollider>("Crate", {0, 3, 0});
    auto& body = box.GetGameObject().AddComponent<Rigidbody>();
    Engine::Run(0.5f);
    // Half a second at about 9.8 m/s² gives 4.9 m/s; the crate has sunk some 1.2 of its 2.5 metres
    // and is still in the air.
    EXPECT_NEAR(body.GetVelocity().y, -4.9f, 0.2f);
    Engine::Run(5);
    // The ground's top is at y = 0, so a crate one metre high rests with its middle at 0.5.
    EXPECT_NEAR(body.GetPosition().y, 0.5f, 0.02f);
    EXPECT_TRUE(body.IsSleeping());
}
