#pragma once

#include "engine/scene/Behaviour.h"
#include "ui/options/OptionSlider.h"

/// Makes the sound of its object as loud as the player's settings want it.
class AudioVolume : public Behaviour
{
public:
    static void Describe(Class<AudioVolume>& type);

    void Start() override;
    void Play();

    OptionSlider::Id optionId{};
    bool autoPlay = true;
    float autoPlayDelay = 0; // seconds
};
