/*
 * Hands out a fixed pool of blips and indicators in turn. Awake builds the pool and listens for
 * detection news; each report then takes the next pair, unless an indicator already follows that
 * bot, so repeated reports don't restart his warning.
 */
#include "ui/guides/DetectionUi.h"

#include "ai/bots/AiActorController.h"
#include "battle/BattleNews.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/RectTransform.h"
#include "soldiers/Fighter.h"
#include "ui/guides/DetectionBlip.h"
#include "ui/guides/DetectionIndicator.h"

#include <algorithm>

void DetectionUi::Describe(Class<DetectionUi>& type)
{
    type.Field("blipPrefab", &DetectionUi::blipPrefab);
    type.Field("indicatorPrefab", &DetectionUi::indicatorPrefab);
    type.Field("indicatorPanel", &DetectionUi::indicatorPanel);
}

void DetectionUi::Awake()
{
    instance = *this;
    for (int i = 0; i < POOL_SIZE; ++i)
    {
        blips[i] = Instantiate(*blipPrefab, {.parent = &GetTransform()});
        indicators[i] = Instantiate(*indicatorPrefab, {.parent = &*indicatorPanel});
    }
    battleNews.onDetection.AddListener(*this,
                                       [this](const Ref<AiActorController>& bot) { StartDetection(*bot); });
}

/// The oldest warning makes room for a sixth.
void DetectionUi::StartDetection(AiActorController& ai)
{
    if (IsTrackingDetectionOf(ai))
        return;
    blips.at(nextIndex)->Activate(ai.actor);
    indicators.at(nextIndex)->Activate(ai);
    // Runs 0 to 4 and back to 0 whether or not the next pair is idle, so a busy one is simply
    // given the new bot.
    nextIndex = (nextIndex + 1) % POOL_SIZE;
}

bool DetectionUi::IsTrackingDetectionOf(const AiActorController& ai) const
{
    return std::ranges::any_of(indicators, [&](const Ref<DetectionIndicator>& indicator) {
        // Compared by address. Indicators drop their target when detection ends, after which the
        // same bot can warn again.
        return indicator->target && &*indicator->target == &ai;
    });
}
