#include "support/AnyFile.h"

#include "support/TestWorld.h"

#include "ai/ways/CoverPointList.h"
#include "engine/files/Base64.h"
#include "engine/navigation/GraphFile.h"
#include "engine/navigation/PathSearch.h"
#include "engine/platform/Log.h"
#include "engine/render/Terrain.h"
#include "engine/scene/World.h"
#include "game/Game.h"
#include "maps/MapDescriptor.h"
#include "maps/Register.h"
#include "maps/construction/SceneConstructor.h"
#include "maps/ground/MaterialList.h"
#include "maps/ground/TerrainAlphamap.h"
#include "maps/ground/TerrainHeightmap.h"

#include <stdexcept>

namespace
{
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
    if (!condition)
        throw what; // nobody catches it
}
} // namespace

void ReadAnyMap(const std::string& bytes)
{
    Try([&] {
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
        data.data = EncodeBase64(bytes);
        TerrainHeightmap heights(terrain);
        data.CopyTo(heights);
    });
    Try([&] {
        AlphamapDataV1 data;
        data.resolution = 16;
        data.layers.resize(2);
        data.data = EncodeBase64(bytes);
        TerrainAlphamap weights(terrain);
        data.CopyTo(weights, materials);
    });
    Expect(terrain.GetHeight(3, 3) >= 0, "a height is no number");
}

void ReadAnyCover(const std::string& bytes)
{
    Try([&] {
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
        for (const bool flee : {false, true})
            for (const Vector3& goal : {Vector3(5, 0, 5), Vector3(-1000, 50, 1000)})
                for (const Vector3& point :
                     search.Find({.from = {1, 2, 3}, .to = goal, .flee = flee, .length = 10000}).points)
                    Expect(Dot(point, point) >= 0, "a point is no place");
    });
}

void BuildAnyLevel(const std::string& bytes)
{
    Game::Start(PROJECT_FOLDER "/content");
    const LogRecorder log;
    Try([&] {
        const auto constructor = MapDescriptor::ParseDescriptor(bytes).gameConstructor;
        SceneConstructor::ReplaceSceneAsync(false, constructor);
        World::RunFrame(1 / 60.0f);
        for (const Ref<SceneConstructor> working = World::Find<SceneConstructor>(); working;)
        {
            World::RunFrame(1 / 60.0f);
            working->ThrowFailure();
        }
        World::RunFrame(1 / 60.0f);
    });
    World::Clear();
}
