/*
 * Tells whether a line is blocked; it checks the remembered collider's activity and layer itself,
 * since Search::Meets applies no filters, and keeps it while the line is clear.
 */
#include "engine/physics/Sightline.h"

#include "engine/physics/Search.h"

bool Sightline::IsBlocked(const Vector3& from, const Vector3& to, LayerMask mask)
{
    Search search({from, to - from}, Distance(from, to), mask);
    if (obstacle && obstacle->IsActiveAndEnabled() && mask.Has(obstacle->GetLayer()) &&
        search.Meets(*obstacle))
        return true;
    Collider* const found = search.FindAny();
    if (found)
        obstacle = *found;
    return found;
}
