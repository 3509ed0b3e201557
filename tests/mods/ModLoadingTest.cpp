/*
 * Builds mods in a temporary folder, lets ModManager load them and compares the text shown to the
 * player and the resulting content with what is expected. ModFolder provides the place and cleans
 * up after each test, while small helpers derive broken variants from one working rifle mod. Tests
 * that use it declare the level first, because ModFolder needs ModManager::instance both when it
 * is made and when it is destroyed. Others read templates, map bundles or folder trees directly,
 * including links that lead in circles and folders that can't be opened.
 */
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "engine/files/ContentError.h"
#include "game/BattleChoice.h"
#include "game/GameManager.h"
#include "maps/MapDescriptorException.h"
#include "support/Project.h"
#include "support/TestLevel.h"

#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/files/Archive.h"
#include "engine/files/File.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "mods/ContentMods.h"
#include "mods/FolderModContent.h"
#include "mods/LoadContentDialog.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "mods/MutatorEntry.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <linux/capability.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
/// A folder with mods that the game loads as if all of them took part.
class ModFolder
{
public:
    // Starts by removing what an interrupted run may have left. The path is already set here,
    // since members are initialised before the body runs.
    ModFolder()
    {
        fs::remove_all(path);
        ModManager::instance->modStagingPathOverride = path;
    }
    // Undoes in the manager what loading has added, and takes the folder away last. Without this
    // the next test would find the mods and complaints of this one.
    ~ModFolder()
    {
        ModManager& manager = *ModManager::instance;
        manager.modStagingPathOverride.clear();
        manager.mods.clear();
        ModManager::ClearContentModData();
        LoadContentDialog::Hide();
        fs::remove_all(path);
    }
    // A copy would delete the folder and reset the manager a second time, while the first is still
    // in use.
    ModFolder(const ModFolder&) = delete;

    /// Gives what the player is told.
    std::string Load() const
    {
        // ReloadMods looks for the mods and ReloadModContent begins to load them, so the order
        // matters. Loading then goes on frame by frame, for at most 1000 frames or some 17
        // simulated seconds. The result is empty if there was no complaint.
        ModManager& manager = *ModManager::instance;
        manager.ReloadMods();
        manager.ReloadModContent();
        for (int frames = 0; !ModManager::contentHasFinishedLoading && frames < 1000; ++frames)
            TestLevel::Run(1 / 60.0f);
        return LoadContentDialog::instance->errorText->text;
    }

    const std::string path = fs::temp_directory_path() / "mods";
};

/// Root may read every folder, until he does without that power for a while.
class PlainUser
{
public:
    // Saves the present capabilities in sets, then drops two of them from a copy. Only the
    // effective bits are cleared and the permitted ones stay, which is what allows the destructor
    // to take the power back. Both capabilities have numbers below 32, so they are in the first
    // element. For a user who never had them this changes nothing.
    PlainUser()
    {
        syscall(SYS_capget, &header, sets);
        __user_cap_data_struct fewer[2]{};
        std::ranges::copy(sets, fewer);
        fewer[0].effective &= ~(1u << CAP_DAC_OVERRIDE | 1u << CAP_DAC_READ_SEARCH);
        syscall(SYS_capset, &header, fewer);
    }
    ~PlainUser() { syscall(SYS_capset, &header, sets); }
    PlainUser(const PlainUser&) = delete;

private:
    // This version of the interface splits 64 capability bits over two structures, hence the
    // arrays of two. The 0 stands for the calling thread.
    __user_cap_header_struct header{_LINUX_CAPABILITY_VERSION_3, 0};
    __user_cap_data_struct sets[2]{};
};

// The smallest mod that works: the bundle lists mod.json, which names a catalogue entry, which
// names a prefab built from the game's own ak47. Most of the broken mods below are this one with a
// single file changed or added.
const ArchiveFiles rifleMod{
    {"bundle.json", R"({ "format": 1, "assets": ["mod"] })"},
    {"mod.json",
     R"({ "components": { "WeaponContentMod": { "weaponEntries": ["content:catalogue/rifle"] } } })"},
    {"catalogue/rifle.json", R"({ "name": "Test Rifle", "prefab": "content:weapons/rifle" })"},
    {"weapons/rifle.json", R"({ "use": "weapons/ak47", "name": "rifle" })"}};

// Takes the files by value, so rifleMod stays as it is for the next variant. An existing path is
// replaced and a new one added.
ArchiveFiles With(ArchiveFiles files, const std::string& path, const std::string& text)
{
    files[path] = text;
    return files;
}

