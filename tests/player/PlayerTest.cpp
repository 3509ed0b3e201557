/*
 * Tries what a single player can do, from walking, aiming and shooting to squad orders,
 * photographs, the prompts on the screen and riding in a jeep. Most tests set up a level with a
 * living soldier, inject keys or mouse movement, run the level for a set time and compare the
 * state before and after. Input takes effect only when the level runs, and a pressed key stays
 * down until it is released, so the order of press, run and check matters. Waits are simulated
 * time and usually a little longer than the action needs.
 */
#include "support/Hands.h"
#include "support/PlayedLevel.h"
#include "support/TestWorld.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "ai/squads/SquadOrderPoint.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/ImageEffect.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "places/PlayerStart.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "player/TakeDamageEffect.h"
#include "player/cameras/PlayerRecoilCamera.h"
#include "player/cameras/SpectatorCamera.h"
#include "player/touch/InputCancasRoot.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorInfo.h"
#include "ui/hud/OverlayUi.h"
#include "ui/menus/IngameMenuUi.h"
#include "ui/options/Options.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <gtest/gtest.h>

#include <algorithm>

TEST(Player, GoesWhereHisKeysLead)
{
    struct Case
    {
        const char* what;
        std::vector<KeyCode> keys;
        // Compared with the way covered in exactly one second, so metres and metres per second are
        // the same number here. Diagonally, 2.6 on both axes is the walking speed of 3.7 divided
        // by the square root of two.
        Vector3 way; // metres in a second
    };
    for (const Case& row : {Case{"ahead", {KeyCode::W}, {0, 0, 3.7f}},
                            {"left", {KeyCode::A}, {-3.7f, 0, 0}},
                            {"back to the right", {KeyCode::S, KeyCode::D}, {2.6f, 0, -2.6f}},
                            {"running", {KeyCode::LeftShift, KeyCode::W}, {0, 0, 6.5f}},
                            {"crouching", {KeyCode::C, KeyCode::W}, {0, 0, 2.5f}},
                            {"crawling", {KeyCode::Z, KeyCode::W}, {0, 0, 1.5f}}})
    {
        // A level for each row, so that no row starts with the place or stance of the one before.
        const PlayedLevel level;
        for (const KeyCode key : row.keys)
            Input::Press(key);
        // Half a second to reach full speed or to lie down, which stays out of the measurement.
        TestLevel::Run(0.5f);
        const Vector3 start = level.soldier->Position();
        TestLevel::Run(1);
        EXPECT_LT(Distance(level.soldier->Position() - start, row.way), 0.3f) << row.what;
    }
}

TEST(Player, JumpsAndLandsAgain)
{
    const PlayedLevel level;
    // The key stays down for the whole second. He must be on the ground again at its end, which a
    // jump repeated by the held key would prevent.
    Input::Press(KeyCode::Space);
    float highest = 0;
    for (int i = 0; i < 60; ++i)
    {
        // Looks at each frame, because the highest point lies somewhere in between and a single
        // later look would miss it.
        TestLevel::Run(1 / 60.0f);
        highest = std::max(highest, level.soldier->Position().y);
    }
    EXPECT_NEAR(highest, 1, 0.3f);
    EXPECT_NEAR(level.soldier->Position().y, 0, 0.05f) << "one jump for each press";
}

TEST(Player, LeansWithoutTakingAStep)
{
    const PlayedLevel level;
    const Transform& eye = FpsActorController::instance->fpCamera->GetTransform();
    // Both places are copied before he leans; eye itself stays tied to the moving camera.
    const Vector3 start = eye.GetPosition(), feet = level.soldier->Position();
    for (const auto& [key, side] : {std::pair{KeyCode::Q, -0.4f}, {KeyCode::E, 0.4f}})
    {
        Input::Press(key);
        TestLevel::Run(0.5f);
        // The shift is measured along his own right side, so left is negative. The feet are
        // checked on their own, as a step aside would move the eye as well.
        EXPECT_NEAR(Dot(eye.GetPosition() - start, level.soldier->GetTransform().GetRight()), side, 0.1f);
        EXPECT_LT(Distance(level.soldier->Position(), feet), 0.05f);
        Input::Release(key);
        TestLevel::Run(0.5f);
    }
    EXPECT_LT(Distance(eye.GetPosition(), start), 0.05f);
}

