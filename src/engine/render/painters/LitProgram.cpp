/*
 * Compiles a variant of one shader program the first time its kind of light is asked for, keeps
 * it, and makes it current on every call.
 */
#include "engine/render/painters/LitProgram.h"

#include "engine/ui/Screen.h"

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
        // 2: soft shadows, and lamplight for each pixel of the ground
        const int finest = Screen::hasCard ? 2 : 1;
        // With both bits set, a graphics card gives SHADOWS 2 and LAMPS 2, software 1 and 1.
        all.emplace_back("SHADOWS", lighting & Lighting::Shadows ? finest : 0);
        all.emplace_back("LAMPS", lighting & Lighting::Lamps ? finest : 0);
        version = std::make_unique<GlProgram>(name, all);
    }
    version->Use();
    return *version;
}
