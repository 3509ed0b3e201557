#pragma once

#include <string>

/// One line for everybody to read.
class OverlayUi
{
public:
    static void ShowOverlayText(const std::string&, float /*duration*/) {}
};
