#pragma once

#include "engine/math/Vector2.h"
#include "engine/ui/layout/Layout.h"

/// States what its rectangle wants, whatever the other components there say.
class LayoutElement : public LayoutPart
{
public:
    static void Describe(Class<LayoutElement>& type);

    void OnEnable() override;
    void OnDisable() override;
    SizeWish GetWish(int axis) const override { return {least[axis], preferred[axis], flexible[axis]}; }
    int GetLayoutPriority() const override { return priority; }

    Vector2 least{-1, -1}, preferred{-1, -1}, flexible{-1, -1};
    int priority = 1;
    bool ignoreLayout = false; // the group leaves it where it is
};
