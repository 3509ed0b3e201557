/*
 * Plays with the interface at random for some seconds of real time, choosing anew after each deed
 * among keys, pulls, clicks and text. Meddle collects the widgets that can be reached at that
 * moment and picks one, or pulls across the screen if there are none. Each deed is printed as a
 * step before it is done, in the spelling that the player's command line reads.
 */
#include "Meddler.h"

#include "Deeds.h"

#include "support/Hands.h"

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/scene/types/EnumNames.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Selectable.h"

#include <iostream>

namespace
{
constexpr float frame = 1 / 60.0f;

/// Whatever can be pressed just now.
std::vector<Ref<Selectable>> FindWidgets()
{
    Canvas::ArrangeAll();
    std::vector<Ref<Selectable>> widgets = World::FindAll<Selectable>();
    // The test for reach needs arranged canvases, and drops widgets that are switched off or
    // covered.
    std::erase_if(widgets, [](const Ref<Selectable>& widget) {
        return !widget->IsInteractable() || !Pointers::CanReach(*widget);
    });
    return widgets;
}

void Drag()
{
    const auto pick = [] {
        return Vector2{Random::Range(0, Screen::size.x), Random::Range(0, Screen::size.y)};
    };
    const Vector2 from = pick(), to = pick();
    // The engine counts y from below and the steps from above: on a screen 720 high, 700 is
    // printed as 20. The line is flushed first, so it is seen even if the pull brings the game
    // down.
    std::cout << "drag:" << from.x << "," << Screen::size.y - from.y << "," << to.x << ","
              << Screen::size.y - to.y << std::endl;
    Deeds::Drag(from, to);
}

void Write()
{
    // One is a huge negative number for fields that expect a small one, the other mixes letters
    // beyond ASCII with a format placeholder.
    const std::string text = Random::Value() < 0.5f ? "-1e9" : "ä{0}岛";
    std::cout << "write:" << text << std::endl;
    Input::Inject({.kind = InputEvent::Text, .text = text});
}

void HitKey()
{
    const EnumType::Value& key = Random::Pick(NamesOf<KeyCode>());
    std::cout << "+" << key.name << " -" << key.name << std::endl;
    Input::Press(static_cast<KeyCode>(key.value));
    Engine::Run(Random::Range(frame, 0.5f));
    Input::Release(static_cast<KeyCode>(key.value));
}
} // namespace

void Meddler::Meddle(float seconds)
{
    for (const double end = Time::realNow + seconds; Time::realNow < end;
         Engine::Run(Random::Range(frame, 0.4f)))
    {
        const std::vector<Ref<Selectable>> widgets = FindWidgets();
        // One number decides everything: a tenth of the time a key, a tenth a pull, otherwise a
        // click. Above 0.95 text follows the click, or the pull if there was no widget, so it may
        // land in a field just chosen.
        const float mood = Random::Value();
        if (mood < 0.1f)
            HitKey();
        else if (mood < 0.2f || widgets.empty())
            Drag();
        else
        {
            const RectTransform& widget = RectOf(*Random::Pick(widgets));
            std::cout << "press:" << widget.GetPath() << std::endl;
            KeyHands().Click(widget.GetBounds().GetMiddle());
        }
        if (mood > 0.95f)
            Write();
    }
}
