#pragma once

#include <set>
#include <string>

/// The technologies that a team owns.
struct TechStatus
{
    void AddTechId(const std::string& id) { unlockedTechIds.insert(id); }
    bool HasTechId(const std::string& id) const { return id.empty() || unlockedTechIds.contains(id); }

    std::set<std::string> unlockedTechIds;
};
