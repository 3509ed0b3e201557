/*
 * Gives orders on maps with the mouse and checks what becomes of them in the battle. Drags on the
 * battle plan turn into Order objects for the team, each with its own arrow, while a click on the
 * strategy map chooses a point and a menu then sends the player's squad there. The tests also
 * cover when these maps have to close or shrink by themselves. A gesture is split into single
 * input events with short runs between them, so that the UI sees each step.
 */
#include "support/Hands.h"
#include "support/PlayedLevel.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "player/orders/SquadLeaderKit.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/BattlePlanUi.h"
#include "ui/map/MinimapUi.h"
#include "ui/map/StrategyUi.h"
#include "ui/map/TacticsOrderIndicator.h"
#include "ui/map/TacticsPoint.h"
#include "ui/menus/IngameMenuUi.h"
#include "weapons/WeaponEntry.h"

#include <gtest/gtest.h>

namespace
{
// Doesn't arrange the canvases itself, so a screen that was just opened needs a frame before its
// widgets are measured.
Vector2 GetMiddle(const Component& widget)
{
    return RectOf(widget).GetBounds().GetMiddle();
}

// Runs a moment after the event so that the widgets have noticed the pointer before a button goes
// down.
void MoveTo(const Vector2& pixel)
{
    Input::Inject({.kind = InputEvent::Mouse, .position = pixel});
    TestLevel::Run(0.05f);
}

// Press, movement and release each get frames of their own. If they fell into one frame, there
// would be no drag to see, only a click somewhere.
void Drag(const Component& from, const Component& to)
{
    MoveTo(GetMiddle(from));
    Input::Press(KeyCode::Mouse0);
    TestLevel::Run(0.05f);
    MoveTo(GetMiddle(to));
    Input::Release(KeyCode::Mouse0);
    TestLevel::Run(0.05f);
}
} // namespace

TEST(BattlePlanUi, TurnsDragsIntoOrdersForTheTeam)
{
    const PlayedLevel level("outpost");
    LoadoutUi::Show(true);
    TestLevel::Run(0.1f);
    BattlePlanUi& plan = *BattlePlanUi::instance;
    const auto& points = ActorManager::instance->spawnPoints;
    // Opening the loadout has created the marks, which are looked up by spawn point. at() throws
    // if one is absent.
    const TacticsPoint &a = *plan.tacticsPoints.at(points.at(0)), &b = *plan.tacticsPoints.at(points.at(1));

    Drag(a, b);
    ASSERT_EQ(plan.orderIndicator.size(), 1u);
    // Indicators are stored by order. There is exactly one now, so the first entry is the order
    // just drawn.
    const Ref<Order> attack = plan.orderIndicator.begin()->first;
    EXPECT_EQ(attack->type, OrderType::Attack);
    EXPECT_EQ(attack->source, points[0]);
    EXPECT_EQ(attack->target, points[1]);
    const TacticsOrderIndicator& arrow = *plan.orderIndicator.at(attack);
    // Distances on the screen are pixels while the arrow's width is in canvas units, hence the
    // division by the scale: 300 pixels at a scale of 1.5 make a width of 200.
    const Vector2 way = GetMiddle(b) - GetMiddle(a);
    EXPECT_NEAR(RectOf(arrow).GetRect().width,
                Length(way) / plan.GetGameObject().FindInParents<Canvas>()->GetScale(), 1);

    // Dropping on the point where the drag began counts as an order too. Dropping on something
    // that isn't a point, as in the next drag, adds nothing.
    Drag(a, a);
    EXPECT_EQ(plan.orderIndicator.size(), 2u);
    Drag(a, *LoadoutUi::instance->primaryButton);
    EXPECT_EQ(plan.orderIndicator.size(), 2u) << "dropped beside the points";
    // Removing the order has to take its arrow along.
    BattlePlanUi::RemoveOrder(*attack);
    EXPECT_EQ(plan.orderIndicator.size(), 1u);
    LoadoutUi::Hide();
}

