#pragma once

#include "engine/scene/types/EnumType.h"

#include <string>

/// Where a setting is stored: "t_Hitmarkers".
template <class Id>
std::string GetOptionKey(const char* prefix, Id id)
{
    return prefix + TypeFor(TypeTag<Id>()).ToText(&id);
}
