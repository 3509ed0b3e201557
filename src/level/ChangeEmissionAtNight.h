/*
 * Holds the materials and interface graphics to darken at night, and the colour that does it.
 */
#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"
#include "level/MaterialTarget.h"

#include <vector>

class Graphic;

/// Dims what glows too brightly for a dark level.
class ChangeEmissionAtNight : public Behaviour
{
public:
    static void Describe(Class<ChangeEmissionAtNight>& type);

    void Start() override;

    std::vector<Ref<Graphic>> uiTargets;
    std::vector<MaterialTarget> targets;
    // Multiplies channel by channel; the alpha of 1 leaves transparency as it was.
    Color multiplyEmissionColor{0.5f, 0.5f, 0.5f, 1};

private:
    Material& GetNightVersion(Material& material) const;
};
