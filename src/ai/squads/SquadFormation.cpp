/*
 * Gives each follower his place around the leader. GetFollowerPosition turns squadMemberIndex into
 * an offset along two ground axes, scaled by formationDepth and formationWidth, while the setters
 * choose the shape and the spacing. AreFollowersLaggingBehind tells from the mean distance whether
 * an attacking squad has been drawn apart.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "soldiers/Actor.h"

#include <algorithm>
#include <array>

namespace
{
// Entry n is n squared, the index of the first member on level n, since level n holds 2n + 1
// members. It must stay sorted for upper_bound.
constexpr std::array firstOfLevel{0, 1, 4, 9, 16, 25, 36, 49}; // of a diamond
}

void Describe(Enum<FormationType>& type)
{
    type.Value("Wedge", FormationType::Wedge)
        .Value("Vee", FormationType::Vee)
        .Value("Line", FormationType::Line)
        .Value("File", FormationType::File)
        .Value("EchelonLeft", FormationType::EchelonLeft)
        .Value("EchelonRight", FormationType::EchelonRight)
        .Value("Diamond", FormationType::Diamond)
        .Value("Custom", FormationType::Custom);
}

void Squad::SetRandomFormation()
{
    formation = static_cast<FormationType>(Random::RangeInt(0, static_cast<int>(FormationType::Custom)));
}

void Squad::SetCustomFormation(std::vector<Vector2> offsets)
{
    // The list never stays empty, because GetFollowerPosition takes an index modulo its size. The
    // substitute is one place straight behind the leader.
    customFormation = offsets.empty() ? std::vector<Vector2>{{0, -1}} : std::move(offsets);
    formation = FormationType::Custom;
}

void Squad::SetFormationSize(float width, float depth)
{
    formationWidth = width;
    formationDepth = depth;
}

Vector3 Squad::GetFollowerPosition(const AiActorController& member) const
{
    const auto* const bot = dynamic_cast<const AiActorController*>(&*leader);
    // The axes come from the way between draggedPosition and the leader, not from where he looks.
    // While a bot leader has a parachuteLandPosition, the others gather around that instead of
    // below him.
    const Vector3 place = leader->actor->Position(),
                  anchor = bot ? bot->parachuteLandPosition.value_or(place) : place,
                  ahead = Normalize(ToGround(place - draggedPosition)), right = Cross({0, 1, 0}, ahead);
    const int i = member.squadMemberIndex;
    // Followers come in pairs, odd and even on opposite sides: 1 and 2 get row 1, 3 and 4 get row
    // 2.
    const float side = i % 2 ? 1.0f : -1.0f, row = static_cast<float>((i + 1) / 2),
                pair = static_cast<float>((i - 1) / 2 + 1);
    switch (formation)
    {
    case FormationType::Vee:
        return anchor + ahead * (row * formationDepth) - right * (side * row * formationWidth);
    case FormationType::Line:
        return anchor + right * (side * pair * formationWidth);
    case FormationType::File:
        return anchor - ahead * (static_cast<float>(i) * formationWidth);
    case FormationType::EchelonLeft:
    case FormationType::EchelonRight: {
        const float turn = formation == FormationType::EchelonRight ? 0.5f : -0.5f;
        // Both signs of side lie on one diagonal, so half of the followers stand ahead of the
        // leader and half behind.
        return anchor + (right * (turn * formationWidth) - ahead * formationDepth) * (side * pair);
    }
    case FormationType::Diamond: {
        // Index 6 finds 9 as the next level, so it has level 2 and place 6 - 4 = 2. That puts it 2
        // + 1 = 3 depths behind and 2 - 1 = 1 width to the left.
        const auto next = std::ranges::upper_bound(firstOfLevel, i);
        const int level = static_cast<int>(next - firstOfLevel.begin()) - 1, place = i - *(next - 1);
        return anchor - ahead * (static_cast<float>(level + place / 2) * formationDepth) +
               right * ((place % 2 ? 1.0f : -1.0f) * static_cast<float>(level - place / 2) * formationWidth);
    }
    case FormationType::Custom: {
        // Index 1 takes the first offset. With three offsets index 4 gets the first again and
        // shares that spot.
        const Vector2 offset =
            customFormation[static_cast<std::size_t>(std::max(i - 1, 0)) % customFormation.size()];
        return anchor + ahead * (offset.y * formationDepth) + right * (offset.x * formationWidth);
    }
    default:
        return anchor - ahead * (row * formationDepth) - right * (side * row * formationWidth);
    }
}

bool Squad::AreFollowersLaggingBehind() const
{
    constexpr float FOLLOWERS_LAGGING_BEHIND_DISTANCE = 15;
    return order && order->type == OrderType::Attack && ReadyToCarryOutOrder() && members.size() > 1 &&
           meanFollowerDistance > FOLLOWERS_LAGGING_BEHIND_DISTANCE;
}
