/*
 * Looks through everything drawn on the canvases and complains of text that can't be read well:
 * cut off, too large for its place, unfilled, untranslated or written over. The Reader visits the
 * graphics one by one and takes later ones to lie on top of earlier ones. It keeps the writings
 * still in sight, drops those that something opaque covers, and tests each new one against the
 * table of faults and then against the ones it has kept.
 */
#include "chance/Scrawl.h"

#include "chance/Gambler.h"

#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"

#include <algorithm>

namespace
{
constexpr float slack = 3; // pixels

/// Words as they stand on the screen.
struct Writing
{
    Writing(const Text& text, const Rect& clip);

    const Text* text;
    std::string path;
    Rect room, place; // their rectangle, and what they need
    Rect clip;        // what lies outside isn't seen
};

Writing::Writing(const Text& text, const Rect& clip)
    : text(&text), path(text.GetGameObject().GetPath()), room(RectOf(text).GetBounds()), clip(clip)
{
    // The free space is shared out by the alignment and is negative for text that is too large. In
    // a room from 100 to 300, centred text 80 wide starts at 160, and text 260 wide starts at 70
    // and sticks out on both sides.
    const TextBlock& block = text.GetBlock();
    const Vector2 free = room.GetSize() - Vector2{block.width, block.GetHeight()};
    place = {room.x + free.x * text.align.x, room.y + free.y * text.align.y, block.width, block.GetHeight()};
}

// Axis 0 is across, 1 is up and down. A list excuses only the direction in which it scrolls.
bool IsOutside(const Writing& it, int axis)
{
    const bool floats = it.path.find("/Plate/") != it.path.npos; // above somebody who may walk away
    const Ref<ScrollRect> list = it.text->GetGameObject().FindInParents<ScrollRect>();
    const bool canBeScrolled = list && (axis ? list->vertical : list->horizontal);
    return !floats && !canBeScrolled &&
           (it.place.GetMin()[axis] < it.clip.GetMin()[axis] - slack ||
            it.place.GetMax()[axis] > it.clip.GetMax()[axis] + slack);
}

bool IsLarger(const Writing& it, int axis, float share)
{
    const float room = it.room.GetSize()[axis];
    // A room of 1 or less sets no real limit and is passed over. With a share of 1.3, a room 40
    // high allows text up to 55: 52 and the slack.
    return room > 1 && it.place.GetSize()[axis] > room * share + slack;
}

// A writing is held against every row, so it may get several complaints. "{0" in the words is a
// placeholder that nothing has filled.
const struct
{
    const char* fault;
    bool (*isTrue)(const Writing& it);
} scrawls[]{
    {"is cut off at the side", [](const Writing& it) { return IsOutside(it, 0); }},
    {"is cut off above or below", [](const Writing& it) { return IsOutside(it, 1); }},
    {"is wider than its place", [](const Writing& it) { return IsLarger(it, 0, 1); }},
    {"is higher than its place", [](const Writing& it) { return IsLarger(it, 1, 1.3f); }},
    {"has a gap", [](const Writing& it) { return it.text->GetWords().find("{0") != std::string::npos; }},
    {"isn't translated",
     [](const Writing& it) {
         return it.text->tags && Texts::language == "en" && it.path.find("Languages/") == it.path.npos &&
                Texts::HasChinese(it.text->GetWords());
     }},
};

class Reader : public CanvasVisitor
{
public:
    explicit Reader(Gambler& gambler) : gambler(gambler) {}

    void Visit(Graphic& graphic, const Surroundings& around) override
    {
        constexpr float faint = 0.1f, veil = 0.5f;
        // The three factors multiply: 0.8 times 0.5 leaves 0.4, too little for a picture to hide
        // what is below it, but enough for text to be read.
        const float alpha = around.alpha * graphic.color.a * graphic.GetFade().a;
        const auto* const text = dynamic_cast<const Text*>(&graphic);
        if (!text && alpha > veil)
            Cover(Intersect(RectOf(graphic).GetBounds(), around.clip));
        else if (text && alpha > faint && !around.turned && !text->GetWords().empty())
            Read({*text, around.clip});
    }

private:
    void Cover(const Rect& place)
    {
        // A touch is enough to drop the whole writing, so text in a window isn't held against the
        // page behind it.
        std::erase_if(seen, [&](const Writing& one) { return one.place.Overlaps(place); });
    }

    void Read(const Writing& writing)
    {
        // Such text is spared the table, but not the test for overlaps.
        const bool followsCursor = writing.path.ends_with("/View/Writing");
        for (const auto& [fault, isTrue] : scrawls)
            if (!followsCursor && isTrue(writing))
                Complain(writing, fault);
        // Only the parts inside both clips count. For a new writing 20 high, the overlap must be
        // more than 3 wide and 6 high.
        for (const Writing& other : seen)
            if (const Rect both =
                    Intersect(Intersect(other.place, other.clip), Intersect(writing.place, writing.clip));
                both.width > slack && both.height > writing.place.height * 0.3f)
                Complain(writing, "is written over " + other.path);
        seen.push_back(writing);
    }

    void Complain(const Writing& writing, const std::string& fault)
    {
        gambler.Complain(writing.path + " " + fault + ": " + writing.text->GetWords().substr(0, 60));
    }

    Gambler& gambler;
    std::vector<Writing> seen;
};
} // namespace

void LookForScrawl(Gambler& gambler)
{
    gambler.Run(0.7f); // whatever has opened is on its way
    if (Screen::notch > Screen::size.x * 0.05f)
        return; // the options have made a small window of his phone
    // The rectangles are read from the layout, so it has to be up to date before the visit.
    Canvas::ArrangeAll();
    Reader reader(gambler);
    Canvas::VisitAll(reader);
}
