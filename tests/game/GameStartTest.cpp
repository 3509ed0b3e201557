/*
 * Starts a level under a game mode that throws from two of its steps, and checks that the rest of
 * the start still goes on in its order. FailingMode writes down which vehicles exist at each step
 * before it throws; the test then compares that story, and what stands there afterwards.
 */
#include "support/TestLevel.h"

#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "engine/content/Template.h"
#include "engine/platform/Log.h"
#include "engine/scene/Register.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "modes/GameModeBase.h"
#include "soldiers/Fighter.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace
{
// Positions are cut to whole numbers, and the order is the one in which World::FindAll gives the
// vehicles.
std::string ListVehicles()
{
    std::string places;
    for (const Ref<Vehicle>& vehicle : World::FindAll<Vehicle>())
        places += (vehicle->isTurret ? "turret " : "vehicle ") +
                  std::to_string(static_cast<int>(vehicle->GetTransform().GetPosition().x)) + ", ";
    return places;
}

/// Notes what is there whenever it is called, and then fails.
class FailingMode : public GameModeBase
{
public:
    static void Describe(Class<FailingMode>&) {}

    void StartGame() override
    {
        GameModeBase::StartGame();
        story += ActorManager::instance->player ? "The player's soldier exists. " : "";
        story += "Mode starts: " + ListVehicles();
        throw std::runtime_error("no rules");
    }
    void SetupOrders() override
    {
        story += "Orders: " + ListVehicles();
        throw std::runtime_error("no orders");
    }

    static inline std::string story;
};
} // namespace

TEST(GameStart, KeepsItsOrderWhateverFails)
{
    GameModeParameters parameters = TestLevel::GetParameters();
    parameters.noTurrets = parameters.noVehicles = false;
    Register<FailingMode>();
    parameters.gameModePrefab = ReadTemplate(R"({"components": {"FailingMode": {}}})", "failing mode");
    TestLevel level("spawners", parameters);
    TestLevel::Run(0.1f);
    // The turrets come between the start of the mode and its orders, the vehicles at -155 and 145
    // only after the orders, and by then none is at 0.
    EXPECT_EQ(
        FailingMode::story,
        "The player's soldier exists. Mode starts: vehicle 0, Orders: vehicle 0, turret -145, turret 155, ");
    EXPECT_EQ(ListVehicles(), "turret -145, turret 155, vehicle -155, vehicle 145, ");
    EXPECT_EQ(level.log.exceptions.size(), 3u);
    level.log.exceptions.clear();
}
