#include "support/OffScreen.h"

#include "engine/Engine.h"
#include "engine/content/Template.h"
#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/input/Input.h"
#include "engine/math/Color.h"
#include "engine/platform/Clipboard.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Register.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Tween.h"
#include "engine/ui/drawing/Atlas.h"
#include "engine/ui/drawing/Sprite.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <functional>

namespace
{
std::string heard;

/// Writes down what widgets tell it.
class Usher : public Behaviour
{
public:
    static void Describe(Class<Usher>& type)
    {
        type.Method("Press", &Usher::Press);
        type.Method("Note", &Usher::Note);
        type.Method("Turn", &Usher::Turn);
    }
    void Press() { heard += "press "; }
    void Note(const std::string& text) { heard += text + " "; }
    void Turn(float value) { heard += std::to_string(std::lround(value * 10)) + " "; }
};

class CanvasTest : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        Engine::Start(PROJECT_FOLDER "/content");
        Register<Usher>();
    }
    void TearDown() override
    {
        World::Clear();
        Time::scale = 1;
        heard.clear();
    }

    /// A canvas of 1000 by 500 pixels with these children.
    GameObject& Open(const std::string& children)
    {
        Screen::size = {1000, 500};
        GameObject& canvas = Instantiate(ReadTemplate(
            R"({"name":"Canvas","transform":"RectTransform","components":{"Canvas":{}},"children":[)" +
                children + "]}",
            "test"));
        root = canvas;
        Run(1);
        return canvas;
    }
    void Run(int frames)
    {
        for (int i = 0; i < frames; ++i)
        {
            World::RunFrame(0.1f);
            Canvas::ArrangeAll();
            Pointers::Refresh();
        }
    }

    /// What a mouse, as pointer 0, or a finger does, in a frame of its own.
    void Move(int pointer, const Vector2& position, bool isDown = true)
    {
        if (pointer == 0)
            Input::Inject({.kind = InputEvent::Mouse, .position = position});
        else
            Input::Inject(
                {.kind = InputEvent::Touch, .number = pointer, .isDown = isDown, .position = position});
        Run(1);
    }
    void Press(int pointer, const Vector2& position, int button = 0)
    {
        Move(pointer, position);
        if (pointer == 0)
            Input::Press(static_cast<KeyCode>(static_cast<int>(KeyCode::Mouse0) + button)), Run(1);
    }
    void Release(int pointer, const Vector2& position, int button = 0)
    {
        Move(pointer, position, false);
        if (pointer == 0)
            Input::Release(static_cast<KeyCode>(static_cast<int>(KeyCode::Mouse0) + button)), Run(1);
    }
    void Type(const std::string& text)
    {
        Input::Inject({.kind = InputEvent::Text, .text = text});
        Run(1);
    }
    void Type(KeyCode key)
    {
        Input::Press(key), Input::Release(key);
        Run(2);
    }
    RectTransform& Find(const std::string& path)
    {
        return *RectTransform::Cast(root->GetTransform().FindChild(path));
    }
    template <class T>
    T& Get(const std::string& path)
    {
        return Find(path).GetComponent<T>();
    }
    Vector2 Middle(const std::string& path)
    {
        const Rect bounds = Find(path).GetBounds();
        return {bounds.x + bounds.width / 2, bounds.y + bounds.height / 2};
    }
    void Click(const std::string& path, int pointer = 0, int button = 0)
    {
        Press(pointer, Middle(path), button);
        Release(pointer, Middle(path), button);
    }
    std::string Where(const std::string& path)
    {
        const Rect b = Find(path).GetBounds();
        std::string text;
        for (const float number : {b.x, b.y, b.width, b.height})
            text += std::to_string(std::lround(number)) + " ";
        return text;
    }

    Ref<GameObject> root;
};
} // namespace

