/*
 * Swaps an element's present place, visibility and font size with the stored ones. As the old
 * values are kept in the same fields, a second Exchange brings them back.
 */
#include "ui/TouchPlace.h"

#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "player/keys/TamberInput.h"

#include <utility>

void TouchPlace::Describe(Class<TouchPlace>& type)
{
    type.Field("anchor", &TouchPlace::anchor);
    type.Field("pivot", &TouchPlace::pivot);
    type.Field("position", &TouchPlace::position);
    type.Field("size", &TouchPlace::size);
    type.Field("fontSize", &TouchPlace::fontSize);
    type.Field("isSeen", &TouchPlace::isSeen);
}

bool TouchPlace::UsesFingers()
{
    return TamberInput::UsesFingers();
}

void TouchPlace::Exchange()
{
    if (size != Vector2())
    {
        RectTransform& rect = RectOf(*this);
        // All four old values are read before the first new one is set, so what is stored is the
        // whole former place.
        const Anchors newAnchors = std::exchange(anchor, rect.GetAnchors());
        const Spot newPivot = std::exchange(pivot, Spot{rect.GetPivot()});
        const Vector2 newPosition = std::exchange(position, rect.GetAnchoredPosition()),
                      newSize = std::exchange(size, rect.GetSizeDelta());
        rect.SetAnchors(newAnchors.min, newAnchors.max);
        rect.SetPivot(newPivot);
        rect.SetAnchoredPosition(newPosition);
        rect.SetSizeDelta(newSize);
    }
    const Ref<Graphic> graphic = FindComponent<Graphic>();
    if (!graphic)
        return;
    const bool wasSeen = graphic->IsEnabled();
    graphic->SetEnabled(std::exchange(isSeen, wasSeen));
    // Reached only with a Graphic. A fontSize of 0 leaves the text alone, and since nothing is
    // then stored, it does so the next time too.
    if (const Ref<Text> text = FindComponent<Text>(); text && fontSize > 0)
        std::swap(text->fontSize, fontSize);
}
