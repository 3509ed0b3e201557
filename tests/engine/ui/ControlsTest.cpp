/*
 * Drives the widgets of a canvas with simulated pointers, keys and method calls, and compares what
 * their listeners hear, what their text becomes and where their rectangles land. Scenes are opened
 * from JSON, and the widgets are then fetched by name or path. Where a test keeps a table, its
 * rows either share one scene, so that a row starts from what the rows before it left, or get a
 * fresh one that World::Clear takes away again. The listeners of two tests add to one string, so a
 * missing, doubled or misplaced call shows up as a different text.
 */
#include "support/CanvasTest.h"

#include "engine/input/Input.h"
#include "engine/platform/Clipboard.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Register.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <functional>
#include <tuple>

namespace
{
std::string heard;

/// Writes down what widgets tell it.
class Usher : public Behaviour
{
public:
    // The JSON below calls these methods by the names given here, as in "Usher.Press".
    // Usher.Missing, which the button also names, is not among them, so that call fails.
    static void Describe(Class<Usher>& type)
    {
        type.Method("Press", &Usher::Press);
        type.Method("Note", &Usher::Note);
        type.Method("Turn", &Usher::Turn);
    }
    void Press() { heard += "press "; }
    void Note(const std::string& text) { heard += text + " "; }
    // Tenths are kept so that an unrounded slider would show: 2 is written as 20, while 2.4 would
    // come out as 24.
    void Turn(float value) { heard += std::to_string(std::lround(value * 10)) + " "; }
};
} // namespace

TEST_F(CanvasTest, WidgetsTellOnlyOfChanges)
{
    Register<Usher>();
    Open(
        R"({"use":"slider","name":"Slider","components":{"Usher":{},"Slider":{"highest":4,"wholeNumbers":true,"onValueChanged":[{"target":"#Slider","method":"Usher.Turn"}]}}},
            {"use":"toggle","name":"A","components":{"Toggle":{"isOn":true,"group":"#"}}},
            {"use":"toggle","name":"B","components":{"Toggle":{"group":"#"}}},
            {"use":"dropdown","name":"Dropdown","components":{"Dropdown":{"options":["x","y","z"]}}},
            {"use":"button","name":"Button","position":[0,200],"components":{"Button":{"onClick":[
                {"target":"#Slider","method":"Usher.Press"},{"target":"#Slider","method":"Usher.Missing"},{"target":"#Slider","method":"Usher.Note","argument":"noted"}]}}},
            {"use":"inputField","name":"Field","position":[0,-200]})");
    Slider& slider = Get<Slider>("Slider");
    Toggle &a = Get<Toggle>("A"), &b = Get<Toggle>("B");
    Dropdown& dropdown = Get<Dropdown>("Dropdown");
    InputField& field = Get<InputField>("Field");
    // The slider owns these listeners although the events belong to other widgets; the last row
    // destroys it and then expects silence when a toggle changes.
    a.onValueChanged.AddListener(slider, [](bool on) { heard += on ? "A " : "a "; });
    b.onValueChanged.AddListener(slider, [](bool on) { heard += on ? "B " : "b "; });
    dropdown.onValueChanged.AddListener(slider,
                                        [](int value) { heard += "d" + std::to_string(value) + " "; });
    field.onValueChanged.AddListener(slider, [](const std::string& text) { heard += text + " "; });
    field.onEndEdit.AddListener(slider, [](const std::string& text) { heard += text + "! "; });

    LogRecorder log; // one of the button's calls fails, and the next one still comes
    struct Case
    {
        const char* what;
        std::function<void()> act;
        const char* expected;
    };
    // The rows share one scene. On the slider, 2.4 rounds to 2 and is written as 20, a second 2
    // changes nothing, and 9 is held at the highest, 4, written as 40. The drop-down already
    // stands at 0, and 7 lies past its last index, 2, so only d2 is heard. The field keeps the
    // focus after its row, which is why the next click on the button first brings the end of the
    // edit, 地!, and then the button's own calls.
    const std::vector<Case> cases = {
        {"a slider rounds and keeps its range",
         [&] { slider.SetValue(2.4f), slider.SetValue(2), slider.SetValue(9); }, "20 40 "},
        {"silently", [&] { slider.SetValueWithoutNotify(1), slider.SetValue(1); }, ""},
        {"only one of a group is on", [&] { b.SetOn(true), b.SetOn(true); }, "a B "},
        {"a drop-down", [&] { dropdown.SetValue(0), dropdown.SetValue(2), dropdown.SetValue(7); }, "d2 "},
        {"a button calls by name", [&] { Click("Button"); }, "press noted "},
        {"not with the right mouse button", [&] { Click("Button", 0, 1); }, ""},
        {"a text field", [&] { Click("Field"), Type("地"), Type("图"), Type(KeyCode::Backspace), Run(1); },
         "地 地图 地 "},
        {"it ends when something else is chosen", [&] { Click("Button"); }, "地! press noted "},
        {"listeners go with their owner", [&] { DestroyNow(slider), a.SetOn(true); }, ""},
    };
    for (const Case& row : cases)
    {
        heard.clear();
        row.act();
        EXPECT_EQ(heard, row.expected) << row.what;
    }
    // The left button reaches the widget in two rows, and each time the call to Usher.Missing logs
    // one text; the right-button click must add none.
    EXPECT_EQ(log.texts.size(), 2u);
}

