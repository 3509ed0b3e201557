#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Event.h"

/// A scroll that waits to be read. Once it is, it stays so for good.
class HalloweenScripture : public Behaviour
{
public:
    static void Describe(Class<HalloweenScripture>& type);

    void Update() override;

    static inline Event<Ref<HalloweenScripture>> onRead;

    int number = 1;          // from 1 to 6
    std::string title, text; // keys of the text table
};
