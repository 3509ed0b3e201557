/*
 * Puts a marker over a capture point, coloured by its owner, and hides it when it is out of view
 * or in the way. Start makes the marker on a canvas shared by all instances. LateUpdate projects
 * the point, places the marker and stores its distance before testing for overlap, because that
 * test compares distances and bounds with the other active arrows.
 */
#include "ui/guides/FlagArrow.h"

#include "core/TeamPaint.h"
#include "engine/render/Camera.h"
#include "engine/scene/Active.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "places/CapturePoint.h"
#include "player/FpsActorController.h"
#include "player/orders/SquadPointUi.h"

void FlagArrow::Describe(Class<FlagArrow>& type)
{
    type.Field("flagArrow", &FlagArrow::flagArrow);
    type.Field("arrowParent", &FlagArrow::arrowParent);
}

void FlagArrow::Start()
{
    // The canvas is static: the first arrow to start makes it, and the others reuse it.
    if (!canvas)
    {
        GameObject& shared = Instantiate(*arrowParent);
        shared.GetComponent<Canvas>().paint = PaintTeam;
        canvas = static_cast<RectTransform&>(shared.GetTransform());
    }
    m_flagArrow = Instantiate(*flagArrow, {.parent = &*canvas}).GetComponent<Graphic>();
    label = m_flagArrow->GetGameObject().FindInChildren<Text>();
    if (label)
        name = label->GetTransform().GetParent()->GetGameObject().GetComponent<Graphic>();
    m_flagArrow->GetGameObject().SetActive(false); // until somebody looks
}

/// Letters are known only once there are all places.
void FlagArrow::WriteName()
{
    const auto& point = GetComponent<CapturePoint>();
    label->text = point.GetLetter() + " " +
                  Texts::GetValue(point.pointName.empty() ? point.shortName : point.pointName);
}

/// While the player chooses where to send his squad, other marks stand there.
void FlagArrow::LateUpdate()
{
    if (!FpsActorController::instance || !m_flagArrow)
        return;
    const Ref<Camera> eye = FpsActorController::instance->fpCamera;
    const Vector3 place = eye->WorldToViewportPoint(GetTransform().GetPosition());
    // Clamp01 leaves a number unchanged only from 0 to 1, so these comparisons test for the
    // picture's edges. The depth is tested as well, since a point behind the eye can also land in
    // that range.
    const bool isInView = eye->IsEnabled() && !SquadPointUi::IsOpen() && place.z > 0 &&
                          Clamp01(place.x) == place.x && Clamp01(place.y) == place.y;
    m_flagArrow->GetGameObject().SetActive(isInView);
    if (!isInView)
        return;
    // An empty text marks a name not yet written, so this happens when the arrow first comes into
    // view.
    if (label && label->text.empty())
        WriteName();
    constexpr Color blue{0, 0, 1, 1}, red{1, 0, 0, 1}, grey{0.42f, 0.42f, 0.42f, 1};
    const int owner = GetComponent<CapturePoint>().owner;
    m_flagArrow->color = owner == 0 ? blue : owner == 1 ? red : grey;
    const Vector2 size = canvas->GetRect().GetSize();
    // Viewport positions count from a corner, these from the middle: 0.75 on a canvas 1920 wide
    // gives 480.
    RectOf(*m_flagArrow).SetAnchoredPosition({(place.x - 0.5f) * size.x, (place.y - 0.5f) * size.y});
    distance = place.z;
    LeaveOutWhatCovers();
}

/// Nearer places come first, and nothing lies on what the player aims at.
void FlagArrow::LeaveOutWhatCovers()
{
    m_flagArrow->GetGameObject().SetActive(!IsInTheWay(RectOf(*m_flagArrow)));
    if (name)
        name->GetGameObject().SetActive(!IsInTheWay(RectOf(*name)));
}

bool FlagArrow::IsInTheWay(const RectTransform& part) const
{
    constexpr float keptClear = 24; // around the crosshair, in the canvas' units
    const Rect bounds = part.GetBounds(), screen = canvas->GetBounds();
    // Converts canvas units to those of the bounds: with a canvas 1080 high whose bounds measure
    // 2160, 24 becomes 48.
    const float clear = keptClear * screen.height / canvas->GetRect().height;
    const Vector2 middle = screen.GetMin() + screen.GetSize() * 0.5f;
    bool isInTheWay = bounds.Overlaps({middle.x - clear, middle.y - clear, 2 * clear, 2 * clear});
    EachActive<FlagArrow>([&](const FlagArrow& other) {
        const auto covers = [&](const Ref<Graphic>& shown) {
            return shown && shown->GetGameObject().IsActive() && RectOf(*shown).GetBounds().Overlaps(bounds);
        };
        // Strictly nearer, so an arrow never gives way to itself, and of two that overlap only the
        // farther one does.
        if (other.distance < distance)
            isInTheWay = isInTheWay || covers(other.m_flagArrow) || covers(other.name);
    });
    return isInTheWay;
}
