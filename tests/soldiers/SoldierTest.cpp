/*
 * Sends soldiers over obstacles, down from heights, up ladders, through water and into death, and
 * checks where and in what state they end up. Most tests place a soldier with Recruit::Add, in the
 * level "course" or on land of their own, let time pass with TestLevel::Run and then read the
 * Actor. States that come and go, such as gliding or swimming, are gathered frame by frame. The
 * places in the tables belong to the shape of the course and have to change with it.
 */
#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "core/Layers.h"
#include "engine/content/Content.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/platform/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "level/WaterLevel.h"
#include "modes/GameModeBase.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/ChangeSkinnedBoneHeirarchy.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

TEST(Soldier, CrossesWhatLiesInHisWay)
{
    struct Case
    {
        const char* what;
        Vector3 from, to;
        // The extremes of his height on the whole way, not the height at which he arrives.
        float highest, lowest; // metres
        bool falls;
    };
    // Both ways over dry land end at the height where they began, so only the highest point proves
    // that he climbed. The pool is the one row with water, which is why its last value stands for
    // falling and for swimming.
    for (const Case& row : {Case{"stairs and a slope", {0, 0, 0}, {0, 0, 16}, 1.5f, 0, false},
                            Case{"a crate and a wall", {10, 0, -2}, {10, 0, 16}, 1, 0, false},
                            Case{"a pool with a beach", {36, 0, -3}, {36, 0, 20}, 0.4f, -2, true}})
    {
        TestLevel level("course");
        const LogRecorder log;
        Recruit& recruit = Recruit::Add(0, row.from, 0, "m4");
        recruit.way = {row.to};
        const Actor& actor = *recruit.actor;
        float highest = 0, lowest = 0;
        bool hasFallen = false, hasSwum = false;
        // He has 1500 frames, or 25 seconds; the loop ends earlier once his way is used up.
        for (int frame = 0; frame < 1500 && !recruit.way.empty(); ++frame)
        {
            TestLevel::Run(1 / 60.0f);
            const float height = actor.GetTransform().GetPosition().y;
            highest = std::max(highest, height);
            lowest = std::min(lowest, height);
            hasFallen |= actor.fallenOver;
            // Swimming counts only while his weapon is put away, so one flag checks both.
            hasSwum |= actor.IsSwimming() && !actor.HasUnholsteredWeapon();
        }
        EXPECT_LT(Distance(actor.Position(), row.to), 0.1f) << row.what;
        EXPECT_NEAR(highest, row.highest, 0.1f) << row.what;
        // Looser than the highest point: in the pool anything from -2.7 to -1.3 will do.
        EXPECT_NEAR(lowest, row.lowest, 0.7f) << row.what;
        EXPECT_EQ(hasFallen, row.falls) << row.what;
        EXPECT_EQ(hasSwum, row.falls) << row.what;
        // He needs a moment on dry land to draw his weapon again.
        TestLevel::Run(1);
        EXPECT_TRUE(actor.HasUnholsteredWeapon()) << row.what;
        // The text is fetched only if the check fails, so an empty log is never asked for its last
        // entry.
        EXPECT_EQ(log.Count(LogKind::Exception), 0) << log.texts.back();
    }
}

TEST(Soldier, FallsFromHeightsOrOpensHisParachute)
{
    struct Case
    {
        const char* what;
        float height;
        bool hasParachute;
        float damage;
    };
    // A fall from 5 metres is free, and beyond that the damage grows with the height. The margin
    // below is 12, so the house may cost 38 to 62. The parachute makes the highest fall harmless.
    for (const Case& row : {Case{"a low wall", 5, false, 0}, Case{"a house", 18, false, 50},
                            Case{"a mast", 42, false, 152}, Case{"a tower", 60, true, 0}})
    {
        TestLevel level("course");
        Actor& actor = *Recruit::Add(0, {80, row.height, 0}).actor;
        actor.canDeployParachute = row.hasParachute;
        bool hasGlided = false;
        // Twelve seconds have to be enough for the slowest row to land, and for whoever fell hard
        // to stand up again.
        for (int frame = 0; frame < 720; ++frame)
        {
            TestLevel::Run(1 / 60.0f);
            // Gathered in each frame, because a look at the end would come after the landing.
            hasGlided |= actor.parachuteDeployed;
        }
        EXPECT_EQ(hasGlided, row.hasParachute) << row.what;
        EXPECT_NEAR(actor.maxHealth - actor.health, row.damage, 12) << row.what;
        EXPECT_FALSE(actor.fallenOver) << row.what;
        EXPECT_NEAR(actor.Position().y, 0, 0.01f) << row.what;
    }
}