TEST_F(CanvasTest, TextFieldsEditLikeAnyOther)
{
    // Both keys are down together for a frame, so the field sees them as one stroke. The second
    // frame, with both up, lets the same key count as a new press next time.
    const auto with = [&](KeyCode held, KeyCode key) {
        Input::Press(held), Input::Press(key), Run(1);
        Input::Release(held), Input::Release(key), Run(1);
    };
    const auto shift = [&](KeyCode key) { with(KeyCode::LeftShift, key); };
    const auto control = [&](KeyCode key) { with(KeyCode::LeftControl, key); };
    struct Case
    {
        const char* what;
        const char* field;
        const char* text;
        std::function<void(InputField&)> act;
        const char* expected; // with the selection in brackets, or | for the caret
    };
    // Two steps left with Shift in 三辆坦克 select 坦克, which 车 then replaces. Pasting into the
    // one-line field drops the line break and the tab. The limit of 8 counts characters and not
    // bytes: after six, only 七八 of the four typed fit. Moving up and down goes by width: the caret
    // after 三 lands after two Latin letters, and one step down with Shift selects from there to
    // after tw.
    const std::vector<Case> cases = {
        {"writes over a selection", "Line", "三辆坦克",
         [&](auto&) { shift(KeyCode::LeftArrow), shift(KeyCode::LeftArrow), Type("车"); }, "三辆车|"},
        {"copies and pastes", "Line", "one two",
         [&](auto&) {
             with(KeyCode::LeftControl, KeyCode::LeftArrow), shift(KeyCode::End), control(KeyCode::C),
                 Type(KeyCode::Home), control(KeyCode::V);
         },
         "two|one two"},
        {"cuts all", "Line", "abc", [&](auto&) { control(KeyCode::A), control(KeyCode::X); }, "|"},
        {"pastes into one line", "Line", "",
         [&](auto&) { Clipboard::SetText("a\nb\tc"), control(KeyCode::V); }, "abc|"},
        {"no more than fit", "Line", "一二三四五六",
         [&](InputField& field) { field.mostCharacters = 8, Type("七八九十"); }, "一二三四五六七八|"},
        {"deletes a word", "Line", "go to 地图", [&](auto&) { control(KeyCode::Backspace); }, "go to |"},
        {"a double click takes a word", "Line", "left 右边",
         [&](auto&) { Click("Line", 1), Click("Line", 1); }, "left [右边]"},
        {"a drag selects", "Line", "abcdef",
         [&](auto&) {
             const Vector2 from = Middle("Line/View/Writing");
             Press(1, from - Vector2{115, 0}), Move(1, from + Vector2{115, 0}),
                 Release(1, from + Vector2{115, 0});
         },
         "[abcdef]"},
        {"Escape takes everything back", "Line", "abc", [&](auto&) { Type("d"), Type(KeyCode::Escape); },
         "abc|"},
        {"an input method shows first and writes later", "Line", "我",
         [&](auto&) {
             Input::Inject({.kind = InputEvent::Compose, .text = "men"}), Run(1);
             EXPECT_EQ(Get<Text>("Line/View/Writing").text, "我men");
             EXPECT_EQ(Get<InputField>("Line").GetText(), "我");
             Type("们");
         },
         "我们|"},
        {"several lines", "Box", "one", [&](auto&) { Type(KeyCode::Return), Type("two"); }, "one\ntwo|"},
        {"up and down", "Box", "one\ntwo\n三",
         [&](auto&) { Type(KeyCode::UpArrow), Type(KeyCode::UpArrow), shift(KeyCode::DownArrow); },
         "on[e\ntw]o\n三"},
        {"read only", "Line", "abc",
         [&](InputField& field) { field.readOnly = true, Type("d"), Type(KeyCode::Backspace); }, "abc|"},
    };
    for (const Case& row : cases)
    {
        Open(R"({"use":"inputField","name":"Line"},{"use":"textBox","name":"Box","position":[0,100]})");
        InputField& field = Get<InputField>(row.field);
        // The text is in place before the field gets the focus, and the row about Escape expects
        // to come back to it.
        field.SetText(row.text);
        field.Focus();
        Run(1);
        row.act(field);
        std::string seen = field.GetText();
        // The closing bracket goes in first, because an opening one put before it would move the
        // end by one. The positions are byte offsets: 右边 in "left 右边" runs from 5 to 11.
        if (field.edit.HasSelection())
            seen.insert(field.edit.GetTo(), "]").insert(field.edit.GetFrom(), "[");
        else
            seen.insert(field.edit.GetCaret(), "|");
        EXPECT_EQ(seen, row.expected) << row.what;
        World::Clear();
    }
}

