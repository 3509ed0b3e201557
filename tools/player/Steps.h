#pragma once

#include <functional>
#include <string>

class Photographer;

/// One thing after the other that the player does: "+W", "2.5", "turn:200,-20", "walk.png".
using Step = std::function<void(Photographer&)>;

Step ReadStep(const std::string& word); // refused if there is no such thing
std::string DescribeSteps();
