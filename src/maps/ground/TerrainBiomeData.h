#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"

#include <string>

class GameObject;

/// The look and setting of a land: content/biomes/NAME.json.
class TerrainBiomeData : public Object
{
public:
    static void Describe(Class<TerrainBiomeData>& type);
    static TerrainBiomeData& Load(const std::string& file);

    const std::string& GetDisplayName() const { return nameOverride.empty() ? name : nameOverride; }

    std::string name; // of its file
    std::string nameOverride, uuid;
    bool allowNewMaps = true;
    float waterLevel = 0;      // metres above the lowest ground
    float waterLevelScale = 0; // of the water's object; 0: as large as the terrain
    float backdropSize = 0;    // metres a side of the land that it surrounds; 0: it fits around any
    float backdropHeight = 0;  // metres, at which it meets that land
    int terrainHeight = 300;   // metres from the lowest ground that is possible to the highest
    Ref<GameObject> terrainGeneratorPrefab, pileTexturerPrefab, waterLevelPrefab, backdropPrefab;
    Ref<GameObject> timeOfDayPrefab; // of new maps; none: they have that of a level
};
