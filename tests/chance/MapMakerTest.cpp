/*
 * Plays thirty rounds in which a random map maker works on a rich map, and complains when undo,
 * redo or saving leads to another map than it should. The deeds are static methods of a struct,
 * reached through its table whims, and they leave their traces in the open editor. The test prints
 * the map before and after taking steps back and making them again, and compares the texts; at the
 * end it also compares where all parts stand before and after a trip through a file. Meanwhile
 * CheckSelection watches that choice, outlines and handles agree.
 */
#include "chance/Gambler.h"
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/gizmos/TransformGizmo.h"
#include "editor/materials/MaterialBrowserUI.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/windows/MapEditorUI.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "maps/EnumEncoder.h"
#include "maps/MapDescriptor.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <memory>
#include <set>

namespace
{
/// A map maker who tries out everything that can be taken back, with mouse and keys.
struct MapMaker
{
    // Defined below the struct, since it isn't inline as the paths are. The struct shares its name
    // with the namespace in chance/MapMaker.h, so including that header here would make the name
    // ambiguous in the test.
    static const std::vector<Gambler::Whim> whims;

    inline static const std::string materials = "Materials Frame/Content/Materials/",
                                    terrain = "Terrain/Panel/",
                                    answers = "Message Frame/Content/Message/Buttons/";

    // These are fixed pixels, so the screen must be at least 950 by 600 for each point to lie on
    // it.
    static Vector2 FindPlace(Gambler& he) { return {he.Between(250, 950), he.Between(50, 600)}; }
    static KeyCode Perhaps(Gambler& he, KeyCode key) { return he.Is(0.3f) ? key : KeyCode::None; }
    static const Selection& GetChosen() { return MapEditor::instance->GetSelection(); }

    static void ChooseOne(Gambler& he)
    {
        auto objects = MapEditor::FindObjectsToSave<MapEditorObject>();
        const Ref<MapEditorObject> object = he.AnyOf(objects);
        const Vector3 place = object->GetTransform().GetPosition();
        he.Note("chooses " + object->GetName());
        OpenedMap::LookAt(place, he.Between(8, 48));
        OpenedMap::Click(OpenedMap::GetPixel(place + Vector3::up * 0.3f), Perhaps(he, KeyCode::LeftControl));
        if (!GetChosen().Any()) // a brush is in hand, or a hill before it
            TakeTool(he);
    }
    static void ChooseSome(Gambler& he)
    {
        he.Note("pulls a frame");
        const Vector2 from = FindPlace(he);
        OpenedMap::Drag(from, from + Vector2{200, 150}, Perhaps(he, KeyCode::LeftControl));
    }
    static void TakeTool(Gambler& he)
    {
        constexpr const char* tools[]{"Select", "Move", "Rotate", "Scale"};
        const std::string tool = he.AnyOf(tools);
        he.Note("takes the tool " + tool);
        OpenedMap::Press("Tools Menu/Tools/" + tool);
        if (he.Is(0.3f))
            OpenedMap::Press("Tools Menu/Orientation");
    }
    static void Pull(Gambler& he)
    {
        const std::vector<Ref<TransformGizmo>> gizmos = World::FindAll<TransformGizmo>();
        const auto gizmo = std::ranges::find_if(gizmos, [](const auto& known) { return known->IsActive(); });
        // No active gizmo means no handles, so he takes a tool if something is chosen and
        // otherwise chooses something. Both calls are void, which is why they can be returned.
        if (gizmo == gizmos.end())
            return GetChosen().Any() ? TakeTool(he) : ChooseOne(he);
        // The empty entry is the gizmo's own origin, the others lie on its axes or off them. AnyOf
        // picks one and TransformPoint takes it into the world.
        constexpr Vector3 grips[]{{0.7f, 0, 0}, {0, 0.7f, 0},     {0, 0, 0.7f},
                                  {},           {0.6f, 0, -0.8f}, {0.6f, -0.8f, 0}};
        he.Note("pulls a handle");
        const Vector2 from = OpenedMap::GetPixel((*gizmo)->GetTransform().TransformPoint(he.AnyOf(grips)));
        OpenedMap::Drag(from, from + Vector2{he.Between(-40, 40), he.Between(-30, 30)},
                        Perhaps(he, he.Is(0.5f) ? KeyCode::LeftShift : KeyCode::LeftControl));
    }
    static void PlaceCopy(Gambler& he)
    {
        if (GetChosen().GetLength() > 5)
            return;
        he.Note("places copies");
        OpenedMap::Tap(he.Is(0.5f) ? KeyCode::C : KeyCode::X, KeyCode::LeftControl);
        OpenedMap::Tap(KeyCode::V, KeyCode::LeftControl);
        OpenedMap::Click(FindPlace(he), Perhaps(he, KeyCode::LeftShift));
        OpenedMap::Tap(KeyCode::Escape);
    }
    static void Remove(Gambler& he)
    {
        he.Note("removes what is chosen");
        // Up to three objects go at once, so a wide frame can't clear the map in one stroke.
        if (GetChosen().GetLength() < 4)
            OpenedMap::Tap(KeyCode::Delete);
    }