TEST_F(CanvasTest, RectanglesHangOnTheirAnchors)
{
    struct Case
    {
        const char* rectangle;
        void (*change)(RectTransform&);
        const char* bounds; // x, y, width, height
    };
    const auto nothing = [](RectTransform&) {};
    for (const Case& row : {
             Case{R"("anchor":"BL","pivot":"BL","position":[15,20],"size":[100,50])", nothing,
                  "15 20 100 50 "},
             Case{R"("anchor":"TR","pivot":"TR","position":[-15,-20],"size":[100,50])", nothing,
                  "885 430 100 50 "},
             Case{R"("anchor":"fill","size":[-20,-10])", nothing, "10 5 980 490 "},
             Case{R"("anchor":[0,0,0.25,1],"size":[0,0])", nothing, "0 0 250 500 "},
             Case{R"("size":[100,50],"scale":[2,2,2])", nothing, "400 200 200 100 "},
             Case{R"("size":[100,50],"rotation":[0,0,90])", nothing, "475 200 50 100 "},
             Case{R"("size":[100,50])",
                  [](RectTransform& r) {
                      r.SetOffsetMax({250, 125});
                  },
                  "450 225 300 150 "},
             Case{R"("anchor":"fill","size":[0,0])", [](RectTransform& r) { r.SetSize(0, 300); },
                  "350 0 300 500 "},
             Case{R"("size":[10,10])",
                  [](RectTransform& r) {
                      r.SetPosition({70, 80, 0});
                  },
                  "65 75 10 10 "},
             Case{R"("size":[10,10])",
                  [](RectTransform& r) {
                      r.SetAnchors({0, 0}, {0, 0});
                  },
                  "-5 -5 10 10 "},
         })
    {
        Open("{\"name\":\"Rect\"," + std::string(row.rectangle) + "}");
        row.change(Find("Rect"));
        EXPECT_EQ(Where("Rect"), row.bounds) << row.rectangle;
        World::Clear();
    }
}

TEST_F(CanvasTest, WhatIsNoRectangleShowsNothing)
{
    const LogRecorder log;
    GameObject& plain = GameObject::Create("Crate");
    plain.AddComponent<Image>();
    World::RunFrame(0.02f);
    EXPECT_NE(log.texts.at(0).find("Crate needs a RectTransform"), std::string::npos) << log.texts.at(0);
    DestroyNow(plain);
}