// Looks at allWeapons, where weapons from mods turn up, and not at the list called weapons, whose
// size must not change.
int CountWeapons(const std::string& name)
{
    return static_cast<int>(
        std::ranges::count(WeaponManager::instance->allWeapons, name, &WeaponEntry::name));
}

struct BrokenMod
{
    // The first serves as folder name, file name and the name in the complaint. The last is a part
    // of the complaint that has to appear on that mod's line.
    std::string what, bytes, message;
};

// Doubled braces are fmt's way to write single ones, so only the one pair in quotes takes the
// address.
std::string GetReferenceTo(const std::string& address)
{
    return fmt::format(
        R"({{ "components": {{ "DataContainer": {{ "gameObjects": [ {{ "id": "it", "value": "{}" }} ] }} }} }})",
        address);
}
} // namespace

TEST(Mods, WhateverIsWrongWithOneTheOthersLoadAndThePlayerIsTold)
{
    const TestLevel level;
    const std::string good = PackArchive(rifleMod);
    // Replaces the root object mod.json and leaves the rest of the rifle mod intact.
    const auto wrongObject = [](const std::string& text) {
        return PackArchive(With(rifleMod, "mod.json", text));
    };
    ArchiveFiles hostile = rifleMod;
    // Unpacked as written, this name would lead out of the mod's own folder. The end of the test
    // checks that no such file has appeared.
    hostile["../../outside.json"] = "{}";
    std::string bomb = PackArchive({{"bundle.json", "{}"}});
    // Finds the entry's header in the zip's central directory, where the unpacked size takes four
    // bytes from offset 24. The new value is 0x7fffffff in little-endian order, about 2 GB, though
    // the file holds only two bytes. Replacing four bytes by four keeps all other offsets right.
    const std::size_t directory = bomb.rfind("PK\1\2");
    bomb.replace(directory + 24, 4, "\xff\xff\xff\x7f"); // the size that it claims
    ArchiveFiles swelling = rifleMod;
    // Each file uses the next one twice, so half0 would grow to 2^40 copies of half40 with eight
    // children each. The files themselves are tiny, so the limit has to count what comes out and
    // not what is read.
    for (int file = 0; file < 40; ++file) // each is twice as large as the next
        swelling["half" + std::to_string(file) + ".json"] =
            fmt::format(R"({{ "children": [ {{ "use": "half{0}" }}, {{ "use": "half{0}" }} ] }})", file + 1);
    swelling["half40.json"] = R"({ "children": [ {}, {}, {}, {}, {}, {}, {}, {} ] })";
    swelling["mod.json"] = R"({ "use": "half0" })";
    ArchiveFiles chain = rifleMod, tower = rifleMod, blocked = rifleMod;
    std::string floors = "{}";
    // Wraps an empty object 60 times.
    for (int i = 0; i < 60; ++i)
        floors = R"({ "children": [ )" + floors + " ] }";
    // Here no file contains another, each only refers to the next. Following 5000 references one
    // inside the other is what has to be stopped, before the last one, which leads to nothing, is
    // reached.
    for (int i = 0; i < 5000; ++i)
        chain["link" + std::to_string(i) + ".json"] = GetReferenceTo("content:link" + std::to_string(i + 1));
    chain["mod.json"] = GetReferenceTo("content:link0");
    // Each part holds its 60 floors and, beside them, the next part. No single file is deeper than
    // 61 levels, but part39 lies 39 levels below part0, and its innermost floor is at level 100.
    // The depth must therefore be counted across files.
    for (int i = 0; i < 40; ++i)
        tower["part" + std::to_string(i) + ".json"] =
            fmt::format(R"({{ "children": [ {}, {{ "use": "part{}" }} ] }})", floors, i + 1);
    tower["part40.json"] = "{}";
    tower["mod.json"] = R"({ "use": "part0" })";
    // Left open here and closed in the table below. It ends up with 100001 components on a single
    // object.
    std::string crowd = R"({ "components": { "Light": [ {})";
    for (int i = 0; i < 100'000; ++i)
        crowd += ", {}";
    // One part plus 10000 more, just one above the limit that the message names.
    std::string heap = R"({ "name": "heap", "parts": [ { "mesh": "cube", "color": "wood" })";
    for (int i = 0; i < 10'000; ++i)
        heap += R"(, { "mesh": "cube", "color": "wood" })";
    // Needs a folder with the name of a file that is in the archive too, so the two can't both be
    // written.
    blocked["mod.json/inside.json"] = "{}";
    // Has no opening brace, so it can be put behind "{ " alone or behind a "use" that is already
    // there. The game mode sits in a child, so looking only at the root object would miss it.
    const std::string rules = R"("children": [ { "components": { "PointMatch": {} } } ] })";
    const ArchiveFiles ruler{
        {"bundle.json", R"({ "format": 1, "assets": ["mod"] })"},
        {"mod.json",
         R"({ "components": { "MutatorContentMod": { "mutators": ["content:mutators/ruler"] } } })"},
        {"mutators/ruler.json", R"({ "name": "Ruler", "mutatorPrefab": "content:rules" })"},
        {"rules.json", "{ " + rules}};
    // Each row is loaded in the same run as all others, so a mod that stops the loading makes the
    // rows after it fail as well. The row "blocked" has an empty message, which any text contains,
    // so it asks only for a complaint under its name. "half-way" offers a good weapon before its
    // mistake, and the count of rifles below shows that this weapon doesn't stay.
    const std::vector<BrokenMod> mods{
        {"a text", "this is no archive", "the archive is damaged"},
        {"cut", good.substr(0, good.size() / 2), "the archive is damaged"},
        {"empty", PackArchive({}), "there is no such file"},
        {"bomb", bomb, "more bytes than the game accepts"},
        {"hostile", PackArchive(hostile), "must not be called ../../outside.json"},
        {"missing file",
         wrongObject(
             R"({ "components": { "WeaponContentMod": { "weaponEntries": ["content:catalogue/gone"] } } })"),
         "nothing is at content:catalogue/gone"},
        {"wrong type", wrongObject(R"({ "components": { "WeaponContentMod": { "weaponEntries": 5 } } })"),
         "weaponEntries"},
        {"swelling", PackArchive(swelling), "with all that it uses it has more than"},
        {"chain", PackArchive(chain), "it leads through more than"},
        {"tower", PackArchive(tower), "nested too deeply"},
        {"crowd", wrongObject(crowd + "] } }"), "objects and components"},
        {"heap", PackArchive(With(rifleMod, "models/heap.json", heap + "] }")), "more than 10000 parts"},
        {"long names",
         PackArchive(With(rifleMod, "models/long.json",
                          R"({ "name": "long", "children": [ { "name": ")" + std::string(2000, 'x') +
                              R"(", "children": [ { "name": "hand" } ] } ] })")),
         "too long names"},
        {"blocked", PackArchive(blocked), ""},
        {"circle", wrongObject(R"({ "use": "mod" })"), "it leads back to itself"},
        {"servant", wrongObject(R"({ "components": { "RunForever": { "resourceHost": "localhost" } } })"),
         "mods can't have the component RunForever"},
        {"copied services", wrongObject(R"({ "children": [ { "use": "services" } ] })"),
         "mods can't have the component TaskSystem"},
        {"borrowed services", wrongObject(GetReferenceTo("content:services")),
         "mods can't refer to content:services"},
        {"living services", wrongObject(GetReferenceTo("scene:_Managers(Clone)/Services")),
         "mods can't refer to living objects"},
        {"half-way",
         wrongObject(
             R"({ "components": { "WeaponContentMod": { "weaponEntries": ["content:catalogue/rifle"] },
                          "MutatorContentMod": { "mutators": [null] } } })"),
         "missing MutatorEntry"},
        {"no weapon", PackArchive(With(rifleMod, "weapons/rifle.json", "{}")),
         "Did not load broken weapon entry Test Rifle, the entry has no Weapon prefab."},
        {"ruler", PackArchive(ruler), "Did not load mutator Ruler, it contains a game mode"},
        {"ruling rifle",
         PackArchive(With(rifleMod, "weapons/rifle.json", R"({ "use": "weapons/ak47", )" + rules)),
         "Did not load weapon entry Test Rifle, it contains a game mode"},
        {"ruling jeep",
         PackArchive(With(With(rifleMod, "jeep.json", R"({ "use": "vehicles/jeep", )" + rules), "mod.json",
                          R"({ "components": { "VehicleContentMod": { "jeep": "content:jeep" } } })")),
         "it contains a game mode"},
        {"unknown colour",
         PackArchive(With(With(rifleMod, "palettes/own.json", R"({ "olvie": "#808000" })"), "mod.json",
                          R"({ "components": { "MeshRenderer": { "palette": "content:palettes/own" } } })")),
         "there is no colour olvie"},
        {"newer", PackArchive(With(rifleMod, "bundle.json", R"({ "format": 2, "assets": ["mod"] })")),
         "newer version of the game"}};
    const ModFolder folder;
    for (const BrokenMod& mod : mods)
        WriteFile(folder.path + "/" + mod.what + "/" + mod.what + ".cwc", mod.bytes);
    // Lies directly among the mod folders instead of inside one.
    WriteFile(folder.path + "/homeless.cwc", good);
    WriteFile(folder.path + "/x/good.cwc", good);
    WriteFile(folder.path + "/y/good.cwc", good);
    // The two good archives have the same file name, so only one may load. The later time makes x
    // come first, and the complaint must therefore name y.
    fs::last_write_time(folder.path + "/x/good.cwc",
                        fs::file_time_type::clock::now() + std::chrono::hours(1));
    // Taken before loading, to show afterwards that mod weapons don't get into this list.
    const std::size_t before = WeaponManager::instance->weapons.size();

    const std::string told = folder.Load();
    for (const BrokenMod& mod : mods)
    {
        // Cuts out the one line that belongs to this mod, so that a message can't be found in a
        // neighbour's complaint. The assertion has to stop the test if the line is missing, since
        // substr would throw for npos.
        const std::size_t line = told.find("- " + mod.what + ": ");
        ASSERT_NE(line, std::string::npos) << mod.what << "\n" << told;
        EXPECT_NE(told.substr(line, told.find('\n', line) - line).find(mod.message), std::string::npos)
            << mod.what << "\n"
            << told.substr(line);
    }
    EXPECT_NE(told.find("- y: Could not load content mod at " + folder.path +
                        "/y/good.cwc because another .cwc file of the same name was already loaded."),
              std::string::npos)
        << told;
    EXPECT_NE(told.find("- homeless.cwc: each mod needs a folder of its own"), std::string::npos);
    EXPECT_TRUE(LoadContentDialog::instance->errorPanel->IsActiveSelf());
    // Many of the mods above carry this rifle, but only one of the two good archives may bring it
    // in.
    EXPECT_EQ(CountWeapons("Test Rifle"), 1);
    EXPECT_EQ(WeaponManager::instance->weapons.size(), before);
    EXPECT_FALSE(fs::exists(fs::temp_directory_path() / "outside.json"));

    // The count falls to zero, so clearing takes the weapon out of the manager again.
    ModManager::ClearContentModData();
    EXPECT_EQ(CountWeapons("Test Rifle"), 0);
}

