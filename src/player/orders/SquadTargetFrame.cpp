/*
 * Picks the enemy that a target order means and draws a frame around him. FindTarget scores
 * visible enemies near the middle of the view, Measure gives the chosen one a size in metres and a
 * label, and FrameTarget projects that size onto the screen. During the flash, FrameTarget keeps
 * the last target but still follows his movement.
 */
#include "battle/ActorManager.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "player/orders/SquadPointUi.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>

namespace
{
struct Target
{
    Vector3 middle;
    float width, height; // metres
    std::string label;
};

Vector3 GetAimPoint(const Actor& soldier)
{
    // All who sit in one vehicle share its lock point, so they are aimed at and framed as one.
    return soldier.IsSeated() ? soldier.seat->vehicle->GetLockPoint().GetPosition()
                              : soldier.CenterPosition();
}

Target Measure(const Actor& soldier)
{
    const Vector3 middle = GetAimPoint(soldier);
    if (soldier.IsSeated())
    {
        // Small vehicles still get a frame of 3 m; one with a size of 5 gets 5.
        const float side = std::max(3.0f, soldier.seat->vehicle->avoidanceSize.x);
        return {middle, side, side, Texts::GetValue("攻击 ") + Texts::GetValue(soldier.seat->vehicle->name)};
    }
    const std::string label = Texts::GetValue("攻击士兵");
    // Checked before the stance, which says nothing about the shape of somebody lying fallen.
    if (soldier.fallenOver)
        return {middle, 1.4f, 1.4f, label};
    switch (soldier.stance)
    {
    case Stance::Crouch:
        return {middle, 0.8f, 1.2f, label};
    case Stance::Prone:
        return {middle, 1.5f, 0.7f, label};
    default:
        return {middle, 0.7f, 1.9f, label};
    }
}
} // namespace

/// The enemy who is near and close to the middle of the picture; those in vehicles first.
Ref<Actor> SquadPointUi::FindTarget(const Camera& eye)
{
    const Vector3 place = eye.GetTransform().GetPosition(), ahead = eye.GetTransform().GetForward();
    // The cone narrows with the zoom: a field of view of 60 allows 60 * 0.2 = 12 degrees from the
    // middle.
    const float edge = std::cos(eye.fieldOfView * TARGET_SELECTION_CAMERA_FOV_MULTIPLIER / degreesPerRadian);
    Ref<Actor> best;
    float lowest = infinity;
    // Relies on the two teams being numbered 0 and 1.
    for (const Ref<Actor>& enemy : ActorManager::AliveActorsOnTeam(1 - ActorManager::instance->player->team))
    {
        const Vector3 way = GetAimPoint(*enemy) - place;
        const float middle = Dot(Normalize(way), ahead);
        // The angle is tested first, so visibility is asked only for enemies inside the cone.
        if (middle <= edge || !ActorManager::ActorsCanSeeEachOther(*ActorManager::instance->player, *enemy))
            continue;
        // The lowest score wins. A soldier at 100 m in the exact middle scores 50 and beats one at
        // 60 m on the edge of the cone, who scores 60; one in a vehicle at 120 m in the middle
        // scores 20 and beats both.
        const float score =
            Length(way) - TARGET_SELECTION_MAX_CENTER_DISTANCE_BONUS * Clamp01((middle - edge) / (1 - edge)) -
            (enemy->IsSeated() ? TARGET_SELECTION_VEHICLE_DISTANCE_BONUS : 0);
        if (score < lowest)
        {
            lowest = score;
            best = enemy;
        }
    }
    return best;
}

void SquadPointUi::FrameTarget(const Camera& eye, float scale)
{
    if (!IsFlashing())
        aimActor = FindTarget(eye);
    targetSelector->SetActive(static_cast<bool>(aimActor));
    selectorLabel->SetActive(static_cast<bool>(aimActor));
    if (!aimActor)
        return;
    const Target target = Measure(*aimActor);
    // Half the size along the camera's own axes, so the frame faces the viewer from any side.
    const Vector3 up = eye.GetTransform().GetUp() * (target.height / 2),
                  right = eye.GetTransform().GetRight() * (target.width / 2),
                  middle = eye.WorldToViewportPoint(target.middle),
                  corner = eye.WorldToViewportPoint(target.middle + up + right);
    // These are half sizes too. On a 1920 by 1080 screen the minimum is 0.03 across and about
    // 0.053 up, both near 58 pixels, so a far target gets a square.
    const float width = std::max(corner.x - middle.x, MIN_TARGET_VIEWPORT_SIZE),
                height =
                    std::max(corner.y - middle.y, MIN_TARGET_VIEWPORT_SIZE * Screen::size.x / Screen::size.y);
    selector->SetAnchors({middle.x - width, middle.y - height}, {middle.x + width, middle.y + height});
    // With no offset and no extra size, the selector fills exactly the area between its anchors.
    selector->SetAnchoredPosition({});
    selector->SetSizeDelta({});
    selector->SetLocalScale(Vector3::one * scale);
    text->text = target.label;
}
