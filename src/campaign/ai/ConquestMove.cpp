/*
 * Gathers the sources of a move and puts them into words.
 */
#include "campaign/ai/ConquestMove.h"

#include "campaign/LevelClickable.h"

#include <fmt/format.h>

#include <algorithm>

void ConquestMove::AddSource(const Ref<LevelClickable>& level, int count)
{
    // A level is listed once: 2 and then 1 from the same level become one source of 3.
    const auto known = std::ranges::find(sources, level, &Source::level);
    if (known == sources.end())
        sources.push_back({level, count});
    else
        known->count += count;
}

std::string ConquestMove::ToText() const
{
    std::string text = "From ";
    // The result reads like "From A(2), B(1), to C".
    for (const Source& source : sources)
        text += fmt::format("{}({}), ", source.level->displayName, source.count);
    return text + "to " + destination->displayName;
}
