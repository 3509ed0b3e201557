#pragma once

#include "engine/render/painters/Gl.h"
#include "engine/render/painters/View.h"

#include <memory>
#include <vector>

/// One program in as many versions as there are kinds of light, so that nobody pays for shadows and lamps
/// that can't be seen there. Each is made when it is first needed.
class LitProgram
{
public:
    explicit LitProgram(std::string name, std::vector<GlProgram::Define> defines = {});
    const GlProgram& Use(int lighting);

private:
    std::string name;
    std::vector<GlProgram::Define> defines;
    std::unique_ptr<GlProgram> versions[Lighting::KindCount];
};
