/*
 * Checks what stands about on a battlefield and what shots leave there: things that break, barrels
 * that blow up in a chain, obstacles for bullets, marks on surfaces and smoke. Each case gets a
 * level of its own, so that wreckage and marks of one can't change the next. The pattern is to put
 * prefabs and soldiers in, let simulated time pass with TestLevel::Run, and then ask flags,
 * health, rays or mesh bounds what has happened.
 */
#include "support/Recruit.h"
#include "support/TestLevel.h"
#include "support/TestWorld.h"

#include "battle/ActorManager.h"
#include "core/Layers.h"
#include "engine/content/Content.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "soldiers/Fighter.h"
#include "weapons/DecalManager.h"
#include "weapons/Destructible.h"
#include "weapons/projectiles/Projectile.h"

#include <gtest/gtest.h>

TEST(Destructible, BreaksUnderWhatIsStrongEnough)
{
    struct Case
    {
        const char *what, *thing;
        float blastAt; // metres; 0: a rifle instead
        int seconds;
        bool isBroken;
    };
    for (const Case& row :
         {Case{"a burst", "fence", 0, 1, true}, Case{"a crate withstands it", "crate", 0, 1, false},
          Case{"but not for ever", "crate", 0, 6, true}, Case{"a blast", "crate", 1.5f, 1, true},
          Case{"far away", "crate", 7, 1, false}})
    {
        const TestLevel level;
        GameObject& thing = Instantiate(Content::Get<GameObject>(std::string("scenery/") + row.thing),
                                        {.position = Vector3{0, 0, 0}});
        Recruit& rifleman = Recruit::Add(0, {0, 0, -6}, 0, "ak47");
        // Over the 6 m to the thing a slope of -0.12 lowers the line of fire by about 0.72 m. In
        // the blast cases he looks up and holds his fire, so that only the explosion can do
        // damage.
        rifleman.view = {0, row.blastAt > 0 ? 1.0f : -0.12f, 1};
        TestLevel::Run(2);
        rifleman.fires = row.blastAt == 0;
        // The blast reaches 6 m: at 1.5 m the crate lies well within it, at 7 m outside.
        if (row.blastAt > 0)
            ActorManager::Explode({}, {row.blastAt, 0.5f, 0},
                                  {.damage = 600, .damageRange = 6, .balanceRange = 6},
                                  ArmorRating::HeavyArms, false);
        TestLevel::Run(static_cast<float>(row.seconds));
        EXPECT_EQ(thing.FindInChildren<Destructible>(true)->isDead, row.isBroken)
            << row.thing << ": " << row.what;
        // The ray runs from z -2 to z 2, straight across the place of the thing. Being marked as
        // dead isn't enough: its collider has to be out of the way as well, and an unbroken thing
        // must still block.
        EXPECT_EQ(!Physics::Raycast({{0.1f, 0.5f, -2}, {0, 0, 1}}, 4, Layer::Scenery), row.isBroken)
            << "nothing is left in the way";
    }
}

TEST(Destructible, BarrelsSetEachOtherOff)
{
    const TestLevel level;
    Fighter& bystander = Recruit::Add(1, {6, 0, 0}).GetFighter();
    std::vector<Ref<Destructible>> barrels;
    // The barrels stand 2 m apart and the bystander 2 m beyond the last. Only the first one is
    // damaged by hand, so the death of the third and his wound prove that the blast was passed on.
    for (const float x : {0.0f, 2.0f, 4.0f})
        barrels.push_back(
            Instantiate(Content::Get<GameObject>("scenery/barrels"), {.position = Vector3{x, 0, 0}})
                .FindInChildren<Destructible>());
    TestLevel::Run(0.1f);
    barrels[0]->Damage({}, 100);
    // No frame has run since the damage, so a neighbour that is dead already would have gone off
    // within the same call.
    EXPECT_FALSE(barrels[1]->isDead) << "it takes a moment";
    TestLevel::Run(1);
    EXPECT_TRUE(barrels[2]->isDead);
    EXPECT_LT(bystander.health, bystander.maxHealth);
}

