/*
 * Drives the interface, input and data containers from Lua, and finally a battle with a player in
 * it. Scripts look up widgets by path, change them and listen to their events; the printed words
 * show both the new state and the order in which events came. The input tests press keys from C++
 * first, and release them at the end because the input state is shared by everything.
 */
#include "battle/GameModeParameters.h"
#include "player/FpsActorController.h"
#include "scripting/ScriptWorld.h"
#include "support/PlayedLevel.h"

#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"

namespace
{
/// Scripts find every widget in the gallery, by its place.
struct WidgetWorld : ScriptWorld
{
    WidgetWorld()
    {
        gallery = Instantiate(Content::Get<GameObject>("ui/gallery"));
        RunFrames(2);
        // These are Lua globals, so every later script can call find with a path below the
        // gallery. Instantiate adds "(Clone)" to the name.
        Run(R"(gallery = GameObject.Find('Gallery(Clone)').transform
            function find(path, kind) return gallery:Find(path).gameObject:GetComponent(kind) end)");
        // Awake stores the instance in the global "ear", which scripts pass to AddListener. Hear
        // prints its value, which makes each event visible in the expected text.
        Add("Ear", R"(
            local Ear = behaviour("Ear")
            function Ear:Awake() ear = self end
            function Ear:Hear(value) print("heard", value) end)");
    }

    Ref<GameObject> gallery;
};
} // namespace

TEST(Scripting, WidgetsTellScriptsAndObeyThem)
{
    WidgetWorld world;
    // The slider hears each change once although the same listener was added twice: 3.4 becomes 3,
    // and the new maximum of 2 pulls it down to 2. Easy hears false because turning Hard on turns
    // it off. ClearOptions resets the dropdown to 0 without an event. With the caret set to 2 and
    // the selection's focus to 4, the caret reads 4 and the anchor 2. A destroyed button isn't yet
    // gone within the same script.
    world.Check({
        {R"(local button = find("Left/Settings", Button) print(button.onClick == button.onClick, button:IsInteractable())
                 button.onClick:AddListener(ear, "Hear"))",
         "true\ttrue"},
        {R"(local s = find("Left/Soldiers", Slider) s.onValueChanged:AddListener(ear, "Hear") s.onValueChanged:AddListener(ear, "Hear")
                 s.value = 3.4 s.maxValue = 2 print(s.normalizedValue, s.wholeNumbers))",
         "heard\t3; heard\t2; 1\ttrue"},
        {R"(local t = find("Left/Difficulty/Easy", Toggle) t.onValueChanged:AddListener(ear, "Hear") find("Left/Difficulty/Hard", Toggle).isOn = true print(t.isOn))",
         "heard\tfalse; false"},
        {R"(local d = find("Right/Weapon", Dropdown) d.onValueChanged:AddListener(ear, "Hear") d:AddOptions({"Bow"}) d.value = 4
                 print(d.itemText.text ~= nil) d:ClearOptions() print(d.value))",
         "heard\t4; true; 0"},
        {R"(local f = find("Left/Title", InputField) f.text = "Düne 7" f.caretPosition = 2 f.selectionFocusPosition = 4
                 print(f.caretPosition, f.selectionAnchorPosition, f.asteriskChar, f.isFocused)
                 f.selectionColor = Color.red print(f.selectionColor == Color.red) f.caretColor = nil)",
         "4\t2\t*\tfalse; true; argument 'value' is nil"},
        {R"(local t = find("Left/Heading", Text) t.text = "News" t.color = Color.red print(pcall(function() t.color = nil end))
                 print(t.text, t.color == Color.red, t.canvas.isRootCanvas, t.canvas == t.canvas, t.depth > 0, t.preferredWidth > 10))",
         "false\targument 'value' is nil; News\ttrue\ttrue\ttrue\ttrue\ttrue"},
        {R"(local i = find("Middle/Fills/Radial", Image) local usual, other = i.sprite, find("Middle/Fills/Across", Image).sprite
                 i.overrideSprite = other print(i.sprite == usual, i.overrideSprite == other) i.overrideSprite = nil
                 print(i.overrideSprite == usual, i.fillAmount < 0.71) i:CrossFadeColor(nil, 1, true, true))",
         "true\ttrue; true\ttrue; argument 'targetColor' is nil"},
        {R"(Canvas.ForceUpdateCanvases() local list = find("Right/Maps", ScrollRect) list.verticalNormalizedPosition = 0 print(list.normalizedPosition.y < 0.01)
                 list.velocity = nil)",
         "true; argument 'value' is nil"},
        {R"(local g = find("Middle/Group", CanvasGroup) g.alpha = 1 g.interactable = true print(find("Middle/Group/Locked", Button):IsInteractable())
                 local b = find("Middle/Group/Locked", Button) GameObject.Destroy(b) print(b:IsDestroyed()))",
         "true; false"},
        {"print(pcall(function() return Canvas().scaleFactor end))", "false\t"},
        {R"(local own = GameObject("Own", {Canvas, Image, ScrollRect, InputField, Dropdown})
            own:GetComponent(Image).color = Color.red
            print(own.transform == own:GetComponent(Image).rectTransform, own:GetComponent(Canvas).isRootCanvas)
            print(pcall(function() return own:GetComponent(ScrollRect).normalizedPosition end)))",
         "true\ttrue; false\t"},
    });
    // The listener added in the first case is still attached, and a click raised from C++ must
    // reach it. A click carries no value, so Lua prints nil.
    world.gallery->GetTransform().FindChild("Left/Settings")->GetComponent<Button>().onClick.Raise();
    EXPECT_EQ(world.GetWords(), "heard\tnil");
}

