/*
 * Declares the respawn display, whose static OnDeath can be called without holding the object,
 * even before there is one.
 */
#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"

class Canvas;
class Image;
class Text;

/// Tells a dead player when he will be back, or how.
class SpawnCountdownUi : public Behaviour
{
public:
    static void Describe(Class<SpawnCountdownUi>& type);

    void Awake() override;
    void LateUpdate() override;
    static void OnDeath();

    static inline Ref<SpawnCountdownUi> instance;

    Ref<Image> respawnImage;
    Ref<GameObject> respawnPanel;
    Ref<Text> respawnTimeBigText, respawnTimeText, respawnHintText;

private:
    void CountDown() const;

    Ref<Canvas> canvas;
    // Seconds from death until the hint may show.
    TimedAction respawnHintAction{5};
};
