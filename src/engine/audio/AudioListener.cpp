/*
 * Enabled listeners line up in a list, newest at the back; when that one is disabled, the one
 * enabled before it counts again.
 */
#include "engine/audio/AudioListener.h"

#include <vector>

namespace
{
std::vector<Ref<AudioListener>> listeners; // that are active
} // namespace

void AudioListener::OnEnable()
{
    listeners.push_back(this);
}

void AudioListener::OnDisable()
{
    std::erase(listeners, Ref<AudioListener>(this));
}

Ref<AudioListener> AudioListener::Find()
{
    return listeners.empty() ? Ref<AudioListener>() : listeners.back();
}
