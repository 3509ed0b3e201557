#pragma once

#include "engine/ui/Graphic.h"

class Text;

/// Marks a part of a text, from behind.
class TextSelection : public Graphic
{
public:
    static void Describe(Class<TextSelection>& type);

    void Draw(CanvasPen& pen) override;

    std::size_t from = 0, to = 0; // bytes

private:
    Ref<Text> text; // a sibling
};
