#pragma once

#include "campaign/Resources.h"
#include "engine/scene/Behaviour.h"

class Text;

/// How much the player has of something, and how much more he gets each turn.
class ResourceLabel : public Behaviour
{
public:
    static void Describe(Class<ResourceLabel>& type);

    void Awake() override;
    void UpdateLabel();

    ResourceType resourceType = ResourceType::Gold;

private:
    Ref<Text> text;
};