    /// One of the widgets that are seen below an object.
    template <class T>
    static Ref<T> FindIn(Gambler& he, const std::string& place)
    {
        const Ref<GameObject> panel = GameObject::Find("Editor UI/" + place);
        // An absent or inactive panel counts as one without widgets, and the caller gets an empty
        // Ref.
        auto all =
            panel && panel->IsActive() ? panel->template FindAllInChildren<T>(false) : std::vector<Ref<T>>();
        return all.empty() ? Ref<T>() : he.AnyOf(all);
    }
    static std::string GetPath(const Component& widget)
    {
        const std::string path = widget.GetGameObject().GetPath(), canvas = "Editor UI/";
        // FindIn puts the canvas in front, and here everything up to it is cut off: "Root/Editor
        // UI/Properties/Panel/X" becomes "Properties/Panel/X".
        return path.substr(path.find(canvas) + canvas.size());
    }
    static void Write(Gambler& he)
    {
        const Ref<InputField> field = FindIn<InputField>(he, "Properties/Panel");
        if (!field)
            return;
        const std::string number = std::to_string(he.Below(100) - 40) + (he.Is(0.5f) ? ".25" : "");
        he.Note("writes " + number + " into " + GetPath(*field));
        OpenedMap::Write(GetPath(*field), number);
    }
    static void Flip(Gambler& he)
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
    static void Hesitate(Gambler& he)
    {
        // As a number lost is 0 or 1: with 5 steps and one lost, Z is tapped five times and Y four
        // times.
        const int steps = he.Below(6), lost = he.Is(0.25f); // the last one may be taken back for good
        he.Note("takes " + std::to_string(steps) + " steps back and " + std::to_string(steps - lost) + " on");
        for (int i = 0; i < steps; ++i)
            OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
        for (int i = lost; i < steps; ++i)
            OpenedMap::Tap(KeyCode::Y, KeyCode::LeftControl);
    }
    static void GoElsewhere(Gambler& he)
    {
        he.Note("goes elsewhere");
        OpenedMap::LookAt({he.Between(-40, 40), 40, he.Between(-40, 40)}, 40);
    }
    static void PlaceNew(Gambler& he)
    {
        const std::string window = "Assets Frame/Content/Assets/";
        OpenedMap::Press("Tools Menu/Place");
        if (const Ref<Button> category = FindIn<Button>(he, window + "Categories/View/Content"))
            category->onClick.Raise();
        OpenedMap::Run(2);
        if (const Ref<Button> thing = FindIn<Button>(he, window + "Things/View/Content"))
        {
            he.Note("places " + thing->GetGameObject().name);
            thing->onClick.Raise();
        }
        OpenedMap::Click(FindPlace(he));
        OpenedMap::Tap(KeyCode::Escape);
    }
    static void TakeBrush(Gambler& he, const std::string& brush)
    {
        he.Note("takes the brush " + brush);
        OpenedMap::Press("Tools Menu/Tools/Terrain");
        OpenedMap::Press(terrain + brush);
    }
    static void Brush(Gambler& he)
    {
        const Vector2 from = FindPlace(he);
        OpenedMap::Drag(from, from + Vector2{he.Between(-150, 150), he.Between(-100, 100)},
                        Perhaps(he, KeyCode::LeftControl));
    }
    static void ShapeLand(Gambler& he)
    {
        constexpr const char* brushes[]{"Raise", "Smooth", "Flatten"};
        TakeBrush(he, std::string("Brushes/") + he.AnyOf(brushes));
        OpenedMap::Write(terrain + "Size/Field", std::to_string(1 + he.Below(he.Is(0.8f) ? 60 : 300)));
        Brush(he);
    }
    static void Paint(Gambler& he)
    {
        he.Note("paints");
        OpenedMap::Press("Tools Menu/Tools/Terrain");
        FindIn<Toggle>(he, terrain + "Layers/View/Content")->onValueChanged.Raise(true);
        Brush(he);
    }
    static void PaintByRules(Gambler& he) { TakeBrush(he, "Auto Paint"); }
    static void RemoveLayer(Gambler& he)
    {
        OpenedMap::Press("Tools Menu/Tools/Terrain");
        // MakeRichMap brings this layer. Once it is removed there is nothing to press, until undo
        // brings it back.
        if (!GameObject::Find("Editor UI/" + terrain + "Layers/View/Content/Moss"))
            return;
        he.Note("removes a layer");
        OpenedMap::Press(terrain + "Layers/View/Content/Moss");
        OpenedMap::Press(terrain + "Layer buttons/Remove");
        OpenedMap::Press(answers + "Yes");
    }
    static void RemoveMaterial(Gambler& he)
    {
        he.Note("removes a material");
        OpenedMap::Press("Tools Menu/Materials");
        FindIn<Toggle>(he, materials + "Materials List/View/Content")->onValueChanged.Raise(true);
        OpenedMap::Press(materials + "Remove");
        for (const char* const answer : {"OK", "Yes"}) // it lies on the ground, or something has it
            if (const Ref<GameObject> button = GameObject::Find("Editor UI/" + answers + answer);
                button && button->IsActive())
                OpenedMap::Press(answers + answer);
        OpenedMap::Press(materials + "Buttons/Close");
    }
    /// While he does what comes next.
    static void HoldKey(Gambler& he)
    {
        constexpr KeyCode keys[]{KeyCode::Delete, KeyCode::Escape,    KeyCode::Z, KeyCode::W,
                                 KeyCode::Space,  KeyCode::LeftShift, KeyCode::F, KeyCode::LeftControl};
        he.Hold(he.AnyOf(keys), he.Between(0, 0.4f));
    }
};

const std::vector<Gambler::Whim> MapMaker::whims{
    {16, ChooseOne}, {6, ChooseSome},   {4, TakeTool},    {20, Pull},          {5, PlaceCopy}, {3, Remove},
    {12, Write},     {6, Flip},         {4, Hesitate},    {2, GoElsewhere},    {6, PlaceNew},  {7, ShapeLand},
    {5, Paint},      {1, PaintByRules}, {1, RemoveLayer}, {1, RemoveMaterial}, {4, HoldKey}};

/// Something of every kind, also a layer and materials that nobody needs.
MapDescriptorDataV1 MakeRichMap()
{
    MapDescriptorDataV1 map = MakeSmallMap();
    // Whatever is placed with this takes its rotation from the first capture point, so the small
    // map needs at least one. The position is replaced, at height 45.
    const auto place = [&](float x, float z) {
        PositionRotationDataV1 at = map.capturePoints[0].transform;
        at.position = Vector3{x, 45, z};
        return at;
    };
    // Assigned, not appended: both kinds of spawners replace those of the small map, while the
    // cube and the materials are added to what it has.
    map.vehicleSpawners = {{"Jeep", place(-50, 5),
                            EnumEncoder<VehicleSpawnType>::Encode(VehicleSpawnType::Jeep),
                            EnumEncoder<VehicleRespawnType>::Encode(VehicleRespawnType::AfterDestroyed)}};
    map.turretSpawners = {
        {"Gun", place(-40, 8), EnumEncoder<TurretSpawnType>::Encode(TurretSpawnType::MachineGun)}};
    map.prefabs.push_back({"Cube", {"cube"}, {{Vector3{5, 52, 5}}, {}, Vector3::one * 4}, {}});
    // All eight share one texture. Earth, rock and Moss are also layers below, the other five are
    // named by nothing else here, so RemoveMaterial can meet used and free ones.
    for (const char* const name : {"earth", "rock", "Moss", "Brick", "Slate", "Straw", "Rust", "Cork"})
        map.materials.push_back({name, name, {"textures/earth"}, {}});

    const int side = map.terrain.alphamap.resolution;
    // One weight for each of five layers at each point, zero unless filled. With a side of 4 these
    // are 80, of which the first 16 become one. The five has to match the number of names below.
    std::vector<float> weights(5 * static_cast<std::size_t>(side) * side);
    std::fill(weights.begin(), weights.begin() + side * side, 1.0f);
    map.terrain.alphamap = AlphamapDataV1(side, {"grass", "sand", "earth", "rock", "Moss"}, weights);
    return map;
}

/// Materials that were taken away come back at the end of the list.
std::string SortMaterials(const std::string& map)
{
    // The text is parsed and printed anew, so both sides of a comparison must go through here.
    MapDescriptorDataV1 sorted = MapDescriptor::ParseData(map);
    std::ranges::sort(sorted.materials, {}, &MaterialDataV1::guid);
    return MapDescriptor::Print(sorted);
}

/// Where everything stands that a map maker sees.
std::set<std::string> FindParts()
{
    // This has to come before the search, and it changes the editor: the choice is gone when the
    // function returns.
    MapEditor::instance->SetSelection({}); // outlines would stand there, too
    std::set<std::string> parts;
    for (const Ref<MapEditorObject>& object : MapEditor::FindObjectsToSave<MapEditorObject>())
        for (const Ref<Transform>& part : object->GetGameObject().FindAllInChildren<Transform>(true))
        {
            // A coordinate of 2.05 might be printed as 2.0 or 2.1; shifted to 2.08 it is 2.1
            // either way. The tip is the local point (1, 2, 3), so a part that is turned or scaled
            // gives another line even if its place is the same.
            const Vector3 between = Vector3::one * 0.03f, // round numbers could be rounded up and down
                place = part->GetPosition() + between, tip = part->TransformPoint({1, 2, 3}) + between;
            // The set keeps equal lines once, so two copies in exactly the same place count as
            // one. The object's own transform goes by the category alone, its children add their
            // names.
            parts.insert(fmt::format(
                "{}{} at {:.1f} {:.1f} {:.1f}, up to {:.1f} {:.1f} {:.1f}", object->GetCategoryName(),
                &*part == &object->GetTransform() ? "" : "/" + part->GetGameObject().name, place.x, place.y,
                place.z, tip.x, tip.y, tip.z));
        }
    return parts;
}

std::string Compare(const std::set<std::string>& before, const std::set<std::string>& after)
{
    std::vector<std::string> gone, come;
    std::ranges::set_difference(before, after, std::back_inserter(gone));
    std::ranges::set_difference(after, before, std::back_inserter(come));
    // Five lines of each side are printed at most; min keeps resize from adding empty ones.
    gone.resize(std::min(gone.size(), std::size_t(5)));
    come.resize(std::min(come.size(), std::size_t(5)));
    return gone.empty() && come.empty()
               ? ""
               : fmt::format("\n{}\nand now\n{}", fmt::join(gone, "\n"), fmt::join(come, "\n"));
}

/// Where two maps begin to differ.
std::string Compare(const std::string& before, const std::string& after)
{
    constexpr int around = 150;
    // The search stops at the first difference or at the end of the shorter text, so the start
    // lies within both and substr can't throw.
    const auto at = std::ranges::mismatch(before, after).in1 - before.begin();
    // A difference at 1000 shows 850 to 1149, one at 40 is shown from the start.
    const std::size_t from = static_cast<std::size_t>(std::max<std::ptrdiff_t>(at - around, 0));
    return before == after
               ? ""
               : "\n" + before.substr(from, 2 * around) + "\nand now\n" + after.substr(from, 2 * around);
}

/// Asked after each picture.
void CheckSelection(Gambler& gambler)
{
    // The test leaves gambler.look set while it swaps maps, and without an editor there is no
    // choice to read.
    if (!MapEditor::IsAvailable())
        return;
    const Selection& chosen = MapMaker::GetChosen();
    for (const Ref<MapEditorObject>& object : World::FindAll<MapEditorObject>())
    {
        const Ref<SelectableObject>& form = object->GetSelectableObject();
        const bool isChosen = std::ranges::count(chosen.GetObjects(), form) > 0;
        if (isChosen && object->IsDeleted())
            gambler.Complain("something is chosen that is gone");
        // Both directions count, an outline without a choice and a choice without an outline.
        // Objects that aren't to be saved are left out.
        if (object->ShouldSave() && isChosen != form->IsOutlineEnabled())
            gambler.Complain("the outlines don't show what is chosen");
    }
    // A gizmo whose handle is held is left out, and so is one while nothing is chosen, when there
    // is no pivot to compare with.
    for (const Ref<TransformGizmo>& gizmo : World::FindAll<TransformGizmo>())
        if (gizmo->IsActive() && !gizmo->HasSelectedPart() && chosen.Any() &&
            Distance(gizmo->GetTransform().GetPosition(), chosen.GetPivot()) > 0.01f)
            gambler.Complain("the handles are elsewhere");
}
} // namespace

