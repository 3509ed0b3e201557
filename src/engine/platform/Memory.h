#pragma once

/// In megabytes.
struct Memory
{
    static int GetUsed(); // by the game
    static int GetInstalled();

    /// Has the system hand out what the program asks for from now on in pieces of two megabytes: they come in
    /// a five-hundredth of the requests, and the processor finds them sooner.
    static void UseLargePages();
};