TEST(Player, TurnsWithTheMouseAndNeverOverhead)
{
    const PlayedLevel level;
    // The turns add up from call to call, so each view starts from where the last one ended.
    const auto look = [](float x, float y) {
        Input::Inject({.kind = InputEvent::Mouse, .moved = {x, y}});
        TestLevel::Run(0.1f);
        return FpsActorController::instance->FacingDirection();
    };
    EXPECT_GT(look(200, 0).x, 0.1f) << "right";
    EXPECT_GT(look(0, 200).y, 0.1f) << "up";
    // So large a movement would carry the view far past the vertical if nothing held it. The
    // positive z shows that he still looks ahead, and the 0.99 that he reached almost straight up.
    const Vector3 highest = look(0, 100000);
    EXPECT_GT(highest.y, 0.99f);
    EXPECT_GT(highest.z, 0) << "he doesn't fall over backwards";
}

TEST(Player, ShootsAnEnemyAndReloads)
{
    PlayedLevel level;
    Fighter& enemy = TestLevel::AddSoldier(1, {0, 0, 12});
    enemy.Freeze();
    // Never released in this test, so he aims during the whole burst.
    Input::Press(KeyCode::Mouse1);
    TestLevel::Run(0.5f);
    EXPECT_LT(FpsActorController::instance->fpCamera->fieldOfView, 46) << "aiming brings him closer";
    Weapon& rifle = *level.soldier->activeWeapon;
    const int loaded = rifle.ammo;
    PlayedLevel::Hold(KeyCode::Mouse0, 1.5f);
    // At least six rounds must be gone, which shows that the rifle goes on firing while the button
    // is held.
    EXPECT_LT(rifle.ammo, loaded - 5);
    EXPECT_TRUE(enemy.dead);

    Input::Press(KeyCode::R);
    TestLevel::Run(rifle.configuration.reloadTime + 0.5f);
    EXPECT_EQ(rifle.ammo, loaded);
}

TEST(Player, ChangesWeaponsWithKeysAndWheel)
{
    const PlayedLevel level;
    PlayedLevel::Hold(KeyCode::Alpha2, 0.2f);
    // Slots count from 0, so the key for 2 gives slot 1, and one notch of the wheel goes back to
    // 0.
    EXPECT_EQ(level.soldier->activeWeaponSlot, 1);
    Input::Inject({.kind = InputEvent::Wheel, .moved = {0, 1}});
    TestLevel::Run(0.1f);
    EXPECT_EQ(level.soldier->activeWeaponSlot, 0);
}

TEST(Player, KicksWhoeverStandsInFrontOfHim)
{
    const PlayedLevel level;
    // Near enough for a kick, and frozen so that he doesn't walk out of reach.
    Fighter& enemy = TestLevel::AddSoldier(1, {0, 0, 1.5f});
    enemy.Freeze();
    const float health = enemy.health;
    PlayedLevel::Hold(KeyCode::V, 0.5f);
    EXPECT_LT(enemy.health, health);
}

TEST(Player, DiesLooksAtHisKillerAndComesBackWithTheWave)
{
    const PlayedLevel level;
    Fighter& enemy = TestLevel::AddSoldier(1, {15, 0, 0});
    // The push goes away from the enemy, who stands on the right. Balance damage comes with it,
    // and three seconds leave time for the fall and for the camera to turn.
    level.soldier->Damage(enemy, {.healthDamage = 1000, .balanceDamage = 1000, .direction = {-1, 0, 0}});
    TestLevel::Run(3);
    ASSERT_TRUE(level.soldier->dead);
    const Ref<Camera> eye = FpsActorController::instance->GetActiveCamera();
    EXPECT_EQ(eye, FpsActorController::instance->tpCamera);
    // The product of two unit vectors is the cosine of the angle between them; 0.95 lets the
    // killer be up to about 18 degrees off the centre of the view.
    EXPECT_GT(Dot(eye->GetTransform().GetForward(),
                  Normalize(enemy.Position() - eye->GetTransform().GetPosition())),
              0.95f);
    enemy.KillSilently();
    TestLevel::Run(8);
    EXPECT_FALSE(level.soldier->dead);
    EXPECT_EQ(FpsActorController::instance->GetActiveCamera(), FpsActorController::instance->fpCamera);
    EXPECT_LT(level.soldier->Position().z, -20) << "at his team's base";
    // Being alive and at the base isn't enough: walking three metres shows that the keys reach the
    // new soldier too.
    const Vector3 start = level.soldier->Position();
    PlayedLevel::Hold(KeyCode::W, 1);
    EXPECT_GT(Distance(start, level.soldier->Position()), 3);
}

