#pragma once

#include "engine/ui/layout/LayoutGroup.h"

/// Children in cells of one size, row by row.
class GridLayout : public LayoutGroup
{
public:
    static void Describe(Class<GridLayout>& type);

    Vector2 cell{100, 100}, spacing;
    int columns = 0; // 0: as many as fit

protected:
    float Measure(int axis) const override;
    void ArrangeChildren(int axis, float space) override;

private:
    int CountColumns() const;
};
