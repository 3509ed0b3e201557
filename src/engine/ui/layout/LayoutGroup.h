#pragma once

#include "engine/math/Rect.h"
#include "engine/ui/layout/Anchors.h"
#include "engine/ui/layout/Layout.h"

#include <vector>

/// Space along the four sides.
struct Padding
{
    static void Describe(Class<Padding>& type);

    float left = 0, right = 0, top = 0, bottom = 0;
};

/// Places its object's active children, and can make the object as large as they are.
class LayoutGroup : public LayoutPart
{
public:
    static void Describe(Class<LayoutGroup>& type);

    void Awake() override;
    void OnDestroy() override;
    void Arrange(int axis);
    SizeWish GetWish(int axis) const override; // that of what lies inside, if it adapts to that

    Padding padding;
    Spot align{{0, 1}};                       // of all children together, or of each across a row
    bool fitWidth = false, fitHeight = false; // adapts to what lies inside

protected:
    std::vector<RectTransform*> GetPlaced() const;
    float GetPadding(int axis) const;
    static void PlaceChild(RectTransform& child, int axis, float from, float size); // from left or top

    virtual float Measure(int) const { return -1; } // all children and the padding; below 0: nothing is there
    virtual void ArrangeChildren(int axis, float space) = 0;
};