TEST_F(CanvasTest, FadesMultiplyTheColourAndFollowTheirClock)
{
    struct Case
    {
        const char* when;
        void (*begin)(Image&);
        float alphas[3]; // after 0.1, 0.5 and 1.1 seconds
    };
    for (const Case& row : {
             Case{"over game time", [](Image& i) { i.CrossFadeAlpha(0, 1, false); }, {0.9f, 0.5f, 0}},
             Case{"while the game is paused",
                  [](Image& i) { Time::scale = 0, i.CrossFadeAlpha(0, 1, false); },
                  {1, 1, 1}},
             Case{"paused, over real time",
                  [](Image& i) { Time::scale = 0, i.CrossFadeAlpha(0, 1, true); },
                  {0.9f, 0.5f, 0}},
             Case{"a new one replaces it",
                  [](Image& i) { i.CrossFadeAlpha(0, 0, false), i.CrossFadeAlpha(1, 0.5f, false); },
                  {0.2f, 1, 1}},
             Case{"only its colours",
                  [](Image& i) {
                      i.CrossFadeColor({0, 0, 0, 0}, 1, false, false);
                  },
                  {1, 1, 1}},
             Case{"hidden, it jumps",
                  [](Image& i) { i.GetGameObject().SetActive(false), i.CrossFadeAlpha(0, 9, false); },
                  {0, 0, 0}},
         })
    {
        Open(R"({"name":"Image","components":{"Image":{"color":"#FF000080"}}})");
        Image& image = Get<Image>("Image");
        row.begin(image);
        int frames = 0;
        for (const int until : {1, 5, 11})
        {
            Run(until - frames);
            EXPECT_NEAR(image.GetFade().a, row.alphas[until / 5], 0.01f) << row.when << " after " << until;
            frames = until;
        }
        EXPECT_EQ(ToText(image.color), "#FF000080");
        Time::scale = 1;
        World::Clear();
    }
}

TEST_F(CanvasTest, TextsBreakWhereReadersExpectIt)
{
    struct Case
    {
        const char* text;
        float width;
        const char* lines; // with | where one ends
    };
    for (const Case& row : {
             Case{"我们不会后退", 50, "我们不|会后退"},
             Case{"我们不，会后退", 50, "我们|不，会|后退"}, // a comma never begins a line
             Case{"two words", 50, "two |words"},
             Case{"one\ntwo", 200, "one\n|two"},
             Case{"<color=red>红</color>队 <b>X</b>", 200, "<color=red>红</color>队 <b>X</b>"},
             Case{"1 < 2 <unknown>", 200, "1 < 2 <unknown>"},
         })
    {
        const TextBlock block = BreakText(row.text, {{16, false, false}, 20, true}, row.width);
        std::string marked = row.text;
        for (std::size_t i = block.lines.size() - 1; i > 0; --i)
            marked.insert(block.lines[i].byte, "|");
        EXPECT_EQ(marked, row.lines);
    }
}

TEST_F(CanvasTest, WidgetsTellOnlyOfChanges)
{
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
    EXPECT_EQ(log.texts.size(), 2u);
}

TEST_F(CanvasTest, TextFieldsEditLikeAnyOther)
{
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
        field.SetText(row.text);
        field.Focus();
        Run(1);
        row.act(field);
        std::string seen = field.GetText();
        if (field.edit.HasSelection())
            seen.insert(field.edit.GetTo(), "]").insert(field.edit.GetFrom(), "[");
        else
            seen.insert(field.edit.GetCaret(), "|");
        EXPECT_EQ(seen, row.expected) << row.what;
        World::Clear();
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
    for (const char* name :
         {"Left", "Right", "List/View/Content/0", "List/View/Content/1", "List/View/Content/3"})
        Get<Button>(name).onClick.AddListener(Get<Button>(name),
                                              [name] { heard += name[std::strlen(name) - 1]; });
    const Vector2 left = Middle("Left"), right = Middle("Right"), row = Middle("List/View/Content/1");
    GameObject& cover = Find("Cover").GetGameObject();

    struct Case
    {
        const char* what;
        std::function<void()> act;
        const char* expected;
    };
    const std::vector<Case> cases = {
        {"two fingers press two buttons",
         [&] { Press(1, left), Press(2, right), Release(1, left), Release(2, right); }, "tt"},
        {"slipped off", [&] { Press(1, left), Release(1, right); }, ""},
        {"covered", [&] { cover.SetActive(true), Click("Right"); }, ""},
        {"covered by something that lets through",
         [&] { cover.GetComponent<CanvasGroup>().blocksRaycasts = false, Click("Right"); }, "t"},
        {"a row", [&] { Click("List/View/Content/1"); }, "1"},
        {"a row outside the mask", [&] { Click("List/View/Content/3"); }, ""},
        {"dragging the list by a row scrolls it",
         [&] {
             Press(1, row), Move(1, row + Vector2{0, 20}), Move(1, row + Vector2{0, 40}),
                 Release(1, row + Vector2{0, 40});
         },
         ""},
        {"now it is inside", [&] { Run(20), Click("List/View/Content/3"); }, "3"},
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
    EXPECT_EQ(Where("List/View/Content"), "400 250 200 50 ");
}

TEST_F(CanvasTest, AFullAtlasBeginsAnewUnseen)
{
    Open(
        R"({"use":"text","name":"Text","size":[900,400],"components":{"Text":{"fontSize":100,"wrap":true}}})");
    Text& text = Get<Text>("Text");
    const int generation = Atlas::generation;
    for (int page = 0; page < 25; ++page)
    {
        text.text.clear();
        for (int i = 0; i < 40; ++i) // Chinese characters, each once
        {
            const int character = 0x4E00 + page * 40 + i;
            text.text +=
                {static_cast<char>(0xE0 | character >> 12), static_cast<char>(0x80 | (character >> 6 & 63)),
                 static_cast<char>(0x80 | (character & 63))};
        }
        Run(1);
        DrawList list;
        DrawCanvases(list);
        ASSERT_EQ(list.vertices.size(), 40u * 4);
        for (std::size_t i = 0; i < list.vertices.size(); i += 4)
            ASSERT_NE(list.vertices[i].u, list.vertices[i + 2].u) << page;
    }
    EXPECT_GT(Atlas::generation, generation);
}

TEST_F(CanvasTest, DropDownsOpenWhereThereIsRoom)
{
    struct Case
    {
        int options;
        const char* position;
        const char* list;
    };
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

TEST_F(CanvasTest, ScreensOpenAndCloseSoftly)
{
    Open(R"({"name":"Menu","anchor":"fill","size":[0,0],"components":{"Image":{}}})");
    Canvas& canvas = root->GetComponent<Canvas>();
    canvas.opens = true;
    const auto getOpacity = [] {
        DrawList list;
        DrawCanvases(list);
        return list.vertices.empty() ? 0 : list.vertices[0].color[3];
    };
    canvas.SetEnabled(false);
    EXPECT_EQ(getOpacity(), 255);
    EXPECT_FALSE(Pointers::FindAt({100, 100})); // it is closed, and only fades
    Run(2);
    EXPECT_EQ(getOpacity(), 0);
    canvas.SetEnabled(true);
    Run(1);
    EXPECT_NEAR(getOpacity(), 245, 5);
    Run(1);
    EXPECT_EQ(getOpacity(), 255);
    EXPECT_EQ(Where("Menu"), "0 0 1000 500 ");
}

TEST_F(CanvasTest, TweensLeadToTheirTargets)
{
    Open(
        R"({"name":"Bar","components":{"Image":{"fillAmount":0}}},{"name":"Other","components":{"Image":{}}})");
    Image &bar = Get<Image>("Bar"), &other = Get<Image>("Other");
    Tween::Lead(bar, bar.fillAmount, 1, {.seconds = 1});
    Run(5);
    EXPECT_NEAR(bar.fillAmount, 0.875f, 0.01f); // fast at first
    Tween::Lead(bar, bar.fillAmount, 0, {.seconds = 1, .delay = 0.5f});
    Run(4);
    EXPECT_NEAR(bar.fillAmount, 0.875f, 0.01f); // the new one has taken over, and waits
    Run(12);
    EXPECT_EQ(bar.fillAmount, 0);

    int calls = 0;
    Tween::Run(other, {.seconds = 0.3f, .loops = true}, [&](float) { ++calls; });
    Run(10);
    EXPECT_EQ(calls, 10);
    DestroyNow(other.GetGameObject());
    Run(3);
    EXPECT_EQ(calls, 10);
}

TEST_F(CanvasTest, LayoutsFollowTheirContent)
{
    struct Case
    {
        const char* group;
        const char* first;
        const char* second;
        const char* whole;
    };
    const std::string children =
        R"({"name":"A","size":[100,20]},{"name":"Off","active":false},{"name":"B","size":[50,40],"components":{"LayoutElement":{"flexible":[1,-1]}}})";
    for (
        const Case& row : {
            Case{R"("HorizontalLayout":{"spacing":10,"align":"L"})", "0 240 100 20 ", "110 230 290 40 ",
                 "0 200 400 100 "},
            Case{
                R"("HorizontalLayout":{"spacing":10,"fitWidth":true,"fitHeight":true,"padding":{"left":5,"top":7}})",
                "5 273 100 20 ", "115 253 50 40 ", "0 253 165 47 "},
            Case{R"("VerticalLayout":{"stretch":true})", "0 280 400 20 ", "0 240 400 40 ", "0 200 400 100 "},
            Case{R"("VerticalLayout":{"align":"BR"})", "300 240 100 20 ", "350 200 50 40 ", "0 200 400 100 "},
            Case{R"("GridLayout":{"cell":[300,30],"spacing":[10,10]})", "0 270 300 30 ", "0 230 300 30 ",
                 "0 200 400 100 "},
        })
    {
        Open(
            R"({"name":"Group","anchor":"TL","pivot":"TL","position":[0,-200],"size":[400,100],"components":{)" +
            std::string(row.group) + R"(},"children":[)" + children + "]}");
        EXPECT_EQ(Where("Group/A"), row.first) << row.group;
        EXPECT_EQ(Where("Group/B"), row.second) << row.group;
        EXPECT_EQ(Where("Group"), row.whole) << row.group;
        World::Clear();
    }
}

TEST_F(CanvasTest, ShapesThatCannotBeDrawnAreRefused)
{
    for (const char* shapes :
         {R"([{"poly": []}])", R"([{"poly": [0, 0, 9, 9]}])", R"([{"poly": [0, 0, 1e9, 0, 0, 9]}])",
          R"([{"arc": [9, 9], "w": 1}])", R"([{"poly": [0, 0, 9, 0, 0, 9]}], "size": [0, 8])"})
        EXPECT_THROW(Sprite::LoadShapes(std::string(R"({"icons": {"bad": {"shapes": )") + shapes + "}}}",
                                        "bad.json", "bad"),
                     ContentError)
            << shapes;
}