TEST(Chance, MapMaker)
{
    PlayRounds(30, [](Gambler& gambler) {
        auto map = std::make_unique<OpenedMap>(MakeRichMap());
        // This refers to the editor of the first map, so it must not be used after map.reset()
        // below.
        const ActionHistory& history = MapEditor::instance->actionHistory;
        // The sorted text of the untouched map is what a full undo has to reach again, in
        // whichever phase it happens.
        const std::string first = SortMaterials(OpenedMap::Print());
        gambler.look = CheckSelection;
        // Takes either kind of Compare, whose empty result means no difference. Otherwise the
        // excerpt is put behind the fault.
        const auto expect = [&](const char* fault, const auto& before, const auto& now) {
            if (const std::string difference = Compare(before, now); !difference.empty())
                gambler.Complain(fault + difference);
        };
        const auto step = [&](KeyCode key) {
            OpenedMap::Tap(key, KeyCode::LeftControl);
            gambler.Run(0);
        };
        for (int phase = 0; phase < 4; ++phase)
        {
            try
            {
                gambler.Follow(MapMaker::whims, gambler.Between(5, 50));
            }
            catch (const std::runtime_error& error) // a key that he held has taken away what he reached for
            {
                // The phase goes on: what was done up to then is still taken back and checked
                // below.
                gambler.Note(error.what());
            }
            // A key still held would mix with the Control and Z that follow.
            gambler.LetGo();
            const std::string last = OpenedMap::Print();
            int undone = 0;
            // Half the time he takes back ten steps at most, otherwise up to 1000. With 37 actions
            // the first way stops at 10, skips the comparison with the start and makes ten again.
            for (const int most = gambler.Is(0.5f) ? 10 : 1000; history.CanUndo() && undone < most; ++undone)
                step(KeyCode::Z);
            if (!history.CanUndo())
                expect("taking everything back leads elsewhere", first, SortMaterials(OpenedMap::Print()));
            for (; undone > 0; --undone)
                step(KeyCode::Y);
            // Here the text isn't sorted, so the order of the materials counts as well.
            expect("making it all again leads elsewhere", last, OpenedMap::Print());
        }
        const std::string last = OpenedMap::Print(), file = MapDescriptor::GetFilePathToSave("Again");
        std::set<std::string> parts = FindParts();
        // The lines begin with the category, so this drops the spawn points and their parts from
        // what is expected after loading.
        if (MapEditor::FindObjectsToSave<MeoCapturePoint>().empty()) // to which spawn points belong in files
            std::erase_if(parts, [](const std::string& part) { return part.starts_with("Spawn Point"); });
        MapDescriptor::SaveScene(file);
        // Closes the old map before the new one is built; with the assignment alone both would be
        // open for a moment.
        map.reset();
        map = std::make_unique<OpenedMap>(file);
        expect("the map isn't the same when it is loaded again", last, OpenedMap::Print());
        expect("the map doesn't look the same when it is loaded again", parts, FindParts());
    });
}
