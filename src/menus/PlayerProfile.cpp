/*
 * Copies the player's progress from ActorManager into whichever widgets are set. Level and rank
 * are read once at each enabling, while the name is written anew every frame.
 */
#include "menus/PlayerProfile.h"

#include "battle/ActorManager.h"
#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "player/Nickname.h"

#include <algorithm>

void PlayerProfile::Describe(Class<PlayerProfile>& type)
{
    type.Field("playerNameText", &PlayerProfile::playerNameText);
    type.Field("playerRank", &PlayerProfile::playerRank);
    type.Field("lLevelText", &PlayerProfile::lLevelText);
    type.Field("playerRankImage", &PlayerProfile::playerRankImage);
    type.Field("levelSlider", &PlayerProfile::levelSlider);
}

void PlayerProfile::OnEnable()
{
    const ActorManager& actors = *ActorManager::instance;
    const int level = actors.playerLevel, ranks = static_cast<int>(actors.militaryRank.size());
    if (lLevelText)
        lLevelText->text = "Lv." + std::to_string(level);
    // The bar shows progress within the current level: 130 kills at 50 per level leave 30, which
    // fills 0.6. levelExp must not be zero.
    if (levelSlider)
        levelSlider->fillAmount =
            static_cast<float>(actors.killNumber % actors.levelExp) / static_cast<float>(actors.levelExp);
    // playerRank stands for the image too, which must be set whenever the text is.
    if (!playerRank)
        return;
    const bool hasRank = level > 0 && ranks > 0;
    playerRank->SetEnabled(hasRank);
    playerRankImage->SetEnabled(hasRank);
    if (!hasRank)
        return;
    // Levels start at 1 and indices at 0. With 10 ranks, level 3 gives index 2, and level 14 stays
    // at the last, 9.
    const int rank = std::min(level, ranks) - 1;
    playerRank->text = actors.militaryRank[rank];
    playerRankImage->sprite = actors.militaryRankSprites.at(rank);
}

void PlayerProfile::Update()
{
    if (playerNameText)
        playerNameText->text = GetNickname(); // in the language that he has just chosen
}
