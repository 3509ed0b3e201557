/*
 * The search starts from the pairs of opponents that stand closest to each other and looks at each
 * pair from both ends. For each end a Scout gathers the soldiers and tree crowns around the point
 * to look at, then judges a fan of eye positions behind the nearer soldier. Positions without a
 * free line to that soldier are dropped, and the best rated of the others wins. If none is left, a
 * fixed high view is returned.
 */
#include "Vantage.h"

#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/World.h"
#include "soldiers/Fighter.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace
{
/// The leaves of a tree: nothing stops at them, but nobody sees through them.
struct Crown
{
    Vector3 middle;
    float radius;
};

using Soldiers = std::vector<Ref<Fighter>>;

// Distance from a point to the stretch between two others, not to the endless line through them.
float FindDistance(const Vector3& point, const Vector3& from, const Vector3& to)
{
    const Vector3 way = to - from;
    // From (0,0,0) to (10,0,0), the point (4,3,0) gives a share of 0.4 and a distance of 3. Beyond
    // an end the share is clamped, so (12,0,0) is 2 away. The lower bound avoids a division by
    // zero when both ends coincide.
    const float share = Clamp01(Dot(point - from, way) / std::max(Dot(way, way), 0.01f));
    return Length(from + way * share - point);
}

/// Somebody who looks for the best view of one fight.
class Scout
{
public:
    explicit Scout(const Vector3& middle)
    {
        constexpr float around = 70; // metres
        // Negative teams are left out because Rate uses the team as an index into an array of two.
        for (const Ref<Fighter> soldier : ActorManager::instance->actors)
            if (soldier->team >= 0 && Distance(soldier->Position(), middle) < around)
                soldiers.push_back(soldier);
        for (const Ref<MeshRenderer>& renderer : World::FindAll<MeshRenderer>())
            if (renderer->mesh && Distance(renderer->GetTransform().GetPosition(), middle) < around)
                AddCrowns(*renderer);
    }

    bool IsFree(const Vector3& from, const Vector3& to) const
    {
        return !Physics::IsBlocked(from, to, Layer::Scenery) &&
               std::ranges::none_of(crowns, [&](const Crown& crown) {
                   return FindDistance(crown.middle, from, to) < crown.radius;
               });
    }

    float Rate(const Vantage& view) const
    {
        // A soldier counts if he is more than 4 away, within about 35 degrees of the view's axis
        // (the cosine is 0.82) and in free sight. His weight falls with distance, to half at about
        // 24.5, and a dead one counts a fifth.
        const Vector3 ahead = Normalize(view.look - view.eye);
        std::array<float, 2> seen{};
        for (const Ref<Fighter> soldier : soldiers)
        {
            const Vector3 way = soldier->CenterPosition() - view.eye;
            const float distance = Length(way);
            constexpr float edge = 0.82f; // of the picture
            if (distance > 4 && Dot(way, ahead) > edge * distance &&
                IsFree(view.eye, soldier->CenterPosition()))
                seen.at(soldier->team) += (soldier->dead ? 0.2f : 1) / (1 + distance * distance / 600);
        }
        // The smaller side counts four times more, so that views of both sides win: 3 and 0 give
        // 3, but 1.5 and 1.5 give 9.
        return (seen[0] + seen[1] + 4 * std::min(seen[0], seen[1])) * RateOpenness(view.eye, ahead);
    }

private:
    void AddCrowns(const MeshRenderer& renderer)
    {
        for (const Mesh::Part& part : renderer.mesh->parts)
            if (part.sway > 0 && !part.isDistant)
            {
                // A crown is taken as a ball: the part's origin is its middle, and the length of
                // its x axis after all scaling is its radius. Small ones, up to 0.5, are ignored.
                const Matrix place = renderer.GetTransform().GetWorld() * part.place;
                const Vector3 middle = place * Vector3();
                if (const float radius = Length(place * Vector3{1, 0, 0} - middle); radius > 0.5f)
                    crowns.push_back({middle, radius});
            }
    }

    /// How little of the picture is hidden by something close.
    float RateOpenness(const Vector3& eye, const Vector3& ahead) const
    {
        constexpr float close = 7; // metres
        const Vector3 right = Normalize(Cross(Vector3::up, ahead));
        int open = 0, all = 0;
        // Five directions across and two heights make ten short rays.
        for (float across = -0.8f; across < 1; across += 0.4f)
            for (const float up : {-0.1f, 0.25f})
            {
                const Vector3 way = Normalize(ahead + right * across + Vector3{0, up, 0});
                open += IsFree(eye, eye + way * close);
                ++all;
            }
        const float share = static_cast<float>(open) / static_cast<float>(all);
        // The cube punishes even a few blocked rays: 8 open ones of 10 leave 0.512 of the rating.
        return share * share * share;
    }

    Soldiers soldiers;
    std::vector<Crown> crowns;
};

/// When one side is no more, the others still stand over its fallen.
const ActorList& FindSide(int team)
{
    return ActorManager::AllActorsOnTeamAreDead(team) ? ActorManager::ActorsOnTeam(team)
                                                      : ActorManager::AliveActorsOnTeam(team);
}

/// Those who are closest to an enemy, each with that enemy.
std::vector<std::pair<Ref<Fighter>, Ref<Fighter>>> FindFights()
{
    constexpr std::size_t most = 6;
    std::vector<std::pair<Ref<Fighter>, Ref<Fighter>>> fights;
    for (const Ref<Fighter> soldier : FindSide(0))
        for (const Ref<Fighter> enemy : FindSide(1))
            fights.emplace_back(soldier, enemy);
    const auto distance = [](const auto& fight) {
        return Distance(fight.first->Position(), fight.second->Position());
    };
    // All pairs are compared, so one soldier can be in several of the six that remain. With an
    // empty side there are none.
    std::ranges::sort(fights, {}, distance);
    fights.resize(std::min(fights.size(), most));
    return fights;
}
} // namespace

Vantage FindVantage()
{
    Vantage best{{0, 60, 0}, {0, 0, 100}};
    // Ratings start at 0, so the first free position replaces the fixed view even if it shows
    // nobody.
    float most = -1;
    for (const auto& [soldier, enemy] : FindFights())
        for (const auto& [near, far] : {std::pair(soldier, enemy), std::pair(enemy, soldier)})
        {
            // The point to look at is halfway to the opponent, but at most 12 from the near
            // soldier: 5 away for a reach of 10, 12 away for a reach of 40.
            const Vector3 place = near->CenterPosition(), reach = far->CenterPosition() - place,
                          look = place + reach * std::min(0.5f, 12 / std::max(Length(reach), 1.0f));
            // Made once for each point to look at and shared by its 18 eye positions, since
            // gathering walks through all actors and renderers.
            const Scout scout(look);
            const Vector3 back = -Normalize(ToGround(reach));
            // Straight behind is not tried, as the near soldier would stand in line with the
            // opponent. Each offset holds the distance back and the height.
            for (const float angle : {-75.0f, -40.0f, -20.0f, 20.0f, 40.0f, 75.0f})
                for (const Vector2& offset : {Vector2(7, 2.5f), Vector2(12, 4), Vector2(16, 7)})
                {
                    const Vantage view{place + Quaternion::Euler({0, angle, 0}) * back * offset.x +
                                           Vector3{0, offset.y, 0},
                                       look};
                    if (!scout.IsFree(place, view.eye))
                        continue;
                    // On a tie the earlier view stays, which belongs to the closer or equally
                    // close fight.
                    if (const float rating = scout.Rate(view); rating > most)
                    {
                        most = rating;
                        best = view;
                    }
                }
        }
    return best;
}
