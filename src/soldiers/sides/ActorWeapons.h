#pragma once

class Actor;

/// What a soldier does with the weapon in his hands.
class ActorWeapons
{
public:
    explicit ActorWeapons(Actor& actor) : actor(actor) {}

    void Update();
    void DrawAgain();
    void StepWeapon(int step);

    bool wasFiring = false;
    bool isPutAway = false; // until he can hold a weapon again

private:
    void UpdateSights();

    Actor& actor;
};
