/*
 * Describes one step of an action: where it leads, and how many battalions leave each source
 * level.
 */
#pragma once

#include "engine/scene/Ref.h"

#include <string>
#include <vector>

class LevelClickable;

/// Battalions that go to one level, from any number of others.
class ConquestMove
{
public:
    struct Source
    {
        Ref<LevelClickable> level;
        int count = 0;
    };

    explicit ConquestMove(const Ref<LevelClickable>& destination) : destination(destination) {}

    void AddSource(const Ref<LevelClickable>& level, int count);
    const std::vector<Source>& GetSources() const { return sources; }
    std::string ToText() const;

    Ref<LevelClickable> destination;

private:
    // It is private so that additions go through AddSource, which keeps one entry per level.
    std::vector<Source> sources;
};
