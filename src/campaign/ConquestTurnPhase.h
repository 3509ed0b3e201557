#pragma once

#include <string>

template <class T>
class Class;

/// A part of the day that lasts for one turn.
struct ConquestTurnPhase
{
    static void Describe(Class<ConquestTurnPhase>& type);

    std::string name;
    bool nightTime = false; // then battles are fought in the dark
};
