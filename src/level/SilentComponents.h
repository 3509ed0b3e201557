/*
 * Twelve components without behaviour, seven of them empty and five with fields and a Describe.
 * RegisterLevel puts all their names into passedOver and registers none of them.
 */
#pragma once

#include "engine/math/Curve.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

#include <vector>

// A declaration is enough here, as GetImage holds nothing but references to sprites.
class Sprite;

// These do nothing. Templates carry them all the same, some with values for whoever reads them.

class HardCrocMeme : public Component
{
};
class MenuActor : public Component
{
};
class StaticFrictionTest : public Component
{
};
class LoadLightMap : public Component
{
};
class PositionLight : public Component
{
};
class CellBlock : public Component
{
};
class TerrainNormalMapGenerator : public Component
{
};
class TerrainTexturer : public Component
{
public:
    static void Describe(Class<TerrainTexturer>& type);

    // Two of these are curves, though their names sound like single numbers; patchiness has its
    // switch in patchy and its frequency in a float of its own.
    Curve cliffTextureFalloff, patchiness;
    bool oceanFloor = false, patchy = false;
    float oceanFloorHeight = 5, oceanFloorSmear = 3, patchinessFrequency = 10, rubbleAmount = 0.1f,
          otherDetailChance = 0.1f;
    // The initial values here and above stay wherever no others are read in.
    int detailAmount = 4;
};
class GotoMe : public Component
{
public:
    static void Describe(Class<GotoMe>& type);

    int team = 0;
};
class Rocky : public Component
{
public:
    static void Describe(Class<Rocky>& type);

    Ref<GameObject> rock;
    float depth = 0, depthOctaves = 0, noiseAmplitude = 0.5f, decimateDistance = 1;
    int iterations = 0;
};
class GetImage : public Component
{
public:
    static void Describe(Class<GetImage>& type);

    std::vector<Ref<Sprite>> Sprites;
};
class BannerHight : public Component
{
public:
    static void Describe(Class<BannerHight>& type);

    Vector3 OldPos, NewPos;
};