TEST(Mods, TheSamplesLoadWithoutAComplaint)
{
    const TestLevel level;
    const ModFolder folder;
    for (const fs::directory_entry& sample : fs::directory_iterator(InProject("mods")))
        if (sample.path().filename().string().starts_with("sample-") && // others are the reader's own
            fs::exists(sample.path() / "bundle.json") && !fs::exists(sample.path() / "scenes"))
        {
            // Empties the panel before each sample, so that a complaint belongs to the one just
            // loaded.
            LoadContentDialog::ClearErrorPanelText();
            const Ref<ModInformation> mod = ModManager::LoadSingleModContentBundle(sample.path());
            EXPECT_EQ(LoadContentDialog::instance->errorText->text, "");
            const ModManager& all = *ModManager::instance;
            EXPECT_TRUE(mod->HasWeaponContentMod() || mod->HasVehicleContentMod() ||
                        mod->HasSkinContentMod() || all.loadedMutators.size() > all.builtInMutators.size() ||
                        !all.gameModes.empty())
                << sample.path();
        }
    // The error panel was cleared for each sample, but the weapons add up, so the rifle must be
    // there once after all of them.
    EXPECT_EQ(CountWeapons("Storm Rifle"), 1);
}

TEST(Mods, MayUseWhateverBattlesAreMadeOf)
{
    const TestLevel level;
    // Makes what is read below this address count as a mod's, so the rules for mods apply to the
    // templates further down.
    Content::AddFolder("mods/any", fs::temp_directory_path());
    for (const std::string folder : {"effects", "held", "markers", "modes", "pickups", "projectiles",
                                     "scenery", "shapes", "vehicles", "weapons"})
        for (const std::string& name : Content::List(folder))
            try
            {
                const std::string path = folder + "/" + name;
                // Tries both ways in which a mod can use content: copying it with "use", and
                // referring to it from a container. The new objects are destroyed at once, so they
                // don't pile up in the level.
                DestroyNow(ReadTemplate(R"({ "use": ")" + path + R"(" })", "mods/any/copy.json"));
                DestroyNow(ReadTemplate(GetReferenceTo("content:" + path), "mods/any/reference.json"));
            }
            catch (const ContentError& error) // parts of a vehicle are none by themselves
            {
                // Other errors are accepted here. Only a refusal because it is a mod makes the
                // test fail.
                EXPECT_EQ(std::string(error.what()).find("mods can't"), std::string::npos) << error.what();
            }
    Content::RemoveFolder("mods/any");
}

