#pragma once

class Actor;

/// What a soldier does with the weapon in his hands.
class ActorWeapons
{
public:
    explicit ActorWeapons(Actor& actor) : actor(actor) {}

    void Update();
    void StepWeapon(int step);

    bool wasFiring = false;

private:
    void UpdateSights();

    Actor& actor;
};