TEST(Soldier, DoesNotGlideIntoAHillsideOnWhichHeLay)
{
    TestLevel level("course");
    GameObject& hill = GameObject::Create("Hill");
    hill.AddComponent<BoxCollider>();
    // The box is centred at height 0 and tilted by 50 degrees, so a steep slope rises out of the
    // ground.
    hill.GetTransform().SetPositionAndRotation({80, 0, 100}, Quaternion::Euler({50, 0, 0}));
    hill.GetTransform().SetLocalScale({40, 20, 60});
    // Looks from 50 metres above the place to 50 metres below it. The result is used unasked, so
    // something walkable has to lie there.
    const auto getGround = [](const Vector3& below) {
        return Physics::Raycast({below + Vector3{0, 50, 0}, -Vector3::up}, 100, Layers::walkable)->point.y;
    };
    // He starts 0.4 metres inside the slope, like somebody who gets up from where his body lay.
    Actor& actor = *Recruit::Add(0, {80, getGround({80, 0, 100}) - 0.4f, 100}).actor;
    actor.DeployParachute();
    TestLevel::Run(1);
    EXPECT_FALSE(actor.parachuteDeployed);
    // Measured again at the place where he is now, since he may have moved along the slope in that
    // second.
    EXPECT_NEAR(actor.Position().y, getGround(actor.Position()), 0.2f);
}

namespace
{
// The land is centred on its position: with a size of 256 it reaches from -128 to 128 along x and
// z. No heights are written, so it lies flat at the given height.
void AddLand(float height)
{
    auto& land = GameObject::Create("Land").AddComponent<Terrain>();
    land.GetTransform().SetPosition({0, height, 0});
    land.size = 256;
    land.SetResolution(65, 64);
    land.GetGameObject().AddComponent<TerrainCollider>();
}
} // namespace

TEST(Soldier, FallsOntoTheGroundFromASeatBelowIt)
{
    TestLevel level;
    AddLand(5);
    // Two metres below the land, which lies at 5. He has to come out on top of it rather than fall
    // on for ever.
    Actor& actor = *Recruit::Add(0, {0, 3, 0}).actor;
    actor.KnockOver({});
    TestLevel::Run(2);
    EXPECT_GT(actor.Position().y, 5);
}

TEST(Soldier, DoesNotSwimBelowTheLand)
{
    const TestLevel level;
    GameObject& sea = GameObject::Create("Sea");
    sea.GetTransform().SetPosition({0, 20, 0});
    sea.AddComponent<WaterLevel>();
    AddLand(25);
    // The land ends at x = 128, so he starts four metres outside it in the open sea, and his way
    // leads 28 metres in under the land.
    Recruit& swimmer = Recruit::Add(0, {132, 18.5f, 0});
    swimmer.way = {{100, 18.5f, 0}};
    TestLevel::Run(1);
    // At first he still swims near the surface at 20. Four seconds later he has to be up on the
    // land at 25; a swimmer below it would still be near 20.
    EXPECT_LT(swimmer.actor->Position().y, 21);
    TestLevel::Run(4);
    EXPECT_GT(swimmer.actor->Position().y, 24);
}

TEST(Soldier, LeavesLaddersWhereHeIs)
{
    struct Case
    {
        const char* where;
        float height;
        Vector3 exit;
    };
    // Near the bottom he steps down to the ground and near the top up to 5, two metres further on.
    // In between he leaves at his own height.
    for (const Case& row :
         {Case{"at the bottom", 0.4f, {20, 0, 4.7f}}, Case{"half way", 2.5f, {20, 2.5f, 4.7f}},
          Case{"at the top", 4.8f, {20, 5, 6.7f}}})
    {
        TestLevel level("course");
        Actor& actor = *Recruit::Add(0, {20, 0, 4}, 90).actor;
        actor.KnockOver({}); // and catches hold of it
        actor.GetOnLadderAtHeight(*World::Find<Ladder>(), row.height);
        TestLevel::Run(0.1f);
        EXPECT_FALSE(actor.fallenOver);
        EXPECT_NEAR(actor.Position().y, row.height, 0.01f) << row.where;
        // He was recruited with a turn of 90, so it is the ladder that has turned him.
        EXPECT_GT(actor.GetTransform().GetForward().z, 0.99f) << "he faces it";
        actor.ExitLadder();
        EXPECT_LT(Distance(actor.GetTransform().GetPosition(), row.exit), 0.01f) << row.where;
        EXPECT_FALSE(actor.CanEnterSeat()) << "for a moment";
    }
}

