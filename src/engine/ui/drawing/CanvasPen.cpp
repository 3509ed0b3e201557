/*
 * Turns what graphics draw into quads of four vertices, grouped in batches. Fill and Stamp lead
 * through SetColor to Add, which sends quads through the turned mask if there is one, and AddQuad
 * appends them to the list. Position, art and source are set for each quad or corner, while colour
 * and clip stay in the shared vertex. DrawCanvases makes a pen for every visited graphic, then
 * adds the overlay, and repeats this once if the atlas ran full.
 */
#include "engine/ui/drawing/CanvasPen.h"

#include "engine/scene/Guard.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/drawing/Atlas.h"
#include "engine/ui/drawing/TurnedMask.h"

#include <algorithm>
#include <cmath>

// The matrix columns become right and up, so ToScreen needs no more than two products and a sum.
// The fade and the alpha of the surroundings are both in the tint before any colour is computed.
CanvasPen::CanvasPen(DrawList& list, const Graphic& graphic, const Surroundings& around)
    : list(list), scale(around.canvas->GetScale()), tint(graphic.GetFade()), paint(around.canvas->paint),
      turned(around.turned)
{
    const auto& world = RectOf(graphic).GetWorld();
    origin = {world.position.x, world.position.y};
    right = {world.x.x, world.x.y};
    up = {world.y.x, world.y.y};
    tint.a *= around.alpha;

    Clip(around.clip);
}

CanvasPen::CanvasPen(DrawList& list)
    : list(list), right{1, 0}, up{0, 1}, scale(1), paint(nullptr), turned(nullptr)
{
    Clip({0, 0, Screen::size.x, Screen::size.y});
}

void CanvasPen::Clip(const Rect& place)
{
    const Vector2 low = place.GetMin(), high = place.GetMax();
    const float sides[4] = {low.x, low.y, high.x, high.y};
    std::ranges::transform(sides, corner.clip,
                           [](float side) { return static_cast<short>(std::lround(side)); });
}

void CanvasPen::Fill(const Rect& place, const Color& color)
{
    const Rect white = Atlas::GetWhite();
    // Without a turn the edges run along the pixels, and one quad does.
    if (right.y == 0 && up.x == 0)
        return Stamp(place, white, color);

    // Turned edges get a soft rim, one pixel wide: there the art leads from the clear gap into the white.
    const float half = 0.5f / scale, block = Atlas::whiteSize / 2;
    // Three columns and three rows: at scale 2, a place from 10 to 30 is cut at 9.75, 10.25, 29.75
    // and 30.25, so each rim is half a unit, or one pixel. If the place is narrower than a pixel,
    // the middle part has no positive width and Stamp drops it.
    const float x[4] = {place.x - half, place.x + half, place.x + place.width - half,
                        place.x + place.width + half};
    const float y[4] = {place.y - half, place.y + half, place.y + place.height - half,
                        place.y + place.height + half};
    const float art[4] = {-block - 0.5f, -block + 0.5f, block - 0.5f, block + 0.5f};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            Stamp({x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]},
                  {white.x + art[column], white.y + art[row], art[column + 1] - art[column],
                   art[row + 1] - art[row]},
                  color);
}

void CanvasPen::Stamp(const Rect& place, const Rect& art, const Color& color, Texture* picture)
{
    SetColor(color);
    if (corner.color[3] == 0 || place.width <= 0 || place.height <= 0)
        return;
    // A single point of the atlas is a plain colour, or nothing: most of the screen needn't read the atlas at
    // all.
    const int opacity = !picture && art.GetSize() == Vector2() ? Atlas::GetOpacity(art.GetMin()) : 1;
    if (opacity == 0)
        return;

    const Vector2 low = place.GetMin(), high = place.GetMax();
    // From the lower left corner clockwise; the art below must keep the same order, or it would
    // appear turned or mirrored.
    Vector2 pixels[4] = {ToScreen(low), ToScreen({low.x, high.y}), ToScreen(high), ToScreen({high.x, low.y})};

    const bool isStraight = right == Vector2{scale, 0} && up == Vector2{0, scale};
    // Each edge is rounded by itself, so places that share an edge still meet. A place from 10.1
    // to 10.4 loses its width, as both edges become 10.
    if (isStraight) // or else it would blur
        for (Vector2& pixel : pixels)
            pixel = {std::floor(pixel.x + 0.5f), std::ceil(pixel.y - 0.5f)};
    const Vector2 from = art.GetMin(), to = art.GetMax();
    Add(pixels, {from, {from.x, to.y}, to, {to.x, from.y}}, picture, opacity == 255);
}

