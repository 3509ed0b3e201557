#pragma once

#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"

#include <vector>

/// The mean of the last samples. It starts full of zeros.
template <class E>
class MeanFilterOf
{
public:
    explicit MeanFilterOf(int taps) : queue(taps > 1 ? taps : 1) {}

    E Tick(const E& input)
    {
        queueSum = queueSum - queue[oldest] + input;
        queue[oldest] = input;
        oldest = (oldest + 1) % queue.size();
        return Value();
    }
    E Value() const { return queueSum / static_cast<float>(queue.size()); }

private:
    std::vector<E> queue;
    std::size_t oldest = 0;
    E queueSum{};
};

using MeanFilter = MeanFilterOf<float>;
using MeanFilterVector2 = MeanFilterOf<Vector2>;
using MeanFilterVector3 = MeanFilterOf<Vector3>;
