/*
 * Once a battle of the campaign has ended with a result, copies it into the cached campaign state
 * and autosaves at once.
 */
#include "campaign/CampaignScribe.h"

#include "battle/BattleNews.h"
#include "campaign/CampaignBase.h"

void CampaignScribe::Awake()
{
    battleNews.onEnd.AddListener(*this, [](bool) {
        std::optional<CampaignState>& campaign = CampaignBase::cachedState;
        if (!campaign || !campaign->isInBattle || !BattleResult::HasResult())
            return;
        campaign->battleResult = BattleResult::latest;
        campaign->SerializeAutoSave();
    });
}
