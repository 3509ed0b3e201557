#pragma once

#include "engine/scene/Behaviour.h"

class Actor;
class Text;

/// What a soldier has done in this battle, as a row of the scoreboard.
class ScoreboardActorEntry : public Behaviour
{
public:
    static void Describe(Class<ScoreboardActorEntry>& type);

    void SetActor(Actor& soldier);
    void EnableHighlight();
    void Arrange(float height, bool isStriped); // units
    void AddKill() { Count(k, kText, 1); }
    void SubtractKill() { Count(k, kText, -1); }
    void AddDeath() { Count(d, dText, 1); }
    void AddFlag() { Count(f, fText, 1); }
    void AddVehicle() { Count(v, vText, 1); }

    Ref<Text> nameText, kText, dText, fText, vText;
    Ref<GameObject> stripe; // on every other row
    Ref<GameObject> mark;   // of the player
    Ref<Actor> actor;
    int k = 0, d = 0, f = 0, v = 0; // kills, deaths, flags and vehicles
    int sortScore = 0;

private:
    void Count(int& number, const Ref<Text>& text, int change);
};