TEST(Mods, BringTheirOwnModels)
{
    const TestLevel level;
    const ModFolder folder;
    // Packs one model described in JSON and one as binary glTF. The third child takes only the
    // mesh of the second, by an address without the mod's name.
    WriteFile(
        folder.path + "/poles/poles.cwc",
        PackArchive(
            {{"bundle.json", R"({ "format": 1, "assets": ["mod"] })"},
             {"models/pole.json", R"({ "name": "Pole", "parts": [ { "mesh": "cube", "color": "wood" } ] })"},
             {"models/strip.glb", ReadFile(InProject("tests/fuzz/seeds/models/strip.glb"))},
             {"mod.json", R"({ "children": [ { "use": "models/pole" }, { "use": "models/strip" },
                 { "name": "Other", "components": { "MeshRenderer": { "mesh": "content:meshes/strip" } } } ] })"}}));
    EXPECT_EQ(folder.Load(), "");
    // The mesh from strip.glb has an address of its own under the mod's folder, which is where
    // content:meshes/strip leads from within the mod.
    EXPECT_TRUE(Content::Find("mods/poles/meshes/strip"));
    EXPECT_EQ(Content::Get<GameObject>("mods/poles/mod").FindAllInChildren<MeshRenderer>(true).size(), 3u);
}

TEST(Mods, MapBundlesOpenTheirShortestScene)
{
    const TestLevel level;
    const std::string file = fs::temp_directory_path() / "brackmoor-arena.cwl";
    // Gives either the scene's address or the full error message, so that success and failure can
    // both be compared as text.
    const auto open = [&](const char* bundle) -> std::string {
        WriteFile(file, PackArchive({{"bundle.json", bundle},
                                     {"scenes/a-night.json", "{}"},
                                     {"scenes/b.json", ReadFile(InProject("tests/content/scenes/flat.json"))},
                                     {"scenes/c.json", "{}"}}));
        try
        {
            return GameManager::instance->OpenLevelBundle(file);
        }
        catch (const std::exception& error)
        {
            return GetFullMessage(error);
        }
    };
    // An empty list and a list with something other than names are refused with the same advice.
    EXPECT_NE(open(R"({ "format": 1, "scenes": [] })").find("it should list \"scenes\""), std::string::npos);
    EXPECT_NE(open(R"({ "format": 1, "scenes": [7] })").find("it should list \"scenes\""), std::string::npos);
    // scenes/a-night comes first but is longer. Of scenes/b and scenes/c, which are equally long,
    // the earlier one wins. Only scenes/b has content, so the battle below also shows that the
    // right one was opened.
    EXPECT_EQ(open(R"({ "format": 1, "scenes": ["scenes/a-night", "scenes/b", "scenes/c"] })"),
              "content:mods/brackmoor-arena/scenes/b");

    // Reset by hand, because a value left true by the present level would end the wait below
    // before the new map has started.
    GameManager::instance->ingame = false;
    GameManager::StartLevel(BattleChoice::FindLevel(file), TestLevel::GetParameters());
    // At most 600 frames, or ten simulated seconds.
    for (int frames = 0; frames < 600 && !GameManager::instance->ingame; ++frames)
        TestLevel::Run(1 / 60.0f);
    EXPECT_EQ(ActorManager::instance->spawnPoints.size(), 2u);
    EXPECT_TRUE(PathfindingManager::FindClosestNode({}, PathfindingBoxType::Infantry))
        << "nobody has to draw the soldiers' ways";
    fs::remove(file);
}

TEST(Mods, BotsDontTakeWeaponsThatNobodyElseCouldSee)
{
    const TestLevel level;
    const ModFolder folder;
    // Setting the field to null removes what the weapon inherits from the ak47, and leaves
    // everything else usable.
    WriteFile(
        folder.path + "/plain/plain.cwc",
        PackArchive(With(
            rifleMod, "weapons/rifle.json",
            R"({ "use": "weapons/ak47", "components": { "Weapon": { "thirdPersonTransform": null } } })")));
    EXPECT_EQ(
        folder.Load(),
        "- plain: Third Person Transform not setup on Test Rifle, disabling AI from using this weapon.\n");
    const Ref<WeaponEntry> rifle = WeaponManager::GetWeaponEntryByName("Test Rifle");
    ASSERT_TRUE(rifle);
    // The weapon is still registered and still known to come from its mod. Only the bots are kept
    // from it.
    EXPECT_FALSE(rifle->usableByAi);
    EXPECT_EQ(ModManager::GetWeaponEntrySourceMod(rifle)->title, "plain");
}

TEST(Mods, FoldersAreReadAtAnyDepth)
{
    const TestLevel level;
    const ModFolder folder;
    const std::string desert = folder.path + "/desert";
    // Mixes capitals and small letters on purpose. MAP.CWL counts as a map despite its capitals,
    // while ICON.PNG is refused and icon.png accepted.
    for (const char* const file : {"deep/MAP.CWL", "Autosave #3.cwld", "b.cwld", "icon.png", "ICON.PNG",
                                   "read.txt", "run.exe", "a.cwc"})
        WriteFile(desert + "/" + file, "-");
    // Leads from inside the folder back to its top, so a search that follows links without
    // remembering where it was would never end.
    fs::create_directory_symlink(desert, desert + "/deep/round");
    // Every crossing has two links to the next, and the last leads to the first. One round already
    // offers 2^40 ways, so it isn't enough to notice a circle on the present path: each folder has
    // to be visited once at most.
    for (int i = 0; i < 40; ++i) // more ways lead through these than anybody could follow
    {
        const std::string crossing = desert + "/crossings/" + std::to_string(i),
                          next = "../" + std::to_string((i + 1) % 40);
        // The link's target is relative to the folder it lies in, so "../1" in crossings/0 means
        // crossings/1.
        fs::create_directories(crossing);
        fs::create_directory_symlink(next, crossing + "/left");
        fs::create_directory_symlink(next, crossing + "/right");
    }
    WriteFile(folder.path + "/texts/read.txt", "-");
    WriteFile(folder.path + "/loose/bundle.json", "{}");
    // A link that can't be resolved at all, which must not stop the search.
    fs::create_symlink("itself", folder.path + "/itself");
    fs::create_directory(desert + "/private");
    fs::permissions(desert + "/private", fs::perms::none);

    Texts::SetupLanguage("en");
    {
        // The block ends the time without special powers right after the search. Run as root, the
        // folder without permissions would otherwise be read and the last check would fail.
        const PlainUser user;
        EXPECT_TRUE(ModManager::instance->ReloadMods());
    }
    fs::permissions(desert + "/private", fs::perms::owner_all); // so that it can be removed
    // The language changes after loading, yet the descriptions below are still expected in
    // English.
    Texts::SetupLanguage("cn");
    // Dereferences the result directly, so the title must be among the mods found.
    const auto find = [](const std::string& title) {
        return *std::ranges::find(ModManager::instance->mods, title,
                                  [](const auto& mod) { return mod->title; });
    };
    const FolderModContent& content = *find("desert")->content;
    // Four of the eight files count as content. Links that lead back to the same files must not
    // raise the number.
    EXPECT_EQ(content.allContent.size(), 4U);
    EXPECT_EQ(content.GetMaps().size(), 2U);
    EXPECT_EQ(content.GetLevelDescriptor().size(), 1U);
    EXPECT_EQ(content.disallowedFiles.size(), 2U); // ICON.PNG and run.exe
    EXPECT_TRUE(content.HasIconImage());
    EXPECT_EQ(find("desert")->description, "This mod contains custom game content and 2 maps: MAP, b");
    // A folder with nothing but a text file is listed all the same, and isn't an error.
    EXPECT_EQ(find("texts")->description, "This mod contains ");
    EXPECT_EQ(find("texts")->unreadable.size(), 0u);
    EXPECT_EQ(find("loose")->unreadable.size(), 1u) << "it has to be packed";
    // The one complaint names the closed folder. The links in circles cause none, and the files
    // beside it were still found.
    EXPECT_EQ(find("desert")->unreadable,
              std::vector{desert + "/private: the folder can't be read: Permission denied"});
}
