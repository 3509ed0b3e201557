#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"

class HalloweenScripture;
class Text;

/// What the scroll says that the player has just found.
class ScriptureUI : public Behaviour
{
public:
    static void Describe(Class<ScriptureUI>& type);

    void Awake() override;
    void Update() override;
    static void Show(const HalloweenScripture& scripture);

    static inline Ref<ScriptureUI> instance;

    Ref<GameObject> sheet; // the paper with both texts
    Ref<Text> title, text;

private:
    TimedAction textShowAction{20};
};
