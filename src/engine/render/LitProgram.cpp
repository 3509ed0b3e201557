/*
 * Builds a shader program once for each combination of lighting flags, when it is first used, and
 * keeps it for later calls.
 */
#include "engine/render/LitProgram.h"

#include <algorithm>
#include <string_view>

LitProgram::LitProgram(std::string name, std::vector<GlProgram::Define> defines)
    : name(std::move(name)), defines(std::move(defines))
{
}

const GlProgram& LitProgram::Use(int lighting)
{
    std::unique_ptr<GlProgram>& version = versions[lighting];
    if (!version)
    {
        std::vector<GlProgram::Define> all = defines;
        // Lighting that is off forces the flag to 0. Lighting that is on leaves a given define
        // alone, so one given as 0 stays off in every version.
        const auto set = [&](const char* flag, bool isOn) {
            const auto given = std::ranges::find(all, std::string_view(flag), &GlProgram::Define::first);
            if (given == all.end())
                all.emplace_back(flag, isOn);
            else if (!isOn)
                given->second = 0;
        };
        set("SHADOWS", lighting & Lighting::Shadows);
        set("LAMPS", lighting & Lighting::Lamps);
        version = std::make_unique<GlProgram>(name, all);
    }
    version->Use();
    return *version;
}
