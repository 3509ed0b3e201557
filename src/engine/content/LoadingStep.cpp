/*
 * Keeps the names of everything that is being loaded on one stack, so that circles and endless
 * chains end in a ContentError instead of a stack overflow.
 */
#include "engine/content/LoadingStep.h"

#include "engine/files/ContentError.h"

#include <algorithm>
#include <vector>

namespace
{
std::vector<std::string> steps; // each refers to the next
} // namespace

LoadingStep::LoadingStep(const std::string& what)
{
    std::string round;
    // If a, b and c are being loaded and b comes again, the message says "b -> c -> b".
    for (auto step = std::ranges::find(steps, what); step != steps.end(); ++step)
        round += *step + " -> ";
    if (!round.empty())
        throw ContentError("it leads back to itself: " + round + what);
    constexpr std::size_t most = 50; // the stack has an end
    if (steps.size() == most)
        throw ContentError("it leads through more than " + std::to_string(most) + " files");
    // This comes last because a constructor that throws gets no destructor call, and nothing would
    // take the name off again.
    steps.push_back(what);
}

LoadingStep::~LoadingStep()
{
    steps.pop_back();
}
