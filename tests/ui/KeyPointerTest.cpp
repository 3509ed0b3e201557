/*
 * Steers menus, maps and the command room from the keyboard: arrow keys carry the pointer from
 * widget to widget and Return presses what lies beneath it. The tests place the pointer on a known
 * widget or leave it where it is, tap keys through ArrowHands, and then look at the pointer's
 * place or at what the press has changed. Widget positions are pixels, taken from the current
 * layout. The tests of menus run in a Program, those of battle maps in a PlayedLevel, and the last
 * one in a CommandRoom.
 */
#include "support/CommandRoom.h"
#include "support/Hands.h"
#include "support/PlayedLevel.h"
#include "support/Program.h"

#include "ai/squads/Order.h"
#include "battle/ActorManager.h"
#include "campaign/LevelClickable.h"
#include "campaign/room/CommandRoomMainCamera.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Toggle.h"
#include "menus/MainMenu.h"
#include "menus/WeaponSwitch.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "services/panels/UIManager.h"
#include "ui/KeyPointer.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/BattlePlanUi.h"
#include "ui/map/MinimapUi.h"
#include "ui/map/StrategyUi.h"
#include "ui/map/TacticsPoint.h"
#include "ui/menus/IngameMenuUi.h"
#include "ui/options/Options.h"

#include <gtest/gtest.h>

namespace
{
// Lays out the canvases first. Without that the bounds could still be those from before a page was
// opened or a list scrolled.
Vector2 FindMiddle(const Component& widget)
{
    Canvas::ArrangeAll();
    return RectOf(widget).GetBounds().GetMiddle();
}
} // namespace

// Somebody who taps Return twice without looking closes the dialog, but has to end up with the
// refusal, not with the acceptance.
TEST(KeyPointer, HastyReturnsAcceptNothing)
{
    const Program program;
    bool isAccepted = false;
    UIManager::GetInstance()->ShowDialog(
        "?", [&] { isAccepted = true; }, [] {});
    for (int times = 0; times < 2; ++times)
        ArrowHands::Tap(KeyCode::Return);
    EXPECT_FALSE(isAccepted);
    EXPECT_FALSE(UIManager::GetInstance()->m_pDialog->GetGameObject().IsActive());
}

// Goes to the end of a horizontal list and then of a vertical one. The pointer can reach the last
// entries only if the lists scroll along.
TEST(KeyPointer, ScrollsListsInBothDirections)
{
    const Program program;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_PLAY);
    MainMenu::instance->OpenPanel(1);
    Engine::Run(0.5f);
    ArrowHands keys;
    const GameObject& steps = *Scene::FindObject("League/Safe/Steps/Content");
    const std::vector<Ref<Button>> all = steps.FindAllInChildren<Button>();
    ASSERT_GT(all.size(), 9u);
    keys.PointAt(FindMiddle(*all.front()));
    // Taps once more than there are steps between the first button and the last. The surplus tap
    // must leave the pointer on the last one.
    for (std::size_t i = 0; i < all.size(); ++i)
        ArrowHands::Tap(KeyCode::RightArrow);
    // The middle is worked out anew here, since the scrolling has moved the button.
    EXPECT_NEAR(Input::mousePosition.x, FindMiddle(*all.back()).x, 1);
    EXPECT_TRUE(Pointers::CanReach(*all.back()));

    ArrowHands::Tap(KeyCode::Escape);
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_OPTIONS);
    KeyHands().Press("Input tab/Area");
    KeyHands().Press("Jump/Key");
    ArrowHands::Tap(KeyCode::Escape);
    // Thirty is meant as more than enough, so going on at the end of the list must do no harm.
    for (int rows = 0; rows < 30; ++rows)
        ArrowHands::Tap(KeyCode::DownArrow);
    const std::string last = "Sheet/Input/View/Content/Countermeasures/Key";
    EXPECT_TRUE(
        Pointers::CanReach(Options::instance->GetTransform().FindChild(last)->GetComponent<Button>()));
}

// A row that is only partly visible at the lower edge of the list must not catch the pointer on
// its way from one button below it to the other.
TEST(KeyPointer, PassesBelowAListHoweverItsLastRowIsCut)
{
    const Program program;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_OPTIONS);
    KeyHands().Press("Input tab/Area");
    const Transform& options = Options::instance->GetTransform();
    ScrollRect& list = options.FindChild("Sheet/Input")->GetComponent<ScrollRect>();
    const Component &back = options.FindChild("Sheet/Back")->GetComponent<Button>(),
                    &save = options.FindChild("Sheet/Save")->GetComponent<Button>();
    // Scrolls in steps of a twentieth, so that the edge cuts the rows at many different heights.
    // The position is printed with a failure.
    for (float scrolled = 0; scrolled <= 1; scrolled += 0.05f)
    {
        list.SetNormalizedPosition({0, scrolled});
        // Starts from the same button in each round; the tap before has left the pointer on the
        // other one.
        Input::Inject({.kind = InputEvent::Mouse, .position = FindMiddle(back)});
        ArrowHands::Tap(KeyCode::RightArrow);
        EXPECT_EQ(Pointers::FindPressable(Input::mousePosition).Find(), &save) << scrolled;
    }
}

