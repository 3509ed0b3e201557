/*
 * Declares a page that shows a mutator's settings as rows and keeps hold of them until it is
 * disabled.
 */
#pragma once

#include "engine/scene/Behaviour.h"

class MutatorConfigField;
class MutatorEntry;
class RectTransform;
class Text;

/// The page on which the player sets the values of one mutator.
class MutatorConfigurationMenu : public Behaviour
{
public:
    static void Describe(Class<MutatorConfigurationMenu>& type);

    void Awake() override { instance = *this; }
    void OnDisable() override;
    void SetMutator(MutatorEntry& entry);

    static inline Ref<MutatorConfigurationMenu> instance;

    Ref<Text> title;
    Ref<RectTransform> container;
    Ref<MutatorConfigField> entryPrefab;
    Ref<MutatorEntry> mutator;

private:
    // Only rows listed here are destroyed, so other children of the container stay.
    std::vector<Ref<MutatorConfigField>> rows;
};
