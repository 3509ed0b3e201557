#pragma once

#include "engine/scene/Behaviour.h"

/// Marks the object with the script of a game mode, in the scene in which somebody tries it out.
class CsGameMode : public Behaviour
{
public:
    static void Describe(Class<CsGameMode>& type);
};

/// Lets a game mode be played straight from its own scene, without any menu: it brings what else there is
/// from the first scene on, and tells it of the mode.
class GameModeTester : public Behaviour
{
public:
    static void Describe(Class<GameModeTester>& type);

    void Awake() override;
};
