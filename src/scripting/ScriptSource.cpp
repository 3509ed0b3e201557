/*
 * Reads a script's text through Content and names it by its file's stem: scripts/medic gives
 * medic.
 */
#include "scripting/ScriptSource.h"

#include "engine/content/Content.h"

#include <filesystem>

ScriptSource& ScriptSource::Load(const std::string& file)
{
    auto& source = *new ScriptSource;
    source.file = file;
    source.text = Content::Read(file);
    return source;
}

std::string ScriptSource::GetName() const
{
    return std::filesystem::path(file).stem();
}
