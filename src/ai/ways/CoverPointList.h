#pragma once

#include "ai/ways/CoverPoint.h"
#include "engine/math/Quaternion.h"

#include <string>
#include <string_view>
#include <vector>

/// The places to take cover of a level, as files hold them: one object graph in the published binary form
/// MS-NRBF. Only this one graph is understood, whatever else a file may ask for.
class CoverPointList
{
public:
    struct Entry
    {
        Vector3 position;
        Quaternion rotation;
        CoverPointType type = CoverPointType::Crouch;
        std::uint8_t coverage = 0;
    };

    static std::string Serialize(const std::vector<Entry>& entries);
    static std::vector<Entry> Deserialize(std::string_view bytes); // throws ContentError

    static std::vector<Entry> Collect(const GameObject& parent);
    static void Create(const std::vector<Entry>& entries, Transform& parent); // objects below it
};