TEST(Scripting, KeysAndFiltersAnswer)
{
    ScriptWorld world;
    Input::Press(KeyCode::LeftShift);
    Input::Press(KeyCode::Mouse0);
    // One frame makes the presses known, and it must be just one: GetKeyDown is true only in the
    // frame in which the key went down.
    ScriptWorld::RunFrames(1);
    // ResetInputAxes makes anyKey false though both are still held. MeanFilter(4) starts out full
    // of zeros, so ticks of 8 give 2, 4, 6 and 8. A size of -3 acts as 1, so the single tick of 5
    // comes back unchanged.
    world.Check({
        {R"(print(Input.GetKeyDown("left shift"), Input.GetKey(KeyCode.LeftShift), Input.GetMouseButton(0), Input().anyKey, Input.GetKey("w")))",
         "true\ttrue\ttrue\ttrue\tfalse"},
        {R"(Input.GetKey("any"))", "there is no key called any"},
        {"print(Input.GetKeyBindButton(KeyBinds.Fire)) Input.ResetInputAxes() print(Input.anyKey)",
         "true; false"},
        {"Input.compositionCursorPos = nil", "argument 'value' is nil"},
        {"local f = MeanFilter(4) print(f:Value(), f:Tick(8), f:Tick(8), f:Tick(8), f:Tick(8), "
         "MeanFilter(-3):Tick(5))",
         "0\t2\t4\t6\t8\t5"},
        {"local f = MeanFilterVector3(2) print(f:Tick(Vector3.up)) f:Tick(nil)",
         "(0.0, 0.5, 0.0); argument 'input' is nil"},
        {"EffectUi.FadeIn(FadeType.Eye, 1, nil)", "argument 'color' is nil"},
        {"local bank = SoundBank() print(pcall(bank.PlayRandom))", "false\t"},
    });
    Input::Release(KeyCode::LeftShift);
    Input::Release(KeyCode::Mouse0);
    ScriptWorld::RunFrames(2);
}

TEST(Scripting, DataContainersSayWhatIsMissing)
{
    ScriptWorld world;
    // The complaints come before the printed line because Lua evaluates all arguments first. A
    // missing array is just empty and HasObject just false, without a complaint.
    EXPECT_EQ(world.Run(R"(
        local data = GameObject("Data", {DataContainer}):GetComponent(DataContainer)
        print(data:GetString("a"), data:GetRotation("b").w, data:GetFloat("c"), #data:GetIntArray("d"), data:HasObject("e")))"),
              "Could not get value with id a, no such value exists.; Could not get value with id b, no such "
              "value exists.; "
              "Could not get value with id c, no such value exists.; nil\t0\t0\t0\tfalse");
}

/// They all work on the same battle, and the player with them.
TEST(Scripting, ScriptsWorkWithThePlayer)
{
    GameModeParameters parameters = PlayedLevel::GetPlayedParameters();
    parameters.actorCount = 30;
    parameters.balance = 0.5f;
    const TestLevel level("outpost", parameters);
    for (const std::string name : {"director", "scout"})
        Instantiate(Content::Get<GameObject>("tests/" + name));
    // The referee is kept because its button is pressed further down.
    GameObject& referee = Instantiate(Content::Get<GameObject>("tests/referee"));
    TestLevel::Run(2);
    FpsActorController::instance->CloseLoadout();
    const auto hasWonAndLived = [&] { return HaveScriptsSaid(level.log, "off\ttrue"); }; // somebody
    // Runs at least 6 rounds of 10, then stops as soon as the awaited line is in the log, or after
    // 15 rounds.
    for (int i = 0; i < 15 && (i < 6 || !hasWonAndLived()); ++i)
        TestLevel::Run(10);
    Input::Press(KeyCode::P);
    TestLevel::Run(0.1f);
    Input::Release(KeyCode::P);
    TestLevel::Run(0.1f);
    // He must be alive here, or his death after the button's click would prove nothing.
    EXPECT_FALSE(ActorManager::instance->player->dead);
    referee.FindInChildren<Button>()->onClick.Raise();
    EXPECT_TRUE(ActorManager::instance->player->dead);

    for (const std::string words : {"\ttrue\ttrue", "off\ttrue", " in sight at ", "speed\t0.5\t0.5"})
        EXPECT_TRUE(HaveScriptsSaid(level.log, words)) << words;
    EXPECT_FALSE(HaveScriptsSaid(level.log, "Error"));
}
