/*
 * Turns the pull of a finger into -1, 0 or 1 on each axis. A touch is treated as a drag at once:
 * OnDrag measures the pull from the middle of mImgBg, and Turn picks the direction. The values
 * stay until another drag changes them, or until a lift or OnDisable clears them.
 */
#include "player/touch/InputJoyStick.h"

#include "engine/files/Preferences.h"
#include "engine/math/Maths.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "player/touch/InputButtons.h"
#include "player/touch/StickPull.h"

#include <algorithm>

void InputJoyStick::Describe(Class<InputJoyStick>& type)
{
    type.Field("mImgBg", &InputJoyStick::mImgBg);
    type.Field("mImgCenter", &InputJoyStick::mImgCenter);
    type.Field("mRadius", &InputJoyStick::mRadius);
    type.Field("criticalValue", &InputJoyStick::criticalValue);
    type.Field("FixedBackGround", &InputJoyStick::FixedBackGround);
}

void InputJoyStick::Awake()
{
    // A second stick removes its own object and leaves ins pointing at the first.
    if (ins)
        return DestroyNow(GetGameObject());
    ins = *this;
    setMode(Preferences::GetInt("OperationSetting") == 1 ? 1 : 2);
}

void InputJoyStick::Start()
{
    originalPosition = GetTransform().GetPosition();
}

void InputJoyStick::setMode(int mode)
{
    // Any other number keeps the present choice and merely applies it to the images again.
    if (mode == 1 || mode == 2)
        isUsingStick = mode == 2;
    mImgBg->SetEnabled(isUsingStick);
    mImgCenter->SetEnabled(isUsingStick);
}

void InputJoyStick::SyncFromSettings()
{
    setMode(Preferences::GetInt("OperationSetting") == 2 ? 2 : 1);
}

float InputJoyStick::StickY() const
{
    // While running is on, the thumb's own ahead and back don't count. StickX still does, so a
    // runner can veer.
    return InputRun::IsPressed() ? 1 : mStickY;
}

void InputJoyStick::OnDisable()
{
    mStickX = mStickY = 0;
    mIsDown = false;
}

void InputJoyStick::OnPointerDown(const PointerEvent& event)
{
    // This has to come before OnDrag, which would otherwise measure the first pull from the
    // stick's old place.
    if (!FixedBackGround)
        GetTransform().SetPosition({event.position.x, event.position.y, 0});
    originalPosition = GetTransform().GetPosition();
    mIsDown = true;
    OnDrag(event);
}

void InputJoyStick::OnPointerUp(const PointerEvent&)
{
    mImgCenter->GetTransform().SetPosition(mImgBg->GetTransform().GetPosition());
    if (!FixedBackGround)
        GetTransform().SetPosition(originalPosition);
    mStickX = mStickY = 0;
    mIsDown = false;
}

void InputJoyStick::OnDrag(const PointerEvent& event)
{
    const StickPull pull(*mImgBg, mRadius, event);
    mImgCenter->GetTransform().SetPosition(pull.middle + ClampLength(pull.way, pull.reach));
    mStickX = 0;
    // The limit grows with the screen: at a width of 2272 reach is 140, so with the usual values a
    // pull of up to 28 pixels is no new direction. There a -1 in mStickY becomes 0, while a 1
    // stays.
    if (Length(pull.way) / pull.reach > criticalValue)
        Turn(pull.angle);
    else
        mStickY = std::max(mStickY, 0.0f); // a push ahead goes on until the finger lifts
}

void InputJoyStick::Turn(float angle)
{
    struct Sector
    {
        float from, to; // degrees, both included
        float x, y;
    };
    // Neighbours share their borders and the first match wins, so the straight directions come
    // before the diagonals: exactly 60 degrees is ahead, 59 is ahead and right. Right needs two
    // entries because the angle wraps around there.
    static constexpr Sector sectors[]{{60, 120, 0, 1},   {0, 30, 1, 0},      {330, 360, 1, 0},
                                      {150, 210, -1, 0}, {240, 300, 0, -1},  {30, 60, 1, 1},
                                      {300, 330, 1, -1}, {210, 240, -1, -1}, {120, 150, -1, 1}};
    const auto found = std::ranges::find_if(
        sectors, [&](const Sector& sector) { return angle >= sector.from && angle <= sector.to; });
    if (found == std::end(sectors))
        Log(LogKind::Error, "stick angle error " + std::to_string(angle));
    mStickX = found == std::end(sectors) ? 0 : found->x;
    mStickY = found == std::end(sectors) ? 0 : found->y;
}
