#pragma once

/// The menu that interrupts a battle.
class IngameMenuUi
{
public:
    static bool IsOpen() { return false; }
};