TEST(Player, CallsAComradeSendsHimAwayAndLeavesHimTheSquad)
{
    const PlayedLevel level;
    const Fighter& comrade = TestLevel::AddSoldier(0, {0, 0, 8});
    TestLevel::Run(0.2f);
    PlayedLevel::Hold(KeyCode::G, 0.1f);
    // Kept in a reference of its own, because the test still asks this same squad after the player
    // has died.
    const Ref<Squad> squad = FpsActorController::instance->playerSquad;
    ASSERT_TRUE(squad->IsMember(comrade));
    EXPECT_TRUE(squad->shouldFollow);

    // Turns him away from the comrade and a little down, so the next order points at the ground
    // and not at the man.
    Input::Inject({.kind = InputEvent::Mouse, .moved = {600, -100}});
    TestLevel::Run(0.1f);
    PlayedLevel::Hold(KeyCode::G, 0.1f);
    EXPECT_FALSE(squad->shouldFollow) << "he has been sent somewhere";

    // His death must take away the leader but not the squad: the comrade stays a member.
    level.soldier->KillSilently();
    TestLevel::Run(0.1f);
    EXPECT_FALSE(squad->HasPlayerLeader());
    EXPECT_TRUE(squad->IsMember(comrade));
}

TEST(Player, IsFollowedByWhomeverHeCallsOnceNobodyIsAway)
{
    const PlayedLevel level;
    const Squad& squad = *FpsActorController::instance->playerSquad;
    // Turns aside, gives the order and turns back by the same angles, so he looks ahead again when
    // the next comrade appears there.
    const auto pointAside = [] {
        KeyHands().Turn({90, -10});
        PlayedLevel::Hold(KeyCode::G, 0.1f);
        KeyHands().Turn({-90, 10});
    };
    // The second round goes on with what the first has left: its comrade was sent away and then
    // died. An order remembered from an empty squad must not keep the next recruit from following.
    for (const char* const before : {"he has pointed somewhere all alone", "whom he has sent away has died"})
    {
        pointAside();
        Fighter& comrade = TestLevel::AddSoldier(0, {0, 0, 8});
        TestLevel::Run(0.2f);
        PlayedLevel::Hold(KeyCode::G, 0.1f);
        ASSERT_TRUE(squad.IsMember(comrade));
        EXPECT_TRUE(squad.shouldFollow) << before;
        pointAside();
        EXPECT_FALSE(squad.shouldFollow);
        comrade.KillSilently();
        TestLevel::Run(0.1f);
    }
}

TEST(Player, IsHeardByEverybodyWhomHeSendsAway)
{
    const PlayedLevel level;
    FpsActorController& player = *FpsActorController::instance;
    // Eight comrades in a row behind him, three metres apart, from -10 to 11. They join through
    // their controllers, without the player's call.
    for (int i = 0; i < 8; ++i)
        TestLevel::AddSoldier(0, {static_cast<float>(i) * 3 - 10, 0, -5})
            .controller->ChangeToSquad(*player.playerSquad);
    int deaf = 0;
    // The goals change sides and he walks to and fro in between, so each order reaches them while
    // they are on the way to follow him. The repetition catches an order that gets lost only now
    // and then.
    for (int i = 0; i < 12; ++i)
    {
        player.SquadOrderRegroup();
        PlayedLevel::Hold(i % 2 ? KeyCode::W : KeyCode::S, 1.5f);
        const Vector3 goal{i % 2 ? 30.0f : -30.0f, 0, 0};
        player.SquadOrderGoto(goal);
        TestLevel::Run(0.3f);
        // Counts whoever's last waypoint lies more than 5 metres from the goal 0.3 seconds after
        // the order. The sides are 60 metres apart, so a waypoint from the round before can't pass
        // for the new one.
        deaf += static_cast<int>(
            std::ranges::count_if(player.playerSquad->aiMembers, [&](const Ref<AiActorController>& comrade) {
                return Distance(comrade->GetLastWaypoint(), goal) > 5;
            }));
    }
    EXPECT_EQ(deaf, 0);
}

