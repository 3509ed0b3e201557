#pragma once

/// In megabytes.
struct Memory
{
    static int GetUsed(); // by the game
    static int GetInstalled();
};
