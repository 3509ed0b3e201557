/*
 * Measures the distance to what the main camera looks at and opens the strategy map. Both the
 * range reading in Update and the order menu in Fire use FindPlaceInView, so the menu opens at the
 * kind of place that is being measured. The animator's "using" flag follows the map while the
 * player holds the kit.
 */
#include "player/orders/SquadLeaderKit.h"

#include "battle/CurrentBattle.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "level/WaterLevel.h"
#include "ui/map/StrategyUi.h"

#include <algorithm>
#include <cmath>

namespace
{
/// What the player looks at, ground or water.
std::optional<RaycastHit> FindPlaceInView()
{
    const Transform& eye = CurrentBattle::GetMainCamera()->GetTransform();
    const Ray view{eye.GetPosition(), eye.GetForward()};
    const auto ground = Physics::Raycast(view, Physics::endless, Layer::Scenery),
               water = WaterLevel::Raycast(view);
    // Water wins if it is nearer or if there is no ground at all: ground at 120 m and water at 90
    // m give the water.
    return water && (!ground || water->distance < ground->distance) ? water : ground;
}
} // namespace

void SquadLeaderKit::Describe(Class<SquadLeaderKit>& type)
{
    type.Field("rangeCanvas", &SquadLeaderKit::rangeCanvas);
    type.Field("rangeText", &SquadLeaderKit::rangeText);
}

void SquadLeaderKit::Update()
{
    constexpr float farthest = 999; // metres
    Weapon::Update();
    if (!UserIsPlayer())
        return;
    ShowUsing(StrategyUi::IsOpen());
    if (rangeCanvas)
        rangeCanvas->SetEnabled(aiming);
    // A new reading is taken at most every 0.3 s, and only while aiming.
    if (!aiming || !findRangeAction.TrueDone())
        return;
    findRangeAction.Start();
    const auto place = FindPlaceInView();
    // No hit and a hit beyond the limit both read 999; 123.6 m reads 124.
    lastRangeReading = static_cast<int>(std::round(std::min(place ? place->distance : farthest, farthest)));
    if (rangeText)
        rangeText->text = std::to_string(lastRangeReading);
}

void SquadLeaderKit::Fire(const Vector3&, bool)
{
    if (!StrategyUi::IsOpen())
        StrategyUi::Show();
    if (!aiming)
        return;
    if (const auto place = FindPlaceInView())
        StrategyUi::OpenContextMenuAtWorldPoint(place->point);
}

void SquadLeaderKit::Unholster()
{
    Weapon::Unholster();
    ShowUsing(false);
}

void SquadLeaderKit::Holster()
{
    // The map must not stay open once the kit is put away.
    if (StrategyUi::IsOpen())
        StrategyUi::Hide();
    ShowUsing(false);
    Weapon::Holster();
}

void SquadLeaderKit::ShowUsing(bool isUsed)
{
    if (animator)
        animator->SetBool("using", isUsed);
}
