#pragma once

#include "engine/math/Color.h"
#include "engine/math/Rect.h"

class CanvasPen;

/// What is written over the whole screen for one frame, without any object: debug texts, blackouts. Pixels
/// count from the upper left corner here.
class Overlay
{
public:
    static void Write(float x, float y, const std::string& text, const Color& color = {}, int size = 14,
                      float align = 0); // 0: it begins there, 1: it ends there
    static void Fill(const Rect& place, const Color& color);
    static void Fill(const Color& color); // all of the screen

    static void Clear(); // once a frame
    static void Draw(struct DrawList& list);
};
