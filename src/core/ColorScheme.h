/*
 * Declares static lookups from a team number to its colour, text tag or soldier material, around
 * one shared list of colours that may be replaced while the game runs.
 */
#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Ref.h"

#include <string>
#include <vector>

class Material;

/// The teams' colours.
class ColorScheme
{
public:
    static Color TeamColor(int team);
    static Color TeamColorBrighter(int team);
    static std::string RichTextColorTagOfTeam(int team, const Color& blendTarget = {1, 1, 1, 1},
                                              float blendAmount = 0);
    static std::string RichTextColorTag(const Color& color); // to be closed with "</color>"
    static Ref<Material> GetActorMaterial(int team);

    // For team numbers outside teamColors, such as -1.
    static inline const Color defaultColor{0.75f, 0.75f, 0.75f, 1};
    static inline std::vector<Color> teamColors{{0, 0, 1, 1}, {1, 0, 0, 1}};
};
