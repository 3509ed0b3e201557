/*
 * Handles the player's body through key presses, knocks and obstacles, and measures how the body,
 * its camera and its ragdoll respond. A test sets up a PlayedLevel, adds what is needed, and steps
 * the game, often through EachFrame, whose callback keeps the extreme of the single frames. That
 * shows jolts and short slips which the final state would hide. Tests that go through a table of
 * cases build a new level for each, so that no case starts from what the last one left behind.
 */
#include "support/Hands.h"
#include "support/PlayedLevel.h"
#include "support/Recruit.h"
#include "support/TestWorld.h"

#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

// What happens to the player where others push him, where he falls, and where he takes somebody's place.

namespace
{
// The size is the full extent around the middle: a block that stands on the ground and is 4 high
// needs its middle at 2.
void Build(const Vector3& middle, const Vector3& size, Layer layer = Layer::Scenery)
{
    GameObject& wall = GameObject::Create("Wall");
    wall.SetLayer(layer);
    wall.GetTransform().SetPosition(middle);
    wall.GetTransform().SetLocalScale(size);
    wall.AddComponent<BoxCollider>();
}

// Looks after every frame of 1/60 second, so 3 seconds make 180 calls and a value that lasts for a
// single frame is still seen.
template <class Look>
void EachFrame(float seconds, const Look& look)
{
    for (int frame = 0; frame < seconds * 60; ++frame)
    {
        TestLevel::Run(1 / 60.0f);
        look();
    }
}
} // namespace

TEST(PlayersBody, IsRunOverAndNotPushedAhead)
{
    for (const char* name : {"jeep", "carrier", "quad", "tank"})
    {
        const PlayedLevel level("flat", {0.2f, 0, 30});
        const Vehicle& car = Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + name),
                                         {.position = Vector3{0, 0.8f, 22.5f}});
        Recruit& driver = Recruit::Add(1, {10, 0, -30});
        // The car starts 0.8 above the ground and has this second to settle before somebody drives
        // it.
        TestLevel::Run(1);
        driver.actor->EnterSeat(car.seats[0]);
        driver.drive = {0, 1};
        float fastest = 0;
        EachFrame(3, [&] {
            // Only the time on his feet counts. Once he has fallen over, his body may be flung
            // faster than the limit of 3 that shows he wasn't pushed ahead of the car.
            if (!level.soldier->fallenOver)
                fastest = std::max(fastest, Length(level.soldier->Velocity()));
        });
        EXPECT_LT(level.soldier->health, level.soldier->maxHealth - 20) << name;
        EXPECT_LT(fastest, 3) << name;
    }
}

TEST(PlayersBody, IsInNobodysWay)
{
    const Vector3 place{0, 0, -30};
    for (const Vector3& way : {Vector3{1, 0, 0}, {-1, 0, 0.1f}, {0.2f, 0, 1}, {0, 0, -1}})
    {
        const PlayedLevel level("flat", place);
        const Fighter& comrade = TestLevel::AddSoldier(0, place - way * 6);
        AiActorController& bot = *ActorManager::FindBot(comrade);
        bot.OverrideDefaultMovement();
        // From 6 metres before the player to 6 metres behind him, the straight way leads right
        // through him. The bot has to go round, staying more than 0.9 away, and still arrive.
        bot.Goto(place + way * 6, true);
        float nearest = 100;
        EachFrame(6, [&] { nearest = std::min(nearest, Distance(comrade.Position(), place)); });
        EXPECT_GT(nearest, 0.9f) << "nobody's face fills the picture";
        EXPECT_LT(Distance(comrade.Position(), place + way * 6), 1);
    }
}

TEST(PlayersBody, FeelsAFallAsBotsDo)
{
    struct Case
    {
        float height, least, most; // metres, and what it costs him
    };
    for (const Case& row : {Case{5, 0, 0}, Case{12, 10, 30}, Case{18, 35, 60}})
    {
        const PlayedLevel level("flat", {0, 0, -30});
        Build({0, row.height / 2, 0}, {4, row.height, 4});
        // He starts on top of the block, 2 metres from its edge, and W then takes him over it.
        Ref<Actor>(level.soldier)->SpawnAt({0, row.height, 0}, {});
        TestLevel::Run(0.5f);
        float health = level.soldier->health;
        const float before = health;
        Input::Press(KeyCode::W);
        // The lowest health is kept, so that recovery within the five seconds couldn't hide part
        // of the damage.
        EachFrame(5, [&] { health = std::min(health, level.soldier->health); });
        EXPECT_GE(before - health, row.least) << row.height << " m";
        EXPECT_LE(before - health, row.most) << row.height << " m";
    }
}

