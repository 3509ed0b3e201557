#include "support/TestLevel.h"

#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Instantiate.h"
#include "soldiers/Fighter.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

namespace
{
void AddWall(const Vector3& place, const Vector3& size)
{
    GameObject& wall = GameObject::Create("Wall");
    wall.GetTransform().SetPosition(place + Vector3::up);
    wall.AddComponent<BoxCollider>().size = size;
}
} // namespace

TEST(Maneuver, DriversGetOutOfADeadEnd)
{
    for (const char* const name : {"jeep", "carrier", "tank"})
    {
        SCOPED_TRACE(name);
        const TestLevel level;
        const Vector3 start{0, 0.3f, -60}, goal{0, 0, 40};
        AddWall({0, 0, -54}, {14, 2, 0.5f});
        AddWall({-7, 0, -60}, {0.5f, 2, 12});
        AddWall({7, 0, -60}, {0.5f, 2, 12});
        Vehicle& vehicle =
            Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + name), {.position = start});
        const Ref<AiActorController> bot = ActorManager::FindBot(TestLevel::AddSoldier(0, {0, 0, -75}));
        Squad& squad = *new Squad({bot}, {}, {}, vehicle, 0);
        squad.allowRequestNewOrders = false;
        ASSERT_TRUE(bot->GetFighter().EnterVehicle(vehicle));
        bot->Goto(goal);
        TestLevel::Run(45);
        EXPECT_FALSE(vehicle.stuck);
        EXPECT_LT(Distance(vehicle.GetTransform().GetPosition(), goal), 15);
    }
}
