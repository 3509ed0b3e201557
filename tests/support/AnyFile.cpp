/*
 * Feeds arbitrary bytes to the game's readers and then uses what they made of them. UseAnyFile
 * picks one function by the kind of file; that one sets up a world or a whole game, reads the
 * bytes and cleans up. A std::exception inside Try is a proper refusal and is swallowed, while a
 * broken promise, thrown by Expect, passes through it. Readers that want a path get one from
 * Store. Settings, bundles and other things that outlive a world are reset at the end, so that the
 * next call doesn't start with them.
 */
#include "support/AnyFile.h"

#include "support/Project.h"
#include "support/TestLevel.h"

#include "ai/ways/CoverPointList.h"
#include "battle/GameModeParameters.h"
#include "campaign/CampaignBase.h"
#include "campaign/CampaignState.h"
#include "campaign/ConquestCampaign.h"
#include "engine/Engine.h"
#include "engine/audio/AudioClip.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/files/Base64.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/math/Random.h"
#include "engine/navigation/GraphFile.h"
#include "engine/navigation/PathSearch.h"
#include "engine/physics/MeshCollider.h"
#include "engine/platform/CommandLine.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Terrain.h"
#include "engine/render/meshes/Gltf.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/drawing/Texture.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "maps/MapDescriptor.h"
#include "maps/Register.h"
#include "maps/construction/SceneConstructor.h"
#include "maps/ground/MaterialList.h"
#include "maps/ground/TerrainAlphamap.h"
#include "maps/ground/TerrainHeightmap.h"
#include "mods/ContentBundles.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "mods/SerializedGameInfo.h"
#include "player/keys/TamberInput.h"
#include "scripting/ScriptEngine.h"
#include "scripting/ScriptSource.h"
#include "services/PublisherSettings.h"
#include "services/RunForever.h"
#include "soldiers/Fighter.h"
#include "support/TestWorld.h"
#include "weapons/WeaponManager.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace
{
// Takes a std::exception as a refusal and carries on behind the call, so cleaning up that must
// happen in either case stands after Try, not in the work.
template <class Work>
void Try(const Work& work)
{
    try
    {
        work();
    }
    catch (const std::exception&)
    {
    }
}

void Expect(bool condition, const char* what)
{
    // A plain string is no std::exception, so the handler in Try doesn't match it and the run ends
    // here.
    if (!condition)
        throw what; // nobody catches it
}

/// The game with its managers, before its first scene. What happens in it goes with it.
struct FreshGame
{
    // The fixed seed makes the same bytes lead to the same run, so a failure can be repeated.
    FreshGame() : parameters(TestLevel::GetParameters()) { Random::Seed(1); }
    // Runs before the members are destroyed, so the log still listens while the world is cleared.
    ~FreshGame() { World::Clear(); }

    // Has to stay the first member: members are built in this order, and the log then already
    // records while the parameters are made.
    const LogRecorder log;
    GameModeParameters parameters;
};

std::string Store(const std::string& name, const std::string& bytes)
{
    const std::string path = Folders::GetPersistent() + "/" + name;
    WriteFile(path, bytes);
    return path;
}

void ReadAnyMap(const std::string& bytes)
{
    Try([&] {
        // The bytes themselves may be written in many ways, so they are not compared with the
        // print. The first print is the settled form, and reading and printing that again must
        // change nothing. Print puts three characters in front that are cut off before the text is
        // read again or compared.
        const std::string once = MapDescriptor::Print(MapDescriptor::ParseData(bytes)).substr(3);
        Expect(MapDescriptor::Print(MapDescriptor::ParseData(once)).substr(3) == once,
               "what was written is read differently");
    });
}

void ReadAnyGrid(const std::string& bytes)
{
    const TestWorld world;
    RegisterMaps();
    const LogRecorder log;
    auto& terrain = TestWorld::Add<Terrain>("Ground", {});
    terrain.SetResolution(17, 16);
    const auto& materials = TestWorld::Add<MaterialList>("Materials", {});
    Try([&] {
        HeightmapDataV1 data;
        data.resolution = 17;
        // The field holds Base64, so the bytes are encoded first. They then reach the code behind
        // the decoder instead of mostly failing in it.
        data.data = EncodeBase64(bytes);
        TerrainHeightmap heights(terrain);
        data.CopyTo(heights);
    });
    // A Try of its own, so that heights that are refused don't keep the weights from being read.
    Try([&] {
        AlphamapDataV1 data;
        data.resolution = 16;
        data.layers.resize(2);
        data.data = EncodeBase64(bytes);
        TerrainAlphamap weights(terrain);
        data.CopyTo(weights, materials);
    });
    // Also false for NaN, which compares as false with everything. It stands outside Try and so
    // has to hold even if the heights were refused half way.
    Expect(terrain.GetHeight(3, 3) >= 0, "a height is no number");
}

void ReadAnyCover(const std::string& bytes)
{
    Try([&] {
        // The same round trip as for maps: the first print is the settled form, and the second
        // must equal it.
        const std::string once = CoverPointList::Serialize(CoverPointList::Deserialize(bytes));
        Expect(CoverPointList::Serialize(CoverPointList::Deserialize(once)) == once,
               "what was written is read differently");
    });
}

void WalkAnyGraphs(const std::string& bytes)
{
    Try([&] {
        NavWorld world;
        world.SetGraphs(ParseGraphs(bytes));
        world.FloodFill();
        PathSearch search(world);
        // Four searches: towards a goal nearby and one far outside, and away from each of them.
        for (const bool flee : {false, true})
            for (const Vector3& goal : {Vector3(5, 0, 5), Vector3(-1000, 50, 1000)})
                for (const Vector3& point :
                     search.Find({.from = {1, 2, 3}, .to = goal, .flee = flee, .length = 10000}).points)
                    Expect(Dot(point, point) >= 0, "a point is no place");
    });
}

void BuildAnyLevel(const std::string& bytes)
{
    Game::Start(InProject("content"));
    const LogRecorder log;
    Try([&] {
        const auto constructor = MapDescriptor::ParseDescriptor(bytes).gameConstructor;
        SceneConstructor::ReplaceSceneAsync(false, constructor);
        // One frame for the constructor to appear in the world, or the search below would find
        // nothing to wait for.
        World::RunFrame(1 / 60.0f);
        // The Ref turns false when the constructor is gone, which means that the level is built. A
        // failure comes out of ThrowFailure as an exception, ends the loop and counts as a
        // refusal.
        for (const Ref<SceneConstructor> working = World::Find<SceneConstructor>(); working;)
        {
            World::RunFrame(1 / 60.0f);
            working->ThrowFailure();
        }
        World::RunFrame(1 / 60.0f);
    });
    World::Clear();
}

void DrawAnyPicture(const std::string& bytes)
{
    const TestWorld world;
    Try([&] { DestroyNow(Texture::Decode(bytes)); });
}

void PlayAnySound(const std::string& bytes)
{
    const TestWorld world;
    Try([&] {
        AudioClip& clip = AudioClip::Load(Store("any.ogg", bytes));
        // Starts in the middle and asks for a second's worth of frames, so in a clip shorter than
        // two seconds the request goes beyond the end.
        clip.Read(clip.GetFrames() / 2, clip.GetRate());
        DestroyNow(clip);
    });
}

void ShowAnyModel(const std::string& bytes)
{
    const TestWorld world;
    const LogRecorder log;
    Try([&] {
        LoadGltf("any", bytes, "mods/any/");
        // The path has to match the folder and the name under which LoadGltf has just stored the
        // model.
        GameObject& model = ReadTemplate(R"({ "use": "mods/any/models/any" })", "any");
        model.AddComponent<MeshCollider>();
        DestroyNow(Instantiate(model).GetComponent<MeshRenderer>().BakeMesh());
        DestroyNow(model);
        Engine::Run(0.05f);
    });
    // Behind Try, so that a model refused half way leaves nothing in the content for the next
    // call.
    Content::RemoveFolder("mods/any");
}

void PressAnyKeys(const std::string& bytes)
{
    const FreshGame game;
    // Written before Setup, which is given no path and finds the file by its name. Nothing here
    // stands in Try: a bad file must not throw at all.
    Store("keybinds.xml", bytes);
    TamberInput::Setup(Content::Get<GameObject>("player/keys").GetComponent<TamberInputPreset>());
    for (int action = 0; action < static_cast<int>(KeyBinds::Count); ++action)
    {
        const InputAxis& input = TamberInput::GetInput(static_cast<KeyBinds>(action));
        input.PositiveLabel();
        input.NegativeLabel();
    }
    Engine::Run(0.05f);
}

void ContinueAnyCampaign(const std::string& bytes)
{
    const FreshGame game;
    Try([&] {
        // Set before the scene is loaded, so that the command room opens with this campaign. It
        // then needs a moment to start before a turn can be ended in it.
        CampaignBase::cachedState = CampaignState::Deserialize(Store("any.xml", bytes));
        Scene::Load("CommandRoom");
        Engine::Run(0.2f);
        ConquestCampaign::Get().EndPlayerTurn();
        Engine::Run(1);
    });
}

void PlayAnySetup(const std::string& bytes)
{
    const FreshGame game;
    Try([&] {
        const std::string path = Store("any.cwg", bytes);
        GameInfoContainer teams;
        SerializedGameInfo::DeserializeFile(path, teams);
        // What was read is written back to the same path, so the writer has to cope with any teams
        // that the reader lets through.
        SerializedGameInfo(teams).WriteToFile(path);
    });
}

void StartWithAnyPreferences(const std::string& bytes)
{
    Preferences::Reload();
    Store("preferences.json", bytes);
    {
        // The inner block ends the game before the preferences are deleted, so nothing that is
        // saved on the way out remains.
        const FreshGame game;
        Scene::Load("MainMenu");
        Engine::Run(0.5f);
    }
    Preferences::DeleteAll();
}

void FollowAnySettings(const std::string& bytes)
{
    // Option and path form a single argument, separated by a space.
    CommandLine::arguments = {std::string(RunForever::SETTINGS_OPTION) + " " + Store("any.json", bytes)};
    {
        const FreshGame game;
        Scene::Load("GameLogin");
        Engine::Run(0.5f);
    }
    // Arguments and settings are global and don't go with the world.
    CommandLine::arguments.clear();
    PublisherSettings::ins = {};
}

void RunAnyScript(const std::string& bytes)
{
    const FreshGame game;
    // Made with new and so owned here. It has to live until the script has run, and goes before
    // the game does.
    ScriptSource& source = *new ScriptSource;
    source.file = "any.lua";
    source.text = bytes;
    ScriptEngine::Run(source);
    DestroyNow(source);
}

void PlayAnyMod(const std::string& bytes)
{
    FreshGame game;
    // Outside Try: a broken mod has to be dealt with by the game itself, without an exception.
    GameManager::instance->TestContentMod(Store("any.cwc", bytes));
    const ModManager& mods = *ModManager::instance;
    Try([&] {
        const TestLevel level("flat", game.parameters);
        // Goes through a copy, so the list may change while soldiers are added and armed. Only
        // weapons that a mod has brought are handed out, each to a soldier of its own.
        for (const Ref<WeaponEntry>& entry : std::vector(WeaponManager::instance->allWeapons))
            if (entry->sourceMod)
                TestLevel::AddSoldier(0, {0, 0, -20}).EquipNewWeaponEntry(entry, 0, true);
        // An enemy 40 metres away, so that the new weapons have somebody to be used on.
        TestLevel::AddSoldier(1, {0, 0, 20});
        const auto add = [](const std::vector<Ref<GameObject>>& prefabs) {
            for (const Ref<GameObject>& prefab : prefabs)
                Instantiate(*prefab, {.position = Vector3(5, 2, 0)});
        };
        std::ranges::for_each(mods.vehiclePrefabs, add);
        std::ranges::for_each(mods.turretPrefabs, add);
        TestLevel::Run(2);
    });
    // The level went with the lambda, so its soldiers no longer use the bundles when they are
    // closed.
    ContentBundles::CloseAll();
}

void PlayInAnyArena(const std::string& bytes)
{
    const FreshGame game;
    Try([&] {
        GameManager::StartLevel(
            SceneConstructor::InstantActionMapsEntry(Store("any.cwl", bytes), MapEditorMode::Play),
            game.parameters);
        Engine::Run(3);
    });
    ContentBundles::CloseAll();
}
} // namespace

void UseAnyFile(const std::string& kind, const std::string& bytes)
{
    static const std::map<std::string, void (*)(const std::string& bytes)> all{
        {"maps", ReadAnyMap},
        {"levels", BuildAnyLevel},
        {"grids", ReadAnyGrid},
        {"cover", ReadAnyCover},
        {"graphs", WalkAnyGraphs},
        {"pictures", DrawAnyPicture},
        {"sounds", PlayAnySound},
        {"models", ShowAnyModel},
        {"keys", PressAnyKeys},
        {"campaigns", ContinueAnyCampaign},
        {"setups", PlayAnySetup},
        {"preferences", StartWithAnyPreferences},
        {"settings", FollowAnySettings},
        {"scripts", RunAnyScript},
        {"mods", PlayAnyMod},
        {"arenas", PlayInAnyArena}};
    // An unknown kind throws here, outside any Try, so a misspelt folder doesn't pass for a file
    // that was refused.
    all.at(kind)(bytes);
}
