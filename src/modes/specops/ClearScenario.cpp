/*
 * Runs a task that ends when the attackers own the place or its guards are all dead, whichever
 * comes first.
 */
#include "modes/specops/ClearScenario.h"

#include "localisation/Texts.h"
#include "modes/specops/SpecOpsMode.h"
#include "places/CapturePoint.h"
#include "soldiers/Actor.h"

#include <fmt/format.h>

#include <algorithm>

void ClearScenario::Initialize(SpawnPoint& place)
{
    SpecOpsScenario::Initialize(place);
    // The cast gives null for other kinds of place, which stay as they are.
    if (auto* const capturePoint = dynamic_cast<CapturePoint*>(&place))
        capturePoint->canCapture = true;
    Show(fmt::format(fmt::runtime(Texts::GetValue("肃清{0}")), Texts::Translate(place.shortName)),
         SpawnPointObjectivePosition());
}

bool ClearScenario::IsCompletedTest()
{
    return spawn->owner == specOps->attackingTeam ||
           std::ranges::all_of(actors, [](const Ref<Actor>& actor) { return !actor || actor->dead; });
}

bool ClearScenario::DetectionTest()
{
    // It is enough that the defenders have lost the point; the attackers needn't own it yet.
    return dynamic_cast<const CapturePoint*>(&*spawn) && spawn->owner != specOps->defendingTeam;
}

std::string ClearScenario::GetCompletedLine() const
{
    return "我们拿下了{0}！";
}
