/*
 * Builds a map from nothing through the editor's own windows, mouse and keys, saves it, and lets
 * bots fight on it until six built things have been seen in use. MapMaker does the work of the
 * hands, and MakeMap says what goes where and returns the saved file. Fight plays one battle on
 * that file and calls Watch after each second of play, which strikes what it sees from a set of
 * unused things that all battles share. The land has to be shaped before anything is placed,
 * because heights count from the plain measured there. Positions in Watch repeat those in MakeMap,
 * so both have to change together.
 */
#include "support/Hands.h"
#include "support/OpenedMap.h"

#include "ai/ways/LandingZone.h"
#include "battle/ActorManager.h"
#include "editor/MapEditor.h"
#include "engine/input/Input.h"
#include "game/BattleChoice.h"
#include "game/GameManager.h"
#include "level/WaterLevel.h"
#include "maps/MapDescriptor.h"
#include "maps/construction/SceneConstructor.h"
#include "maps/ground/MapEditorTerrain.h"
#include "soldiers/Fighter.h"
#include "vehicles/flying/Helicopter.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <set>
#include <unordered_set>

namespace
{
// The sea lies 3 m below the plain and the bed of the canals 4 m below the sea, so a canal is dug
// 7 m deep.
constexpr float shore = 3, bed = 4; // metres of the land above the sea, and of the sea

/// Somebody who makes a map from new land, with mouse and keys.
class MapMaker
{
public:
    MapMaker()
    {
        OpenedMap::ChooseNewLand("Small");
        // The editor can be there while a SceneConstructor is still at work, so both have to be
        // waited for before the first click.
        while (!MapEditor::IsAvailable() || World::Find<SceneConstructor>())
            OpenedMap::Run();
        OpenedMap::Run(3);
    }

    /// A plain in the sea, with a canal from the north to one that crosses it from west to east.
    void ShapeLand()
    {
        OpenedMap::Press("Tools Menu/Tools/Terrain");
        Choose("Flatten", 1000);
        // The brush is 1000 wide here, so one stroke at the origin is enough. Stroke finds the
        // heights itself, which is why empty vectors will do.
        Stroke({}, {});
        // Measured only after flattening: the water level and the height of all that is placed
        // count from it.
        ground = GetHeight({});
        Choose("Raise", 30);
        OpenedMap::Write(brushes + "Intensity/Field", "100");
        const Vector3 junction{0, ground, -120};
        // With Control held the brush lowers the land instead of raising it. It digs at one spot
        // until that is at least 7 m below the plain; the last stroke may go a little deeper.
        while (GetHeight(junction) > ground - shore - bed)
            Stroke(junction, junction, KeyCode::LeftControl);
        Choose("Flatten", 44);
        Stroke(junction, junction, KeyCode::LeftControl); // picks this height
        // Ten strokes of 50 m dig the canal from west to east at z = -120. The other arm starts
        // with the first step past -120, at z = -100, and runs on to 250. Strokes without Control
        // level the land to the height picked above.
        for (float at = -250; at < 250; at += 50)
        {
            Stroke({at, ground, -120}, {at + 50, ground, -120});
            if (at > -120)
                Stroke({0, ground, at}, {0, ground, at + 50});
        }
        Choose("Smooth", 60); // beaches, except where the bridge begins
        // The two lines lie 22 m on either side of the canal's middle, half the brush size of 44,
        // so they follow its edges. The other canal, which the bridge crosses at z = 20, keeps its
        // steep sides.
        for (float at = -200; at < 200; at += 50)
            for (const float z : {-98.0f, -142.0f})
                Stroke({at, ground, z}, {at + 50, ground, z});

        OpenedMap::Press("Tools Menu/Level");
        OpenedMap::Press(level + "Tabs/World");
        OpenedMap::Write(level + "Side/Shown/World Frame/Content/World/Water Level/Field",
                         std::to_string(ground - shore));
        OpenedMap::Press("Level Details Frame/Title/Button");
    }

    // The y of the place counts from the plain, so 0 stands on the land and -shore on the sea. The
    // thing stays selected afterwards, and callers rely on that when they go on to fill in its
    // properties.
    void Place(const std::string& thing, const Vector3& place, float yaw = 0)
    {
        const std::string window = "Assets Frame/Content/Assets/";
        OpenedMap::Press("Tools Menu/Place");
        OpenedMap::Write(window + "Search", thing);
        OpenedMap::Press(window + "Things/View/Content/" + thing);
        OpenedMap::LookAt({place.x, ground, place.z});
        // The click goes to the plain below the wanted place and only brings the thing into the
        // map. The exact position is typed afterwards, which also lifts what belongs higher, such
        // as the flag on the roof.
        OpenedMap::Click(OpenedMap::GetPixel(Vector3{place.x, ground, place.z}));
        OpenedMap::Run(2);
        for (const auto& [axis, value] : {std::pair("X", place.x), {"Y", ground + place.y}, {"Z", place.z}})
            Write(std::string("Position/") + axis, value);
        if (yaw != 0)
            Write("Rotation/Y", yaw);
    }
    void Write(const std::string& property, float value)
    {
        OpenedMap::Write("Properties/Panel/" + property + "/Field", std::to_string(value));
    }
    void Pick(const std::string& property, const std::string& value)
    {
        OpenedMap::Press("Properties/Panel/" + property + "/Choice");
        KeyHands().Press(value);
    }

