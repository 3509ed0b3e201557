#pragma once

#include "engine/scene/Behaviour.h"

class Fighter;
class Text;

/// What a soldier has done in this battle, as a row of the scoreboard.
class ScoreboardActorEntry : public Behaviour
{
public:
    static void Describe(Class<ScoreboardActorEntry>& type);

    void SetActor(Fighter& soldier);
    void EnableHighlight();
    void Arrange(float height, bool isStriped); // units
    void Refresh();

    Ref<Text> nameText, kText, dText, fText, vText;
    Ref<GameObject> stripe; // on every other row
    Ref<GameObject> mark;   // of the player
    Ref<Fighter> actor;
    int sortScore = 0;
};