TEST(Player, InterruptsTheBattleWithEscape)
{
    const PlayedLevel level;
    EXPECT_TRUE(Cursor::isLocked);
    PlayedLevel::Hold(KeyCode::Escape, 0.1f);
    EXPECT_TRUE(CurrentBattle::IsPaused());
    // The mouse has to be free for the menu, so its lock is checked along with the pause. A second
    // press of the same key takes the pause back.
    EXPECT_FALSE(Cursor::isLocked);
    PlayedLevel::Hold(KeyCode::Escape, 0.1f);
    EXPECT_FALSE(CurrentBattle::IsPaused());
}

/// A mod's script can take away what it likes.
TEST(Player, LeavesABattleWithoutAMenuWithEscape)
{
    const PlayedLevel level;
    // With the menu switched off Escape has nothing to open, and leaving for the main menu is what
    // keeps the player from being stuck.
    IngameMenuUi::instance->GetGameObject().SetActive(false);
    PlayedLevel::Hold(KeyCode::Escape, 0.1f);
    EXPECT_TRUE(GameManager::IsInMainMenu());
}

TEST(Player, AnswersInTheSameFrame)
{
    const PlayedLevel level;
    const FpsActorController& player = *FpsActorController::instance;
    const Transform& eye = player.fpCamera->GetTransform();
    // A single frame, so that input which is handled one frame late fails these checks.
    const auto inOneFrame = [] { TestLevel::Run(1 / 60.0f); };

    // A copy, whereas eye goes on following the camera. Rotating the forward vector by it gives
    // the old view to compare with.
    const Quaternion look = eye.GetRotation();
    Input::Inject({.kind = InputEvent::Mouse, .moved = {40, 0}});
    inOneFrame();
    EXPECT_GT(Length(eye.GetForward() - look * Vector3::forward), 0.02f) << "the mouse turns his eye";

    const Vector3 place = eye.GetPosition();
    Input::Press(KeyCode::W);
    inOneFrame();
    EXPECT_GT(Distance(place, eye.GetPosition()), 0.005f) << "a key moves him";

    const int loaded = level.soldier->activeWeapon->ammo;
    Input::Press(KeyCode::Mouse0);
    inOneFrame();
    // Exactly one round: none would mean a delay, and two would mean that the press counted twice.
    EXPECT_EQ(level.soldier->activeWeapon->ammo, loaded - 1) << "a button fires";
}

TEST(Player, TakesPicturesWhileTheWorldStandsStill)
{
    const PlayedLevel level;
    // Removes a soldier's object without killing him first, so that starting the photograph has to
    // cope with one who has vanished.
    Destroy(TestLevel::AddSoldier(1, {0, 0, 30}).GetGameObject()); // as scripts may
    TestLevel::Run(0.1f);
    PlayedLevel::Hold(KeyCode::F8, 0.05f);
    EXPECT_TRUE(CurrentBattle::IsPaused());
    const Vector3 start = SpectatorCamera::instance->GetTransform().GetPosition();
    EXPECT_LT(Distance(start, FpsActorController::instance->fpCamera->GetTransform().GetPosition()), 4)
        << "it begins behind him";
    // Comes right after the first press. The later one that does end the mode follows after more
    // than half a second.
    PlayedLevel::Hold(KeyCode::F8, 0.05f);
    EXPECT_TRUE(CurrentBattle::IsPaused()) << "a second press at once doesn't count";
    PlayedLevel::Hold(KeyCode::W, 0.5f);
    // The battle is paused, so the flight shows that this camera doesn't depend on the time that
    // has been stopped.
    EXPECT_GT(Distance(start, SpectatorCamera::instance->GetTransform().GetPosition()), 5) << "the eye flies";
    EXPECT_LT(level.soldier->Position().z, 0.1f) << "the soldier stays";
    // The same key switches the blur on and then off again.
    for (const bool isBlurred : {true, false})
    {
        PlayedLevel::Hold(KeyCode::I, 0.05f);
        EXPECT_EQ(SpectatorCamera::instance->depthOfField->IsEnabled(), isBlurred);
    }
    PlayedLevel::Hold(KeyCode::F8, 0.05f);
    EXPECT_FALSE(CurrentBattle::IsPaused());
    EXPECT_TRUE(FpsActorController::instance->fpCamera->IsEnabled());
}

