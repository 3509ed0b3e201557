/*
 * Builds a screen of widgets from its JSON and uses it through injected mouse, touch, key and text
 * events. Events are injected first and frames run afterwards, so that the widgets can answer
 * before the next step. Tour ends with finger 3 still resting on a button; Write begins by lifting
 * it and so belongs after Tour.
 */
#include "support/Gallery.h"

#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/input/Input.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"

Gallery::Gallery() : screen(Instantiate(ReadTemplate(Content::Read("ui/gallery.json"), "gallery.json")))
{
    // Widgets are arranged once before anybody asks for their bounds.
    Frame();
}

Gallery::~Gallery()
{
    Touch(3, {}, false); // whatever still rests on it
    Frame();
}

GameObject& Gallery::Find(const std::string& path) const
{
    // The path starts below the root of the screen and has to lead to a child.
    return screen->GetTransform().FindChild(path)->GetGameObject();
}

void Gallery::Frame(int count)
{
    for (; count > 0; --count)
    {
        // The order matters: the world moves, the layout follows, and only then are the pointers
        // compared with where the widgets are now.
        World::RunFrame(1 / 60.0f);
        Canvas::ArrangeAll();
        Pointers::Refresh();
    }
}

Vector2 Gallery::GetMiddle(const std::string& path) const
{
    const Rect bounds = RectTransform::Cast(&Find(path).GetTransform())->GetBounds();
    return bounds.GetMin() + bounds.GetSize() * 0.5f;
}

void Gallery::MoveMouse(const Vector2& place)
{
    Input::Inject({.kind = InputEvent::Mouse, .position = place});
}

void Gallery::Click(const std::string& path)
{
    MoveMouse(GetMiddle(path));
    // Both come before the next frame; the two frames after them are for whatever the click sets
    // off.
    Input::Press(KeyCode::Mouse0);
    Input::Release(KeyCode::Mouse0);
    Frame(2);
}

void Gallery::Touch(int finger, const Vector2& place, bool isDown)
{
    Input::Inject({.kind = InputEvent::Touch, .number = finger, .isDown = isDown, .position = place});
}

void Gallery::Type(const std::string& text)
{
    Input::Inject({.kind = InputEvent::Text, .text = text});
    Frame();
}

void Gallery::Tour()
{
    Click("Left/Reload");
    Click("Left/Difficulty/Hard");

    // Two fingers push two sliders at once.
    Vector2 volume = GetMiddle("Left/Volume/Track/Handle"),
            soldiers = GetMiddle("Left/Soldiers/Track/Handle");
    Touch(1, volume), Touch(2, soldiers);
    Frame();
    // Both fingers move before each frame, so the sliders are dragged together: 120 pixels for the
    // volume and 160 for the soldiers.
    for (int step = 0; step < 10; ++step)
    {
        Touch(1, volume += {12, 0});
        Touch(2, soldiers += {16, 0});
        Frame();
    }
    Touch(1, volume, false), Touch(2, soldiers, false);
    Frame();

    // A title is written with an input method, copied, and pasted into the story.
    Click("Left/Search");
    Input::Inject({.kind = InputEvent::Compose, .text = "gang kou"});
    Frame();
    Type("港口");
    Type(" 7");
    // Control stays down during the click on the story, until the text is pasted; A and C are let
    // go before, so that V is the only letter held with it.
    Input::Press(KeyCode::LeftControl), Input::Press(KeyCode::A), Input::Press(KeyCode::C);
    Frame();
    Input::Release(KeyCode::A), Input::Release(KeyCode::C);
    Click("Left/Story");
    Input::Press(KeyCode::V);
    Frame();
    Input::Release(KeyCode::V), Input::Release(KeyCode::LeftControl);
    Frame();
    Input::Press(KeyCode::Return), Input::Release(KeyCode::Return);
    Frame(2);
    Type("两队士兵争夺一座岛上的港口，天亮之前必须守住。");

    // A finger throws the list; the wheel brings a part of it back.
    const Vector2 list = GetMiddle("Right/Maps");
    Touch(1, list);
    Frame();
    // A step of 20 pixels in each frame gives the finger its speed, and it lifts at the last
    // place, 120 pixels up. The 90 frames afterwards are one and a half seconds for the list to
    // run out.
    for (int step = 1; step <= 6; ++step)
        Touch(1, list + Vector2{0, static_cast<float>(step) * 20}), Frame();
    Touch(1, list + Vector2{0, 120}, false);
    Frame(90);
    MoveMouse(list);
    Input::Inject({.kind = InputEvent::Wheel, .moved = {0, 1}});
    Frame();
    Click("Right/Maps/View/Content/6");

    // One finger rests on a button while the mouse opens a list and hovers over its third row.
    Touch(3, GetMiddle("Left/Settings"));
    Frame();
    Click("Right/Weapon");
    // Screen places count upwards, so what lies below the button is subtracted.
    MoveMouse(GetMiddle("Right/Weapon") - Vector2{0, 95});
    Frame(20);
}

void Gallery::Write()
{
    Touch(3, GetMiddle("Left/Settings"), false);
    Click("Left/Title");
    // Wherever the click put the cursor, Home brings it to the start, so that the seven steps with
    // Shift mark from there.
    Input::Press(KeyCode::Home), Input::Release(KeyCode::Home);
    Frame(2);
    Input::Press(KeyCode::LeftShift);
    for (int i = 0; i < 7; ++i)
        Input::Press(KeyCode::RightArrow), Input::Release(KeyCode::RightArrow), Frame(2);
    Input::Release(KeyCode::LeftShift);
    Frame(10);
}
