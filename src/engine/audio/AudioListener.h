#pragma once

#include "engine/scene/Component.h"

/// The ears: where its object is, the player listens. The newest active one counts.
class AudioListener : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;

    static Ref<AudioListener> Find();

    static inline float volume = 1; // of everything
};
