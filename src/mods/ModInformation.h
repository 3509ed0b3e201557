#pragma once

#include "engine/scene/Object.h"

#include <cstdint>
#include <string>

/// One mod that is there.
class ModInformation : public Object
{
public:
    bool IsWorkshopItem() const { return workshopItemId != 0; }

    std::string directoryName, title;
    std::uint64_t workshopItemId = 0; // 0: from this machine
    int requiredGameVersion = 0;
};
