/*
 * Times the layout and drawing of interface screens into a list of vertices, and the breaking of a
 * long text into lines. The two screen cases build their objects from JSON templates, run one
 * world frame, and then repeat DrawFrame, with changing numbers in one and an optional scroll in
 * the other. DrawFrame gives out one list that all calls share, so what a picture holds has to be
 * read before the next is drawn.
 */
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/DrawList.h"

#include <benchmark/benchmark.h>

namespace
{
GameObject& Open(const std::string& json)
{
    return Instantiate(ReadTemplate(json, "bench"));
}

DrawList& DrawFrame()
{
    static DrawList list;
    // Arranging comes before drawing, so that the picture shows where things stand in this frame.
    Canvas::ArrangeAll();
    Pointers::Refresh();
    DrawCanvases(list);
    return list;
}

/// The battle screen with the numbers of 30 soldiers, all of which change in each frame.
void BattleScreen(benchmark::State& state)
{
    Engine::Start(InProject("content"));
    GameObject& hud = Open(Content::Read("ui/hud.json"));
    std::vector<Ref<Text>> numbers;
    for (int i = 0; i < 30; ++i)
    {
        GameObject& plate = Open(
            R"({"use":"plate","name":"Soldier","transform":"RectTransform","size":[90,20],"children":[{"use":"icon","name":"A","components":{"Image":{"sprite":"content:icons/skull"}}},
                {"use":"bar","name":"B","size":[40,4]},{"use":"text","name":"Number","size":[40,20],"components":{"Text":{"text":"1"}}},{"use":"icon","name":"C","components":{"Image":{"sprite":"content:icons/medic"}}}]})");
        plate.GetTransform().SetParent(&hud.GetTransform(), false);
        // Plates start at -300 and follow each other by 20, up to 280, though each is 90 wide:
        // neighbours overlap.
        RectTransform::Cast(&plate.GetTransform())
            ->SetAnchoredPosition({static_cast<float>(i * 20 - 300), 0});
        numbers.push_back(plate.GetTransform().FindChild("Number")->GetComponent<Text>());
    }
    World::RunFrame(0.02f);
    int count = 100;
    for (auto _ : state)
    {
        // The counter rises once per label, so the first frame writes 101 to 130 and each label
        // differs from its last text. The remainder keeps the numbers to three digits at most.
        for (const Ref<Text>& number : numbers)
            number->text = std::to_string(++count % 1000);
        DrawFrame();
    }
    // Draws one more picture after the timing and counts four vertices to a quad.
    state.counters["quads"] = static_cast<double>(DrawFrame().vertices.size()) / 4;
    World::Clear();
}

void ListOfAThousandRows(benchmark::State& state)
{
    Engine::Start(InProject("content"));
    GameObject& canvas = Open(
        R"({"name":"Canvas","transform":"RectTransform","components":{"Canvas":{}},"children":[{"use":"list","name":"List"}]})");
    Transform* const content = canvas.GetTransform().FindChild("List/View/Content");
    GameObject& row = ReadTemplate(
        R"({"use":"listRow","name":"Row","transform":"RectTransform","children":[{"name":"Label","components":{"Text":{"text":"地图 Map"}}}]})",
        "bench");
    for (int i = 0; i < 1000; ++i)
        Instantiate(row, {.parent = content});
    World::RunFrame(0.02f);
    ScrollRect& list = canvas.GetTransform().FindChild("List")->GetComponent<ScrollRect>();
    float place = 0;
    for (auto _ : state)
    {
        // Scrolls by a thousandth per frame and returns to 0 once the end is reached, so a full
        // pass takes about a thousand frames. With argument 0 the list stands still.
        if (state.range(0))
            list.SetNormalizedPosition({0, place = place < 1 ? place + 0.001f : 0});
        DrawFrame();
    }
    World::Clear();
}

void BreakTenThousandCharacters(benchmark::State& state)
{
    Engine::Start(InProject("content"));
    std::string text;
    // The sentence has 24 characters of three bytes each in UTF-8, 72 bytes, so it is appended 417
    // times and gives 10,008 characters. It has no spaces, so lines must break between characters.
    while (text.size() < 30000)
        text += "我们不会后退队长说三辆坦克正从北边的山坡上开下来";
    for (auto _ : state)
        benchmark::DoNotOptimize(BreakText(text, {{16, false, false}, 20, true}, 400));
}

BENCHMARK(BattleScreen)->Unit(benchmark::kMicrosecond);
BENCHMARK(ListOfAThousandRows)->ArgName("scrolling")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
BENCHMARK(BreakTenThousandCharacters)->Unit(benchmark::kMicrosecond);
} // namespace
