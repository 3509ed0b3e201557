/*
 * Turns objects with a wind. WindDirection makes up its own: at random intervals it draws a new
 * turning acceleration, from which Update derives speed, then offset, then the rotation. Windvane
 * follows the direction that Wind reports, smoothly, and begins already aligned with it.
 */
#include "level/scenery/WindDirection.h"

#include "engine/math/Maths.h"
#include "engine/math/Random.h"
#include "engine/render/Wind.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

void WindDirection::Describe(Class<WindDirection>& type)
{
    type.Field("maxOffset", &WindDirection::maxOffset);
    type.Field("acceleration", &WindDirection::acceleration);
    type.Field("drag", &WindDirection::drag);
    type.Field("minChangeTime", &WindDirection::minChangeTime);
    type.Field("maxChangeTime", &WindDirection::maxChangeTime);
}

void WindDirection::Awake()
{
    origin = GetTransform().GetRotation();
}

void WindDirection::ChangeWind()
{
    turnAcceleration = {Random::Range(-acceleration, acceleration),
                        Random::Range(-acceleration, acceleration)};
    nextChangeTimestamp = Time::now + Random::Range(minChangeTime, maxChangeTime);
}

void WindDirection::Update()
{
    if (Time::now >= nextChangeTimestamp)
        ChangeWind();
    // Drag bounds the speed: with an acceleration of 100 and a drag of 5 it settles at 20 degrees
    // a second.
    turnSpeed += (turnAcceleration - turnSpeed * drag) * Time::delta;
    offset += turnSpeed * Time::delta;
    // Only the offset is held at the limit; the speed stays, so the object rests there until the
    // speed changes sign.
    offset.x = std::clamp(offset.x, -maxOffset.x, maxOffset.x);
    offset.y = std::clamp(offset.y, -maxOffset.y, maxOffset.y);
    GetTransform().SetRotation(origin * Quaternion::Euler({offset.x, offset.y, 0}));
}

void Windvane::Describe(Class<Windvane>& type)
{
    type.Field("slowness", &Windvane::slowness);
}

namespace
{
float GetWindAngle() // of an x axis that points along it
{
    const Vector3 wind = Wind::Get();
    // Wind along x gives 0, wind along z gives -90.
    return -std::atan2(wind.z, wind.x) * degreesPerRadian;
}
} // namespace

void Windvane::Start()
{
    angle = GetWindAngle();
}

void Windvane::Update()
{
    // DeltaAngle finds the short way round: from 170 to a wind at -170 it is 20, so the goal is
    // 190 and the vane doesn't swing back through 0.
    angle = SmoothDamp(angle, angle + DeltaAngle(angle, GetWindAngle()), speed, slowness, Time::delta);
    GetTransform().SetRotation(Quaternion::Euler({0, angle, 0}));
}
