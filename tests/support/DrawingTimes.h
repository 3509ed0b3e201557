#pragma once

#include <functional>
#include <string>

/// How long pictures take. Processor time hardly depends on what else the machine does: this thread makes the
/// corners, the workers of a software renderer the pixels.
class DrawingTimes
{
public:
    void Measure(const std::function<void()>& draw);
    void Print(const std::string& name) const;

private:
    int pictures = 0;
    double first = 0, best = 1e9, main = 0, workers = 0; // milliseconds
};
