/*
 * Edits maps at random and checks that the editor keeps its word: undo leads back, redo leads
 * forth, and saving, loading and playing change nothing. Maps are compared as text, through
 * OpenedMap::Print for the file and PrintParts for the look, and Expect shows where two of them
 * part. MapMaker works on the objects and then lets bots fight there, while MapSettings goes
 * through windows and checks the autosave. CheckSelection watches as long as there is an editor.
 * Whatever is to be compared has to be printed before the old map is closed.
 */
#include "chance/Clicking.h"
#include "chance/Fumbling.h"
#include "chance/MapMaker.h"
#include "chance/Scrawl.h"
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "battle/GameModeParameters.h"
#include "editor/MapEditor.h"
#include "editor/gizmos/TransformGizmo.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/windows/MapEditorUI.h"
#include "editor/windows/Messages.h"
#include "engine/files/File.h"
#include "engine/ui/Pointers.h"
#include "game/GameManager.h"
#include "maps/MapDescriptor.h"
#include "ui/menus/IngameMenuUi.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <filesystem>
#include <memory>
#include <set>

namespace
{
/// Materials that were taken away come back at the end of the list.
std::string SortMaterials(const std::string& map)
{
    // Sorted by guid, so that two maps with the same materials in another order print the same.
    MapDescriptorDataV1 sorted = MapDescriptor::ParseData(map);
    std::ranges::sort(sorted.materials, {}, &MaterialDataV1::guid);
    return MapDescriptor::Print(sorted);
}

/// Where everything stands that a map maker sees.
std::string PrintParts()
{
    MapEditor::instance->SetSelection({}); // outlines would stand there, too
    const bool hasPlaces = !MapEditor::FindObjectsToSave<MeoCapturePoint>().empty();
    // A set, so the order in which objects are found doesn't matter.
    std::set<std::string> parts;
    for (const Ref<MapEditorObject>& object : MapEditor::FindObjectsToSave<MapEditorObject>())
        for (const Ref<Transform>& part : object->GetGameObject().FindAllInChildren<Transform>(true))
        {
            const std::string kind = object->GetCategoryName();
            if (!hasPlaces && kind.starts_with("Spawn Point")) // which belong to them in files
                continue;
            // A coordinate of 1.05 could print as 1.0 or 1.1 after the slightest error, whereas
            // 1.08 gives 1.1 both times. The tip is a point off all axes of the part, so a turn or
            // another scale shows in it even if the place is the same.
            const Vector3 between = Vector3::one * 0.03f, // round numbers could be rounded up and down
                place = part->GetPosition() + between, tip = part->TransformPoint({1, 2, 3}) + between;
            parts.insert(
                fmt::format("{}{} at {:.1f} {:.1f} {:.1f}, up to {:.1f} {:.1f} {:.1f}", kind,
                            &*part == &object->GetTransform() ? "" : "/" + part->GetGameObject().name,
                            place.x, place.y, place.z, tip.x, tip.y, tip.z));
        }
    return fmt::format("{}", fmt::join(parts, "\n"));
}

/// He tells where two maps begin to differ.
void Expect(Gambler& gambler, const std::string& fault, const std::string& before, const std::string& now)
{
    if (before == now)
        return;
    constexpr std::size_t around = 150;
    // If one text is just the beginning of the other, this is the length of the shorter, so both
    // can still be cut from there.
    const auto at = static_cast<std::size_t>(std::ranges::mismatch(before, now).in1 - before.begin());
    // Up to 150 characters before the difference: at 1000 the excerpt begins at 850, at 40 it
    // begins at 0, as the unsigned number must not fall below it. Twice as many are shown.
    const std::size_t from = at - std::min(at, around);
    gambler.Complain(fault + "\n" + before.substr(from, 2 * around) + "\nand now\n" +
                     now.substr(from, 2 * around));
}

/// Asked after each picture.
void CheckSelection(Gambler& gambler)
{
    if (!MapEditor::IsAvailable())
        return;
    const Selection& chosen = MapEditor::instance->GetSelection();
    for (const Ref<MapEditorObject>& object : World::FindAll<MapEditorObject>())
    {
        const Ref<SelectableObject>& form = object->GetSelectableObject();
        const bool isChosen = std::ranges::count(chosen.GetObjects(), form) > 0;
        if (isChosen && object->IsDeleted())
            gambler.Complain("something is chosen that is gone");
        // Asked in both directions: an outline without a choice is as wrong as a choice without an
        // outline. Objects that aren't saved are exempt.
        if (object->ShouldSave() && isChosen != form->IsOutlineEnabled())
            gambler.Complain("the outlines don't show what is chosen");
    }
    // While a handle is being dragged, it may be away from the middle of the selection, so gizmos
    // with a selected part don't count.
    const bool areElsewhere = std::ranges::any_of(World::FindAll<TransformGizmo>(), [&](const auto& gizmo) {
        return gizmo->IsActive() && !gizmo->HasSelectedPart() && chosen.Any() &&
               Distance(gizmo->GetTransform().GetPosition(), chosen.GetPivot()) > 0.01f;
    });
    // The handles may follow a little late. It is a fault if they are still elsewhere after 0.3
    // seconds.
    gambler.ComplainAfter(0.3f, "the handles are elsewhere", areElsewhere);
}

/// Only what a map maker does: ways and cover are found anew.
std::string PrintWork(const std::string& map)
{
    MapDescriptorDataV1 work = MapDescriptor::ParseData(map);
    work.coverPoints = {};
    // An autosave may carry this mark where the open map doesn't, and that is no difference in the
    // work.
    work.isAutosave = false;
    return MapDescriptor::Print(work);
}

/// What he sees when he has saved his map and opens it again.
void LoadAgain(Gambler& gambler, std::unique_ptr<OpenedMap>& map)
{
    const std::string last = OpenedMap::Print(), parts = PrintParts(),
                      file = MapDescriptor::GetFilePathToSave("Again");
    MapDescriptor::SaveScene(file);
    // Closed before the next one is made. With the assignment alone the new map would be opened
    // while the old one still stood.
    map.reset();
    map = std::make_unique<OpenedMap>(file);
    Expect(gambler, "the map isn't the same when it is loaded again", last, OpenedMap::Print());
    Expect(gambler, "the map doesn't look the same when it is loaded again", parts, PrintParts());
}

/// Bots fight over what he has made.
void PlayMap(Gambler& gambler)
{
    // With fewer than two places the teams could not hold one each, and there is no battle to try.
    auto places = MapEditor::FindObjectsToSave<MeoCapturePoint>();
    if (places.size() < 2)
        return;
    places[0]->owner = Team::Blue;
    places[1]->owner = Team::Red;
    // The owners are set before this, so they are part of the description. It has to be complete
    // before the world is cleared, as the objects are gone then.
    const MapDescriptorDataV1 map = MapDescriptor::ParseData(OpenedMap::Print());
    World::Clear();
    gambler.Note("plays his map");
    GameModeParameters rules = TestLevel::GetParameters();
    rules.actorCount = 20;
    rules.noVehicles = rules.noTurrets = false;
    const TestLevel level(map, rules);
    // Gathered before the battle runs, while everything still stands where the map puts it.
    const std::vector<Ref<Transform>> all = World::FindAll<Transform>();
    for (const PrefabObjectDataV1& thing : map.prefabs)
        if (!thing.prefab.guid.ends_with("Pickup") && // which are there for players alone
            std::ranges::none_of(all, [&](const Ref<Transform>& known) {
                // Any transform within 0.1 will do, since the things of a level need not bear the
                // names they have in the map.
                return Distance(known->GetPosition(), thing.transform.position) < 0.1f;
            }))
            gambler.Complain("in the battle there is no " + thing.prefab.guid);
    TestLevel::Run(20);
}

/// He fights on what he has made, and goes on making it.
void TryOut(Gambler& gambler)
{
    const std::string work = PrintWork(OpenedMap::Print());
    gambler.Note("tries his map out, which is saved");
    // The No button comes first in the list, so a question that stands in the way is answered
    // before Play is pressed again.
    if (!Clicking::FindWay(gambler, {"Buttons/No", "Tools Menu/Play"},
                           [] { return GameManager::instance->ingame && IngameMenuUi::instance; }))
        return gambler.Complain("his battle doesn't begin");
    Fumbling::Play(gambler);
    // Arrival is asked of the editor itself: the button may be pressed long before the map is open
    // again.
    if (!Clicking::FindWay(gambler, {"Column/Editor"}, &MapEditor::IsAvailable))
        return gambler.Complain("no way leads back to the editor");
    Expect(gambler, "the battle has changed his map", work, PrintWork(OpenedMap::Print()));
}

const std::vector<Gambler::Whim> settingWhims{
    {40,
     [](Gambler& he) {
         // Widgets with one of these parts in their paths are left alone, among them those for
         // leaving, playing and loading, because the test still needs this map open when he is
         // done.
         Clicking::PressAny(he, {"/Exit", "/Play", "/Load", "Upload", "Load Frame", "Save", "Ways"});
     }},
    {15, [](Gambler& he) { Clicking::Press(he, "Tools Menu/Level"); }},
    {20, Clicking::Type},
    {5, LookForScrawl},
    {3, [](Gambler& he) { he.Hold(KeyCode::Escape, 0.05f); }}};

void CloseWindows(Gambler& gambler)
{
    // Waits until the work is finished, so that the map isn't printed halfway through it.
    while (MapEditor::instance->editorUI->progressWindow->IsVisible()) // he has asked for the ways
        gambler.Run(0.1f);
    // Several windows can lie on top of each other, and each Escape may close just one. HideAll
    // takes care of what is left.
    for (int windows = 0; windows < 7; ++windows)
        OpenedMap::Tap(KeyCode::Escape);
    MapEditor::instance->editorUI->HideAll();
    gambler.LetGo();
}
} // namespace

