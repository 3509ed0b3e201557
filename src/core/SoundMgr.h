#pragma once

#include "engine/scene/Behaviour.h"

class AudioClip;

/// The player's own sounds, whatever scene comes: 0 and 1 for his death, 2 for reloading.
class SoundMgr : public Behaviour
{
public:
    static void Describe(Class<SoundMgr>& type);

    void Start() override;
    void ChangeSound(int i);

    static inline Ref<SoundMgr> instance;

    std::vector<Ref<AudioClip>> Sounds;
};
