#pragma once

class Weapon;

/// The player's way to load some weapons: a few shots with each motion of his hand.
class ReloadMotions
{
public:
    explicit ReloadMotions(Weapon& weapon) : weapon(weapon) {}

    /// Shots of the greatest motion that still fits; 0: none does.
    static int FindGreatest(const Weapon& weapon);

    void Start();
    void Next();
    int GetShots() const { return shots; } // of the present motion

private:
    Weapon& weapon;
    int shots = 0;
};
