#pragma once

#include "engine/scene/Component.h"

#include <string>

/// Tells a level that isn't built from a map where its ways and its cover are stored. It takes both.
class CustomGraphCache : public Component
{
public:
    static void Describe(Class<CustomGraphCache>& type);

    std::string cache, cacheCoverPoints; // files, as content:ways/level.bytes
};
