/*
 * Puts simulated fingers on the on-screen controls of a running game and checks what becomes of
 * the soldier, his weapons, the settings and the controls themselves. A Thumb presses at a point
 * or on a control found by name, TestLevel::Run lets the game take that in, and the expectations
 * then read the soldier, the FpsActorController or the input singletons. Tests that tap controls
 * call Thumb::ShowControls first, because a key or a gamepad hides the canvas again. Within a test
 * the steps build on each other, so their order matters.
 */
#include "support/PlayedLevel.h"
#include "support/Program.h"
#include "support/Thumb.h"

#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Slider.h"
#include "game/GameManager.h"
#include "player/FpsActorController.h"
#include "player/touch/InputAimerAixs.h"
#include "player/touch/InputButtons.h"
#include "player/touch/InputCancasRoot.h"
#include "player/touch/InputJoyStick.h"
#include "ui/loadout/InGameWeaponBagUI.h"
#include "ui/loadout/InGameWeaponUIItem.h"
#include "ui/menus/IngameMenuUi.h"
#include "ui/options/Options.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <gtest/gtest.h>

TEST(Touch, ControlsAppearWithTheFirstFingerAndGoWithTheNextKey)
{
    const PlayedLevel level;
    // A key comes first, so that the canvas is known to be off before a finger touches the screen.
    PlayedLevel::Hold(KeyCode::W, 0.1f);
    const Canvas& canvas = InputCancasRoot::ins->GetComponent<Canvas>();
    EXPECT_FALSE(canvas.IsEnabled());
    // The gamepad's pass starts from what the keyboard's pass left behind, with the canvas off and
    // the key released, so the finger has to bring the controls back a second time.
    for (const bool hasGamepad : {false, true})
    {
        Thumb thumb(1);
        thumb.Press(Vector2{600, 600});
        TestLevel::Run(0.1f);
        EXPECT_TRUE(canvas.IsEnabled());
        EXPECT_FALSE(FpsActorController::instance->Fire()) << "the first finger is no mouse button here";
        thumb.Lift();
        TestLevel::Run(0.1f);
        // The release is sent as well, or W would still be held when the next pass begins.
        for (const bool isDown : {true, false})
        {
            Input::Inject({.kind = hasGamepad ? InputEvent::StickButton : InputEvent::Key,
                           .key = KeyCode::W,
                           .isDown = isDown});
            TestLevel::Run(0.1f);
        }
        EXPECT_FALSE(canvas.IsEnabled()) << hasGamepad;
    }
}

// Whatever the length of the pull, an axis reads exactly -1, 0 or 1, which is why the floats can
// be compared with EXPECT_EQ.
TEST(Touch, StickGoesInEightDirections)
{
    struct Case
    {
        const char* what;
        Vector2 pull; // in radii of the stick
        // What StickX and StickY should read after the pull.
        float x, y;
    };
    const PlayedLevel level;
    Thumb::ShowControls();
    Thumb thumb(1);
    thumb.Press(Thumb::Find("Stick"));
    const float radius = InputJoyStick::ins->mRadius;
    // One finger stays down for all rows, so their order counts: a pull of 0.1 radii still means
    // ahead because the row before it was ahead, while a pull of 0 clears the direction. The pull
    // {0.8, 0.46} lies just under 30 degrees above the horizontal and still goes purely to the
    // right; {0.6, 0.6} lies at 45 degrees and sets both axes.
    for (const Case& row : {Case{"ahead", {0, 0.8f}, 0, 1},
                            {"back to the middle: ahead goes on", {0, 0.1f}, 0, 1},
                            {"back", {0, -0.8f}, 0, -1},
                            {"middle", {0, 0}, 0, 0},
                            {"right, to the last degree", {0.8f, 0.46f}, 1, 0},
                            {"ahead to the right", {0.6f, 0.6f}, 1, 1},
                            {"left, far beyond its edge", {-4, 0}, -1, 0}})
    {
        thumb.Move(Thumb::Find("Stick") + row.pull * radius);
        TestLevel::Run(0.05f);
        EXPECT_EQ(InputJoyStick::ins->StickX(), row.x) << row.what;
        EXPECT_EQ(InputJoyStick::ins->StickY(), row.y) << row.what;
    }
    thumb.Lift();
    TestLevel::Run(0.05f);
    // The last row left StickX at -1, so a 0 here can only come from lifting the finger.
    EXPECT_EQ(InputJoyStick::ins->StickX(), 0);
}

