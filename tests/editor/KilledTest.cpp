/*
 * Checks that no work is lost: not when the program is killed while it saves, nor when it is
 * closed with changes, nor between two saves by hand. The first test kills child processes at
 * random moments and reads the file after each. The others look at the first autosave, and so
 * remove the old ones before they begin. Preferences outlive a test, so they are set back at its
 * end.
 */
#include "editor/MapEditorPrefs.h"
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoPrefab.h"
#include "engine/files/File.h"
#include "engine/scene/Scene.h"
#include "maps/MapDescriptor.h"

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <memory>
#include <random>

namespace
{
/// A child that saves the open map again and again, with its first crate now here, now there.
pid_t StartSaving(const std::string& file)
{
    // The child gets its own copy of the open map, so the crates it moves stay where they are in
    // the parent. Its loop has no end; only the signal stops it.
    const pid_t child = fork();
    if (child == 0)
        for (Transform& crate = MapEditor::FindObjectsToSave<MeoPrefab>().at(0)->GetTransform();;)
        {
            // Changing sides each time makes every save differ from the one before.
            crate.SetPosition({-crate.GetPosition().x, 40, 0});
            MapDescriptor::SaveScene(file);
        }
    return child;
}

std::size_t CountCrates(const std::string& file)
{
    // Reads and parses all of it, so a file that was cut short can't pass for a whole one.
    return MapDescriptor::ParseData(ReadFile(file)).prefabs.size();
}
} // namespace

TEST(MapEditing, LeavesAWholeMapWhenItIsKilled)
{
    constexpr int kills = 200;
    const OpenedMap map(MakeSmallMap());
    const std::string file = MapDescriptor::GetFilePathToSave("Killed");
    const auto start = std::chrono::steady_clock::now();
    MapDescriptor::SaveScene(file);
    // In microseconds, as usleep wants them.
    const std::chrono::duration<double, std::micro> once = std::chrono::steady_clock::now() - start;
    const std::string old = ReadFile(file);
    std::mt19937 random{3};
    int changed = 0;
    for (int i = 0; i < kills; ++i)
    {
        const pid_t child = StartSaving(file);
        // The limit grows until a child has managed to save: 1.5 saves at first, 6.5 by the
        // hundredth round. From then on it stays at 1.5, so that many kills fall into the midst of
        // a save.
        const double longest = (1.5 + (changed ? 0 : i / 20.0)) * once.count(); // busy machines may need more
        usleep(static_cast<unsigned>(std::uniform_real_distribution(0.0, longest)(random)));
        kill(child, SIGKILL);
        // The child must be gone before its file is read.
        waitpid(child, nullptr, 0);
        EXPECT_EQ(CountCrates(file), 25u);
        changed += ReadFile(file) != old;
    }
    // If no child had ever finished a save, the whole file after each kill would prove nothing.
    EXPECT_GT(changed, 0);
    MapDescriptor::SaveScene(file); // nothing that is left over stands in the way
    EXPECT_EQ(ReadFile(file), old);
}

TEST(MapEditing, KeepsUnsavedWorkWhenTheWindowIsClosed)
{
    const OpenedMap map(MakeSmallMap());
    // Without this an autosave from an earlier run could be taken for one of this test.
    for (const std::string& old : MapDescriptor::FindMapDescriptorsFast(true))
        std::filesystem::remove(old);
    const std::string kept = MapDescriptor::GetFilePathToSave("Autosave #0");
    // What closing the window would raise, but the test goes on.
    Scene::onQuit.Raise();
    EXPECT_FALSE(std::filesystem::exists(kept)) << "nothing was lost";

    const std::string level = "Level Details Frame/Content/Level Details/";
    MapEditor::FindObjectsToSave<MeoPrefab>().at(0)->GetTransform().SetPosition({0, 60, 0});
    OpenedMap::Press("Tools Menu/Level");
    OpenedMap::Press(level + "Tabs/Neighbours");
    OpenedMap::Press(level + "Side/Shown/Neighbours Frame/Content/Neighbours/Delete");
    Scene::onQuit.Raise();
    const MapDescriptorDataV1 work = MapDescriptor::ParseData(ReadFile(kept));
    EXPECT_EQ(work.prefabs.at(0).transform.position.y, 60);
    EXPECT_TRUE(work.neighbours.empty()) << "the window was still open";
    // Keeping the work has also switched this on, so that the file will be seen in the list.
    EXPECT_TRUE(MapEditorPrefs::GetShowAutosaveFiles());
    MapEditorPrefs::SetShowAutosaveFiles(false);
}

TEST(MapEditing, SavesByItselfAndFindsThatAgain)
{
    auto map = std::make_unique<OpenedMap>(MakeSmallMap());
    for (const std::string& old : MapDescriptor::FindMapDescriptorsFast(true))
        std::filesystem::remove(old);
    MapEditor::instance->autosaveInterval = 1;
    // A little more than the interval of one second, at 60 frames each.
    OpenedMap::Run(70);
    const std::string file = MapDescriptor::GetFilePathToSave("Autosave #0");
    EXPECT_EQ(CountCrates(file), 25u);

    // An unsaved change, which makes the editor ask before it loads another map.
    MapEditor::FindObjectsToSave<MeoPrefab>().at(0)->GetTransform().SetPosition({0, 60, 0});
    const std::string window = "Load Frame/Content/Load/", list = window + "Maps/View/Content/";
    OpenedMap::Press("Tools Menu/Load");
    // Autosaves are hidden until the switch is pressed, so there is no such entry to find yet.
    EXPECT_THROW(OpenedMap::GetPixel(list + "Autosave #0"), std::runtime_error);
    OpenedMap::Press(window + "Autosaves");
    OpenedMap::Press(list + "Autosave #0");
    OpenedMap::Press(window + "Load Button");
    OpenedMap::Press("Message Frame/Content/Message/Buttons/Yes"); // what isn't saved may go
    // Loading takes many frames. If it never ends, the check below fails instead of the test
    // hanging.
    for (int frames = 0; frames < 2000 && MapEditor::descriptorFilePath != file; ++frames)
        OpenedMap::Run();
    EXPECT_EQ(MapEditor::descriptorFilePath, file);
    // The map goes first, so that its closing can't change the preferences that are set next.
    map.reset();
    MapEditorPrefs::SetAutosaveInterval(600);
    MapEditorPrefs::SetShowAutosaveFiles(false);
}