// Covers the way from a click to an order for the squad, and what the player's death does to the
// open maps.
TEST(StrategyUi, SendsTheSquadWhereThePlayerTaps)
{
    const PlayedLevel level("outpost");
    Fighter& comrade = TestLevel::AddSoldier(0, level.soldier->Position() + Vector3{2, 0, 0});
    comrade.controller->ChangeToSquad(*FpsActorController::instance->playerSquad);
    StrategyUi::Show();
    TestLevel::Run(0.1f);
    const StrategyUi& map = *StrategyUi::instance;
    const SpawnPoint& enemyBase = *ActorManager::instance->spawnPoints.back();
    const Button& mark = *MinimapUi::instance->GetButtons().at(ActorManager::instance->spawnPoints.back());

    // Moves to the mark before each press and waits after press and release, so the click arrives
    // as two separate changes.
    const auto press = [&](KeyCode button) {
        MoveTo(GetMiddle(mark));
        Input::Press(button);
        TestLevel::Run(0.05f);
        Input::Release(button);
        TestLevel::Run(0.05f);
    };
    press(KeyCode::Mouse1);
    EXPECT_TRUE(map.hasPoint);
    // The clicked point is kept as a fraction of the map, like the anchors of the marks, and can
    // be compared with them directly.
    EXPECT_NEAR(map.clickedPoint.y, RectOf(mark).GetAnchors().min.y, 0.002f);
    EXPECT_NEAR(Length(GetMiddle(*map.pointGraphic) - GetMiddle(mark)), 0, 2);
    EXPECT_EQ(&*map.clickedSpawnPoint, &enemyBase);
    EXPECT_TRUE(map.GetRow("Go").IsActive());
    // Doesn't assume who holds the point: the menu offers an attack if it isn't team 0's and a
    // defence if it is, but not both.
    EXPECT_EQ(map.GetRow("Attack").IsActive(), enemyBase.owner != 0);
    EXPECT_EQ(map.GetRow("Defend").IsActive(), enemyBase.owner == 0);
    // Choosing a row uses up the point, shows the marker and stops the squad from following the
    // player.
    map.GetRow("Go").GetComponent<Button>().Click();
    EXPECT_FALSE(map.hasPoint);
    EXPECT_TRUE(map.squadOrderMarker->GetGameObject().IsActive());
    EXPECT_FALSE(FpsActorController::instance->playerSquad->shouldFollow);
    // Enlarges the minimap first, so that its return to the small size after the death means
    // something.
    MinimapUi::instance->ChangeMiniMap();
    // The strategy map has to close with the deadly hit itself; the minimap is given a few frames.
    level.soldier->Damage({}, {.healthDamage = 5000});
    EXPECT_FALSE(StrategyUi::IsOpen()) << "it would still lie over his next life";
    TestLevel::Run(0.1f);
    EXPECT_TRUE(MinimapUi::instance->isSmallMap) << "so would this";
}

// The level used here has no map to place a point on, so the request for a menu must be dropped
// without leaving a point behind.
TEST(StrategyUi, AsksNothingWhereALevelHasNoMap)
{
    const PlayedLevel level;
    StrategyUi::Show();
    StrategyUi::OpenContextMenuAtWorldPoint({});
    EXPECT_FALSE(StrategyUi::instance->hasPoint);
}

// The marker needs both a standing order and somebody besides the player to carry it out.
TEST(StrategyUi, MarksWhereTheSquadIsGoingAsLongAsItDoes)
{
    const PlayedLevel level("outpost");
    FpsActorController& player = *FpsActorController::instance;
    const Vector3 place = level.soldier->Position();
    // Lets a frame pass before each look, because the marker may follow the squad's state only
    // with the next update.
    const auto isMarked = [] {
        TestLevel::Run(0.05f);
        return StrategyUi::instance->squadOrderMarker->GetGameObject().IsActive();
    };
    player.SquadOrderGoto(place);
    EXPECT_FALSE(isMarked()) << "he is alone";
    Fighter& comrade = TestLevel::AddSoldier(0, place + Vector3{2, 0, 0});
    comrade.controller->ChangeToSquad(*player.playerSquad);
    // The order has to be given again: the first one went to a squad with nobody in it.
    player.SquadOrderGoto(place);
    EXPECT_TRUE(isMarked());
    BattlePlanUi::instance->Regroup();
    EXPECT_FALSE(isMarked());
    player.SquadOrderGoto(place);
    // With his only comrade gone the player is alone again, so the marker disappears though nobody
    // has called the order off.
    comrade.KillSilently();
    EXPECT_FALSE(isMarked());
}