TEST(Touch, TheStickKeepsItsCornerWhenTheScreenTurnsBelowTheThumb)
{
    const PlayedLevel level;
    Thumb::ShowControls();
    Thumb thumb(1);
    const Vector2 before = Thumb::Find("Stick");
    thumb.Press(before);
    TestLevel::Run(0.1f);
    // The finger goes down on the old layout and is lifted on the upright one. The loop ends on
    // 1280 by 720, so that the stick's place can be compared with the one noted at the beginning.
    for (const Vector2& size : {Vector2{720, 1280}, {1280, 720}})
    {
        Screen::size = size;
        // Lays the controls out for the new size before the finger is lifted.
        Canvas::ArrangeAll();
        thumb.Lift();
        TestLevel::Run(0.1f);
    }
    EXPECT_EQ(Thumb::Find("Stick"), before);
}

TEST(Touch, TheStickReachesFartherOnALargerScreen)
{
    const PlayedLevel level;
    Thumb::ShowControls();
    for (const float size : {1.0f, 2.0f})
    {
        Screen::size = Vector2{1280, 720} * size;
        const Vector2 middle = Thumb::Find("Stick");
        Thumb thumb(1);
        thumb.Press(middle);
        // 500 pixels are more than the knob can travel on either screen, so it stops at its limit:
        // 79 pixels from the middle at size 1 and 158 at size 2.
        thumb.Move(middle + Vector2{500, 0});
        TestLevel::Run(0.1f);
        EXPECT_NEAR(Thumb::Find("Knob").x - middle.x, 79 * size, 1);
    }
}

TEST(Touch, OneFingerAimsAndFires)
{
    const PlayedLevel level;
    Thumb::ShowControls();
    // A reference, so rifle.ammo below is the current count, while loaded keeps the old one.
    const Weapon& rifle = *level.soldier->activeWeapon;
    const int loaded = rifle.ammo;
    Thumb thumb(1);
    thumb.Press(Thumb::Find("Fire"));
    TestLevel::Run(0.1f);
    thumb.Move(Thumb::Find("Fire") + Vector2{-100, 0});
    TestLevel::Run(0.1f);
    EXPECT_LT(rifle.ammo, loaded);
    const float turned = FpsActorController::instance->FacingDirection().x;
    EXPECT_LT(turned, -0.05f) << "left";
    // The finger is still down, 100 pixels from where it began. Turning has to follow its movement
    // and not its distance from the start, or the view would go on turning here.
    TestLevel::Run(0.3f);
    EXPECT_NEAR(FpsActorController::instance->FacingDirection().x, turned, 0.03f)
        << "a resting finger turns nothing";
    thumb.Lift();
    // Shots already under way may still leave the rifle, so the count is taken a little after the
    // finger has gone.
    TestLevel::Run(0.2f);
    const int left = rifle.ammo;
    TestLevel::Run(0.3f);
    EXPECT_EQ(rifle.ammo, left);
}

TEST(Touch, OneHandFiresOnWhenTheOtherLetsGo)
{
    const PlayedLevel level;
    Thumb::ShowControls();
    // Both buttons play both parts, since either of them could wrongly end the fire of the other.
    for (const auto& [held, tapped] : {std::pair{"Fire", "Fire 2"}, {"Fire 2", "Fire"}})
    {
        Thumb thumb(1);
        thumb.Press(held);
        // A second finger with its own number goes down and up again while the first one rests on
        // its button.
        Thumb(2).Tap(tapped);
        EXPECT_TRUE(FpsActorController::instance->Fire()) << held;
        thumb.Lift();
        TestLevel::Run(0.1f);
        EXPECT_FALSE(FpsActorController::instance->Fire()) << held;
    }
}

