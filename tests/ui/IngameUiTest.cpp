/*
 * Plays short scenes in a running level and reads back what the screens over the battle show:
 * health, ammunition, kill feed, minimap, scoreboard, victory picture and loadout. Each test
 * builds a level, changes something through an Actor, a UI singleton or injected input, and then
 * checks texts, colours, sizes and active flags. TestLevel::Run lets game time pass where an
 * effect needs frames; a check that follows a call directly demands the result at once. The
 * widgets are reached through singletons such as IngameUi::instance, so they may be touched only
 * while the level of the test exists. Many are looked up by path, which makes the names in the
 * hierarchy part of what is tested.
 */
#include "support/PlayedLevel.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/ColorScheme.h"
#include "engine/content/Content.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "modes/GameModeBase.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "player/keys/TamberInput.h"
#include "soldiers/Actor.h"
#include "ui/hud/EffectUi.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/OverlayUi.h"
#include "ui/hud/ScoreboardActorEntry.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/hud/SpawnCountdownUi.h"
#include "ui/hud/VictoryUi.h"
#include "ui/loadout/InGameWeaponBagUI.h"
#include "ui/loadout/InGameWeaponUIItem.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/loadout/WeaponSelectedAD.h"
#include "ui/loadout/WeaponSelectionUi.h"
#include "ui/map/ActorBlip.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"
#include "weapons/WeaponManager.h"

#include <gtest/gtest.h>

namespace
{
// Throws instead of returning null, so a renamed or moved widget fails its test with the path in
// the message rather than crashing at the dereference. Paths start below the "Safe" child of the
// HUD.
Transform& Find(const std::string& path)
{
    Transform* const found = IngameUi::instance->GetTransform().FindChild("Safe/" + path);
    if (!found)
        throw std::runtime_error("no " + path);
    return *found;
}

// Hands out a copy, so a value read before an event can still be compared after the text has
// changed.
std::string Read(const std::string& path)
{
    return Find(path).GetComponent<Text>().text;
}

/// What a list shows, from top to bottom.
std::vector<std::string> ReadShown(const std::string& list, const std::string& text)
{
    std::vector<std::string> shown;
    // A row counts if it is active and has an active text at the given path. Rows without that
    // text are passed over, so a list may hold other things or keep spare rows without upsetting
    // the comparison.
    for (Transform* const row : Find(list).GetChildren())
        if (row->GetGameObject().IsActive())
            if (Transform* const found = row->FindChild(text); found && found->GetGameObject().IsActive())
                shown.push_back(found->GetComponent<Text>().text);
    return shown;
}
} // namespace

// Follows one soldier from his first wound to his death and compares the HUD with his own state
// after each step.
TEST(IngameUi, ShowsThePlayersHealthAndWeapon)
{
    const PlayedLevel level;
    Actor& soldier = *Ref<Actor>(level.soldier);
    EXPECT_TRUE(IngameUi::instance->canvas->IsEnabled());
    EXPECT_EQ(Read("Health/Number"), "180");
    // Of 180 points 135.5 are left. The number shows 136, so it isn't cut down to 135, and the bar
    // stands at 135.5 / 180, about 0.753.
    soldier.Damage({}, {.healthDamage = 44.5f, .direction = {1, 0, 0}});
    EXPECT_EQ(Read("Health/Number"), "136");
    EXPECT_NEAR(Find("Health/Bar/Amount").GetComponent<Image>().fillAmount, 0.75f, 0.01f);
    // One resupply is worth 30 points here: 135.5 becomes 165.5, which is shown as 166.
    soldier.ResupplyHealth();
    EXPECT_EQ(Read("Health/Number"), "166");
    EXPECT_TRUE(IngameUi::instance->ResupplyHPText->IsEnabled());

    // Stays bound to the weapon he holds now. After the switch below, the checks have to go
    // through soldier.activeWeapon again.
    const Weapon& rifle = *soldier.activeWeapon;
    // How many rounds leave in half a second isn't fixed here, so the texts are compared with the
    // weapon's own counters and not with numbers.
    PlayedLevel::Hold(KeyCode::Mouse0, 0.5f);
    EXPECT_LT(rifle.ammo, rifle.configuration.ammo);
    EXPECT_EQ(Read("Weapon/Ammo/Loaded"), std::to_string(rifle.ammo));
    EXPECT_EQ(Read("Weapon/Ammo/Spare"), "/" + std::to_string(rifle.spareAmmo));
    EXPECT_EQ(Read("Bag/Primary/Ammo/Loaded"), std::to_string(rifle.ammo));
    EXPECT_EQ(Read("Weapon/Name"), "AK47自动步枪");
    EXPECT_TRUE(Find("Bag/Primary/Rim").GetGameObject().IsActive());

    // The second slot comes to hand, so the rim around the primary weapon has to go out while the
    // large ammunition text changes to the new weapon.
    PlayedLevel::Hold(KeyCode::Alpha2, 0.5f);
    EXPECT_EQ(Read("Weapon/Ammo/Loaded"), std::to_string(soldier.activeWeapon->ammo));
    EXPECT_FALSE(Find("Bag/Primary/Rim").GetGameObject().IsActive());

    // Puts a weapon into slot 0 while another slot is in hand. The rim returning shows that the
    // new weapon was also drawn, not just stowed.
    soldier.EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/awp"), 0, true);
    TestLevel::Run(0.1f);
    EXPECT_TRUE(Find("Bag/Primary/Rim").GetGameObject().IsActive()) << "he has found another one";

    // No frame runs before the check, so the death itself has to switch the canvas off.
    soldier.KillSilently();
    EXPECT_FALSE(IngameUi::instance->canvas->IsEnabled());
}