TEST(Chance, MapMaker)
{
    PlayRounds(120, [](Gambler& gambler) {
        auto map = gambler.Is(0.1f) ? std::make_unique<OpenedMap>(std::string(Fumbling::ChooseLevel(gambler)))
                                    : std::make_unique<OpenedMap>(MakeRichMap());
        // Belongs to the editor that is open now, so it must not be used after LoadAgain, which
        // replaces it.
        const ActionHistory& history = MapEditor::instance->actionHistory;
        // Holds for all four phases: each of them makes again what it has taken back, so the
        // history grows on from the same beginning.
        const std::string first = SortMaterials(OpenedMap::Print());
        gambler.looks = {CheckSelection};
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
                gambler.Note(error.what());
            }
            // A key still held would mix with the Ctrl+Z and Ctrl+Y that follow.
            gambler.LetGo();
            const std::string last = OpenedMap::Print();
            int undone = 0;
            // Half the time just up to 10 steps, which tests redo from the middle of the history.
            // After 25 changes, 10 are taken back and made again, and the comparison with the
            // beginning is skipped because 15 remain.
            for (const int most = gambler.Is(0.5f) ? 10 : 1000; history.CanUndo() && undone < most; ++undone)
                step(KeyCode::Z);
            if (!history.CanUndo())
                Expect(gambler, "taking everything back leads elsewhere", first,
                       SortMaterials(OpenedMap::Print()));
            for (; undone > 0; --undone)
                step(KeyCode::Y);
            // Compared without sorting: making it again has to restore even the order of the
            // materials.
            Expect(gambler, "making it all again leads elsewhere", last, OpenedMap::Print());
        }
        LoadAgain(gambler, map);
        // The battle has no editor whose selection could be checked.
        gambler.looks.clear();
        PlayMap(gambler);
    });
}

TEST(Chance, MapSettings)
{
    PlayRounds(60, [](Gambler& gambler) {
        Clicking::ChooseScreen(gambler);
        auto map = std::make_unique<OpenedMap>(MakeRichMap());
        gambler.looks = {CheckSelection};
        gambler.Follow(settingWhims, gambler.Between(5, 60));
        const std::string saved = MapDescriptor::GetFilePathToSave("Autosave #0");
        // An autosave from an earlier round must not pass for the new one.
        std::filesystem::remove(saved);
        // With 0.1 between saves, the half second below has room for several.
        MapEditor::instance->autosaveInterval = 0.1f;
        gambler.LetGo();
        Pointers::Select({}); // what he is writing isn't saved yet
        gambler.Run(0.5f);
        // Set before the windows are closed, so that the file keeps the state he left.
        MapEditor::instance->autosaveInterval = 0;
        CloseWindows(gambler);
        Expect(gambler, "something is missing that was saved by itself", PrintWork(OpenedMap::Print()),
               PrintWork(ReadFile(saved)));
        // Saves under another name than the autosave and leaves a freshly opened map for TryOut.
        LoadAgain(gambler, map);
        if (gambler.Is(0.3f))
            TryOut(gambler);
    });
}
