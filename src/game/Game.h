#pragma once

#include <string>

/// The game on top of the engine. The program, the battle runner and the tests all begin here.
class Game
{
public:
    /// Knows every class of the game, and puts the managers into the world. Needs no window. Called again
    /// after World::Clear, it makes new managers.
    static void Start(const std::string& contentFolder, bool hasManagers = true);
    static void CreateManagers();
};
