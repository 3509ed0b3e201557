#pragma once

#include "engine/scene/Behaviour.h"
#include "ui/options/OptionToggle.h"

/// One object for those who have switched something on, another one for all others.
class ObjectOptionsToggler : public Behaviour
{
public:
    static void Describe(Class<ObjectOptionsToggler>& type);

    void Awake() override;

    OptionToggle::Id option{};
    Ref<GameObject> trueObject, falseObject;
};