TEST(Soldier, DrawsHisWeaponAgainWhenHisHandsAreFree)
{
    TestLevel level("course");
    // One soldier loses the use of his hands to the water and then a ladder, the other to a fall.
    Actor& swimmer = *Recruit::Add(0, {36, -1.5f, 8}, 0, "m4").actor;
    Actor& fallen = *Recruit::Add(0, {0, 0, -10}, 0, "m4").actor;
    TestLevel::Run(0.5f);
    EXPECT_TRUE(swimmer.IsSwimming());
    swimmer.GetOnLadderAtHeight(*World::Find<Ladder>(), 4.8f);
    fallen.KnockOver({});
    TestLevel::Run(0.5f);
    // His weapon is exchanged while he still lies there, so the new one can't be drawn at once and
    // has to be remembered until he is up.
    fallen.DropWeapon(0);
    fallen.EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/awp"), 0, true);
    swimmer.ExitLadder();
    TestLevel::Run(6);
    EXPECT_FALSE(fallen.fallenOver);
    EXPECT_TRUE(swimmer.HasUnholsteredWeapon()) << "he has come out of the water by a ladder";
    EXPECT_TRUE(fallen.HasUnholsteredWeapon()) << "somebody has given him another one";
    // The first is forced into his hands. The second is not, but it replaces the very weapon that
    // he holds and so has to become the active one too.
    for (const bool isForced : {true, false})
        fallen.EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/usp"), 1, isForced);
    EXPECT_EQ(fallen.activeWeapon, fallen.weapons[1]) << "in the place of the one that he held";
}

TEST(Soldier, GetsUpOrStaysDeadUntilHeIsSentAgain)
{
    TestLevel level;
    GameModeBase::instance->CancelInvoke(); // nobody else brings him back
    Actor& actor = *Recruit::Add(0, {0, 0, 0}, 0, "m4").actor;
    actor.KnockOver({0, 100, -250});
    TestLevel::Run(1);
    EXPECT_TRUE(actor.fallenOver);
    EXPECT_FALSE(actor.activeWeapon->GetGameObject().IsActive());
    TestLevel::Run(6);
    EXPECT_FALSE(actor.fallenOver);
    EXPECT_TRUE(actor.activeWeapon->GetGameObject().IsActive());

    actor.Damage({}, {.healthDamage = 1000, .impactForce = {100, 50, 0}});
    // Both hold at once, with no frame in between. He is the only one on his team, so his death
    // leaves nobody.
    EXPECT_TRUE(actor.IsReadyToSpawn());
    EXPECT_TRUE(ActorManager::AllActorsOnTeamAreDead(0));
    EXPECT_FALSE(actor.HasUnholsteredWeapon());
    TestLevel::Run(12);
    EXPECT_FALSE(actor.ragdoll->animatedObject->IsActive());
    EXPECT_TRUE(actor.hipRigidbody->IsSleeping()) << "corpses cost nothing";
    EXPECT_LT(actor.hipRigidbody->GetPosition().y, 0.4f);

    // The first call revives him, the second finds him alive. He must still be listed once, or the
    // count of the living below would be 2.
    for (int i = 0; i < 2; ++i) // a script may send somebody who is alive
        actor.SpawnAt({5, 0, 5}, Quaternion::Euler({40, 90, 0}));
    TestLevel::Run(1);
    EXPECT_EQ(ActorManager::AliveActorsOnTeam(0).size(), 1u);
    EXPECT_EQ(actor.health, actor.maxHealth);
    EXPECT_TRUE(actor.HasUnholsteredWeapon());
    EXPECT_FALSE(actor.ragdoll->ragdollObject->IsActive());
    EXPECT_LT(Distance(actor.Position(), {5, 0, 5}), 0.01f);
    EXPECT_NEAR(actor.GetTransform().GetUp().y, 1, 1e-4f) << "upright, however he was sent";
}

/// A script holds a soldier still, and he dies; or it takes him out of the game.
TEST(Soldier, CountsNowhereOnceHeIsGone)
{
    for (const bool dies : {true, false})
    {
        const TestLevel level;
        Actor& actor = *Recruit::Add(0, {0, 0, 0}).actor;
        TestLevel::Run(0.1f);
        // A reference into the manager's list, not a copy, so the checks at the end see what has
        // changed since.
        const ActorData& known = ActorManager::instance->actorData.at(actor.actorIndex);
        EXPECT_TRUE(known.canCaptureFlag);
        // Frozen before he goes, so the list has to learn of it even from a soldier who is held
        // still.
        actor.Freeze();
        if (dies)
            actor.Damage({}, {.healthDamage = 1000});
        else
            actor.Deactivate();
        TestLevel::Run(0.1f);
        EXPECT_TRUE(known.dead);
        EXPECT_FALSE(known.canCaptureFlag);
    }
}

TEST(Soldier, WearsClothesThatHangOnHisBones)
{
    const TestLevel level;
    MeshRenderer& body =
        Instantiate(Content::Get<GameObject>("soldiers/preview")).GetComponent<MeshRenderer>();
    GameObject& clothes = GameObject::Create("Clothes");
    // Switched off while it is put together, so that the component which looks for the bones
    // starts only when mesh and parent are in place.
    clothes.SetActive(false);
    clothes.GetTransform().SetParent(&body.GetTransform());
    auto& suit = clothes.AddComponent<MeshRenderer>();
    suit.mesh = body.mesh;
    clothes.AddComponent<ChangeSkinnedBoneHeirarchy>();
    clothes.SetActive(true);
    EXPECT_EQ(suit.GetBones(), body.GetBones());
}