TEST(PlayersBody, JumpsAsHighWithFewPicturesAsWithMany)
{
    for (const int pictures : {20, 60, 200}) // a second
    {
        const PlayedLevel level("flat", {0, 0, -30});
        float highest = 0;
        Input::Press(KeyCode::Space);
        // The number of frames times their length is one second in each case, so only the step
        // differs: 0.05 seconds at 20 pictures, 0.005 at 200.
        for (int i = 0; i < pictures; ++i)
        {
            World::RunFrame(1.0f / static_cast<float>(pictures));
            highest = std::max(highest, level.soldier->Position().y);
        }
        EXPECT_NEAR(highest, 1.03f, 0.04f) << pictures;
    }
}

TEST(PlayersBody, ShowsHardlyMoreThanAHelmetAboveAWallThatHeCanJustSeeOver)
{
    struct Case
    {
        const char* what;
        KeyCode stance, way = KeyCode::None;
    };
    for (const Case& row : {Case{"stands", KeyCode::None}, Case{"crouches", KeyCode::C},
                            Case{"walks crouching", KeyCode::C, KeyCode::W},
                            Case{"goes aside crouching", KeyCode::C, KeyCode::D}, Case{"lies", KeyCode::Z}})
    {
        const PlayedLevel level("flat", {0, 0, -30});
        // A short press is enough to change the stance, which then stays while the way key is held
        // down.
        if (row.stance != KeyCode::None)
            PlayedLevel::Hold(row.stance, 0.05f);
        if (row.way != KeyCode::None)
            Input::Press(row.way);
        TestLevel::Run(2);
        float highest = 0;
        // The top of the highest hitbox is the most that others could hit, and it is compared with
        // the height of the player's own eyes.
        for (const Ref<Collider>& part : Ref<Actor>(level.soldier)->hitboxColliders)
            highest = std::max(highest, part->GetBounds().GetMax().y);
        EXPECT_LT(highest - FpsActorController::instance->GetHeadPosition().y, 0.42f) << row.what;
    }
}

TEST(PlayersBody, StandsUpWhereverItHasRoomAboveItself)
{
    struct Case
    {
        const char* ahead;
        Vector3 position, size, angles;
        Stance stance;
    };
    // The first two obstacles are ahead of him and leave room overhead. The ceiling reaches from z
    // = -29 to -25 with its underside at 1.5 - 0.15 = 1.35, too low for standing, so there he must
    // stay crouched.
    for (const Case& row :
         {Case{"a ledge at his knees", {0, 0.45f, -27}, {4, 0.2f, 2}, {}, Stance::Stand},
          Case{"a wall that leans over him", {0, 1, -27}, {4, 4, 1}, {-4, 0, 0}, Stance::Stand},
          Case{"a low ceiling", {0, 1.5f, -27}, {4, 0.3f, 4}, {}, Stance::Crouch}})
    {
        const PlayedLevel level("flat", {0, 0, -30});
        TestWorld::AddBox(row.position, row.size, row.angles);
        PlayedLevel::Hold(KeyCode::C, 0.05f);
        PlayedLevel::Hold(KeyCode::W, 1.5f);
        // The first press made him crouch, and this one asks him to stand up where the walk has
        // taken him.
        PlayedLevel::Hold(KeyCode::C, 0.3f);
        EXPECT_EQ(level.soldier->stance, row.stance) << row.ahead;
    }
}

TEST(PlayersBody, KeepsItsEyesInTheRoomBelowASlopingRoof)
{
    const PlayedLevel level("flat", {0, 0, -30});
    const BoxCollider& roof = TestWorld::AddBox({2, 1.6f, -30}, {6, 0.5f, 6}, {0, 0, -45});
    // Walking sideways brings him up against the slope first, so that leaning moves his head
    // towards the roof from as near as he can get.
    PlayedLevel::Hold(KeyCode::D, 1.5f);
    Input::Press(KeyCode::E); // he leans towards it
    float nearest = 1;
    EachFrame(1, [&] {
        const Vector3 eye = FpsActorController::instance->GetHeadPosition();
        nearest = std::min(nearest, Distance(roof.GetClosestPoint(eye), eye));
    });
    EXPECT_GT(nearest, 0.12f) << "metres";
}

