#pragma once

#include "engine/scene/Behaviour.h"

class Image;
class Text;

/// Shows who plays: his name, his level and his rank.
class PlayerProfile : public Behaviour
{
public:
    static void Describe(Class<PlayerProfile>& type);

    void OnEnable() override;
    void Update() override;

    // Whatever isn't there isn't shown
    Ref<Text> playerNameText, playerRank, lLevelText;
    Ref<Image> playerRankImage, levelSlider;
};