// Brought stands for something that the first click opens: it is hidden during that click and
// shown right after it, at the same place. A second click that follows at once must not reach it,
// whether the first hit a button or nothing; five frames later it must.
TEST_F(CanvasTest, TheSecondOfTwoQuickClicksIsNotForWhatTheFirstHasBrought)
{
    for (const auto& [first, framesApart, reached] :
         {std::tuple{"a button", 0, 0}, {"nothing", 0, 0}, {"a button", 5, 1}})
    {
        SCOPED_TRACE(first);
        Open(R"({"use":"button","name":"a button","size":[100,50]},{"name":"nothing"},
            {"use":"button","name":"Brought","size":[100,50]})");
        GameObject& brought = Find("Brought").GetGameObject();
        int clicks = 0;
        brought.GetComponent<Button>().onClick.AddListener(brought.GetComponent<Button>(),
                                                           [&clicks] { ++clicks; });
        const Vector2 place = Middle("Brought");
        brought.SetActive(false);
        Find("a button").GetGameObject().SetActive(std::string(first) == "a button");
        Press(3, place), Release(3, place);
        brought.SetActive(true);
        Run(framesApart);
        Press(3, place), Release(3, place);
        EXPECT_EQ(clicks, reached);
        World::Clear();
        // Five frames are the pause after which the third row expects a click to count, so the
        // last click of a row can't spoil the first of the next.
        Run(5);
    }
}

