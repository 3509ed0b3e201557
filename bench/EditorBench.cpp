/*
 * Plays a user of the map editor with a simulated mouse and times the editor's frames while a tool
 * is at work. Both cases open a map, aim the view, choose a tool and press the left button before
 * the loop, and let it go after, so the timed frames all belong to one long stroke.
 */
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "engine/input/Input.h"

#include <benchmark/benchmark.h>

/// A frame without its picture while all that stands on a map is dragged about.
static void DragEverything(benchmark::State& state)
{
    const OpenedMap map(MakeForest(static_cast<int>(state.range(0))));
    OpenedMap::LookAt({0, 50, 0}, 500);
    // A box across nearly the whole view selects the objects before the Move tool is chosen.
    OpenedMap::Drag({2, 2}, {1270, 670});
    OpenedMap::Click(OpenedMap::GetPixel("Tools Menu/Tools/Move"));
    const Vector2 middle = OpenedMap::GetPixel(Vector3{0, 50, 0});
    OpenedMap::MoveTo(middle);
    Input::Press(KeyCode::Mouse0);
    float way = 0;
    for (auto _ : state)
    {
        // One pixel to the right per frame up to 60, then back to 0, so there is a movement to
        // apply in each frame.
        const Vector2 mouse = middle + Vector2{way = way < 60 ? way + 1 : 0, 0};
        Input::Inject({.kind = InputEvent::Mouse, .position = mouse, .moved = mouse - Input::mousePosition});
        OpenedMap::Run();
    }
    Input::Release(KeyCode::Mouse0);
}
BENCHMARK(DragEverything)->Arg(100)->Arg(5000)->Unit(benchmark::kMillisecond);

/// A frame without its picture while the largest brush smooths the land.
static void SmoothEverything(benchmark::State& state)
{
    const OpenedMap map("island");
    const Vector3 place{30, 40, -40};
    OpenedMap::LookAt(place);
    OpenedMap::Press("Tools Menu/Tools/Terrain");
    OpenedMap::Press("Terrain/Panel/Brushes/Smooth");
    OpenedMap::Write("Terrain/Panel/Size/Field", "1000");
    OpenedMap::MoveTo(OpenedMap::GetPixel(place));
    Input::Press(KeyCode::Mouse0);
    for (auto _ : state)
        OpenedMap::Run();
    Input::Release(KeyCode::Mouse0);
}
BENCHMARK(SmoothEverything)->Unit(benchmark::kMillisecond);
