/*
 * Plays a scripted mission with its conversations, guards and boat, and then tries its parts
 * alone: conversations that repeat or queue, posts that spawn soldiers, and walkers on a shared
 * path. A conversation shows itself through DialogCanvas::instance, which is set while one is
 * open, and the tests lead it on by pressing a key until it closes or changes. Posts and
 * conversations are started by calling OnTrigger directly, where the mission would use its own
 * triggers.
 */
#include "support/TestLevel.h"

#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/BattleResult.h"
#include "battle/GameModeParameters.h"
#include "engine/content/Content.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "modes/missions/ActorSpawner.h"
#include "modes/missions/PathWalker.h"
#include "modes/missions/ScriptedMode.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "support/Hands.h"
#include "ui/dialog/DialogCanvas.h"
#include "ui/hud/IngameUi.h"
#include "ui/modes/MissionTalk.h"
#include "weapons/Weapon.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
// The player is on team 0, so team 1 are the guards.
GameModeParameters GetParameters()
{
    GameModeParameters parameters = TestLevel::GetParameters();
    parameters.playerTeam = 0;
    return parameters;
}

/// A gesture is heard by nobody.
struct Walker final : IScriptedPathSeekerCallbackTarget
{
    // Counts instead of moving anything. Both walkers of the test below share one owner, so this
    // is the sum of both.
    void OnAnimationTriggered(AnimationModifier::Animation) override { ++gestures; }
    int gestures = 0;
};
} // namespace

TEST(Mission, IsPlayedFromItsFirstLineToItsLast)
{
    const TestLevel level("night-watch", GetParameters());
    TestLevel::Run(1);
    ASSERT_TRUE(DialogCanvas::instance) << "headquarters speaks first";
    Fighter& player = *ActorManager::instance->player;
    EXPECT_TRUE(player.dead);
    TestLevel::Run(20);
    ASSERT_FALSE(player.dead);
    EXPECT_EQ(player.controller->GetSquad()->members.size(), 3u);
    EXPECT_EQ(ActorManager::AliveActorsOnTeam(1).size(), 5u);
    for (const Ref<Fighter> guard : ActorManager::AliveActorsOnTeam(1))
        EXPECT_FALSE(guard->fallenOver) << "they stand on the ground";
    player.isInvulnerable = true;

    ASSERT_TRUE(player.weapons[0]);
    // Reckoned from where he lands, so it has to be read before he is moved. The boat lies near
    // it.
    const Vector3 beach = player.Position() + Vector3{4, 0, -6};
    FpsActorController::instance->TeleportTo(beach);
    TestLevel::Run(0.5f);
    EXPECT_FALSE(DialogCanvas::instance) << "the post must be quiet first";
    // Walks over a copy, since the guards leave the list of the living as they die.
    for (const Ref<Fighter> guard : ActorList(ActorManager::AliveActorsOnTeam(1)))
        guard->Die({}, {}, true);
    TestLevel::Run(1);
    ASSERT_TRUE(DialogCanvas::instance) << "he stands beside the boat";
    EXPECT_FALSE(IngameUi::instance->GetComponent<Canvas>().IsEnabled()) << "it would shine through";
    // Fire also leads the conversation on. The ammunition is compared to show that the press
    // didn't reach the weapon.
    const int loaded = player.activeWeapon->ammo;
    KeyHands().Do(Deed::Fire, 0.3f);
    TestLevel::Run(0.3f);
    EXPECT_EQ(player.activeWeapon->ammo, loaded) << "the same key leads the conversation on";
    // Forty presses at most, so that a conversation that gets stuck fails the test and doesn't
    // hang it.
    for (int i = 0; i < 40 && !GameModeBase::instance->HasEnded(); ++i)
    {
        KeyHands().Do(Deed::Jump, 0.1f); // the same key
        TestLevel::Run(0.5f);
    }
    ASSERT_TRUE(GameModeBase::instance->HasEnded());
    EXPECT_EQ(BattleResult::latest->winningTeam, 0);
}

TEST(Mission, HeadquartersCanCallAgain)
{
    const TestLevel level("night-watch", GetParameters());
    // Listens to one conversation from its opening to its end. It is used twice, and the second
    // time shows that the closed canvas can open again.
    const auto listen = [] {
        TestLevel::Run(1);
        EXPECT_TRUE(DialogCanvas::instance);
        for (int i = 0; i < 40 && DialogCanvas::instance; ++i)
        {
            KeyHands().Do(Deed::Jump, 0.1f);
            TestLevel::Run(0.5f);
        }
        EXPECT_FALSE(DialogCanvas::instance) << "it ends";
    };
    listen();
    World::FindAll<MissionConversation>().front()->OnTrigger(0);
    listen();
}

