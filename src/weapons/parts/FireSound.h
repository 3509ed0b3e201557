#pragma once

#include "core/TimedAction.h"

class Weapon;

/// What is heard of a weapon's shots: each by itself, or the loop of an automatic one that fades when the
/// trigger is let go. Its source says which.
class FireSound
{
public:
    explicit FireSound(Weapon& weapon) : weapon(weapon) {}

    void Awake(); // if the weapon has a source
    void Start();
    void Update();
    void UseLoop(bool isAutomatic);
    void StartLoop();
    void StopLoop();
    void PlayShot();
    bool IsLooping() const { return isLooping; }

private:
    void PlayEcho() const;
    void ChooseOutput() const;
    bool HasLoop() const;

    Weapon& weapon;
    float volume = 1;      // of its source, from the template
    bool isSteady = false; // its template has a loop of several shots
    bool isLooping = false;
    TimedAction fadeAction{0.12f};
};
