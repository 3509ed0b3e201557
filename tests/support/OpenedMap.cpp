/*
 * Opens a map in the real editor and works it through injected mouse and key events, frame by
 * frame. Gestures build on each other: Press finds a widget's pixel and clicks it, a click is a
 * drag that goes nowhere, and Write presses a field before it types. Each gesture runs frames
 * itself, so its effect has had time to show when it returns. Input, World and MapEditor are
 * global, hence the static methods.
 */
#include "support/OpenedMap.h"

#include "editor/MapEditor.h"
#include "editor/cameras/CameraBase.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "maps/MapDescriptor.h"
#include "maps/construction/SceneConstructor.h"
#include "support/Hands.h"

#include <stdexcept>

// The map goes through a file, so it is written and read as a saved one would be.
OpenedMap::OpenedMap(const MapDescriptorDataV1& map)
{
    TestLevel::StartGame();
    const std::string file = MapDescriptor::GetFilePathToSave("Opened");
    MapDescriptor::Write(file, map);
    Open(file);
}

OpenedMap::OpenedMap(const std::string& file)
{
    TestLevel::StartGame();
    Open(file);
}

void OpenedMap::Open(const std::string& file)
{
    constexpr int longest = 5000; // frames
    SceneConstructor::GotoLoadingScreen(file, MapEditorMode::Edit, false);
    // Both conditions count: the editor may be there while the constructor is still at work. The
    // limit of 5000 frames is about 83 seconds of game time.
    for (int frames = 0; !MapEditor::IsAvailable() || World::Find<SceneConstructor>(); ++frames)
    {
        if (frames == longest)
            throw std::runtime_error("the editor doesn't open " + file + ": " + log.texts.back());
        World::RunFrame(1 / 60.0f);
    }
    Run(3);
}

OpenedMap::~OpenedMap()
{
    World::Clear();
    // Exceptions logged while the map was open, or while the world was cleared, fail the test
    // here.
    for (const std::string& exception : log.exceptions)
        ADD_FAILURE() << exception;
}

void OpenedMap::ChooseNewLand(const std::string& size)
{
    TestLevel::StartGame();
    Scene::Load("MapEditor"); // without a map it leads to where one is chosen
    Run(6);
    for (const std::string& button : {std::string("New Map"), "Sheet/Sizes/" + size, std::string("Sheet/OK")})
    {
        KeyHands().Press(button);
        Run(20); // two quick clicks would mean the first button
    }
}

void OpenedMap::Run(int frames)
{
    for (; frames > 0; --frames)
    {
        World::RunFrame(1 / 60.0f);
        Canvas::ArrangeAll(); // as drawing does
    }
}

void OpenedMap::Tap(KeyCode key, KeyCode modifier)
{
    // The modifier goes down before the key and comes up after it, so the key is never seen
    // without it.
    if (modifier != KeyCode::None)
        Input::Press(modifier);
    Input::Press(key);
    Run();
    Input::Release(key);
    if (modifier != KeyCode::None)
        Input::Release(modifier);
    Run(2);
}

void OpenedMap::MoveTo(const Vector2& pixel)
{
    // The way moved is measured from the current mouse position, so it must be injected along with
    // the new one.
    Input::Inject({.kind = InputEvent::Mouse, .position = pixel, .moved = pixel - Input::mousePosition});
    Run();
}

void OpenedMap::Click(const Vector2& pixel, KeyCode modifier)
{
    Drag(pixel, pixel, modifier);
}

void OpenedMap::Press(const std::string& widget, KeyCode modifier)
{
    Run(2); // until it stands where it is drawn
    Click(GetPixel(widget), modifier);
}

void OpenedMap::Drag(const Vector2& from, const Vector2& to, KeyCode modifier)
{
    constexpr int steps = 8;
    MoveTo(from);
    if (modifier != KeyCode::None)
        Input::Press(modifier);
    Input::Press(KeyCode::Mouse0);
    Run(2);
    // The mouse moves in eight equal steps, so that a drag from 0 to 80 passes 10, 20 and so on.
    // When both ends are equal, no move is sent and it stays a plain click.
    for (int i = 1; i <= steps && from != to; ++i)
        MoveTo(from + (to - from) * (static_cast<float>(i) / steps));
    Input::Release(KeyCode::Mouse0);
    Run();
    if (modifier != KeyCode::None)
        Input::Release(modifier);
    Run(2);
}

void OpenedMap::Write(const std::string& field, const std::string& text)
{
    Press(field);
    // Selects the old text, so that what is typed next replaces it.
    Tap(KeyCode::A, KeyCode::LeftControl);
    Input::Inject({.kind = InputEvent::Text, .text = text});
    Run();
    Tap(KeyCode::Return);
}

Vector2 OpenedMap::GetPixel(const Vector3& place)
{
    const Vector3 pixel = MapEditor::instance->GetCamera().WorldToScreenPoint(place);
    return {pixel.x, pixel.y};
}

Vector2 OpenedMap::GetPixel(const std::string& widget)
{
    const Ref<GameObject> found = GameObject::Find("Editor UI/" + widget);
    if (!found)
        throw std::runtime_error("the editor shows no " + widget);
    return RectTransform::Cast(&found->GetTransform())->GetBounds().GetMiddle();
}

void OpenedMap::LookAt(const Vector3& place, float away)
{
    // The default of 30 puts the eye 21 above the place and 21 to its south.
    World::Find<FlyingCamera>()->GoTo(place + Vector3{0, 0.7f, -0.7f} * away, place);
    Run(2);
}

std::string OpenedMap::Print()
{
    return MapDescriptor::Print(DescriptorConstructorV1::ConstructFromScene({}));
}
