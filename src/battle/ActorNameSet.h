#pragma once

#include <string>
#include <vector>

template <class T>
class Class;

/// Where the bots' names come from, in the order in which the player can choose it.
enum class NameSource
{
    BuiltIn,
    Friends,
    OwnFile
};

/// Names for bots.
struct ActorNameSet
{
    static void Describe(Class<ActorNameSet>& type);

    std::vector<std::string> names;
};
