#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/ui/layout/Anchors.h"

/// Where a part of the battle's display lies while the player uses his thumbs, which need the lower corners.
/// Without a size only the other values count.
class TouchPlace : public Behaviour
{
public:
    static void Describe(Class<TouchPlace>& type);

    static bool UsesFingers(); // rather than mouse and keys
    void Exchange();           // with the place it has now

    Anchors anchor;
    Spot pivot{{0.5f, 0.5f}};
    Vector2 position, size;
    float fontSize = 0; // of a text; 0: as it is
    bool isSeen = true; // its own picture or text
};