TEST(Mission, ConversationsFollowEachOther)
{
    const TestLevel level("night-watch", GetParameters());
    TestLevel::Run(1);
    // Kept to tell the two conversations apart: the second has a canvas of its own, so the
    // instance changes when its turn comes.
    const Ref<DialogCanvas> briefing = DialogCanvas::instance;
    World::FindAll<MissionConversation>().back()->OnTrigger(0);
    TestLevel::Run(0.5f);
    // The second one was triggered while the first is still open and has to wait instead of
    // pushing it aside.
    EXPECT_EQ(DialogCanvas::instance, briefing);
    for (int i = 0; i < 40 && DialogCanvas::instance == briefing; ++i)
    {
        KeyHands().Do(Deed::Jump, 0.1f);
        TestLevel::Run(0.5f);
    }
    ASSERT_TRUE(DialogCanvas::instance) << "now it is the other's turn";

    // Leaves the briefing's canvas active but silent. A conversation that took an active canvas
    // for a busy one would wait for ever, so the last one has to speak at once.
    DialogCanvas::instance->GetGameObject().SetActive(false);
    briefing->GetGameObject().SetActive(true); // though nobody speaks
    auto& last = GameObject::Create("Last").AddComponent<MissionConversation>();
    last.canvas = briefing;
    last.dialog = Content::Get<DialogRecord>("conversations/saucer");
    last.OnTrigger(0);
    EXPECT_TRUE(briefing->HasDialog());
}

TEST(Mission, WhoeverServesAgainDoesNotCountForHisOldPost)
{
    const TestLevel level("night-watch", GetParameters());
    // Leaves a destroyed soldier behind on team 1 before the posts look for people there. They
    // have to get along with that.
    Destroy(TestLevel::AddSoldier(1, {}).GetGameObject()); // as scripts may
    TestLevel::Run(0.1f);
    // The return type is written out because a plain lambda would return a copy of the post, and
    // the test needs the one in the world.
    const auto makePost = [](const std::string& trigger) -> ActorSpawner& {
        auto& post = GameObject::Create("Post").AddComponent<ActorSpawner>();
        post.team = ActorSpawner::Team::Team1;
        post.count = 2;
        post.triggerWhenDead = trigger;
        post.OnTrigger(0);
        return post;
    };
    const ActorSpawner& post = makePost("won");
    // One guard dies and the other is destroyed: both ways of being gone have to count for the
    // post.
    const Ref<Fighter> guard = post.spawned.at(0);
    Destroy(Ref<Fighter>(post.spawned.at(1))->GetGameObject());
    guard->Die({}, {}, true);
    // The second post takes the dead guard into service again. He lives, but the first post must
    // still count him as lost, or "won" would not be triggered.
    makePost("");
    ASSERT_FALSE(guard->dead) << "the dead come first";
    TestLevel::Run(0.1f);
    EXPECT_TRUE(GameModeBase::instance->HasEnded());
}

TEST(Mission, WalkersWaitForEachOther)
{
    const TestLevel level;
    auto& path = GameObject::Create("Path").AddComponent<ScriptedPath>();
    // The path runs from the origin to z = 10, where walkers meet, and from there to x = 10.
    path.pathNodes.resize(3);
    path.pathNodes[1].localPosition = {0, 0, 10};
    path.pathNodes[1].synchronize = true;
    path.pathNodes[1].syncNumber = 3;
    path.pathNodes[2].localPosition = {10, 0, 10};
    auto& wave = GameObject::Create("Wave").AddComponent<AnimationModifier>();
    path.modifiers.emplace_back(wave);

    Walker owner;
    ScriptedPathSeeker first(owner), second(owner);
    // At speed 4 the first needs 10 / 4 = 2.5 seconds to the meeting point, and the second, who
    // starts 20 further back, 30 / 4 = 7.5 seconds.
    first.SetPath(path, {0, 0, 0}, {}, 1);
    second.SetPath(path, {0, 0, -20}, {}, 1);
    const auto walk = [&](float seconds) {
        for (float t = 0; t < seconds; t += 0.02f)
        {
            first.Update(0.02f, 4);
            second.Update(0.02f, 4);
            // Comes after both have moved, so that they are released in the same step.
            ScriptedPathGroup::Synchronize({&first, &second});
        }
    };
    walk(4);
    EXPECT_TRUE(first.awaitingSync);
    // After 4 seconds the first stands exactly on the node, while the second is still on his way.
    EXPECT_EQ(first.position, (Vector3{0, 0, 10}));
    EXPECT_EQ(owner.gestures, 2) << "each has waved on his way";
    // 8.5 seconds in all: the second has arrived after 7.5, and both have walked on for about one.
    walk(4.5f);
    EXPECT_GT(first.position.x, 0);
    EXPECT_NEAR(first.position.x, second.position.x, 0.2f) << "they have left together";
    walk(4);
    EXPECT_FALSE(first.isTraversingPath);
    EXPECT_EQ(first.position, (Vector3{10, 0, 10}));
}
