/*
 * Ties the values of the silent components to the names under which they are stored. Only five of
 * the classes have values; the others are empty and need no Describe. Nothing here works with what
 * is read.
 */
#include "level/SilentComponents.h"

#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/drawing/Sprite.h"

void TerrainTexturer::Describe(Class<TerrainTexturer>& type)
{
    // The text is the name in the data, the pointer the member it goes to. A member can be renamed
    // freely as long as its text stays.
    type.Field("cliffTextureFalloff", &TerrainTexturer::cliffTextureFalloff);
    type.Field("oceanFloor", &TerrainTexturer::oceanFloor);
    type.Field("oceanFloorHeight", &TerrainTexturer::oceanFloorHeight);
    type.Field("oceanFloorSmear", &TerrainTexturer::oceanFloorSmear);
    type.Field("patchy", &TerrainTexturer::patchy);
    type.Field("patchiness", &TerrainTexturer::patchiness);
    type.Field("patchinessFrequency", &TerrainTexturer::patchinessFrequency);
    type.Field("detailAmount", &TerrainTexturer::detailAmount);
    type.Field("rubbleAmount", &TerrainTexturer::rubbleAmount);
    type.Field("otherDetailChance", &TerrainTexturer::otherDetailChance);
}

void GotoMe::Describe(Class<GotoMe>& type)
{
    type.Field("team", &GotoMe::team);
}

void Rocky::Describe(Class<Rocky>& type)
{
    type.Field("rock", &Rocky::rock);
    type.Field("depth", &Rocky::depth);
    type.Field("depthOctaves", &Rocky::depthOctaves);
    type.Field("noiseAmplitude", &Rocky::noiseAmplitude);
    type.Field("decimateDistance", &Rocky::decimateDistance);
    type.Field("iterations", &Rocky::iterations);
}

void GetImage::Describe(Class<GetImage>& type)
{
    // The header only declares Sprite; its full type comes from the include above.
    type.Field("Sprites", &GetImage::Sprites);
}

void BannerHight::Describe(Class<BannerHight>& type)
{
    type.Field("OldPos", &BannerHight::OldPos);
    type.Field("NewPos", &BannerHight::NewPos);
}
