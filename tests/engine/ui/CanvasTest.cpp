#include "support/OffScreen.h"

#include "engine/Engine.h"
#include "engine/files/File.h"
#include "engine/math/Color.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Register.h"
#include "engine/scene/Template.h"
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
        Pointers::Press(pointer, Middle(path), button);
        Pointers::Release(pointer, Middle(path), button);
        Run(1);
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
        {"a text field",
         [&] {
             Click("Field"), Pointers::Type("地"), Pointers::Type("图"), Pointers::Type(EditKey::Backspace),
                 Run(1);
         },
         "地 地图 地 "},
        {"it ends when something else is chosen", [&] { Click("Button"); }, "press noted 地! "},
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
         [&] {
             Pointers::Press(1, left), Pointers::Press(2, right), Pointers::Release(1, left),
                 Pointers::Release(2, right);
         },
         "tt"},
        {"slipped off", [&] { Pointers::Press(1, left), Pointers::Release(1, right); }, ""},
        {"covered", [&] { cover.SetActive(true), Click("Right"); }, ""},
        {"covered by something that lets through",
         [&] { cover.GetComponent<CanvasGroup>().blocksRaycasts = false, Click("Right"); }, "t"},
        {"a row", [&] { Click("List/View/Content/1"); }, "1"},
        {"a row outside the mask", [&] { Click("List/View/Content/3"); }, ""},
        {"dragging the list by a row scrolls it",
         [&] {
             Pointers::Press(1, row), Pointers::Move(1, row + Vector2{0, 20}),
                 Pointers::Move(1, row + Vector2{0, 40}), Pointers::Release(1, row + Vector2{0, 40});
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

TEST_F(CanvasTest, TheBattleScreenTakesOneDrawCall)
{
    Screen::size = {1280, 720};
    Instantiate(ReadTemplate(ReadFile(PROJECT_FOLDER "/content/ui/hud.json"), "hud.json"));
    Run(1);
    DrawList list;
    DrawCanvases(list);
    EXPECT_EQ(list.batches.size(), 1u);
}
