#pragma once

#include "engine/ui/layout/LayoutGroup.h"

/// Makes its rectangle as large as the text or picture on it wishes.
class SizeFitter : public LayoutGroup
{
public:
    static void Describe(Class<SizeFitter>&) {}

    SizeFitter() { fitWidth = fitHeight = true; }

protected:
    void ArrangeChildren(int, float) override {}
};