    void PlaceBase(const std::string& name, const std::string& owner, const Vector3& place)
    {
        // Name, owner and range have to be set before the first spawn point is placed, since from
        // then on the panel shows that one.
        Place("Capture Point", place);
        OpenedMap::Write("Properties/Panel/Name/Field", name);
        Pick("Owner", owner);
        // The boats are the farthest: 14 m aside and 80 m south of their base, which is about 81 m
        // away.
        Write("Protect Range", 90); // what drives from here stands within it
        // Six points in a row, 2 m apart, from 5 m west to 5 m east of the flag.
        for (int i = 0; i < 6; ++i)
            Place("Spawn Point", place + Vector3{static_cast<float>(i) * 2 - 5, 0, -6});
    }
    void PlaceVehicle(const std::string& kind, const Vector3& place, float yaw)
    {
        Place("Vehicle Spawn", place, yaw);
        Pick("Vehicle", kind);
    }

    void Link(const std::string& from, const std::string& to, bool byLand)
    {
        const std::string window = level + "Side/Shown/Neighbours Frame/Content/Neighbours/";
        OpenedMap::Press("Tools Menu/Level");
        OpenedMap::Press(level + "Tabs/Neighbours");
        OpenedMap::Press(window + "Map/Points/" + from);
        OpenedMap::Press(window + "Map/Points/" + to);
        // A link is chosen by a click on its line, halfway between the two points.
        OpenedMap::Click((OpenedMap::GetPixel(window + "Map/Points/" + from) +
                          OpenedMap::GetPixel(window + "Map/Points/" + to)) /
                         2);
        // The button pressed is that of the other kind: a link by land presses By Water, and a
        // link by water presses By Land.
        OpenedMap::Press(window + (byLand ? "By Water" : "By Land"));
        OpenedMap::Press("Level Details Frame/Title/Button");
    }

    std::string Save(const std::string& name)
    {
        const std::string file = MapDescriptor::GetFilePathToSave(name), window = "Save Frame/Content/Save/";
        OpenedMap::Press("Tools Menu/Save");
        OpenedMap::Write(window + "Map Name/Field", name);
        OpenedMap::Press(window + "Save Button");
        // Saving takes some frames, and the battles need the file on the disk, so run until it is
        // there.
        while (!std::filesystem::exists(file))
            OpenedMap::Run();
        OpenedMap::Run(3);
        return file;
    }

private:
    static float GetHeight(const Vector3& place)
    {
        return *MapEditor::instance->editorTerrain->TerrainElevation(place);
    }
    void Choose(const std::string& brush, int size)
    {
        OpenedMap::Press(brushes + "Brushes/" + brush);
        OpenedMap::Write(brushes + "Size/Field", std::to_string(size));
    }
    // Both ends are copies, so that their heights can be replaced by those of the land as it is
    // now. Earlier strokes have changed it, and a pixel taken for an old height would miss the
    // spot.
    void Stroke(Vector3 from, Vector3 to, KeyCode modifier = KeyCode::None)
    {
        from.y = GetHeight(from);
        to.y = GetHeight(to);
        OpenedMap::LookAt((from + to) / 2, 90);
        OpenedMap::Drag(OpenedMap::GetPixel(from), OpenedMap::GetPixel(to), modifier);
    }

