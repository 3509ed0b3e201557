#pragma once

#include "engine/scene/Object.h"

#include <string>

/// A text asset: content:scripts/medic is the file scripts/medic.lua.
class ScriptSource : public Object
{
public:
    static ScriptSource& Load(const std::string& file);
    std::string GetName() const; // of its class, unless somebody says otherwise

    std::string file, text;
};
