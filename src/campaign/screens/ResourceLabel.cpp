/*
 * Shows in a text below this object what the player's team has of one resource and what it gains;
 * Awake must have found that text before UpdateLabel runs.
 */
#include "campaign/screens/ResourceLabel.h"

#include "campaign/ConquestCampaign.h"
#include "engine/scene/Class.h"
#include "engine/ui/Text.h"

#include <fmt/format.h>

void ResourceLabel::Describe(Class<ResourceLabel>& type)
{
    type.Field("resourceType", &ResourceLabel::resourceType);
}

void ResourceLabel::Awake()
{
    text = GetGameObject().FindInChildren<Text>();
}

void ResourceLabel::UpdateLabel()
{
    const ConquestTeamResources& resources = CampaignBase::GetResources(CampaignBase::instance->playerTeam);
    // With 120 available and a gain of 15, the tag is followed by "120  (+15)".
    text->text = fmt::format("{} {}  (+{})", ConquestCampaign::GetResourceSpriteTag(resourceType),
                             resources.GetAvailable(resourceType), resources.GetGain(resourceType));
}