// The tip has to follow each event without a frame in between, since nothing here calls
// TestLevel::Run.
TEST(IngameUi, SaysThatHeRecoversAsLongAsHeIsInjured)
{
    const PlayedLevel level;
    Actor& soldier = *Ref<Actor>(level.soldier);
    const GameObject& tip = *IngameUi::instance->recoverHealthTip;
    soldier.Damage({}, {.healthDamage = 100});
    EXPECT_TRUE(tip.IsActive());
    // He has lost 100 of 180 points, and going by the test above one resupply returns 30. The tip
    // goes out although he is still well below full health.
    soldier.ResupplyHealth();
    EXPECT_FALSE(tip.IsActive()) << "somebody has bandaged him";
    // Wounds him again so that he dies with the tip showing. Without this the last check would
    // pass even if a new life didn't clear it.
    soldier.Damage({}, {.healthDamage = 50});
    soldier.KillSilently();
    soldier.SpawnAt({}, {});
    EXPECT_FALSE(tip.IsActive()) << "in his next life";
}

// The message may appear only if the spare rounds really went up, so both are checked against the
// same expectation.
TEST(IngameUi, TellsOfAmmunitionOnlyWhenTheBoxHasGivenSome)
{
    const PlayedLevel level;
    // Equips a weapon and lets a few frames pass, so that activeWeapon and the bag have caught up
    // before anything is clicked.
    const auto arm = [&](const char* weapon, int slot) {
        level.soldier->EquipNewWeaponEntry(Content::Get<WeaponEntry>(std::string("catalogue/") + weapon),
                                           slot, true);
        TestLevel::Run(0.1f);
    };
    // The ammunition box goes into slot 2, the one that gear1Item in the bag stands for. It stays
    // there while the weapons below are armed into other slots.
    arm("ammo", 2);
    // The knife has to come first. After the rifle's success the message may still be showing, and
    // the knife's check that it is off would then fail.
    for (const auto& [weapon, slot, takesRounds] : {std::tuple{"knife", 4, false}, {"ak47", 0, true}})
    {
        arm(weapon, slot);
        // Taken after arming and before the click, because the gain is measured on the weapon that
        // is in hand at that moment.
        const int before = level.soldier->activeWeapon->spareAmmo;
        InGameWeaponBagUI::ins->gear1Item->OnClickThis();
        EXPECT_EQ(level.soldier->activeWeapon->spareAmmo > before, takesRounds) << weapon;
        EXPECT_EQ(IngameUi::instance->ResupplyAmmoText->IsEnabled(), takesRounds) << weapon;
    }
}

