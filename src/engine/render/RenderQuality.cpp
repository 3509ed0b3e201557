#include "engine/render/RenderQuality.h"

#include <algorithm>

/// Between too slow and fast enough lies more than one step changes, or the picture would never rest.
void RenderQuality::Adapt(float seconds)
{
    constexpr float slow = 0.019f, fast = 0.010f, step = 0.1f, coarsest = 0.6f;
    constexpr int patience = 30; // pictures
    static float sum = 0;
    static int count = 0;
    sum += std::min(seconds, slow * 2); // a single long one is no reason
    if (++count < patience)
        return;
    const float usual = sum / patience;
    sum = 0;
    count = 0;
    if (usual > slow)
        scale = std::max(scale - step, coarsest);
    else if (usual < fast)
        scale = std::min(scale + step, 1.0f);
}
