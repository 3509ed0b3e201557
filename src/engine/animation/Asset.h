#pragma once

#include "engine/scene/Content.h"

template <class T>
T& GetAsset(const std::string& path)
{
    return Content::Get<T>(path);
}