TEST(Spectator, LooksAroundUnlessAScreenNeedsHisMouse)
{
    const TestLevel level;
    TestLevel::Run(0.1f);
    const Transform& eye = SpectatorCamera::instance->GetTransform();
    for (const bool isOpen : {true, false})
    {
        isOpen ? IngameMenuUi::Show() : IngameMenuUi::Hide();
        const Vector3 view = eye.GetForward();
        Input::Inject({.kind = InputEvent::Mouse, .moved = {200, 0}});
        TestLevel::Run(0.05f);
        // One check for both rounds: with the menu open the view must stay, with it closed it must
        // turn.
        EXPECT_EQ(Distance(view, eye.GetForward()) < 0.01f, isOpen);
    }
}

TEST(Player, SlowsTimeDownAndUpAgain)
{
    const PlayedLevel level;
    PlayedLevel::Hold(KeyCode::CapsLock, 0.05f);
    EXPECT_FLOAT_EQ(Time::scale, 0.2f);
    // The step shrinks with the scale, so there are as many physics steps as before for each real
    // second. At an unchanged step slow motion would jerk.
    EXPECT_FLOAT_EQ(Time::step, 0.2f / 60) << "bodies move as smoothly as before";
    PlayedLevel::Hold(KeyCode::CapsLock, 0.05f);
    EXPECT_EQ(Time::scale, 1);
}

TEST(Player, FiresByItselfAtEnemiesAlone)
{
    const PlayedLevel level;
    const Weapon& rifle = *level.soldier->activeWeapon;
    InputCancasRoot::ins->ToggleAutoShot();
    Fighter& comrade = TestLevel::AddSoldier(0, {0, 0, 8});
    comrade.Freeze();
    TestLevel::Run(0.5f);
    // Full ammunition shows that not one shot went at the comrade. He is then removed, so nobody
    // stands in the line of fire when the enemy comes.
    EXPECT_EQ(rifle.ammo, rifle.configuration.ammo) << "a comrade stands before him";
    comrade.KillSilently();
    TestLevel::AddSoldier(1, {0, 0, 12}).Freeze();
    TestLevel::Run(1);
    EXPECT_LT(rifle.ammo, rifle.configuration.ammo);
}

TEST(Player, SeesTheNameAndHealthOfWhomeverHeAimsAt)
{
    const PlayedLevel level;
    const Ref<Actor> comrade(TestLevel::AddSoldier(0, {0, 0, 8}));
    comrade->Freeze();
    const ActorInfo& label = *comrade->ActorInfo;
    // Asks the label afresh at each call, as it changes with what he aims at.
    const auto isShown = [&] { return label.GetGameObject().IsActive(); };
    const auto lookUp = [](float degrees) {
        KeyHands().Turn({0, degrees});
        TestLevel::Run(0.2f);
    };
    TestLevel::Run(0.2f);
    EXPECT_TRUE(isShown());
    lookUp(60);
    EXPECT_FALSE(isShown()) << "over the sky";
    lookUp(-60);
    EXPECT_TRUE(isShown());
    comrade->SetHealth(comrade->maxHealth / 3);
    TestLevel::Run(0.1f);
    // A third of the maximum set directly must show as a third of the bar after the next frames,
    // so the label follows the health itself and not just hits.
    EXPECT_FLOAT_EQ(label.ActorHealth->fillAmount, 1 / 3.0f) << "as skeletons rise";
    comrade->ResupplyHealth();
    TestLevel::Run(0.1f);
    // Compared with the ratio and not with a number, so the check holds however much health a
    // bandage gives.
    EXPECT_FLOAT_EQ(label.ActorHealth->fillAmount, comrade->health / comrade->maxHealth) << "bandaged";
    comrade->name = "Lt. " + comrade->name;
    TestLevel::Run(0.1f);
    EXPECT_EQ(label.ActorName->text, comrade->name);
    level.soldier->SwitchWeapon(2);
    TestLevel::Run(0.2f);
    EXPECT_FALSE(isShown()) << "with a grenade in the hand";
    level.soldier->SwitchWeapon(0);
    // A longer wait than elsewhere, since he has to take the rifle out again before the label
    // returns.
    TestLevel::Run(1);
    EXPECT_TRUE(isShown());
    // Held for a second, so the next press comes late enough to count and end the photograph.
    PlayedLevel::Hold(KeyCode::F8, 1);
    EXPECT_FALSE(isShown()) << "in a photograph";
    PlayedLevel::Hold(KeyCode::F8, 1);
    EXPECT_TRUE(isShown());
    GameModeBase::instance->Win(0);
    TestLevel::Run(0.2f);
    EXPECT_FALSE(isShown()) << "in the view of the field that ends the battle";
}

