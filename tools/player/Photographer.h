#pragma once

#include "engine/render/painters/Painter.h"
#include "engine/scene/Ref.h"

#include <string>

class Picture;

/// Draws what is on the player's screen into files.
class Photographer
{
public:
    void Shoot(const std::string& file);
    void Measure(int frames); // the battle goes on meanwhile

private:
    Painter painter;
    Ref<Picture> picture;
};