// Feeds the ammunition texts directly, without a weapon, to pin down how special counts are
// written.
TEST(IngameUi, WritesAmmunition)
{
    const PlayedLevel level;
    struct Case
    {
        int current, spare;
        const char *loaded, *rest;
    };
    // Spare counts of -2 and -3 both read as endless. A pair of -1 leaves both texts empty, so -1
    // mustn't be taken for endless or printed as a number. Zero is an ordinary count and is
    // written out.
    for (const Case& row : {Case{30, 120, "30", "/120"},
                            {0, 0, "0", "/0"},
                            {5, -2, "5", "/∞"},
                            {5, -3, "5", "/∞"},
                            {-1, -1, "", ""}})
    {
        IngameUi::instance->SetAmmoText(row.current, row.spare);
        EXPECT_EQ(Read("Weapon/Ammo/Loaded"), row.loaded) << row.current << " " << row.spare;
        EXPECT_EQ(Read("Weapon/Ammo/Spare"), row.rest) << row.current << " " << row.spare;
    }
}

// The crosshair is driven by the change between two successive ammunition counts, so the order of
// the calls below is part of the test.
TEST(IngameUi, OnlyASingleShotWidensTheCrosshair)
{
    const PlayedLevel level;
    IngameUi& ui = *IngameUi::instance;
    // Returns the width straight after the text is set, before a frame can let it shrink again.
    const auto measure = [&](int ammo) {
        ui.SetAmmoText(ammo, 0);
        return ui.sightTexture->GetSizeDelta().x;
    };
    // Only gives the UI a count to compare with; its result isn't checked.
    measure(20);
    EXPECT_EQ(measure(18), 44) << "two at once";
    EXPECT_EQ(measure(30), 44) << "reloaded";
    // From 30 to 29 is exactly one round, and the width jumps from 44 to about 57.2, which is 1.3
    // times as much. The steps before, 20 to 18 and 18 to 30, left it alone.
    EXPECT_NEAR(measure(29), 57.2f, 0.1f);
    // A second is enough for the width to return to exactly 44, not merely close to it.
    TestLevel::Run(1);
    EXPECT_EQ(ui.sightTexture->GetSizeDelta().x, 44);
}

// Five quick kills reach several displays at once: feed, counter, level, experience, streak and
// messages.
TEST(IngameUi, ListsTheFallenAndCountsThePlayersKills)
{
    const PlayedLevel level;
    // One kill short of two levels' worth. The first kill crosses the border and the other four
    // count towards the next level, which the experience text shows as 40, ten for each.
    Preferences::SetInt("killNumber", 2 * ActorManager::instance->levelExp - 1);
    std::vector<std::string> names;
    for (int i = 0; i < 5; ++i)
    {
        Fighter& enemy = TestLevel::AddSoldier(1, {0, 0, 20.0f + 3 * static_cast<float>(i)});
        // The name has to be set before the deadly hit, as the feed and the message are expected
        // to show it.
        enemy.name = "Enemy " + std::to_string(i);
        names.push_back(enemy.name);
        enemy.Damage(level.soldier, {.healthDamage = 1000, .direction = {0, 0, 1}});
        // Spaces the kills a tenth of a second apart, which the check on the rows' lifetimes
        // further down depends on.
        TestLevel::Run(0.1f);
    }
    // The fifth kill pushes the oldest one out, so Enemy 1 to Enemy 4 remain, the newest at the
    // bottom.
    names.erase(names.begin()); // there are four rows
    EXPECT_EQ(ReadShown("Feed", "Victim"), names);
    EXPECT_EQ(Read("Kills/Text"), "击败敌人5");
    EXPECT_EQ(Read("Player/Level"), "Lv.2");
    EXPECT_EQ(Read("Player/Experience/Number") + Read("Player/Experience/Full"), "40/ 600");
    EXPECT_EQ(Read("Streak/Text"), "五杀");
    // The messages run the other way from the feed: the newest stands first.
    EXPECT_EQ(ReadShown("Messages", "Mask/Plate/Text").front(), "击败 <color=#FFB2B2>Enemy 4</color>");
    // Now 5.35 seconds have passed since the first kill. Enemy 3 fell 5.05 seconds ago and is
    // gone, Enemy 4 fell 4.95 seconds ago and still shows. So a row lasts about five seconds, and
    // this wait has little room for change.
    TestLevel::Run(4.85f);
    EXPECT_EQ(ReadShown("Feed", "Victim"), std::vector{names.back()}) << "each row counts its own time";
    TestLevel::Run(1);
    EXPECT_TRUE(ReadShown("Feed", "Victim").empty());
}