TEST(PlayersBody, DoesNotStandUpToFallFromACrouch)
{
    for (const KeyCode way : {KeyCode::None, KeyCode::W})
    {
        const PlayedLevel level("flat", {0, 0, -30});
        PlayedLevel::Hold(KeyCode::C, 0.05f);
        if (way != KeyCode::None)
            Input::Press(way);
        // The crouch is complete before the knock, so any rise of the hips after it comes from the
        // fall.
        TestLevel::Run(1);
        const Ref<Actor> soldier = level.soldier;
        soldier->KnockOver({0, 100, 40});
        float highest = 0;
        EachFrame(1, [&] { highest = std::max(highest, soldier->ragdoll->Position().y); });
        // Hips above this at any moment would mean that he had straightened up first. The check
        // below it makes sure that he does end up lying down.
        EXPECT_LT(highest, 0.85f) << "metres to his hips";
        EXPECT_LT(soldier->ragdoll->Position().y, 0.35f);
    }
}

TEST(PlayersBody, KeepsThePostureOfWhoeverHeTakesOver)
{
    for (const Stance stance : {Stance::Stand, Stance::Crouch, Stance::Prone})
    {
        const PlayedLevel level("flat", {0, 0, -30});
        Actor& bot = *Ref<Actor>(TestLevel::AddSoldier(0, {0, 0, -10}));
        TestLevel::Run(0.3f);
        // Set right before the take-over, which leaves the bot no frame in which to choose another
        // stance.
        bot.stance = stance;
        ActorManager::PlayerTakeOverBot(bot);
        TestLevel::Run(0.3f);
        const Actor& soldier = *Ref<Actor>(level.soldier);
        EXPECT_EQ(soldier.stance, stance);
        // The key has to work from the posture that was taken over: whichever of the three it is,
        // C must lead to a different one.
        PlayedLevel::Hold(KeyCode::C, 0.1f); // he gets up, or down
        TestLevel::Run(0.3f);
        EXPECT_NE(soldier.stance, stance);
    }
}

TEST(PlayersBody, LiesWhereItFellUntilItGetsUp)
{
    const PlayedLevel level("flat", {0, 0, -30});
    const Actor& soldier = *Ref<Actor>(level.soldier);
    level.soldier->KnockOver({0, 80, 150});
    const Transform& head = soldier.ragdoll->HumanBoneTransformRagdoll(HumanBodyBones::Head);
    Vector3 place = head.GetPosition();
    float farthest = 0; // in a frame
    EachFrame(8, [&] {
        // Jumps count only while the ragdoll is active, but the place is noted in every frame. The
        // first active frame is therefore compared with the one just before it, which includes the
        // change from the soldier to the ragdoll.
        if (soldier.ragdoll->ragdollObject->IsActive())
            farthest = std::max(farthest, Distance(head.GetPosition(), place));
        place = head.GetPosition();
    });
    EXPECT_FALSE(soldier.fallenOver);
    // He has to get up where the body came to rest and not back where he was hit.
    EXPECT_GT(Distance(soldier.Position(), {0, 0, -30}), 1);
    // At 60 frames a second this allows the head 30 metres per second, enough for a fall but not
    // for a leap to another place.
    EXPECT_LT(farthest, 0.5f);
}

