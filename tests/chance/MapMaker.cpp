/*
 * Turns random draws into the deeds of somebody who uses the map editor with mouse and keyboard,
 * and offers them as one table, whims. A deed draws from the Gambler what to do and then acts on
 * the editor through OpenedMap or by raising a widget's event. The deeds share no variables but
 * meet in the editor's state: what one has chosen decides what Pull, PlaceCopy and Remove do
 * later. Widgets are named by their path below "Editor UI/", which FindIn puts in front and
 * GetPath cuts off again.
 */
#include "chance/MapMaker.h"

#include "support/OpenedMap.h"

#include "editor/MapEditor.h"
#include "editor/gizmos/TransformGizmo.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Toggle.h"

#include <algorithm>

namespace MapMaker
{
namespace
{
const std::string materials = "Materials Frame/Content/Materials/", terrain = "Terrain/Panel/",
                  answers = "Message Frame/Content/Message/Buttons/";

// Fractions of the screen keep the point off the edges whatever the size: a width of 1000 pixels
// gives 200 to 750.
Vector2 FindPlace(Gambler& he)
{
    return {he.Between(0.2f, 0.75f) * Screen::size.x, he.Between(0.1f, 0.85f) * Screen::size.y};
}

KeyCode Perhaps(Gambler& he, KeyCode key)
{
    return he.Is(0.3f) ? key : KeyCode::None;
}

const Selection& GetChosen()
{
    return MapEditor::instance->GetSelection();
}

void TakeTool(Gambler& he)
{
    constexpr const char* tools[]{"Select", "Move", "Rotate", "Scale"};
    const std::string tool = he.AnyOf(tools);
    he.Note("takes the tool " + tool);
    OpenedMap::Press("Tools Menu/Tools/" + tool);
    if (he.Is(0.3f))
        OpenedMap::Press("Tools Menu/Orientation");
}

void ChooseOne(Gambler& he)
{
    auto objects = MapEditor::FindObjectsToSave<MapEditorObject>();
    const Ref<MapEditorObject> object = he.AnyOf(objects);
    const Vector3 place = object->GetTransform().GetPosition();
    he.Note("chooses " + object->GetName());
    OpenedMap::LookAt(place, he.Between(8, 48));
    // Aims 0.3 above the object's origin. LookAt has to come first, since the pixel depends on the
    // camera.
    OpenedMap::Click(OpenedMap::GetPixel(place + Vector3::up * 0.3f), Perhaps(he, KeyCode::LeftControl));
    if (!GetChosen().Any()) // a brush is in hand, or a hill before it
        TakeTool(he);
}

void ChooseSome(Gambler& he)
{
    he.Note("pulls a frame");
    const Vector2 from = FindPlace(he);
    OpenedMap::Drag(from, from + Vector2{200, 150}, Perhaps(he, KeyCode::LeftControl));
}

void Pull(Gambler& he)
{
    const std::vector<Ref<TransformGizmo>> gizmos = World::FindAll<TransformGizmo>();
    const auto gizmo = std::ranges::find_if(gizmos, [](const auto& known) { return known->IsActive(); });
    // Without handles there is nothing to pull, so the deed becomes one that may bring them: a
    // tool if something is chosen, otherwise a choice.
    if (gizmo == gizmos.end())
        return GetChosen().Any() ? TakeTool(he) : ChooseOne(he);
    // Points in the gizmo's own space: one on each axis, the centre, and two off the axes.
    // TransformPoint carries them into the world, so they move and turn with the gizmo.
    constexpr Vector3 grips[]{{0.7f, 0, 0}, {0, 0.7f, 0},     {0, 0, 0.7f},
                              {},           {0.6f, 0, -0.8f}, {0.6f, -0.8f, 0}};
    he.Note("pulls a handle");
    const Vector2 from = OpenedMap::GetPixel((*gizmo)->GetTransform().TransformPoint(he.AnyOf(grips)));
    OpenedMap::Drag(from, from + Vector2{he.Between(-40, 40), he.Between(-30, 30)},
                    Perhaps(he, he.Is(0.5f) ? KeyCode::LeftShift : KeyCode::LeftControl));
}

void PlaceCopy(Gambler& he)
{
    // Six or more chosen objects aren't copied, which bounds what one paste can add.
    if (GetChosen().GetLength() > 5)
        return;
    he.Note("places copies");
    OpenedMap::Tap(he.Is(0.5f) ? KeyCode::C : KeyCode::X, KeyCode::LeftControl);
    OpenedMap::Tap(KeyCode::V, KeyCode::LeftControl);
    OpenedMap::Click(FindPlace(he), Perhaps(he, KeyCode::LeftShift));
    OpenedMap::Tap(KeyCode::Escape);
}

void Remove(Gambler& he)
{
    he.Note("removes what is chosen");
    if (GetChosen().GetLength() < 4)
        OpenedMap::Tap(KeyCode::Delete);
}

/// One of the widgets that are seen below an object.
template <class T>
Ref<T> FindIn(Gambler& he, const std::string& place)
{
    // A panel that is absent or inactive gives an empty Ref, just like one without such widgets.
    const Ref<GameObject> panel = GameObject::Find("Editor UI/" + place);
    auto all =
        panel && panel->IsActive() ? panel->template FindAllInChildren<T>(false) : std::vector<Ref<T>>();
    return all.empty() ? Ref<T>() : he.AnyOf(all);
}

std::string GetPath(const Component& widget)
{
    const std::string path = widget.GetGameObject().GetPath(), canvas = "Editor UI/";
    // A path such as "Root/Editor UI/Terrain/Panel" becomes "Terrain/Panel", the form in which
    // OpenedMap is given its paths here.
    return path.substr(path.find(canvas) + canvas.size());
}

void Write(Gambler& he)
{
    const Ref<InputField> field = FindIn<InputField>(he, "Properties/Panel");
    if (!field)
        return;
    // A draw of 10 gives -30, or -30.25 with the fraction, so the fields meet negative numbers,
    // too.
    const std::string number = std::to_string(he.Below(100) - 40) + (he.Is(0.5f) ? ".25" : "");
    he.Note("writes " + number + " into " + GetPath(*field));
    OpenedMap::Write(GetPath(*field), number);
}

void Flip(Gambler& he)
{
    if (const Ref<Toggle> toggle = FindIn<Toggle>(he, "Properties/Panel"))
    {
        he.Note("flips " + GetPath(*toggle));
        OpenedMap::Press(GetPath(*toggle));
    }
    else if (const Ref<Dropdown> list = FindIn<Dropdown>(he, "Properties/Panel"))
    {
        he.Note("chooses from " + GetPath(*list));
        list->SetValue(he.Below(static_cast<int>(list->options.size())));
    }
}

void Hesitate(Gambler& he)
{
    // The bool becomes 0 or 1 and is where the second loop begins: 4 steps with one lost are four
    // times Z and three times Y.
    const int steps = he.Below(6), lost = he.Is(0.25f); // the last one may be taken back for good
    he.Note("takes " + std::to_string(steps) + " steps back and " + std::to_string(steps - lost) + " on");
    for (int i = 0; i < steps; ++i)
        OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
    for (int i = lost; i < steps; ++i)
        OpenedMap::Tap(KeyCode::Y, KeyCode::LeftControl);
}

void GoElsewhere(Gambler& he)
{
    he.Note("goes elsewhere");
    OpenedMap::LookAt(he.AnyWay({40, 0, 40}) + Vector3{0, 40, 0}, 40);
}

void PlaceNew(Gambler& he)
{
    const std::string window = "Assets Frame/Content/Assets/";
    OpenedMap::Press("Tools Menu/Place");
    if (const Ref<Button> category = FindIn<Button>(he, window + "Categories/View/Content"))
        category->onClick.Raise();
    // The things are looked up after the category was raised and the editor has run on, so the
    // pick is made from the list that stands there then.
    OpenedMap::Run(2);
    if (const Ref<Button> thing = FindIn<Button>(he, window + "Things/View/Content"))
    {
        he.Note("places " + thing->GetGameObject().name);
        thing->onClick.Raise();
    }
    OpenedMap::Click(FindPlace(he));
    OpenedMap::Tap(KeyCode::Escape);
}

void TakeBrush(Gambler& he, const std::string& brush)
{
    he.Note("takes the brush " + brush);
    OpenedMap::Press("Tools Menu/Tools/Terrain");
    OpenedMap::Press(terrain + brush);
}

void Brush(Gambler& he)
{
    const Vector2 from = FindPlace(he);
    OpenedMap::Drag(from, from + Vector2{he.Between(-150, 150), he.Between(-100, 100)},
                    Perhaps(he, KeyCode::LeftControl));
}

void ShapeLand(Gambler& he)
{
    constexpr const char* brushes[]{"Raise", "Smooth", "Flatten"};
    TakeBrush(he, std::string("Brushes/") + he.AnyOf(brushes));
    // Written after TakeBrush has pressed the terrain tool, in whose panel the field lies. One
    // time in five the size may go up to about 300 instead of 60.
    OpenedMap::Write(terrain + "Size/Field", std::to_string(1 + he.Below(he.Is(0.8f) ? 60 : 300)));
    Brush(he);
}

void Paint(Gambler& he)
{
    he.Note("paints");
    OpenedMap::Press("Tools Menu/Tools/Terrain");
    FindIn<Toggle>(he, terrain + "Layers/View/Content")->onValueChanged.Raise(true);
    Brush(he);
}

void PaintByRules(Gambler& he)
{
    TakeBrush(he, "Auto Paint");
}

void RemoveLayer(Gambler& he)
{
    OpenedMap::Press("Tools Menu/Tools/Terrain");
    if (!GameObject::Find("Editor UI/" + terrain + "Layers/View/Content/Moss"))
        return;
    he.Note("removes a layer");
    OpenedMap::Press(terrain + "Layers/View/Content/Moss");
    OpenedMap::Press(terrain + "Layer buttons/Remove");
    OpenedMap::Press(answers + "Yes");
}

void RemoveMaterial(Gambler& he)
{
    he.Note("removes a material");
    OpenedMap::Press("Tools Menu/Materials");
    FindIn<Toggle>(he, materials + "Materials List/View/Content")->onValueChanged.Raise(true);
    OpenedMap::Press(materials + "Remove");
    // Which message comes depends on how the material is used, so both buttons are tried and one
    // that isn't on show is skipped.
    for (const char* const answer : {"OK", "Yes"}) // it lies on the ground, or something has it
        if (const Ref<GameObject> button = GameObject::Find("Editor UI/" + answers + answer);
            button && button->IsActive())
            OpenedMap::Press(answers + answer);
    OpenedMap::Press(materials + "Buttons/Close");
}

/// While he does what comes next.
void HoldKey(Gambler& he)
{
    // Other deeds tap some of these keys as well, such as Delete, Escape and Z, so a held one can
    // mix with them.
    constexpr KeyCode keys[]{KeyCode::Delete, KeyCode::Escape,    KeyCode::Z, KeyCode::W,
                             KeyCode::Space,  KeyCode::LeftShift, KeyCode::F, KeyCode::LeftControl};
    he.Hold(he.AnyOf(keys), he.Between(0, 0.4f));
}
} // namespace

// The extern declaration in the header gives this const its external linkage, so the include has
// to stay. The table is filled at startup, in no fixed order with the globals of other sources,
// whose initializers mustn't read it.
const std::vector<Gambler::Whim> whims{
    {16, ChooseOne}, {6, ChooseSome},   {4, TakeTool},    {20, Pull},          {5, PlaceCopy}, {3, Remove},
    {12, Write},     {6, Flip},         {4, Hesitate},    {2, GoElsewhere},    {6, PlaceNew},  {7, ShapeLand},
    {5, Paint},      {1, PaintByRules}, {1, RemoveLayer}, {1, RemoveMaterial}, {4, HoldKey}};
} // namespace MapMaker