namespace
{
/// A jeep at whose wheel he looks.
const Vehicle& ParkBeforeHim()
{
    const Vehicle& jeep =
        Instantiate(Content::Get<Vehicle>("vehicles/jeep"),
                    {.position = Vector3{-0.25f, 0, 2.4f}, .rotation = Quaternion::Euler({0, -90, 0})});
    TestLevel::Run(0.5f);
    return jeep;
}
} // namespace

TEST(Player, IsToldWhatHeCanGetIntoWhileItIsThere)
{
    const PlayedLevel level;
    const Vehicle& jeep = ParkBeforeHim();
    const Text& told = *OverlayUi::instance->overlayText;
    EXPECT_EQ(told.text, "[F] 乘坐");
    EXPECT_TRUE(told.IsEnabled());
    // Moves the jeep away and leaves the player where he is, so the prompt has to notice that its
    // object is gone.
    jeep.GetTransform().SetPosition({0, 0, 50});
    TestLevel::Run(0.2f);
    EXPECT_FALSE(told.IsEnabled());
}

TEST(Player, IsToldToClimbOnceHeStands)
{
    const PlayedLevel level("course", {20, 0, 4.5f});
    const Text& told = *OverlayUi::instance->overlayText;
    EXPECT_EQ(told.text, "[F] 攀爬");
    // While he lies on the ground the ladder is still within reach, yet the prompt must go,
    // because he couldn't use it.
    level.soldier->KnockOver({});
    TestLevel::Run(0.2f);
    EXPECT_FALSE(told.IsEnabled());
    // Waits at most ten seconds for him to get up. The short run after it gives the prompt time to
    // come back.
    for (int i = 0; i < 100 && level.soldier->fallenOver; ++i)
        TestLevel::Run(0.1f);
    TestLevel::Run(0.1f);
    EXPECT_TRUE(told.IsEnabled());
}

TEST(Player, DrivesOffAndLooksAtHisCarFromBehind)
{
    const PlayedLevel level;
    const Vehicle& jeep = ParkBeforeHim();
    PlayedLevel::Hold(KeyCode::F, 0.05f);
    ASSERT_TRUE(level.soldier->IsDriver()) << "he took the seat that he looked at";
    EXPECT_EQ(OverlayUi::instance->overlayText->text, "[T] 载具外视角");
    EXPECT_FALSE(jeep.m_Jiantou->IsActive()) << "the arrow of his team would hang before his eyes";
    const FpsActorController& player = *FpsActorController::instance;
    EXPECT_FALSE(player.UseThirdPersonVehicleCamera());
    PlayedLevel::Hold(KeyCode::T, 0.05f);
    EXPECT_TRUE(player.UseThirdPersonVehicleCamera());
    PlayedLevel::Hold(KeyCode::W, 2);
    // He drives along -x, the way the jeep was parked.
    EXPECT_LT(jeep.GetTransform().GetPosition().x, -5);
    // Copied before the turn, as the jeep's own direction changes with it.
    const Vector3 ahead = jeep.GetTransform().GetForward();
    Input::Press(KeyCode::W);
    PlayedLevel::Hold(KeyCode::D, 0.5f);
    // The upward part of the cross product is the sine of the turn, positive to the right. More
    // than 0.2 means over 11 degrees.
    EXPECT_GT(Cross(ahead, jeep.GetTransform().GetForward()).y, 0.2f) << "to the right";
    Input::Release(KeyCode::W);
    PlayedLevel::Hold(KeyCode::F, 0.05f);
    EXPECT_FALSE(level.soldier->IsSeated());
    EXPECT_EQ(player.GetActiveCamera(), player.fpCamera);
}

