#include "ai/AiActorController.h"
#include "ai/Squad.h"
#include "core/Extensions.h"
#include "core/soldier/Actor.h"
#include "engine/math/Random.h"

void Squad::PlayerOrderMoveTo(const Vector3& point)
{
    constexpr float spacing = 3; // metres around the point
    for (const Ref<AiActorController>& bot : aiMembers)
    {
        bot->LeaveCover();
        bot->actor->EmoteHail();
        const float angle = Random::Range(0, 360);
        bot->Goto(point + Quaternion::Euler({0, angle, 0}) * Vector3{0, 0, spacing});
    }
}