TEST_F(CanvasTest, PointersReachWhatIsOnTop)
{
    Open(
        R"({"use":"list","name":"List","size":[200,100],"position":[-300,0],"children":[{"name":"View","children":[{"name":"Content","children":[
                {"use":"listRow","name":"0"},{"use":"listRow","name":"1"},{"use":"listRow","name":"2"},{"use":"listRow","name":"3"},{"use":"listRow","name":"4"}]}]}]},
            {"use":"button","name":"Left","size":[100,50]},
            {"use":"button","name":"Right","size":[100,50],"position":[200,0]},
            {"name":"Cover","size":[100,50],"position":[200,0],"active":false,"components":{"Image":{},"CanvasGroup":{}}})");
    // A listener adds the last letter of the name: t for both Left and Right, and the number for a
    // row of the list.
    for (const char* name : {"Left", "Right", "List/View/Content/0", "List/View/Content/1",
                             "List/View/Content/2", "List/View/Content/3"})
        Get<Button>(name).onClick.AddListener(Get<Button>(name),
                                              [name] { heard += name[std::strlen(name) - 1]; });
    // These are points on the screen, taken once. After the list has scrolled, another row lies at
    // this point, which is why a later click there is heard as 2 and not as 1.
    const Vector2 left = Middle("Left"), right = Middle("Right"), row = Middle("List/View/Content/1");
    GameObject& cover = Find("Cover").GetGameObject();

    struct Case
    {
        const char* what;
        std::function<void()> act;
        const char* expected;
    };
    // The order matters, as the rows share one scene: Cover stays on once it is switched on,
    // scrolling brings row 3 into view, and the quick choice needs the glide to have been stopped
    // just before. The last row switches the canvas off.
    const std::vector<Case> cases = {
        {"two fingers press two buttons",
         [&] { Press(1, left), Press(2, right), Release(1, left), Release(2, right); }, "tt"},
        {"slipped off", [&] { Press(1, left), Release(1, right); }, ""},
        {"missed and hit at once",
         [&] {
             // Left is 100 wide, so its edge is 50 from the middle: 53 misses, 47 hits, and one t
             // is heard.
             for (const Vector2& place : {left + Vector2{53, 0}, left + Vector2{47, 0}})
                 Press(1, place), Release(1, place);
         },
         "t"},
        {"two taps in one long frame",
         [&] {
             // The four events are waiting before a frame runs, so both taps count only if each
             // event is handled by itself; the finger's last state alone would show no tap.
             for (const bool isDown : {true, false, true, false})
                 Input::Inject({.kind = InputEvent::Touch, .number = 2, .isDown = isDown, .position = left});
             Run(4);
         },
         "tt"},
        {"a click in one long frame, in which the mouse also leaves",
         [&] {
             Input::Inject({.kind = InputEvent::Mouse, .position = left});
             Input::Press(KeyCode::Mouse0), Input::Release(KeyCode::Mouse0);
             Input::Inject({.kind = InputEvent::Mouse, .position = right});
             Run(2);
         },
         "t"},
        {"pressed again while it is held", [&] { Press(0, left), Press(0, right), Release(0, right); }, ""},
        {"covered", [&] { cover.SetActive(true), Click("Right"); }, ""},
        {"covered by something that lets through",
         [&] { cover.GetComponent<CanvasGroup>().blocksRaycasts = false, Click("Right"); }, "t"},
        {"a row", [&] { Click("List/View/Content/1"); }, "1"},
        {"a row, with a finger that strays",
         [&] {
             Press(1, row), Move(1, row + Vector2{0, 9}), Release(1, row + Vector2{0, 9});
         },
         "1"},
        {"a row outside the mask", [&] { Click("List/View/Content/3"); }, ""},
        {"dragging the list by a row scrolls it",
         [&] {
             // Once the press has become a drag, letting go must not click the row. The next case
             // first runs 20 frames, so that its click isn't spent on stopping the list.
             Press(1, row), Move(1, row + Vector2{0, 20}), Move(1, row + Vector2{0, 40}),
                 Release(1, row + Vector2{0, 40});
         },
         ""},
        {"now it is inside", [&] { Run(20), Click("List/View/Content/3"); }, "3"},
        {"a tap while the list still glides only stops it",
         [&] {
             // The finger lets go 20 beyond its last move, so the list glides on. The press that
             // follows at once is used up by stopping it.
             Press(1, row), Move(1, row - Vector2{0, 20}), Release(1, row - Vector2{0, 40});
             Press(1, row), Release(1, row);
         },
         ""},
        {"the next one chooses, however quickly it comes", [&] { Press(1, row), Release(1, row); }, "2"},
        {"on a hidden canvas", [&] { root->GetComponent<Canvas>().SetEnabled(false), Click("Left"); }, ""},
    };
    for (const Case& row : cases)
    {
        heard.clear();
        row.act();
        EXPECT_EQ(heard, row.expected) << row.what;
    }
}

