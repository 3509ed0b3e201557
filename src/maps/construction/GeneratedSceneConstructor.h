#pragma once

#include "maps/AssetTable.h"
#include "maps/construction/ISceneConstructor.h"

class BiomeContainer;

/// Puts land that has just been generated into the editor, as a new map.
class GeneratedSceneConstructor : public ISceneConstructor
{
public:
    GeneratedSceneConstructor(const Ref<BiomeContainer>& biomeContainer, const BiomeAsset& biomeAsset)
        : biomeContainer(biomeContainer), biomeAsset(biomeAsset)
    {
    }

    void StartSceneConstruction() override { SetAwake(false); }
    Sequence<SceneConstructionProgress> ConstructSceneAsync() override;
    void EndSceneConstruction() override { SetAwake(true); }

protected:
    const Ref<BiomeContainer> biomeContainer;
    const BiomeAsset biomeAsset;

private:
    void SetAwake(bool value) const;
};
