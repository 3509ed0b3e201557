#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

/// Knows what glass reflects to an eye within its box. Elsewhere it reflects the sky.
class ReflectionProbe : public Component
{
public:
    static void Describe(Class<ReflectionProbe>& type);
    static const ReflectionProbe* Find(const Vector3& eye); // none: it is in no box

    /// Looks around, once; until then it knows nothing. Without a window nothing happens.
    void Render();

    Vector3 size{10, 10, 10}; // of the box around its object, in metres

    static constexpr Vector3 directions[]{{1, 0, 0},  {-1, 0, 0}, {0, 1, 0},
                                          {0, -1, 0}, {0, 0, 1},  {0, 0, -1}};
    Vector3 seen[6]; // linear light from each direction
    bool knows = false;
};
