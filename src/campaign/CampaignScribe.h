#pragma once

#include "engine/scene/Behaviour.h"

/// Writes down how the campaign's battle has ended. The command room, which keeps the rest, opens much later.
class CampaignScribe : public Behaviour
{
public:
    void Awake() override;
};