// Presses and moves follow each other with no waiting beyond the taps themselves, and none may be
// lost or land on the wrong row.
TEST(KeyPointer, SwitchesOneRowAfterAnotherHoweverQuickly)
{
    const Program program;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_WEAPON_SWITCH);
    Engine::Run(0.5f);
    ArrowHands().PointAt(
        FindMiddle(*WeaponSwitch::instance->GetGameObject().FindAllInChildren<Toggle>().front()));
    for (int rows = 0; rows < 20; ++rows)
    {
        // Asks what lies beneath the pointer instead of counting through the toggles, so the check
        // concerns the row the pointer has really come to.
        const Ref<Component> row = Pointers::FindPressable(Input::mousePosition);
        const Toggle& toggle = row->GetComponent<Toggle>();
        const bool wasOn = toggle.IsOn();
        ArrowHands::Tap(KeyCode::Return);
        EXPECT_NE(toggle.IsOn(), wasOn) << rows;
        ArrowHands::Tap(KeyCode::DownArrow);
    }
}

// Nothing lies to the left of this button. The key still has to turn the pointer on, or the player
// would get no answer to his first tap.
TEST(KeyPointer, ShowsWhereItIsAlsoWhenNothingLiesThatWay)
{
    const Program program;
    Input::Inject({.kind = InputEvent::Mouse,
                   .position = FindMiddle(
                       *Scene::FindObject("Main Menu/Home page/Safe/Battle")->FindComponent<Button>())});
    ArrowHands::Tap(KeyCode::LeftArrow);
    EXPECT_TRUE(KeyPointer::IsLeading());
}

// Gives a squad order on the strategy map and then a team order on the battle plan, both with
// keys.
TEST(KeyPointer, GivesOrdersOnMaps)
{
    const PlayedLevel level("outpost");
    Fighter& comrade = TestLevel::AddSoldier(0, level.soldier->Position() + Vector3{2, 0, 0});
    // The marker for an order appears only if somebody is there to follow it, so the player needs
    // a comrade in his squad.
    comrade.controller->ChangeToSquad(*FpsActorController::instance->playerSquad);
    ArrowHands keys;
    ArrowHands::Tap(KeyCode::B);
    const Ref<SpawnPoint> goal = ActorManager::instance->spawnPoints.back();
    keys.closeness = 20;
    Input::Press(KeyCode::LeftShift);
    keys.Click(FindMiddle(*MinimapUi::instance->GetButtons().at(goal)));
    Input::Release(KeyCode::LeftShift);
    // The menu pressed next belongs to the chosen point, so there is no sense in going on without
    // one.
    ASSERT_TRUE(StrategyUi::instance->hasPoint);
    keys.Press("Menu/Go");
    EXPECT_TRUE(StrategyUi::instance->squadOrderMarker->GetGameObject().IsActive());
    ArrowHands::Tap(KeyCode::Escape);

    LoadoutUi::Show(true);
    TestLevel::Run(0.1f);
    BattlePlanUi& plan = *BattlePlanUi::instance;
    const auto& points = ActorManager::instance->spawnPoints;
    Input::Inject({.kind = InputEvent::Mouse, .position = FindMiddle(*plan.tacticsPoints.at(points.at(0)))});
    TestLevel::Run(0.1f);
    // A drag with keys: Return goes down on the first point, the arrow key carries the pointer to
    // another, and letting go of Return drops the order there.
    Input::Press(KeyCode::Return);
    TestLevel::Run(0.1f);
    ArrowHands::Tap(KeyCode::RightArrow);
    Input::Release(KeyCode::Return);
    TestLevel::Run(0.1f);
    ASSERT_EQ(plan.orderIndicator.size(), 1u);
    EXPECT_EQ(plan.orderIndicator.begin()->first->type, OrderType::Attack);
    LoadoutUi::Hide();
}

TEST(KeyPointer, BeginsWithWhatLeadsBackToAPausedBattle)
{
    const PlayedLevel level;
    // Puts the pointer into a corner so that the menu doesn't open with a button already beneath
    // it.
    Input::Inject({.kind = InputEvent::Mouse, .position = {1, 1}});
    ArrowHands::Tap(KeyCode::Escape);
    ASSERT_TRUE(IngameMenuUi::IsOpen());
    // Two taps have to be enough to resume, without an arrow key, so the pointer must begin at the
    // button that goes on with the battle.
    ArrowHands::Tap(KeyCode::Return);
    ArrowHands::Tap(KeyCode::Return);
    EXPECT_FALSE(IngameMenuUi::IsOpen());
}

// Village starts with 0 and has to hold a battalion from BlueHq at the end.
TEST(KeyPointer, MovesBattalionsFromIslandToIsland)
{
    const CommandRoom room(CommandRoom::MakeState({"BlueHq 0 2", "Village 0 0", "RedHq 1 1"}));
    ArrowHands keys;
    keys.Press("Room HUD/Safe/Map");
    Engine::Run(0.7f);
    keys.closeness = 45;
    // Projects the level's place through the camera at each touch, so a camera that has moved in
    // the meantime does no harm. The pause lets the room react before the next touch.
    const auto touch = [&](const char* level) {
        const Vector3 place = CommandRoomMainCamera::instance->camera->WorldToScreenPoint(
            CommandRoom::Find(level).GetTransform().GetPosition());
        keys.Click({place.x, place.y});
        Engine::Run(0.7f);
    };
    touch("BlueHq");
    touch("Village");
    ArrowHands::Tap(KeyCode::Space);
    Engine::Run(1);
    EXPECT_EQ(CommandRoom::Print("Village"), "Village 0 1 1");
}