TEST_F(CanvasTest, ListsSpringBackFromTheirEnds)
{
    Open(
        R"({"use":"list","name":"List","size":[200,100],"children":[{"name":"View","children":[{"name":"Content","children":[{"name":"Tall","size":[0,400]}]}]}]})");
    ScrollRect& list = Get<ScrollRect>("List");
    const Vector2 from = Middle("List");
    // Pulling down at the top end drags the content past it, where the position, 1 at the top,
    // goes above 1.
    Press(1, from), Move(1, from + Vector2{0, -20}), Move(1, from + Vector2{0, -45});
    EXPECT_GT(list.GetNormalizedPosition().y, 1.05f);
    Release(1, from + Vector2{0, -45});
    Run(20);
    EXPECT_EQ(list.GetNormalizedPosition().y, 1);

    Press(1, from), Move(1, from + Vector2{0, 20}), Release(1, from + Vector2{0, 45}); // thrown
    const float thrown = list.GetNormalizedPosition().y;
    Run(5);
    EXPECT_LT(list.GetNormalizedPosition().y, thrown - 0.05f);
    RectTransform::Cast(&list.content->GetTransform())->SetSize(1, 50);
    Get<RectTransform>("List/View/Content/Tall").SetSize(1, 50); // it shrinks, and lies at the top
    Run(20);
    // The list reaches from 200 up to 300, so content that is 50 high and lies at the top starts
    // at 250.
    EXPECT_EQ(Where("List/View/Content"), "400 250 200 50 ");
}

TEST_F(CanvasTest, ListsAreCaughtAndThrownAgainHoweverQuickly)
{
    Open(
        R"({"use":"list","name":"List","size":[200,100],"children":[{"name":"View","children":[{"name":"Content","children":[
            {"use":"listRow","name":"0"},{"use":"listRow","name":"1"},{"name":"Tall","size":[0,900]}]}]}]})");
    const ScrollRect& list = Get<ScrollRect>("List");
    const Vector2 from = Middle("List/View/Content/1");
    Press(1, from), Move(1, from + Vector2{0, 60}), Release(1, from + Vector2{0, 60});
    Press(1, from);
    // The second press lands while the list glides, and holds it: two frames on, the position must
    // be exactly the same.
    const float caught = list.GetNormalizedPosition().y;
    Run(2);
    EXPECT_EQ(list.GetNormalizedPosition().y, caught);
    Move(1, from + Vector2{0, 60});
    EXPECT_LT(list.GetNormalizedPosition().y, caught);
    Release(1, from + Vector2{0, 60});
}

TEST_F(CanvasTest, DropDownsOpenWhereThereIsRoom)
{
    struct Case
    {
        int options;
        const char* position;
        const char* list;
    };
    // The list's top is at 142 + 90 = 232 in the first row and 2 + 330 = 332 in the third, just
    // the 100 by which the control is higher. Three options take 90, so fifty would need far more
    // than 330, and that list is cut to the room it has.
    for (const Case& row : {
             Case{3, "[0, 0]", "380 142 240 90 "},   // below
             Case{3, "[0, -200]", "380 68 240 90 "}, // above
             Case{50, "[0, 100]", "380 2 240 330 "}, // scrolled, down to the screen's edge
         })
    {
        Open(R"({"use":"dropdown","name":"Dropdown","position":)" + std::string(row.position) + "}");
        Get<Dropdown>("Dropdown").options.assign(row.options, "x");
        Click("Dropdown");
        EXPECT_EQ(Where("Dropdown/List"), row.list) << row.options << row.position;
        Click("Dropdown/List/View/Content/x");
        EXPECT_FALSE(Find("Dropdown/List").GetGameObject().IsActiveSelf());
        World::Clear();
    }
}
