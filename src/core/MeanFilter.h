#pragma once

#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"

#include <span>
#include <vector>

/// The mean of the last samples, which somebody else keeps. They start as zeros.
template <class E>
struct RunningMean
{
    E Tick(std::span<E> samples, const E& input)
    {
        sum = sum - samples[oldest] + input;
        samples[oldest] = input;
        oldest = (oldest + 1) % samples.size();
        return Get(samples);
    }
    E Get(std::span<const E> samples) const { return sum / static_cast<float>(samples.size()); }

    std::size_t oldest = 0;
    E sum{};
};

/// The mean of the last samples. It starts full of zeros.
template <class E>
class MeanFilterOf
{
public:
    explicit MeanFilterOf(int taps) : queue(taps > 1 ? taps : 1) {}

    E Tick(const E& input) { return mean.Tick(queue, input); }
    E Value() const { return mean.Get(queue); }

private:
    std::vector<E> queue;
    RunningMean<E> mean;
};

using MeanFilter = MeanFilterOf<float>;
using MeanFilterVector2 = MeanFilterOf<Vector2>;
using MeanFilterVector3 = MeanFilterOf<Vector3>;