// Goes through the toggles in one long chain, where each step starts from the stance and speed the
// last one left. Nothing touches the stick, so a forward speed along z can only come from Run.
TEST(Touch, TogglesExcludeEachOther)
{
    const PlayedLevel level;
    Thumb::ShowControls();
    Thumb thumb(1);
    thumb.Tap("Run");
    TestLevel::Run(0.5f);
    EXPECT_GT(level.soldier->Velocity().z, 6) << "running pushes ahead by itself";
    thumb.Tap("Fire");
    EXPECT_FALSE(InputRun::IsPressed()) << "nobody shoots while he runs";
    thumb.Tap("Crouch");
    TestLevel::Run(0.3f);
    EXPECT_EQ(level.soldier->stance, Stance::Crouch);
    thumb.Tap("Run");
    TestLevel::Run(0.5f);
    EXPECT_EQ(level.soldier->stance, Stance::Stand) << "he gets up to run";
    thumb.Tap("Run");
    TestLevel::Run(0.5f);
    EXPECT_LT(level.soldier->Velocity().z, 0.1f) << "and stops when he no longer runs";
    thumb.Tap("Prone");
    TestLevel::Run(1);
    EXPECT_EQ(level.soldier->stance, Stance::Prone);
    thumb.Tap("Crouch");
    TestLevel::Run(1);
    EXPECT_EQ(level.soldier->stance, Stance::Crouch);
    thumb.Tap("Prone");
    TestLevel::Run(1);
    thumb.Tap("Run");
    // Longer than the half second above, because he has to rise from the ground before he gains
    // speed.
    TestLevel::Run(1.5f);
    EXPECT_GT(level.soldier->Velocity().z, 6) << "from the ground, too";
    thumb.Tap("Prone");
    TestLevel::Run(1);
    EXPECT_EQ(level.soldier->stance, Stance::Prone);
    EXPECT_LT(level.soldier->Velocity().z, 0.1f) << "he doesn't crawl on by himself";
    // Prone is still on at this moment. The toggles are read without a frame in between, so the
    // kill itself has to clear them.
    level.soldier->KillSilently();
    EXPECT_FALSE(InputFireStare::isPressed || InputProne::IsPressed()) << "his next life begins afresh";
    // A tap during death must not be remembered: after the next spawn he may neither aim nor run.
    thumb.Tap("Aim");
    EXPECT_THROW(Thumb::Find("Run"), std::exception) << "the dead have no use for it";
    level.soldier->SpawnAt({}, {});
    TestLevel::Run(0.5f);
    EXPECT_FALSE(level.soldier->IsAiming() || InputRun::IsPressed())
        << "whatever he touched when he was dead";
}

TEST(Touch, EveryWeaponOfTheBagCanBeTapped)
{
    const PlayedLevel level;
    Thumb::ShowControls();
    // The items are pressed by their bounds, which must be laid out before they are read.
    Canvas::ArrangeAll();
    for (const int slot : {4, 2, 1, 0})
    {
        const InGameWeaponBagUI& bag = *InGameWeaponBagUI::ins;
        // The order matches the slot numbers, so items[4] is gear3Item and has to lead to
        // activeWeaponSlot 4.
        const Ref<InGameWeaponUIItem> items[]{bag.primaryItem, bag.secondaryItem, bag.gear1Item,
                                              bag.gear2Item, bag.gear3Item};
        Thumb thumb(1);
        thumb.Press(RectOf(*items[slot]).GetBounds().GetMiddle());
        TestLevel::Run(0.1f);
        thumb.Lift();
        TestLevel::Run(1);
        EXPECT_EQ(level.soldier->activeWeaponSlot, slot);
    }
}

TEST(Touch, AnotherTapOnTheWeaponInHandChoosesItsSecondMode)
{
    const PlayedLevel level;
    Thumb::ShowControls();
    Weapon& launcher = *TestLevel::Arm(*level.soldier, "aslm");
    // Gives him time to take the launcher in hand. The tap then falls on the weapon he already
    // holds and changes its mode instead of the weapon.
    TestLevel::Run(1);
    Canvas::ArrangeAll();
    Thumb thumb(1);
    thumb.Press(RectOf(*InGameWeaponBagUI::ins->largeGearItem).GetBounds().GetMiddle());
    TestLevel::Run(0.1f);
    thumb.Lift();
    TestLevel::Run(0.1f);
    EXPECT_EQ(launcher.GetActiveSubWeapon().GetGameObject().name, "Top Attack");
}

