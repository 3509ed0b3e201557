/*
 * Stands one soldier in magma and another 12 units away: the first must lose 50 health within 0.3
 * seconds and nothing more by 1.3, while the second keeps all of his.
 */
#include "support/TestLevel.h"

#include "engine/content/Content.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "soldiers/Fighter.h"
#include "support/TestWorld.h"

TEST(Magma, BurnsWhoeverStandsInIt)
{
    TestLevel level;
    GameObject& magma =
        Instantiate(Content::Get<GameObject>("markers/magma"), {.position = Vector3{0, 0.2f, 0}});
    magma.GetTransform().SetLocalScale({6, 1, 6});
    const Fighter &burning = TestLevel::AddSoldier(0, {0, 0, 0}),
                  &safe = TestLevel::AddSoldier(0, {12, 0, 0});
    const float health = burning.health;
    TestLevel::Run(0.3f);
    EXPECT_EQ(burning.health, health - 50);
    TestLevel::Run(1);
    EXPECT_EQ(burning.health, health - 50); // every two seconds
    EXPECT_EQ(safe.health, health);
}
