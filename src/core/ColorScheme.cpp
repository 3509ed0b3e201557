/*
 * Looks up colours and materials by team number and writes colours as rich text tags. The brighter
 * and the tagged forms go through TeamColor, so they follow teamColors and its fallback.
 */
#include "core/ColorScheme.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/render/Material.h"

#include <fmt/format.h>

Color ColorScheme::TeamColor(int team)
{
    return team >= 0 && team < static_cast<int>(teamColors.size()) ? teamColors[team] : defaultColor;
}

Color ColorScheme::TeamColorBrighter(int team)
{
    return Lerp(TeamColor(team), {1, 1, 1, 1}, 0.4f);
}

std::string ColorScheme::RichTextColorTagOfTeam(int team, const Color& blendTarget, float blendAmount)
{
    return RichTextColorTag(Lerp(TeamColor(team), blendTarget, blendAmount));
}

std::string ColorScheme::RichTextColorTag(const Color& color)
{
    // Fractions are cut off and alpha is dropped: the default colour's 0.75 becomes 191, so its
    // tag reads BFBFBF.
    const auto byte = [](float channel) { return static_cast<int>(Clamp01(channel) * 255); };
    return fmt::format("<color=#{:02X}{:02X}{:02X}>", byte(color.r), byte(color.g), byte(color.b));
}

Ref<Material> ColorScheme::GetActorMaterial(int team)
{
    if (team < 0)
        return {};
    const CurrentBattle& game = *CurrentBattle::instance;
    // In zombie mode team 1 wears material 2, or 3 if the mode is difficult; at() throws beyond
    // the list's end.
    const int index = team == 1 && game.isZombieMode ? (game.isDifficultZombieMode ? 3 : 2) : team;
    return ActorManager::instance->teamActorMaterial.at(index);
}
