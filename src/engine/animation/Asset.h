#pragma once

#include "engine/files/ContentError.h"
#include "engine/scene/Content.h"

/// What lies at a path like "soldiers/clips/run", read when it is first asked for.
template <class T>
T& GetAsset(const std::string& path)
{
    Object* const found = Content::Find(path);
    if (!found)
        return T::Load(Content::Read(path + ".json"), path);
    if (T* const asset = dynamic_cast<T*>(found))
        return *asset;
    throw ContentError("is something else").InFile(path);
}
