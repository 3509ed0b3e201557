#pragma once

#include "core/TimedAction.h"

class Weapon;

/// What is heard of a weapon's shots: each by itself, or a loop that fades when the trigger is let go.
class FireSound
{
public:
    explicit FireSound(Weapon& weapon) : weapon(weapon) {}

    void Start();
    void Update();
    void UseLoop(bool isLoop);
    void StartLoop();
    void StopLoop();
    void PlayShot();
    bool IsLooping() const { return isLooping; }

private:
    void PlayEcho() const;
    void ChooseOutput() const;

    Weapon& weapon;
    float volume = 1; // of its source, from the template
    bool isLooping = false;
    TimedAction fadeAction{0.12f};
};
