#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class AudioSource;
class Image;
class Text;

/// Headquarters calls, and shows a film.
class HqTransmission : public Behaviour
{
public:
    static void Describe(Class<HqTransmission>& type);

    void Start() override;

    Ref<Image> backgroundPanel, fadeoutPanel;
    Ref<Text> text;
    Ref<AudioSource> audio;

private:
    Routine Call();
};

/// Shows one of two texts: somebody has woken the stranded saucer, or nobody has.
class UfoHqMessageSwitcher : public Behaviour
{
public:
    static void Describe(Class<UfoHqMessageSwitcher>& type);

    void Start() override;

    Ref<GameObject> preTrigger, postTrigger;
};