TEST(PlayersBody, GetsUpAsFarAsThereIsRoom)
{
    for (const auto& [height, stance] : {std::pair{0.9f, Stance::Prone}, {1.3f, Stance::Crouch}})
    {
        const PlayedLevel level("flat", {0, 0, -30});
        level.soldier->KnockOver({0, 0, 50});
        TestLevel::Run(1.5f);
        // The roof comes only when he is already lying down. It is 1 thick, so with its middle at
        // height + 0.5 its underside is exactly at the height of the case.
        Build({0, height + 0.5f, -30}, {12, 1, 12});
        TestLevel::Run(6);
        EXPECT_FALSE(level.soldier->fallenOver);
        EXPECT_EQ(level.soldier->stance, stance) << "below " << height << " m";
        // His feet stay on the ground: the lack of room must not push him through it or up onto
        // the roof.
        EXPECT_NEAR(level.soldier->Position().y, 0, 0.05f);
        // The roof ends 6 metres from its middle, so ten seconds of walking take him out, where he
        // stands up without another key.
        PlayedLevel::Hold(KeyCode::W, 10);
        EXPECT_EQ(level.soldier->stance, Stance::Stand) << "outside";
    }
}

TEST(PlayersBody, IsSeenFromItsOwnSideOfAWallWhileItLies)
{
    const PlayedLevel level("flat", {0, 0, -30});
    // The near face of the wall is at z = -30.4, only 0.4 behind him, and the knock throws him
    // towards it.
    Build({0, 2, -30.9f}, {10, 4, 1}); // at his back
    const Actor& soldier = *Ref<Actor>(level.soldier);
    level.soldier->KnockOver({0, 0, -150});
    int hidden = 0;
    EachFrame(2, [&] {
        // The camera is asked for in each frame, since the active one may change while he lies
        // there.
        const Vector3 eye = FpsActorController::instance->GetActiveCamera()->GetTransform().GetPosition();
        // Adds 1 for each frame in which scenery comes between the camera and the middle of his
        // body.
        hidden += Physics::IsBlocked(eye, soldier.CenterPosition(), Layer::Scenery);
    });
    EXPECT_EQ(hidden, 0) << "pictures";
}

TEST(PlayersBody, SurfacesWithoutAJolt)
{
    const PlayedLevel level("course", {36, 0, 5});
    const Transform& body = FpsActorController::instance->GetTransform();
    TestLevel::Run(2); // until it swims
    level.soldier->KnockOver({0, 50, 50});
    // Read before a frame has passed since the knock, so this is the height at which he was
    // swimming.
    const float before = body.GetPosition().y;
    float highest = before;
    EachFrame(5, [&] { highest = std::max(highest, body.GetPosition().y); });
    EXPECT_FALSE(level.soldier->fallenOver);
    EXPECT_LT(highest - before, 0.4f);
}

TEST(PlayersBody, SwimsOutFromBelowAShip)
{
    const PlayedLevel level("coastline", {-332.9f, 17.3f, -204.3f}); // a landing ship lies there
    level.soldier->KnockOver({10, 0, 10});
    TestLevel::Run(10);
    EXPECT_FALSE(level.soldier->fallenOver);
    const Vector3 start = level.soldier->Position();
    float farthest = 0;
    // The hull may block some of the ways, so one that leads more than 2 metres off is enough. The
    // maximum is taken after each, because S and A may bring him back from where W and D took him.
    for (const KeyCode way : {KeyCode::W, KeyCode::D, KeyCode::S, KeyCode::A})
    {
        PlayedLevel::Hold(way, 3);
        farthest = std::max(farthest, Distance(start, level.soldier->Position()));
    }
    EXPECT_GT(farthest, 2);
}

TEST(PlayersBody, ArrivesUnhurtWhereverAScriptPutsIt)
{
    // What the soldier is doing when he is moved, each a state that could follow him to the new
    // place: the height of the roof, the speed of a fall or a ragdoll on the ground.
    const struct
    {
        const char* what;
        void (*prepare)(Actor& soldier);
    } cases[]{{"stands on a roof", [](Actor&) {}},
              {"falls",
               [](Actor& soldier) {
                   // He appears beside the block, not on it, and after 0.8 seconds of falling from
                   // 90 he is at nearly 8 metres per second.
                   soldier.SpawnAt({-20, 90, 0}, {}), TestLevel::Run(0.8f);
               }},
              {"lies", [](Actor& soldier) {
                   soldier.KnockOver({0, 50, 50}), TestLevel::Run(1);
               }}};
    for (const bool isPlayer : {true, false})
        for (const auto& [what, prepare] : cases)
        {
            const PlayedLevel level("flat", {0, 30, 0});
            Build({0, 15, 0}, {10, 30, 10});
            const std::string who = isPlayer ? "the player " : "a bot ";
            // A bot is added only in its own round, as the branch that isn't chosen is not
            // evaluated.
            Actor& soldier = *Ref<Actor>(isPlayer ? *level.soldier : TestLevel::AddSoldier(0, {0, 30, 0}));
            soldier.SpawnAt({0, 30, 0}, {});
            TestLevel::Run(1);
            prepare(soldier);
            // Almost 30 metres below the roof and just above the ground: if the way down counted
            // as a fall, it would cost him health.
            const Vector3 goal{20, 0.3f, -20};
            soldier.SetPositionAndRotation(goal, {});
            TestLevel::Run(0.5f);
            EXPECT_LT(Distance(soldier.Position(), goal), 2) << who << what;
            // Long enough for him to get up again and for late damage to show.
            TestLevel::Run(6);
            EXPECT_EQ(soldier.health, soldier.maxHealth) << who << what;
        }
}

