/*
 * Provides the names that bots are given. LoadActorNameSet fills the manager's set from the chosen
 * source, and TakeName removes a random name from it for each call. A custom file that can't be
 * used leads to a single placeholder name, not to an exception.
 */
#include "battle/ActorManager.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "localisation/Texts.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

void ActorNameSet::Describe(Class<ActorNameSet>& type)
{
    type.Field("names", &ActorNameSet::names);
}

namespace
{
const ActorNameSet& GetBuiltInNames()
{
    const ActorManager& manager = *ActorManager::instance;
    return Texts::language == "en" ? manager.defaultEnglishActorNameSet : manager.defaultActorNameSet;
}

/// The player's own names, one a line.
ActorNameSet LoadCustomActorNameSet()
try
{
    std::string text = ReadText(Folders::GetData() + "/botnames.txt");
    // Files may end their lines with either character or both. A pair then yields an additional
    // empty line, which the check below drops along with lines of spaces.
    std::ranges::replace(text, '\r', '\n');
    std::istringstream lines(text);
    ActorNameSet set;
    for (std::string line; std::getline(lines, line);)
        if (line.find_first_not_of(' ') != std::string::npos)
            set.names.push_back(line);
    if (set.names.empty())
        throw std::length_error("Custom names length is 0");
    return set;
}
catch (const std::exception& error)
{
    Log(LogKind::Error, "Could not load custom bot names: ");
    Log(LogKind::Exception, error.what());
    return {{"NO CUSTOM NAMES :("}};
}

ActorNameSet LoadSteamFriendsActorNameSet()
{
    Log(LogKind::Warning, "Could not load steam friend bot names: ");
    Log(LogKind::Warning, "Steamworks is not initialized");
    return GetBuiltInNames();
}
} // namespace

void ActorManager::LoadActorNameSet(NameSource source)
{
    actorNameSet = source == NameSource::OwnFile   ? LoadCustomActorNameSet()
                   : source == NameSource::Friends ? LoadSteamFriendsActorNameSet()
                                                   : GetBuiltInNames();
}

/// Names come back only when all have been taken.
std::string ActorManager::TakeName()
{
    std::vector<std::string>& names = actorNameSet.names;
    // The refill is a copy of the built-in names, whatever source was chosen before, so the
    // manager's own list is never used up. That list must have at least one name.
    if (names.empty())
        names = GetBuiltInNames().names;
    // Swapping the pick to the end lets it be removed without moving the others.
    std::swap(Random::Pick(names), names.back());
    std::string name = std::move(names.back());
    names.pop_back();
    return name;
}