// Checks the marks for places and soldiers against the world, first standing still, then after the
// player has been moved.
TEST(MinimapUi, ShowsWhereEverybodyIs)
{
    const PlayedLevel level("outpost");
    const auto& points = ActorManager::instance->spawnPoints;
    const Transform& marks = Find("Minimap/Map/Blips");
    std::vector<Ref<ActorBlip>> soldiers = marks.GetGameObject().FindAllInChildren<ActorBlip>();
    std::vector<Ref<Button>> buttons = marks.GetGameObject().FindAllInChildren<Button>();
    // Has to stop the test if it fails, because the loop uses one index for both lists.
    ASSERT_EQ(buttons.size(), points.size());
    // The buttons must come in the order of spawnPoints, for their letters are derived from it:
    // index 0 is A, index 2 is C. The colour follows the owner of the point.
    for (std::size_t i = 0; i < points.size(); ++i)
    {
        const Button& button = *buttons[i];
        EXPECT_EQ(button.GetGameObject().FindInChildren<Text>()->text,
                  std::string(1, static_cast<char>('A' + i)));
        EXPECT_EQ(button.colors.normal, ColorScheme::TeamColor(points[i]->owner));
    }
    ASSERT_EQ(soldiers.size(), 1u);
    // Reads the anchors, which place a mark as a fraction of the map, so the result doesn't depend
    // on how large the map is drawn.
    const auto getPlace = [&] { return RectOf(*soldiers[0]).GetAnchors().min; };
    const Vector2 start = getPlace();
    // Moves him twice as far north as east. Unequal distances reveal swapped axes, since the mark
    // then has to travel further up than to the right.
    Ref<Actor>(level.soldier)->SetPositionAndRotation(level.soldier->Position() + Vector3{50, 0, 100}, {});
    TestLevel::Run(0.1f);
    EXPECT_GT(getPlace().x, start.x) << "east is right";
    EXPECT_GT(getPlace().y - start.y, getPlace().x - start.x) << "north is up";
    // Far outside the map. The mark has to be held at 0.97 instead of leaving the picture.
    Ref<Actor>(level.soldier)->SetPositionAndRotation({5000, 0, 0}, {});
    TestLevel::Run(0.1f);
    EXPECT_EQ(getPlace().x, 0.97f) << "at the edge";

    const Ref<Actor> comrade(TestLevel::AddSoldier(0, points[0]->GetTransform().GetPosition()));
    TestLevel::Run(0.1f);
    // The comrade's mark was made after the first search, so the list has to be fetched again.
    // getColor captures it by reference and uses at(), which throws if the second mark is absent.
    soldiers = marks.GetGameObject().FindAllInChildren<ActorBlip>();
    const auto getColor = [&](int soldier) { return soldiers.at(soldier)->GetComponent<Image>().color; };
    EXPECT_NE(getColor(0), getColor(1));
    // Joining the squad is the only change between the two colour checks, so it has to be what
    // recolours his mark.
    FpsActorController::instance->playerSquad->AddMember(*ActorManager::FindBot(*comrade));
    TestLevel::Run(0.1f);
    EXPECT_EQ(getColor(0), getColor(1)) << "he belongs to the player now";
}

// The line obeys two things independently: its own time and the visibility of the whole HUD.
TEST(OverlayUi, ShowsALineForItsTimeAndWithTheRest)
{
    const PlayedLevel level;
    OverlayUi& overlay = *OverlayUi::instance;
    OverlayUi::ShowOverlayText("A IS LOST", 2);
    TestLevel::Run(1);
    EXPECT_TRUE(overlay.image->IsActive());
    EXPECT_EQ(overlay.overlayText->text, "A IS LOST");
    // Hiding works through the canvas, so the check looks there and not at the image, whose own
    // flag belongs to the line's time.
    IngameUi::SetVisibility(false);
    TestLevel::Run(0.1f);
    EXPECT_FALSE(overlay.GetComponent<Canvas>().IsEnabled());
    IngameUi::SetVisibility(true);
    // Together 2.1 seconds have passed, just over the two that were asked for. The tenth spent
    // hidden is part of that.
    TestLevel::Run(1);
    EXPECT_FALSE(overlay.image->IsActive());
}