TEST(Touch, ButtonsAreThereAsLongAsTheyAreOfUse)
{
    const PlayedLevel level;
    Thumb::ShowControls();
    const auto sitDown = [&](const char* vehicle) {
        const Vehicle& made = Instantiate(Content::Get<Vehicle>(vehicle), {.position = Vector3{5, 1, 0}});
        level.soldier->EnterSeat(made.seats.at(0), true);
        TestLevel::Run(0.5f);
    };
    // With a single seat there is nowhere to move, so the button for it is missing and Find
    // throws.
    sitDown("vehicles/nest");
    EXPECT_THROW(Thumb::Find("Seat"), std::exception) << "there is no other one";
    sitDown("vehicles/jeep");
    const Ref<Seat> seat = level.soldier->seat;
    PlayedLevel::Hold(KeyCode::F8, 0.1f); // a photograph
    // F8 is a key and has hidden the controls, so they are called back before the tap.
    Thumb::ShowControls();
    Thumb(1).Tap("Seat");
    EXPECT_EQ(level.soldier->seat, seat) << "nobody moves while the world stands still";
    PlayedLevel::Hold(KeyCode::Escape, 0.1f);

    // Find throws when a control is missing, so the bare call is the check that the button is
    // there.
    Thumb::Find("Slow motion");
    GameManager::instance->isPlayingCampaign = true;
    TestLevel::Run(0.1f);
    EXPECT_THROW(Thumb::Find("Slow motion"), std::exception);
    // The flag sits in the shared GameManager and is put back for whatever runs next.
    GameManager::instance->isPlayingCampaign = false;
}

TEST(Touch, AHastyTapCountsHoweverLongTheFrame)
{
    const PlayedLevel level;
    Thumb::ShowControls();
    Thumb thumb(1);
    const Vector2 kick = Thumb::Find("Kick");
    thumb.Press(kick);
    // Press, slide and lift reach the game together, before a single frame has run. The tap must
    // survive both that and the 25 pixels of movement.
    thumb.Move(kick + Vector2{25, 0}); // it slides
    thumb.Lift();
    // Exactly one frame, as the kick has to begin in the first one after the tap.
    World::RunFrame(0.1f);
    EXPECT_TRUE(FpsActorController::instance->IsKicking());
}

TEST(Touch, SensitivitiesHoldAfterARestart)
{
    const Program program;
    // Looks the slider up at each call, so that nothing from before the restart is used after it.
    const auto find = [](const char* name) -> Slider& {
        return InputCancasRoot::ins->slider->GetTransform().FindChild(name)->GetComponent<Slider>();
    };
    find("Fingers").SetValue(80);
    find("Mouse").SetValue(1.5f);
    // The mouse's sensitivity has a slider here and another in the options, and moving one has to
    // move the other.
    EXPECT_EQ(Options::instance->GetTransform()
                  .FindChild("Sheet/Input/View/Content/MouseSensitivity/Bar")
                  ->GetComponent<Slider>()
                  .GetValue(),
              1.5f);
    Program::Restart();
    EXPECT_EQ(Options::GetSlider(OptionSlider::MouseSensitivity), 1.5f);
    EXPECT_EQ(find("Mouse").GetValue(), 1.5f);
    EXPECT_EQ(find("Fingers").GetValue(), 80);
}

TEST(Touch, SlowMotionIsShownForAsLongAsItLasts)
{
    const PlayedLevel level;
    Thumb::ShowControls();
    Thumb(1).Tap("Slow motion");
    EXPECT_TRUE(InputSlowmotion::ins->image->IsActive());
    Thumb(1).Tap("Settings");
    // Opening the settings and resuming ends the slow motion without another tap on its button,
    // and the image has to notice.
    IngameMenuUi::instance->Resume();
    TestLevel::Run(0.1f);
    EXPECT_FALSE(InputSlowmotion::ins->image->IsActive());
}

TEST(Touch, KeysEndWhatFingersHaveBegun)
{
    const PlayedLevel level;
    Thumb::ShowControls();
    Thumb(1).Tap("Run");
    TestLevel::Run(0.5f);
    // Alpha1 doesn't move him, yet it has to end the run that a finger switched on.
    PlayedLevel::Hold(KeyCode::Alpha1, 0.1f);
    TestLevel::Run(1);
    EXPECT_LT(level.soldier->Velocity().z, 0.1f);

    Thumb::ShowControls();
    Thumb(1).Tap("Crouch");
    TestLevel::Run(0.5f);
    // Crouching is treated differently from running: a change to the keys leaves the stance alone,
    // and C then ends the crouch that a finger began.
    PlayedLevel::Hold(KeyCode::D, 0.1f);
    EXPECT_EQ(level.soldier->stance, Stance::Crouch) << "he stays as he is";
    PlayedLevel::Hold(KeyCode::C, 0.1f);
    TestLevel::Run(0.5f);
    EXPECT_EQ(level.soldier->stance, Stance::Stand);
}
