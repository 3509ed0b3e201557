#pragma once

#include "engine/scene/Behaviour.h"

class Fighter;
class AudioSource;
class KillIndicator;

/// Tells the player of his kills, the newest one first.
class KillIndicatorUi : public Behaviour
{
public:
    void Awake() override;

    static void ShowActorMessage(const std::string& prefix, Fighter& actor);
    static void ShowMessage(const std::string& message);
    static void PlayKillChime();
    static void Hide();

    static inline Ref<KillIndicatorUi> instance;

private:
    void Stack() const;

    Ref<AudioSource> audioSource;
    std::vector<Ref<KillIndicator>> indicators;
    std::size_t index = 0; // whose turn is next
};