/// A trunk on the way to it hides little. The eye comes before a wall at once, and goes back softly.
TEST(Player, LooksAtHisCarFromThisSideOfAWall)
{
    const PlayedLevel level;
    const Vehicle& jeep = ParkBeforeHim();
    const Vector3 place = jeep.GetTransform().GetPosition();
    // The jeep looks along -x and the camera sits behind it, so the difference in x is the
    // camera's distance.
    const auto getDistance = [&](float later) {
        TestLevel::Run(later);
        return FpsActorController::instance->GetActiveCamera()->GetTransform().GetPosition().x - place.x;
    };
    // Sets a box 4 metres behind the jeep, measures after a tenth of a second and removes it at
    // once, so that the next measurement starts without it.
    const auto lookPast = [&](const Vector3& size) {
        BoxCollider& obstacle = TestWorld::AddBox(place + Vector3{4, 2, 0}, size);
        const float distance = getDistance(0.1f);
        DestroyNow(obstacle.GetGameObject());
        return distance;
    };
    PlayedLevel::Hold(KeyCode::F, 0.05f);
    PlayedLevel::Hold(KeyCode::T, 0.05f);
    EXPECT_GT(lookPast({0.5f, 4, 0.5f}), 6) << "a trunk";
    // The box is half a metre thick, so its near side is at 3.75 metres; below 3.7 the camera is
    // on the jeep's side of it. It is as thick and high as the trunk, and only the width of 20
    // metres makes it a wall.
    EXPECT_LT(lookPast({0.5f, 4, 20}), 3.7f) << "a wall";
    // The wall is already gone here. A tenth of a second later the camera must still be near, and
    // after one more second back beyond 6 metres.
    EXPECT_LT(getDistance(0.1f), 5) << "just past it";
    EXPECT_GT(getDistance(1), 6) << "a second later";
}

TEST(Player, TakesOverWhoeverClaimedHisJeep)
{
    const PlayedLevel level;
    Fighter& comrade = TestLevel::AddSoldier(0, {5, 0, 5});
    Vehicle& jeep = Instantiate(Content::Get<Vehicle>("vehicles/jeep"), {.position = Vector3{0, 0, 6}});
    TestLevel::Run(0.2f);
    // The comrade's squad claims the empty jeep before the player gets in, which turns its order
    // point into one for commandeering.
    jeep.SquadClaim(*new Squad({comrade.controller}, {}, {}, {}, 0));
    EXPECT_EQ(jeep.squadOrderPoint->type, ObjectiveType::Commandeer);
    ASSERT_TRUE(level.soldier->EnterSeat(jeep.seats.at(0), false));
    EXPECT_TRUE(FpsActorController::instance->playerSquad->IsMember(comrade));
    EXPECT_EQ(jeep.squadOrderPoint->type, ObjectiveType::Exit) << "he may send them out again";
    // Giving the order while it says Exit sends them out, after which the same point offers Enter.
    FpsActorController::instance->IssuePointOrder(*jeep.squadOrderPoint);
    EXPECT_EQ(jeep.squadOrderPoint->type, ObjectiveType::Enter);
}

