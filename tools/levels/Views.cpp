/*
 * Saves pictures of a level without a window. DrawViews starts the level twice, by day and by
 * night, and each time an Artist moves one camera from the scenery view to the listed places and
 * then high above, saving a PNG at each stop. The level, the camera and the fog live in the shared
 * world, so the managers must have had a frame before StartLevel reaches for
 * GameManager::instance.
 */
#include "Views.h"

#include "support/OffScreen.h"
#include "support/Project.h"

#include "battle/GameModeParameters.h"
#include "engine/files/File.h"
#include "engine/files/Json.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/RenderSettings.h"
#include "engine/render/Terrain.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "game/BattleChoice.h"
#include "game/GameManager.h"
#include "level/SceneryCamera.h"

#include <filesystem>
#include <stdexcept>

namespace
{
constexpr float frame = 1 / 60.0f;

void StartLevel(const std::string& level, bool isNight)
{
    GameModeParameters parameters;
    parameters.gameModePrefab = GameManager::instance->defaultGameModePrefab;
    parameters.playerTeam = GameManager::SPECTATOR_TEAM;
    parameters.actorCount = 0;
    parameters.nightMode = isNight;
    // Cleared before the start, because it may still be set from the day's run, and the loop below
    // would then end before the night's level is ready.
    GameManager::instance->ingame = false;
    GameManager::StartLevel(BattleChoice::FindLevel(level), parameters);
    for (int frames = 0; !GameManager::instance->ingame; ++frames)
    {
        // At 60 frames a second this is about 167 seconds of game time.
        constexpr int longest = 10000;
        if (frames == longest)
            throw std::runtime_error(level + " doesn't start");
        World::RunFrame(frame);
    }
    // One more second of game time, so that the level has run for a while before the first
    // picture.
    for (int i = 0; i < 60; ++i)
        World::RunFrame(frame);
}

class Artist
{
public:
    explicit Artist(std::string prefix)
        : prefix(std::move(prefix)), camera(GameObject::Create("Artist").AddComponent<Camera>())
    {
    }

    void Draw(Painter& painter, const std::string& name, int width = 1280, int height = 720)
    {
        Picture& picture = Picture::Create(width, height, 4);
        camera.target = picture;
        painter.Draw(camera);
        picture.Save(prefix + name + ".png");
        DestroyNow(picture);
    }

    void LookFromAbove(const Terrain& ground)
    {
        constexpr float height = 600;
        camera.GetTransform().SetPositionAndRotation({0, height, 0}, Quaternion::Euler({90, 0, 0}));
        // The size is half the height of the view, so a square picture shows the ground from edge
        // to edge: 512 for ground of 1024 metres.
        camera.orthographic = true;
        camera.orthographicSize = ground.size / 2;
    }

    /// From the height of somebody's eyes, or from higher up; degrees to the right and downwards.
    void Stand(float x, float z, float height, float turn, float tilt)
    {
        // The ray runs from 500 metres down to -500 and meets scenery only. Where it hits nothing,
        // the height counts from zero.
        const auto floor = Physics::Raycast({{x, 500, z}, -Vector3::up}, 1000, Layer::Scenery);
        // Undoes LookFromAbove, so the two can be called in either order.
        camera.orthographic = false;
        camera.GetTransform().SetPositionAndRotation({x, (floor ? floor->point.y : 0) + height, z},
                                                     Quaternion::Euler({tilt, turn, 0}));
    }

    std::string prefix;
    Camera& camera;
};
} // namespace

void DrawViews(const std::string& level, const std::string& folder)
{
    // Views are looked up by the level exactly as it was passed, while pictures are named by its
    // stem. A level that isn't listed still gets its scenery and its view from above.
    const Json views = ParseJson(ReadText(InProject("tools/levels/views.json"))).value(level, Json::object());
    const std::string name = std::filesystem::path(level).stem();
    OffScreen screen(1280, 720);
    Painter painter;
    World::RunFrame(frame); // the managers start
    for (const bool isNight : {false, true})
    {
        StartLevel(level, isNight);
        Artist artist(folder + "/" + name + (isNight ? "-night-" : "-day-"));
        const Transform& scenery = SceneryCamera::instance->GetTransform();
        artist.camera.GetTransform().SetPositionAndRotation(scenery.GetPosition(), scenery.GetRotation());
        artist.Draw(painter, "scenery");
        for (const auto& [view, at] : views.items())
        {
            // The five numbers of a view are x, z, height, turn and tilt, in this order.
            artist.Stand(at.at(0), at.at(1), at.at(2), at.at(3), at.at(4));
            artist.Draw(painter, view);
        }
        // From 600 metres up, fog could hide the ground, so it is off for this one picture and
        // then put back.
        const float fog = RenderSettings::Get().fogDensity;
        RenderSettings::Get().fogDensity = 0;
        artist.LookFromAbove(*World::Find<Terrain>());
        artist.Draw(painter, "above", 1200, 1200);
        RenderSettings::Get().fogDensity = fog;
    }
    World::Clear(); // what was drawn goes before the painter
}