TEST(ShotBlocker, StopsShotsAndNobodyElse)
{
    struct Case
    {
        const char *thing, *part;
        Vector3 place;
    };
    for (const Case& row : {Case{"landscapes/capture-point", "the pole", {0, 1.2f, 0}},
                            {"landscapes/capture-point", "the crates", {0.3f, 0.2f, 0.85f}},
                            {"scenery/flag", "the pole", {0, 1.2f, 0}},
                            {"scenery/radar", "the dish", {0, 7.6f, 0}},
                            {"scenery/windmill", "the sails", {3, 11.4f, 3.3f}}})
    {
        const TestLevel level;
        Instantiate(Content::Get<GameObject>(row.thing), {});
        TestLevel::Run(0.1f);
        // The ray starts 4 m in front of the part and is 5 m long, so it ends 1 m behind the spot
        // where the part should be.
        const Ray shot{row.place + Vector3{0, 0, 4}, -Vector3::forward};
        const auto hit = Physics::Raycast(shot, 5, Layers::shootable);
        ASSERT_TRUE(hit) << row.thing << ": " << row.part;
        // The same ray, ended 5 cm behind the first hit, must find nothing walkable: what stops
        // the shot there is no obstacle on the layers for walking.
        EXPECT_FALSE(Physics::Raycast(shot, hit->distance + 0.05f, Layers::walkable)) << row.thing;
    }
}

TEST(DecalManager, NewMarksTakeThePlacesOfTheOldest)
{
    const TestLevel level;
    // Marks show in the bounds only once the drawer has rebuilt its mesh, hence the short run
    // before each look. The bounds cover all marks of that drawer together, so the tests place
    // marks far apart and read the outermost x.
    const auto getMarks = [] {
        TestLevel::Run(0.05f);
        const Ref<GameObject>& drawer = DecalManager::instance->decalDrawers.at(0);
        return drawer->GetComponent<MeshRenderer>().GetBounds();
    };
    const auto mark = [](float x, float z) {
        DecalManager::AddDecal({x, 0, z}, Vector3::up, 0.5f, DecalManager::DecalType::Impact);
    };
    EXPECT_LT(getMarks().GetMax().x, 0.1f);
    mark(50, 0);
    EXPECT_GT(getMarks().GetMax().x, 49);
    TestWorld::AddBox({-20, 1, 0}, {1, 2, 1});
    // Drawn, this mark would pull the smallest x down to about -20, so a value above -1 shows that
    // it was refused.
    DecalManager::AddDecal({-20.48f, 2, 0}, Vector3::up, 0.6f, DecalManager::DecalType::Impact);
    EXPECT_GT(getMarks().GetMin().x, -1) << "there is too little wall below it";
    // A hundred newer marks at x 5 push out the one at x 50, and the largest x falls from over 49
    // to below 10.
    for (int i = 0; i < 100; ++i)
        mark(5, 5);
    EXPECT_LT(getMarks().GetMax().x, 10) << "the first one is gone";
}

TEST(SmokeScreen, HidesWhoeverIsBehindItForAWhile)
{
    const TestLevel level;
    const Fighter& a = Recruit::Add(0, {0, 0, -15}).GetFighter();
    const Fighter& b = Recruit::Add(1, {0, 0, 15}, 180).GetFighter();
    TestLevel::Run(2);
    EXPECT_TRUE(ActorManager::ActorsCanSeeEachOther(a, b));
    Projectile& grenade =
        Instantiate(Content::Get<Projectile>("projectiles/grenade-smoke"), {.position = Vector3{0, 0.2f, 0}});
    // Nearly without speed the grenade stays in the middle, on the line between the two soldiers,
    // where its smoke has to hide them. They are blind to each other after 4 seconds and see again
    // after 30.
    grenade.configuration.speed = 0.1f;
    TestLevel::Run(4);
    EXPECT_FALSE(ActorManager::ActorsCanSeeEachOther(a, b));
    TestLevel::Run(26);
    EXPECT_TRUE(ActorManager::ActorsCanSeeEachOther(a, b));
}
