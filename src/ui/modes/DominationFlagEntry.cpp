/*
 * Shows one capture point in a row of flags. Initialize must run first: it stores the point that
 * Update and the colour routine both read. From then on Update sets the owner's colour each frame
 * and turns the ring while a living player is in the battle, and the routine fades the same image
 * on its own clock.
 */
#include "ui/modes/DominationFlagEntry.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/ColorScheme.h"
#include "core/Extensions.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "places/CapturePoint.h"
#include "player/FpsActorController.h"

#include <cmath>

void DominationFlagEntry::Describe(Class<DominationFlagEntry>& type)
{
    type.Field("flagImage", &DominationFlagEntry::flagImage);
    type.Field("circleEdge", &DominationFlagEntry::circleEdge);
}

void DominationFlagEntry::Initialize(CapturePoint& place)
{
    flag = place;
    if (const Ref<Text> name = GetGameObject().FindInChildren<Text>())
        name->text = place.GetLetter();
    StartRoutine(UpdateColorRoutine());
}

void DominationFlagEntry::Update()
{
    UpdateColor();
    if (!CurrentBattle::IsSpectating() && ActorManager::PlayerIsAlive())
        Point();
}

void DominationFlagEntry::UpdateColor()
{
    flagImage->color = ColorScheme::TeamColor(flag->owner);
}

void DominationFlagEntry::Point()
{
    const Ref<Camera> camera = FpsActorController::instance->GetActiveCamera();
    if (!camera)
        return;
    const Vector3 ahead = ToGround(camera->GetTransform().GetForward()),
                  way = ToGround(flag->GetTransform().GetPosition() - camera->GetTransform().GetPosition());
    // The signed angle on the ground from the view to the flag. Looking along +z at a flag towards
    // +x, the cross product's y is 1 and the dot product 0, which gives 90; the minus below turns
    // the ring clockwise, to the right.
    const float yaw = std::atan2(Cross(ahead, way).y, Dot(ahead, way)) * degreesPerRadian;
    circleEdge->GetTransform().SetLocalRotation(Quaternion::Euler({0, 0, -yaw}));
}

/// It flashes while somebody takes it or it is fought over.
Routine DominationFlagEntry::UpdateColorRoutine()
{
    for (bool flash = false;;)
    {
        const bool isTaken = flag->owner != flag->pendingOwner;
        if (!isTaken && !flag->isContested)
        {
            flagImage->CrossFadeColor({1, 1, 1, 1}, 0.1f, false, true);
            // The next flash thus begins with the other colour, not with white.
            flash = false;
            co_await Seconds(0.2f);
            continue;
        }
        flash = !flash;
        // A change of owner wins over a mere fight, which flashes in the colour of team -1.
        const Color other = ColorScheme::TeamColor(isTaken ? flag->pendingOwner : -1);
        flagImage->CrossFadeColor(flash ? other : Color(1, 1, 1, 1), 0.3f, false, true);
        co_await Seconds(0.5f);
    }
}
