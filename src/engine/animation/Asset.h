/*
 * Hands back an asset of the wanted type straight from the content store.
 */
#pragma once

#include "engine/content/Content.h"

template <class T>
T& GetAsset(const std::string& path)
{
    return Content::Get<T>(path);
}