    const std::string brushes = "Terrain/Panel/", level = "Level Details Frame/Content/Level Details/";
    // Height of the plain, 0 until ShapeLand has measured it.
    float ground = 0;
};

/// Two banks with a bridge between them, a roof with a flag to which a ladder leads, and an island with a
/// harbour.
std::string MakeMap()
{
    MapMaker maker;
    maker.ShapeLand();
    // Eight pieces, 7.8 m apart, with their middles from x = -27.3 to 27.3. They lie evenly on
    // both sides of the canal at x = 0.
    for (float x = -27.3f; x < 30; x += 7.8f)
        maker.Place("Bridge", {x, 0.05f, 20}, 90);
    maker.PlaceBase("West", "Blue", {-90, 0, -40});
    maker.PlaceBase("East", "Red", {90, 0, -40});
    maker.PlaceBase("Island", "Neutral", {0, 0, -190});

    // With its middle at 2.8 m and a height of 10 m, the cube ends 7.8 m above the plain, which is
    // where the flag goes. Its near side is at z = 82, so the ladder at 81.6 stands just in front
    // of it.
    maker.Place("Cube", {-60, 2.8f, 90});
    for (const auto& [axis, size] : {std::pair("X", 16.0f), {"Y", 10.0f}, {"Z", 16.0f}})
        maker.Write(std::string("Scale/") + axis, size);
    maker.Place("Ladder", {-60, 0, 81.6f});
    maker.Write("Scale/Y", 2);
    maker.Place("Capture Point", {-60, 7.8f, 90});
    OpenedMap::Write("Properties/Panel/Name/Field", "Roof");
    maker.Pick("Owner", "Neutral");
    // A range of 8 m from the middle reaches the edges of a roof 16 m wide.
    for (const auto& [property, size] : {std::pair("Capture Range", 8.0f), {"Capture Floor", 2.0f}})
        maker.Write(property, size);

    // West and east are mirror images: a harbour with two boats in the middle of the canal, and a
    // helicopter on its pad at x = -117 or 117.
    for (const float x : {-90.0f, 90.0f})
    {
        maker.Place("Harbour", {x, 0, -104}, 0);
        for (const float aside : {-14.0f, 14.0f})
            maker.PlaceVehicle("Rhib", {x + aside, -shore, -120}, 180);
        maker.Place("Helipad", {x * 1.3f, 0.3f, -10});
        maker.PlaceVehicle("Transport Helicopter", {x * 1.3f, 0.4f, -10}, 0);
    }
    // Across the water from the others and turned to face them.
    maker.Place("Harbour", {0, 0, -136}, 180);
    maker.Place("Helipad", {30, 0.3f, -200});

    // The roof is linked to the west alone, and the island only by water.
    maker.Link("West", "East", true);
    maker.Link("West", "Roof", true);
    maker.Link("West", "Island", false);
    maker.Link("East", "Island", false);
    return maker.Save("From nothing");
}

/// What soldiers do where somebody has built it for them.
void Watch(std::set<std::string>& unused, std::unordered_set<Ref<Helicopter>>& flown)
{
    constexpr float high = 15; // metres above the land
    // No editor tells the height of the plain during a battle, so it is worked out from the sea,
    // which ShapeLand has put 3 m below it.
    const float land = WaterLevel::GetHeight() + shore;
    const auto find = [&](const char* what, bool isUsed) {
        if (isUsed)
            unused.erase(what);
    };
    for (const int team : {0, 1})
        for (const Ref<Fighter> soldier : ActorManager::AliveActorsOnTeam(team))
        {
            const Vector3 at = soldier->Position();
            // One metre of slack allows for uneven ground, but leaves out whoever swims or stands
            // in the canal.
            const bool isSeated = soldier->IsSeated(), isOnLand = !isSeated && at.y > land - 1;
            // Here the canal runs beneath, so whoever is as high as the land has to be on the
            // bridge.
            find("bridge", isOnLand && std::abs(at.x) < 15 && std::abs(at.z - 20) < 4);
            // More than 5 m up a wall of 7.8 m: it takes a real climb, not just a touch of the
            // lowest rungs.
            find("ladder", soldier->IsOnLadder() && at.y > land + 5);
            find("roof", isOnLand && at.y > land + 7);
            // Seated below the plain and within 22 m of the canal's middle: that is somebody in a
            // boat.
            find("harbour", isSeated && at.y < land && std::abs(at.z + 120) < 22);
            // The southern edge of the canal is at z = -142, so this is past it.
            find("island", isOnLand && at.z < -145);
        }
    for (const Ref<Helicopter>& craft : World::FindAll<Helicopter>())
    {
        const Vector3 at = craft->GetTransform().GetPosition();
        if (at.y > land + high)
            flown.insert(craft);
        else if (at.y < land + 3 && craft->HasDriver() && flown.erase(craft))
            for (const Ref<HelicopterLandingZone>& pad : World::FindAll<HelicopterLandingZone>())
                find("landing place", Distance(at, pad->GetTransform().GetPosition()) < 10);
    }
}

void Fight(const std::string& file, int seconds, std::set<std::string>& unused)
{
    TestLevel::StartGame();
    const BattleChoice choice{.level = file, .soldiers = 50};
    GameModeParameters parameters = choice.GetParameters();
    // Nobody plays, so whatever gets used is used by bots.
    parameters.playerTeam = GameManager::SPECTATOR_TEAM;
    GameManager::StartLevel(choice.GetLevel(), parameters);
    while (!GameManager::instance->ingame)
        TestLevel::Run(0.02f);
    // Begins empty with each battle, as the helicopters are new ones too.
    std::unordered_set<Ref<Helicopter>> flown;
    for (int second = 0; second < seconds && !unused.empty(); ++second)
    {
        TestLevel::Run(1);
        Watch(unused, flown);
    }
    World::Clear();
}
} // namespace

TEST(MapMaking, BotsUseAllThatSomebodyHasBuiltFromNothing)
{
    // At most 5 times 240 seconds. What one battle has shown need not be seen again in the next,
    // and the fighting stops as soon as nothing is left.
    constexpr int battles = 5, seconds = 240; // some are won before anybody needs a boat
    const std::string file = MakeMap();
    std::set<std::string> unused{"bridge", "ladder", "roof", "harbour", "island", "landing place"};
    for (int battle = 0; battle < battles && !unused.empty(); ++battle)
        Fight(file, seconds, unused);
    // These failures don't end the test, so one run names everything that was left unused.
    for (const std::string& what : unused)
        ADD_FAILURE() << "nobody uses the " << what;
}
