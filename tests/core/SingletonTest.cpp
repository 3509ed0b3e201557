/*
 * Checks how two kinds of singletons come and go, and how a pool hands out game objects again. The
 * fixture registers the classes before each test and clears the world after it, since a singleton
 * left over would be found by the next test.
 */
#include "core/GameObjectPool.h"
#include "core/SingletonBehavior.h"
#include "core/SingletonComponent.h"
#include "engine/scene/Register.h"

#include <gtest/gtest.h>

namespace
{
// GetInstance makes one, on an object named after the class, when there is none.
class Ledger : public SingletonBehavior<Ledger>
{
public:
    static void Describe(Class<Ledger>&) {}
};

// GetInstance makes none: it stays empty until somebody adds the component.
class Herald : public SingletonComponent<Herald>
{
public:
    static void Describe(Class<Herald>&) {}
};

class Singletons : public testing::Test
{
protected:
    Singletons()
    {
        RegisterSceneClasses();
        Register<Ledger>();
        Register<Herald>();
    }
    // Unloading the scene would not be enough, as Ledger outlives that.
    ~Singletons() override { World::Clear(); }
};
} // namespace

TEST_F(Singletons, AppearWhenAskedForAndOutliveScenes)
{
    Ledger& ledger = Ledger::GetInstance();
    EXPECT_EQ(ledger.GetGameObject().name, "Ledger");
    EXPECT_EQ(&Ledger::GetInstance(), &ledger);
    Scene::GetActive().Unload();
    World::RunFrame(0.02f);
    EXPECT_EQ(&Ledger::GetInstance(), &ledger);
    DestroyNow(ledger.GetGameObject());
    EXPECT_EQ(World::FindAll<Ledger>().size(), 0u);
    EXPECT_EQ(Ledger::GetInstance().GetGameObject().name, "Ledger") << "a new one";
}

TEST_F(Singletons, SecondOnesEndThemselves)
{
    EXPECT_FALSE(Herald::GetInstance());
    const Ref<Herald> first = GameObject::Create("first").AddComponent<Herald>();
    const Ref<GameObject> second = GameObject::Create("second");
    // The later one takes its whole game object along, at once and without waiting for a frame.
    second->AddComponent<Herald>();
    EXPECT_FALSE(second);
    EXPECT_EQ(Herald::GetInstance(), first);
    World::RunFrame(0.02f);
    DestroyNow(first->GetGameObject());
    EXPECT_FALSE(Herald::GetInstance());
    EXPECT_TRUE(GameObject::Create("third").AddComponent<Herald>().IsActiveAndEnabled());
}

TEST_F(Singletons, PoolReusesWhatIsStillThere)
{
    const Ref<GameObject> prototype = GameObject::Create("Coin");
    GameObjectPool pool(2);
    std::vector<Ref<GameObject>> coins;
    for (int i = 0; i < 4; ++i)
        coins.push_back(pool.Alloc(prototype));
    for (const Ref<GameObject>& coin : coins)
        pool.Recycle(coin);
    World::RunFrame(0.02f);
    EXPECT_FALSE(coins[3]) << "one more than its size is kept";
    DestroyNow(*coins[1]);
    // The pool still knows 0, 1 and 2. They return in the order they were recycled, the destroyed
    // 1 is passed over, and the third request finds nothing left and gets a new object.
    EXPECT_EQ(pool.Alloc(prototype), coins[0]);
    EXPECT_TRUE(coins[0]->IsActive());
    EXPECT_EQ(pool.Alloc(prototype), coins[2]);
    EXPECT_NE(pool.Alloc(prototype), Ref<GameObject>());
    EXPECT_FALSE(pool.Alloc({}));
}
