#pragma once

#include <string>
#include <vector>

template <class T>
class Class;

/// Names for bots.
struct ActorNameSet
{
    static void Describe(Class<ActorNameSet>& type);

    std::vector<std::string> names;
};