void CanvasPen::Quad(const Vector2 (&corners)[4], const Vector2 (&art)[4], const Color& color,
                     Texture* picture)
{
    SetColor(color);
    Add({ToScreen(corners[0]), ToScreen(corners[1]), ToScreen(corners[2]), ToScreen(corners[3])}, art,
        picture);
}

void CanvasPen::SetColor(const Color& color)
{
    // Tint and paint don't change during a pen's life, so an equal colour gives the same bytes.
    // The first lastColor has a red of -1, which ordinary colours don't equal.
    if (color == lastColor)
        return;
    lastColor = color;
    const Color seen = paint ? paint(tint * color) : tint * color;
    const float parts[4] = {seen.r, seen.g, seen.b, seen.a};
    std::ranges::transform(parts, corner.color, [](float part) {
        // Adding a half rounds to the nearest step: 0.5 gives 128.
        return static_cast<unsigned char>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
    });
}

void CanvasPen::Add(const Vector2 (&pixels)[4], const Vector2 (&art)[4], Texture* picture, bool isPlain)
{
    turned ? AddCut(pixels, art, picture, isPlain) : AddQuad(pixels, art, picture, isPlain);
}

/// As a fan of rectangles, each with two corners of its own.
void CanvasPen::AddCut(const Vector2 (&pixels)[4], const Vector2 (&art)[4], Texture* picture, bool isPlain)
{
    std::vector<TurnedMask::Corner> polygon;
    for (int i = 0; i < 4; ++i)
        polygon.push_back({pixels[i], art[i]});
    turned->Cut(polygon);
    // Six corners give the quads 0 1 2 3 and 0 3 4 5. With five, the second is 0 3 4 0, a triangle
    // whose last corner is the first again. Fewer than three give nothing.
    for (std::size_t i = 2; i < polygon.size(); i += 2)
    {
        const auto &a = polygon[0], &b = polygon[i - 1], &c = polygon[i],
                   &d = polygon[(i + 1) % polygon.size()];
        AddQuad({a.pixel, b.pixel, c.pixel, d.pixel}, {a.art, b.art, c.art, d.art}, picture, isPlain);
    }
}

void CanvasPen::AddQuad(const Vector2 (&pixels)[4], const Vector2 (&art)[4], Texture* picture, bool isPlain)
{
    // A batch holds one picture at most, but atlas quads may mix with it: atlas, picture A, atlas,
    // picture B needs two batches. Looking only at the last batch keeps the order in which things
    // were drawn.
    if (list.batches.empty() ||
        (picture && list.batches.back().picture && list.batches.back().picture != picture))
        list.batches.push_back({});
    DrawList::Batch& batch = list.batches.back();
    if (picture)
        batch.picture = picture;
    batch.corners += 4;

    // Tells for each vertex where its colour comes from: 0 the atlas, 1 the batch's picture, 2
    // neither.
    corner.source = isPlain ? 2.0f : picture ? 1.0f : 0.0f;
    for (int i = 0; i < 4; ++i)
    {
        corner.x = pixels[i].x;
        corner.y = pixels[i].y;
        corner.u = art[i].x;
        corner.v = art[i].y;
        list.vertices.push_back(corner);
    }
}

void DrawCanvases(DrawList& list)
{
    struct Drawer : CanvasVisitor
    {
        explicit Drawer(DrawList& list) : list(list) {}
        void Visit(Graphic& graphic, const Surroundings& around) override
        {
            CanvasPen pen(list, graphic, around);
            Guard(graphic, "Draw", [&] { graphic.Draw(pen); });
        }
        DrawList& list;
    };
    // A full atlas begins anew with what is on the screen now. What finds no room even then stays away.
    for (int attempt = 0; attempt < 2; ++attempt)
    {
        if (Atlas::IsFull())
            Atlas::Clear();
        // Quads of a failed attempt point to atlas places that Clear has given up, so the list
        // starts empty each time.
        list.vertices.clear();
        list.batches.clear();
        Drawer drawer(list);
        Canvas::VisitAll(drawer);
        Overlay::Draw(list);
        if (!Atlas::IsFull())
            return;
    }
}
