#pragma once

#include "engine/scene/Behaviour.h"

class Canvas;
class Image;
class Text;

/// Tells a dead player when he will be back.
class SpawnCountdownUi : public Behaviour
{
public:
    static void Describe(Class<SpawnCountdownUi>& type);

    void Awake() override;
    void LateUpdate() override;

    static inline Ref<SpawnCountdownUi> instance;

    Ref<Image> respawnImage;
    Ref<GameObject> respawnPanel;
    Ref<Text> respawnTimeBigText, respawnTimeText;

private:
    Ref<Canvas> canvas;
};
