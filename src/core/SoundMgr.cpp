/*
 * Plays a clip picked by index on the one AudioSource beside it, replacing the clip set before;
 * other code reaches it through instance once Start has run.
 */
#include "core/SoundMgr.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Class.h"
#include "engine/scene/Scene.h"

void SoundMgr::Describe(Class<SoundMgr>& type)
{
    type.Field("Sounds", &SoundMgr::Sounds);
}

void SoundMgr::Start()
{
    instance = *this;
    Scene::Keep(GetGameObject());
}

void SoundMgr::ChangeSound(int i)
{
    auto& source = GetComponent<AudioSource>();
    source.clip = Sounds.at(i);
    source.Play();
}
