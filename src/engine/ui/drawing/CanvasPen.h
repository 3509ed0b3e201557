#pragma once

#include "engine/math/Color.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/drawing/DrawList.h"

/// With it a graphic draws itself, in its own units.
class CanvasPen
{
public:
    CanvasPen(DrawList& list, const Graphic& graphic, const Surroundings& around);
    explicit CanvasPen(DrawList& list); // over the whole screen, in pixels

    float GetScale() const { return scale; } // pixels per unit

    void Fill(const Rect& place, const Color& color);

    /// Art lies in the atlas, counted in pixels, or in a picture, counted in fractions from its top left.
    void Stamp(const Rect& place, const Rect& art, const Color& color, Texture* picture = nullptr);

    /// Any four corners, from the lower left one clockwise.
    void Quad(const Vector2 (&corners)[4], const Vector2 (&art)[4], const Color& color,
              Texture* picture = nullptr);

private:
    Vector2 ToScreen(const Vector2& point) const { return origin + right * point.x + up * point.y; }
    void Clip(const Rect& place);
    void SetColor(const Color& color);
    void Add(const Vector2 (&pixels)[4], const Vector2 (&art)[4], Texture* picture, bool isPlain = false);
    void AddCut(const Vector2 (&pixels)[4], const Vector2 (&art)[4], Texture* picture, bool isPlain);
    void AddQuad(const Vector2 (&pixels)[4], const Vector2 (&art)[4], Texture* picture, bool isPlain);

    DrawList& list;
    Vector2 origin, right, up; // the graphic's world matrix
    float scale;
    Color tint;
    Color (*paint)(const Color& color);
    const TurnedMask* turned;
    Color lastColor{-1, 0, 0, 0};
    DrawList::Vertex corner{}; // what all corners share
};
