#pragma once

#include "engine/ui/layout/LayoutGroup.h"

/// Children one after the other. Each gets the size it wishes, or keeps its own; flexible ones share the
/// rest.
class RowLayout : public LayoutGroup
{
public:
    static void Describe(Class<RowLayout>& type);

    float spacing = 0;
    bool stretch = false; // across the row

protected:
    explicit RowLayout(int along) : along(along) {}
    float Measure(int axis) const override;
    void ArrangeChildren(int axis, float space) override;

private:
    void ArrangeAlong(float space);
    void ArrangeAcross(float space);

    const int along; // the axis of the row
};

class HorizontalLayout : public RowLayout
{
public:
    static void Describe(Class<HorizontalLayout>&) {}

    HorizontalLayout() : RowLayout(0) {}
};

class VerticalLayout : public RowLayout
{
public:
    static void Describe(Class<VerticalLayout>&) {}

    VerticalLayout() : RowLayout(1) {}
};
