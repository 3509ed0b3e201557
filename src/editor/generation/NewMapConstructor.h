#pragma once

#include "maps/construction/GeneratedSceneConstructor.h"

#include <string>

/// Opens generated land in the light and air of its biome, or of one of the game's levels.
class NewMapConstructor : public GeneratedSceneConstructor
{
public:
    NewMapConstructor(const Ref<BiomeContainer>& land, const BiomeAsset& biome, const std::string& level)
        : GeneratedSceneConstructor(land, biome), level(level)
    {
    }

    void EndSceneConstruction() override;

private:
    const std::string level;
};