// A finished fade out must not end by itself; whoever started it has to call Clear.
TEST(EffectUi, StaysDarkUntilItIsCleared)
{
    const PlayedLevel level;
    const Graphic& dark = *EffectUi::instance->fadeImage;
    EXPECT_FALSE(dark.IsEnabled());
    EffectUi::FadeOut(FadeType::FullScreen, 1, {0, 0, 0, 1});
    // Half of the one second fade, so the darkness should be about half as well.
    TestLevel::Run(0.5f);
    EXPECT_NEAR(dark.GetFade().a, 0.5f, 0.05f);
    // Goes well past the end of the fade to show that the image stays enabled at full darkness.
    TestLevel::Run(2);
    EXPECT_TRUE(dark.IsEnabled());
    EXPECT_EQ(dark.GetFade(), (Color{0, 0, 0, 1}));
    EffectUi::Clear();
    TestLevel::Run(0.1f);
    EXPECT_FALSE(dark.IsEnabled());
}

// Covers both the order of the rows and the key that shows the board.
TEST(ScoreboardUi, ListsTheBestFirstWhileItsKeyIsHeld)
{
    const PlayedLevel level;
    Actor& idle = *Ref<Actor>(TestLevel::AddSoldier(0, {20, 0, 0}));
    Actor& good = *Ref<Actor>(TestLevel::AddSoldier(0, {25, 0, 0}));
    Actor& enemy = *Ref<Actor>(TestLevel::AddSoldier(1, {30, 0, 0}));
    // The events are reported by hand so that each tally is known. OnGotKill credits only the one
    // it is called on: good is idle's victim but gets no death for it.
    good.OnGotKill(enemy);
    good.OnGotFlagCapture();
    Ref<Actor>(level.soldier)->OnGotKill(enemy);
    idle.OnGotKill(good);
    idle.Die({}, {}, false);
    // Each row is joined from kills, deaths and flags. The best has 1, 0, 1 and gives "101". The
    // player has 1, 0, 0. The last has lost a point for killing a comrade and died once, so he
    // reads "-110". The rows are already in order while the board is closed.
    std::vector<std::string> rows;
    for (const Transform* const row : ScoreboardUi::instance->team0Panel->GetChildren())
    {
        const auto& entry = row->GetComponent<ScoreboardActorEntry>();
        rows.push_back(entry.kText->text + entry.dText->text + entry.fText->text);
    }
    EXPECT_EQ(rows, (std::vector<std::string>{"101", "100", "-110"}));

    EXPECT_FALSE(ScoreboardUi::IsOpen());
    // Asks the bindings for the key, so the test holds whatever key the scoreboard is bound to.
    Input::Press(TamberInput::GetInput(KeyBinds::Scoreboard).posKeyCode);
    TestLevel::Run(0.1f);
    EXPECT_TRUE(ScoreboardUi::IsOpen());
    Input::Release(TamberInput::GetInput(KeyBinds::Scoreboard).posKeyCode);
    TestLevel::Run(0.1f);
    EXPECT_FALSE(ScoreboardUi::IsOpen());
}

// Forty comrades with a kill each rank above the player, who has none, so his row is the one in
// danger of falling off the sheet.
TEST(ScoreboardUi, ShowsThePlayerHoweverManyAreBetter)
{
    const PlayedLevel level;
    Actor& enemy = *Ref<Actor>(TestLevel::AddSoldier(1, {30, 0, 0}));
    for (int i = 0; i < 40; ++i)
        Ref<Actor>(TestLevel::AddSoldier(0, {20, 0, static_cast<float>(i)}))->OnGotKill(enemy);
    Input::Press(TamberInput::GetInput(KeyBinds::Scoreboard).posKeyCode);
    TestLevel::Run(0.1f);
    Canvas::ArrangeAll(); // as drawing does
    const ScoreboardUi& board = *ScoreboardUi::instance;
    // Heights grow upwards, so the last row's lower edge may not lie below that of the sheet.
    EXPECT_GE(RectOf(*board.entriesOfTeam[0].back()).GetBounds().y, RectOf(*board.team0Sheet).GetBounds().y);
}

