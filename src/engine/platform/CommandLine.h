#pragma once

#include <string>
#include <vector>

/// The arguments that the program was started with, its own path first.
class CommandLine
{
public:
    static inline std::vector<std::string> arguments;
};
