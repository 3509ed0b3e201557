/*
 * Keeps all running tweens in one list and moves each on when Update is called. A tween whose
 * owner is empty is over: finishing, stopping and replacing only clear the owner, and Update
 * erases such tweens after its loop. So callbacks may start or stop tweens while the list is being
 * walked.
 */
#include "engine/ui/Tween.h"

#include "engine/math/Curve.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

namespace
{
std::vector<std::unique_ptr<Tween>> tweens;
} // namespace

double Tween::GetNow() const
{
    return pace.inRealTime ? Time::realNow : Time::now;
}

void Tween::Start(Tween* made, Component& owner, const Pace& pace, const float* field)
{
    std::unique_ptr<Tween> tween(made);
    tween->owner = owner;
    tween->pace = pace;
    tween->field = field;
    // During the delay Step finds a negative time and changes nothing.
    tween->start = tween->GetNow() + pace.delay;
    const auto isReplaced = [&](const auto& other) { return field && other && other->field == field; };
    if (const auto last = std::ranges::find_if(tweens, isReplaced); last != tweens.end())
        (*last)->owner = {};
    tweens.push_back(std::move(tween));
}

void Tween::Lead(Component& owner, float& field, float target, const Pace& pace)
{
    struct Leader final : Tween
    {
        Leader(float& field, float target) : field(field), from(field), target(target) {}
        void Change(float share) override { field = std::lerp(from, target, share); }
        float &field, from, target;
    };
    Start(new Leader(field, target), owner, pace, &field);
}

void Tween::Stop(Component& owner)
{
    for (const auto& tween : tweens)
        if (tween->owner == Ref<Component>(owner))
            tween->owner = {};
}

bool Tween::Step()
{
    const double passed = GetNow() - start;
    if (passed < 0)
        return true;
    float share = pace.seconds > 0 ? static_cast<float>(passed) / pace.seconds : 1;
    const bool isLast = share >= 1 && !pace.loops;
    // A loop keeps the fraction, so 2.25 becomes 0.25; otherwise the last share is exactly 1.
    share = isLast ? 1 : share - std::floor(share);
    const float left = 1 - share;
    // Without a curve, half of the time gives 1 - 0.125 = 0.875 of the way.
    Guard(*owner, "a tween",
          [&] { Change(pace.curve ? pace.curve->Evaluate(share) : 1 - left * left * left); });
    return !isLast;
}

void Tween::Update()
{
    // An index survives growth of the vector, and the reference is to the Tween itself, which
    // doesn't move.
    for (std::size_t i = 0; i < tweens.size(); ++i) // grows when one starts another
        if (Tween& tween = *tweens[i]; tween.owner && !tween.Step())
            tween.owner = {};
    std::erase_if(tweens, [](const auto& tween) { return !tween->owner; });
}