// Plays one victory and one defeat, each in a level of its own, because a battle can be decided
// only once.
TEST(VictoryUi, TellsThePlayerHowItEnded)
{
    struct Case
    {
        int winner;
        const char *result, *winners;
    };
    for (const Case& row : {Case{0, "获胜", "恭喜蓝队获胜！"}, {1, "失败", "红方胜利"}})
    {
        const PlayedLevel level;
        // Twenty short of three levels' worth. Level 3 is expected after a victory and after a
        // defeat alike, so the end of the battle has to make up the difference either way.
        Preferences::SetInt("killNumber", 3 * ActorManager::instance->levelExp - 20);
        GameModeBase::instance->Win(row.winner);
        // The other team wins a moment later. This must change nothing: the texts below are those
        // of the first call.
        GameModeBase::instance->Win(1 - row.winner);
        const VictoryUi& ui = *VictoryUi::instance;
        EXPECT_EQ(ui.victoryText->text, row.result);
        EXPECT_EQ(ui.newVictoryText->text, row.winners);
        EXPECT_EQ(ui.levelText->text, "等级3");
        // The texts are filled in at once but stay invisible; the fade brings them up later.
        EXPECT_EQ(ui.victoryText->GetFade().a, 0);
        TestLevel::Run(10); // half of it the eye flies over the field
        EXPECT_EQ(ui.victoryText->GetFade().a, 1);
        EXPECT_NEAR(ui.victoryBackground->GetFade().a, 0.6f, 0.01f);
    }
}

// Here the picture is temporary: it is complete after five seconds and has to be gone after
// eleven.
TEST(VictoryUi, LeavesThePictureOfABattleThatGoesOn)
{
    const TestLevel level;
    GameModeBase::instance->Win(0);
    TestLevel::Run(5);
    EXPECT_TRUE(VictoryUi::instance->victoryContainer->IsActive());
    EXPECT_EQ(VictoryUi::instance->victoryText->GetFade().a, 1);
    TestLevel::Run(6);
    EXPECT_FALSE(VictoryUi::instance->victoryContainer->IsActive());
}

// Tries the placing rule by itself: PutIn takes a set, a slot and a weapon and returns a new set,
// without opening the screen.
TEST(LoadoutUi, PutsWeaponsWhereTheyFit)
{
    const PlayedLevel level;
    const Ref<WeaponEntry> a = PlayedLevel::FindWeapon(WeaponSlot::Gear, 0),
                           b = PlayedLevel::FindWeapon(WeaponSlot::Gear, 1),
                           c = PlayedLevel::FindWeapon(WeaponSlot::Gear, 2),
                           large = PlayedLevel::FindWeapon(WeaponSlot::LargeGear, 0), none;
    struct Case
    {
        const char* what;
        LoadoutSet before;
        int slot;
        Ref<WeaponEntry> chosen;
        std::array<Ref<WeaponEntry>, 3> gear;
    };
    // A large weapon ends up in the second place and empties the third, whichever slot was chosen.
    // Putting it in the first of a, b, c drops a, moves b up and loses c. If the second is empty,
    // c moves up instead. If a large one already lies there, a keeps its place.
    for (const Case& row :
         {Case{"small", {{}, {}, a, b, {}}, LoadoutUi::SLOT_GEAR_3, c, {a, b, c}},
          {"large, taking two places", {{}, {}, a, b, c}, LoadoutUi::SLOT_GEAR_2, large, {a, large, none}},
          {"large in the first place", {{}, {}, a, b, c}, LoadoutUi::SLOT_GEAR_1, large, {b, large, none}},
          {"the third moves up", {{}, {}, a, {}, c}, LoadoutUi::SLOT_GEAR_1, large, {c, large, none}},
          {"nobody moves up", {{}, {}, a, large, {}}, LoadoutUi::SLOT_GEAR_1, large, {a, large, none}}})
    {
        const LoadoutSet after = LoadoutUi::PutIn(row.before, row.slot, row.chosen);
        EXPECT_EQ((std::array{after.gear1, after.gear2, after.gear3}), row.gear) << row.what;
    }
}

