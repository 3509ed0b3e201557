#pragma once

#include <string>

/// Lives while something is loaded. Whatever refers back to it meanwhile throws ContentError.
class LoadingStep
{
public:
    explicit LoadingStep(const std::string& what);
    ~LoadingStep();
    LoadingStep(const LoadingStep&) = delete;
};