TEST(PlayersBody, ClimbsStairsWithoutAJolt)
{
    const PlayedLevel level("flat", {0, 0, -30});
    // Each block starts 0.6 farther on and is 0.3 higher than the last: the first at z = -27.4,
    // the tenth at -22 with its top at 3. They are 10 long and overlap, which leaves no gaps.
    for (int step = 1; step <= 10; ++step)
        Build({0, 0.15f * step, -28 + 0.6f * step + 5}, {4, 0.3f * step, 10});
    const Transform& eye = FpsActorController::instance->fpCamera->GetTransform();
    float height = eye.GetPosition().y, most = 0;
    Input::Press(KeyCode::W);
    EachFrame(4, [&] {
        // A step is 0.3 high, but the eye may rise by less than 0.08 in a frame, so the view has
        // to glide over the edge.
        most = std::max(most, std::abs(eye.GetPosition().y - height));
        height = eye.GetPosition().y;
    });
    EXPECT_GT(level.soldier->Position().y, 2);
    EXPECT_LT(most, 0.08f);
}

TEST(PlayersBody, SeesWhereSomethingPushesHim)
{
    const PlayedLevel level("flat", {0, 0, -30});
    const Transform& eye = FpsActorController::instance->fpCamera->GetTransform();
    Vector3 last = eye.GetPosition();
    // The box covers x from -0.4 to 1.2 and so encloses him at x = 0, with the shortest way out
    // towards negative x.
    Build({0.4f, 1, -30}, {1.6f, 2, 8}, Layer::Vehicle); // a car that has rolled over him
    float most = 0;
    EachFrame(1, [&] {
        most = std::max(most, Distance(eye.GetPosition(), last));
        last = eye.GetPosition();
    });
    EXPECT_LT(last.x, -0.7f);
    // The view must go along with the push in small moves and not arrive outside in one leap.
    EXPECT_LT(most, 0.2f);
}

TEST(PlayersBody, StepsOffALadderAtItsEnds)
{
    const PlayedLevel level("flat", {0, 0, -3.8f});
    Instantiate(Content::Get<GameObject>("scenery/watchtower"));
    TestLevel::Run(1); // until it is known
    const Actor& soldier = *Ref<Actor>(level.soldier);
    PlayedLevel::Hold(KeyCode::F, 0.05f);
    ASSERT_TRUE(soldier.IsOnLadder());
    Input::Press(KeyCode::W);
    // Gives him 300 frames, or 5 seconds, but stops as soon as he is off the ladder, so that W
    // doesn't walk him on across the top.
    for (int frame = 0; frame < 300 && soldier.IsOnLadder(); ++frame)
        TestLevel::Run(1 / 60.0f);
    Input::Release(KeyCode::W);
    TestLevel::Run(1.2f); // until he may get on again
    EXPECT_GT(soldier.Position().y, 6);
    PlayedLevel::Hold(KeyCode::F, 0.05f);
    ASSERT_TRUE(soldier.IsOnLadder());
    // Three seconds are more than the way down needs: he has to leave the ladder at the bottom by
    // himself, near the ground and unhurt.
    PlayedLevel::Hold(KeyCode::S, 3);
    EXPECT_FALSE(soldier.IsOnLadder());
    EXPECT_LT(soldier.Position().y, 1);
    EXPECT_EQ(level.soldier->health, level.soldier->maxHealth);
}