// Closing a selector without a click must not be mistaken for choosing nothing.
TEST(LoadoutUi, KeepsTheWeaponWhenNoneIsChosen)
{
    const PlayedLevel level;
    const LoadoutSet before = CurrentBattle::instance->loadout;
    LoadoutUi& screen = *LoadoutUi::instance;
    // Counts through the slot constants, so they have to stay consecutive from the primary weapon
    // to the third gear place.
    for (int slot = LoadoutUi::SLOT_PRIMARY; slot <= LoadoutUi::SLOT_GEAR_3; ++slot)
    {
        screen.OpenWeaponSelector(slot);
        screen.FinalizeSelection();
    }
    const LoadoutSet& after = CurrentBattle::instance->loadout;
    EXPECT_EQ(after.primary, before.primary);
    EXPECT_EQ(after.secondary, before.secondary);
    EXPECT_EQ((std::array{after.gear1, after.gear2, after.gear3}),
              (std::array{before.gear1, before.gear2, before.gear3}));

    screen.OpenWeaponSelector(LoadoutUi::SLOT_SECONDARY);
    // The first card stands for no weapon. Clicking it is a real choice and has to empty the slot.
    screen.secondaryWeaponSelection->cards.front()->GetComponent<Button>().Click();
    screen.FinalizeSelection();
    EXPECT_FALSE(CurrentBattle::instance->loadout.secondary) << "nothing can be chosen too";
}

// Walks through the whole cycle: open the screen, choose, give up the current life and return with
// the new weapon.
TEST(LoadoutUi, BringsThePlayerBackWithHisChoice)
{
    const PlayedLevel level;
    PlayedLevel::Hold(KeyCode::Return, 0.1f);
    ASSERT_TRUE(LoadoutUi::IsOpen());
    LoadoutUi& screen = *LoadoutUi::instance;
    const Rect deploy = RectOf(*screen.deployText).GetBounds();
    // Return presses what the pointer lies on, so the pointer is put on the deploy button first.
    // The second Return then closes the screen.
    Input::Inject({.kind = InputEvent::Mouse, .position = deploy.GetMiddle()});
    PlayedLevel::Hold(KeyCode::Return, 0.1f);
    ASSERT_FALSE(LoadoutUi::IsOpen());
    // The key stays down while the screen opens beneath a pointer that still rests on the deploy
    // button. If the same press counted as a click, the screen would close at once.
    Input::Press(KeyCode::Return);
    TestLevel::Run(0.1f);
    EXPECT_FALSE(Input::GetKey(KeyCode::Mouse0)) << "the key doesn't press what it brings";
    PlayedLevel::LetGo();
    ASSERT_TRUE(LoadoutUi::IsOpen());
    screen.primaryButton->Click();
    Button& second = screen.primaryWeaponSelection->cards.at(2)->GetComponent<Button>();
    // Copied before the click, as the inspector and the label of the slot are compared with it
    // later.
    const std::string name = second.GetGameObject().FindInChildren<Text>()->text;
    second.Click();
    EXPECT_EQ(screen.inspectorText->text, name);
    screen.FinalizeSelection();
    EXPECT_EQ(screen.primaryButton->GetTransform().FindChild("Label")->GetComponent<Text>().text, name);
    // The first deploy ends his present life and the second, a moment later, closes the screen.
    // The choice takes effect when he spawns.
    screen.OnDeployClick();
    EXPECT_TRUE(level.soldier->dead);
    TestLevel::Run(0.1f);
    screen.OnDeployClick();
    EXPECT_FALSE(LoadoutUi::IsOpen());
    TestLevel::Run(1);
    EXPECT_TRUE(SpawnCountdownUi::instance->respawnPanel->IsActive());
    // The countdown is visible after one second and has to be over within ten more. The assertion
    // stops the test if he is still dead, as the HUD would then say nothing about his weapon.
    TestLevel::Run(10);
    ASSERT_FALSE(level.soldier->dead);
    EXPECT_EQ(Read("Weapon/Name"), name);
}
