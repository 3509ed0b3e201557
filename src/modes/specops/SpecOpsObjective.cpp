/*
 * Keeps one task's text, place and state. Show puts it in the mode's list and so opens it; Update
 * then tests it until CompleteObjective closes it and tells the mode.
 */
#include "modes/specops/SpecOpsObjective.h"

#include "engine/scene/Transform.h"
#include "modes/specops/SpecOpsMode.h"

SpecOpsObjective::SpecOpsObjective(SpecOpsMode& specOps) : specOps(specOps) {}

void SpecOpsObjective::Show(const std::string& line, const Vector3& place)
{
    text = line;
    targetPosition = place;
    specOps->shownObjectives.emplace_back(*this);
}

void SpecOpsObjective::Show(const std::string& line, Transform& followed)
{
    // The position at this moment remains as a fallback should the transform vanish.
    Show(line, followed.GetPosition());
    targetTransform = followed;
}

Vector3 SpecOpsObjective::GetTarget() const
{
    return targetTransform ? targetTransform->GetPosition() : targetPosition;
}

bool SpecOpsObjective::CompleteObjective()
{
    if (isCompleted)
        return false;
    // Set before the call, because the mode then looks for objectives still open.
    isCompleted = true;
    specOps->OnObjectiveCompleted(*this);
    return true;
}

void SpecOpsObjective::Update()
{
    if (IsOpen() && IsCompletedTest())
        CompleteObjective();
}
