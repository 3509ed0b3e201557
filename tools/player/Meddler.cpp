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

Vector2 GetMiddle(const RectTransform& rect)
{
    return (rect.GetBounds().GetMin() + rect.GetBounds().GetMax()) / 2;
}

/// Whatever can be pressed just now.
std::vector<Ref<RectTransform>> FindWidgets()
{
    Canvas::ArrangeAll();
    std::vector<Ref<RectTransform>> widgets;
    for (const Ref<Selectable>& widget : World::FindAll<Selectable>())
    {
        const Ref<RectTransform> rect = widget->GetComponent<RectTransform>();
        const Ref<GameObject> hit = Pointers::FindAt(GetMiddle(*rect));
        if (widget->IsInteractable() && hit && hit->GetTransform().IsChildOf(*rect))
            widgets.push_back(rect);
    }
    return widgets;
}

Vector2 PickPixel()
{
    return {Random::Range(0, Screen::size.x), Random::Range(0, Screen::size.y)};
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
        const std::vector<Ref<RectTransform>> widgets = FindWidgets();
        const float mood = Random::Value();
        if (mood < 0.1f)
            HitKey();
        else if (mood < 0.2f || widgets.empty())
            Deeds::Drag(PickPixel(), PickPixel());
        else
        {
            const RectTransform& widget = *Random::Pick(widgets);
            std::cout << "press:" << widget.GetPath() << std::endl;
            KeyHands().Click(GetMiddle(widget));
        }
        if (mood > 0.95f)
            Input::Inject({.kind = InputEvent::Text, .text = Random::Value() < 0.5f ? "-1e9" : "ä{0}岛\n"});
    }
}
