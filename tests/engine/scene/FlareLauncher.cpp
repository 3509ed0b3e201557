/*
 * Fires salvos of flares one after another. Fire is a routine that waits for FireSalvo to finish
 * before it goes on, and FireSalvo spreads its flares over time by waiting after each.
 */
#include "FlareLauncher.h"

#include "Flare.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"

void Describe(Enum<FlarePattern>& type)
{
    type.Value("Column", FlarePattern::Column);
    type.Value("Fan", FlarePattern::Fan);
}

void Salvo::Describe(Class<Salvo>& type)
{
    type.Field("flares", &Salvo::flares);
    type.Field("pause", &Salvo::pause);
    type.Field("pattern", &Salvo::pattern);
}

void FlareLauncher::Describe(Class<FlareLauncher>& type)
{
    type.Field("flare", &FlareLauncher::flare);
    type.Field("salvos", &FlareLauncher::salvos);
    type.Field("speed", &FlareLauncher::speed).Edit(1).Range(5, 100);
    type.Method("Fire", &FlareLauncher::Fire);
}

Routine FlareLauncher::Fire()
{
    for (const Salvo& salvo : salvos)
    {
        co_await FireSalvo(salvo);
        co_await Seconds(3);
    }
}

// Takes the salvo by value, so the routine has its own copy that lasts across the waits.
Routine FlareLauncher::FireSalvo(Salvo salvo)
{
    for (int i = 0; i < salvo.flares; ++i)
    {
        // Measured from the launcher's own up direction: a fan's first three flares lean 0, 20 and
        // 40 degrees, all to one side.
        const float lean = salvo.pattern == FlarePattern::Fan ? 20.0f * static_cast<float>(i) : 0; // degrees
        const Vector3 aim = GetTransform().GetRotation() * Quaternion::Euler({0, 0, lean}) * Vector3{0, 1, 0};
        Instantiate(*flare, {.position = GetTransform().GetPosition()}).velocity = aim * speed;
        co_await Seconds(salvo.pause);
    }
}