TEST(Player, CommandeersAJeepWithItsCrew)
{
    const PlayedLevel level;
    Fighter& comrade = TestLevel::AddSoldier(0, {5, 0, 5});
    Vehicle& jeep = Instantiate(Content::Get<Vehicle>("vehicles/jeep"), {.position = Vector3{0, 0, 6}});
    TestLevel::Run(0.2f);
    // Unlike in the test before, the comrade already sits inside and the player stays out. The
    // order must bring him into the player's squad without making him leave his seat.
    ASSERT_TRUE(comrade.EnterVehicle(jeep));
    jeep.SquadClaim(*new Squad({comrade.controller}, {}, {}, {}, 0));
    FpsActorController::instance->IssuePointOrder(*jeep.squadOrderPoint);
    TestLevel::Run(1);
    EXPECT_TRUE(FpsActorController::instance->playerSquad->IsMember(comrade));
    EXPECT_TRUE(comrade.IsSeated());
}

TEST(Player, FeelsTheGunOfHisJeep)
{
    const PlayedLevel level;
    Vehicle& jeep = Instantiate(Content::Get<Vehicle>("vehicles/gun-jeep"), {.position = Vector3{0, 0, 6}});
    TestLevel::Run(0.5f);
    // Seat 1 is the gunner's here; the driver's is seat 0.
    ASSERT_TRUE(level.soldier->EnterSeat(jeep.seats.at(1), false));
    TestLevel::Run(1);
    const Camera& eye = *FpsActorController::instance->GetActiveCamera();
    EXPECT_EQ(eye.fieldOfView, Options::GetSlider(OptionSlider::VehicleFov));
    const auto& sight = eye.GetComponent<PlayerRecoilCamera>();
    // The recoil is read from the projection matrix of the camera. It has to be near 0 at rest, or
    // the peak below would prove nothing.
    const auto getShift = [&] { return std::abs(sight.projectionMatrix.values[9]); };
    EXPECT_NEAR(getShift(), 0, 0.001f);
    Input::Press(KeyCode::Mouse0);
    float highest = 0;
    for (int frame = 0; frame < 60; ++frame)
    {
        TestLevel::Run(1 / 60.0f);
        // Keeps the largest value of 60 frames, because a single look could fall between two
        // shots, when the shake has died down.
        highest = std::max(highest, getShift());
    }
    Input::Release(KeyCode::Mouse0);
    EXPECT_GT(highest, 0.002f) << "each shot shakes what he sees";

    // The hit goes to the jeep and not to the man, and its effect is read one frame later, before
    // it can fade.
    jeep.Damage(TestLevel::AddSoldier(1, {0, 0, 30}), 100);
    TestLevel::Run(1 / 60.0f);
    EXPECT_GT(TakeDamageEffect::m_fTime, 0.5f) << "and so does each hit";
    EXPECT_GT(TakeDamageEffect::m_vColor.r, TakeDamageEffect::m_vColor.b) << "in the enemy's colour";
}

TEST(Player, StepsOutWhereHeCanSeeSomething)
{
    const PlayedLevel level;
    SpawnPoint& base = *ActorManager::ClosestSpawnPointOwnedBy({0, 0, -40}, 0);
    GameObject& wall = GameObject::Create("Wall or hedge");
    wall.AddComponent<BoxCollider>();
    // A wall 30 metres wide and 4 high between the base and the field, so a start that faces the
    // field from close behind it would see nothing else.
    wall.GetTransform().SetPosition({0, 2, -33});
    wall.GetTransform().SetLocalScale({30, 4, 1});
    // First a solid obstacle, then one that only blocks the sight: a start must look past both.
    // The ray asks for the same layer that the wall has at the moment.
    for (const Layer layer : {Layer::Scenery, Layer::SightBlocker})
    {
        wall.SetLayer(layer);
        // Asks five times, so that one lucky answer isn't enough.
        for (int i = 0; i < 5; ++i)
        {
            const PlayerStart start = PlayerStart::Find(base, 0);
            // The ray starts at eye height, 1.5 metres above the start, and must run 15 metres
            // ahead without a hit.
            EXPECT_FALSE(Physics::Raycast(
                {start.position + Vector3{0, 1.5f, 0}, start.rotation * Vector3::forward}, 15, layer));
            // The field lies towards +z. More than -0.5 means that he faces within 120 degrees of
            // it.
            EXPECT_GT((start.rotation * Vector3::forward).z, -0.5f) << "the enemy isn't far behind his back";
        }
    }
}
