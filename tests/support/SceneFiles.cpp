/*
 * Rebuilds a saved scene from the reference folder. OpenScene makes that folder readable, sets the
 * clock, lays the terrain, emits the recorded particles and then instantiates the scene itself,
 * whose scenery darkens the terrain beneath it. The terrain data is the same whichever scene is
 * named, while the effects come from a JSON file that lies next to the scene.
 */
#include "support/SceneFiles.h"

#include "support/OffScreen.h"
#include "support/Project.h"

#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/files/Json.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/drawing/Texture.h"

#include <map>

namespace
{
Terrain& AddTerrain()
{
    Terrain& terrain = Instantiate(Content::Get<GameObject>("terrain")).GetComponent<Terrain>();
    const std::string heights = Content::Read("reference/scenes/island.heights");
    Texture& layers = Texture::Load(Content::FindFile("reference/scenes/island-layers.png"));
    terrain.SetResolution(257, layers.width);
    // The bytes are taken for floats as they are, so the file must hold 257 x 257 of them, 264196
    // bytes, in the machine's own byte order.
    terrain.SetHeights({0, 0, 257, 257}, reinterpret_cast<const float*>(heights.data()));
    std::vector<float> weights(layers.pixels.size() / 4);
    for (int layer = 0; layer < 3; ++layer)
    {
        // Four bytes make a pixel, and the first three carry one layer each: a byte of 51 becomes
        // a weight of 0.2.
        for (std::size_t i = 0; i < weights.size(); ++i)
            weights[i] = static_cast<float>(layers.pixels[i * 4 + layer]) / 255;
        terrain.SetWeights(layer, {0, 0, layers.width, layers.height}, weights.data());
    }
    DestroyNow(layers);
    return terrain;
}

Vector3 ReadVector(const Json& json)
{
    return {json.at(0), json.at(1), json.at(2)};
}

/// Stands still, as particles do in a photograph.
void AddParticle(const Json& json, Particles& system)
{
    Particle particle{.position = ReadVector(json.at("position")), .lifetime = 1e6f};
    if (json["size"].is_array())
    {
        FindColor(json.at("color").get<std::string>(), particle.color);
        particle.size = ReadVector(json["size"]);
        particle.rotation = Quaternion::Euler(ReadVector(json.at("rotation")));
    }
    else
    {
        const Vector3 light = ReadVector(json.at("color"));
        particle.color = {light.x, light.y, light.z, 1};
        // A plain number is doubled before it scales, so 0.5 leaves the particle's initial size as
        // it is.
        particle.size = particle.size * (json["size"].get<float>() * 2);
    }
    particle.color.a = 0.5f;
    system.Emit(particle);
}

void AddEffects(const Json& effects)
{
    std::map<std::string, Particles*> systems;
    for (const auto& [list, kind] : {std::pair{"solids", "solid"}, {"puffs", "smoke"}, {"glows", "glow"}})
        for (const Json& json : effects.at(list))
        {
            const std::string mesh = json.value("mesh", "sphere"),
                              glow = std::to_string(json.value("glow", 0.0f));
            // Particles with the same kind, mesh and glow share one system. A new key starts as a
            // null pointer, and as this is a reference into the map, the system assigned below is
            // found again by the next particle with that key.
            Particles*& system = systems[kind + mesh + glow];
            if (!system)
                system = &Instantiate(ReadTemplate(
                                          R"({"name":"Effect","components":{"Particles":{"rate":0,"kind":")" +
                                              std::string(kind) + R"(","mesh":"content:meshes/)" + mesh +
                                              R"(","glow":)" + glow + "}}}",
                                          list))
                              .GetComponent<Particles>();
            AddParticle(json, *system);
        }
}
} // namespace

GameObject& OpenScene(const std::string& name)
{
    Content::AddFolder("reference", InProject("tests/reference")); // as if it were a mod
    const std::string path = "reference/scenes/" + name;
    const Json effects = ParseJson(Content::Read(path + "-effects.json"));
    // Set before anything is instantiated, so that whatever reads the clock as it starts finds the
    // time of the scene.
    Time::now = effects.at("time");
    Terrain& terrain = AddTerrain();
    AddEffects(effects);
    GameObject& scene = Instantiate(Content::Get<GameObject>(path));
    for (const Ref<MeshRenderer>& thing : scene.FindAllInChildren<MeshRenderer>())
        if (thing->GetGameObject().GetLayer() == Layer::Scenery)
            terrain.DarkenBelow(thing->GetBounds());
    return scene;
}