// The tablet opens the map in two ways: fired from the hip without a point, and fired while aiming
// with the place aimed at.
TEST(StrategyUi, OpensWithTheCommandTablet)
{
    const PlayedLevel level("outpost");
    // Begins at a known spawn point, one metre up, so that the ground for the range reading is
    // near.
    level.soldier->SpawnAt(
        ActorManager::instance->spawnPoints.front()->GetTransform().GetPosition() + Vector3::up, {});
    level.soldier->EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/tablet"), 0, true);
    TestLevel::Run(1);
    // The cast to a reference throws if the tablet isn't the weapon in hand, which ends the test
    // before it can check the wrong one.
    const auto& tablet = dynamic_cast<const SquadLeaderKit&>(*level.soldier->activeWeapon);
    PlayedLevel::Hold(KeyCode::Mouse0, 0.05f);
    EXPECT_TRUE(StrategyUi::IsOpen());
    EXPECT_FALSE(StrategyUi::instance->hasPoint);
    StrategyUi::Hide();

    Input::Inject({.kind = InputEvent::Mouse, .moved = {0, -300}}); // to the ground ahead
    // Stays pressed until the weapon has been changed, since the range is read and the point
    // chosen while he aims.
    Input::Press(KeyCode::Mouse1);
    TestLevel::Run(1);
    EXPECT_TRUE(tablet.rangeCanvas->IsEnabled());
    EXPECT_GT(tablet.lastRangeReading, 0);
    EXPECT_LT(tablet.lastRangeReading, 30) << "metres";
    PlayedLevel::Hold(KeyCode::Mouse0, 0.05f);
    EXPECT_TRUE(StrategyUi::instance->hasPoint) << "it asks what to do there";
    level.soldier->SwitchWeapon(1);
    EXPECT_FALSE(StrategyUi::IsOpen()) << "it is put away";
    Input::Release(KeyCode::Mouse1);
    TestLevel::Run(0.1f);
    // One Escape has to open the game menu. If the question about the point had outlived the
    // tablet, the key could have gone to that instead.
    PlayedLevel::Hold(KeyCode::Escape, 0.05f);
    EXPECT_TRUE(IngameMenuUi::IsOpen()) << "so is its question";
}

// Tries both ways of closing the large map with keys, then the same map with fingers.
TEST(MinimapUi, GrowsAndShrinks)
{
    const PlayedLevel level;
    MinimapUi& map = *MinimapUi::instance;
    const float small = map.miniMapParent->GetRect().width;
    for (const KeyCode end : {KeyCode::M, KeyCode::Mouse0}) // who fires wants to see
    {
        // Each round opens the map anew, and the exact small width has to return before the next
        // begins.
        PlayedLevel::Hold(KeyCode::M, 0.05f);
        EXPECT_GT(map.miniMapParent->GetRect().width, 2 * small);
        PlayedLevel::Hold(end, 0.05f);
        EXPECT_EQ(map.miniMapParent->GetRect().width, small);
    }
    Thumb::ShowControls();
    TouchHands hands;
    // Once standing and once walking forward, because a finger that already steers must not keep
    // another from tapping the map.
    for (const Vector2& way : {Vector2{0, 0}, {0, 1}}) // walking on, too
    {
        hands.Go(way);
        for (const bool isLarge : {true, false}) // the finger that opens it lifts, the next one closes it
        {
            hands.Click(GetMiddle(*map.miniMapParent));
            TestLevel::Run(0.2f);
            EXPECT_EQ(map.miniMapParent->GetRect().width > small, isLarge);
        }
    }
}
