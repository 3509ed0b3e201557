/*
 * Writes the player's battalions and their limit into a text each time UpdateLabel is called, and
 * doesn't refresh it by itself.
 */
#include "campaign/screens/BattalionLabel.h"

#include "campaign/ConquestCampaign.h"
#include "engine/scene/Class.h"
#include "engine/ui/Text.h"

#include <fmt/format.h>

void BattalionLabel::Describe(Class<BattalionLabel>& type)
{
    type.Field("text", &BattalionLabel::text);
}

void BattalionLabel::UpdateLabel()
{
    const ConquestCampaign& campaign = ConquestCampaign::Get();
    // With 3 battalions out of 8, the sprite is followed by 3 / 8.
    text->text = fmt::format("<sprite index=0> {} / {}",
                             campaign.GetBattalionCountOfTeam(campaign.playerTeam), campaign.maxBattalions);
}
