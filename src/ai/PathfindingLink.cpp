/*
 * Names the link's end, cost and direction as fields of its type.
 */
#include "ai/PathfindingLink.h"

#include "engine/scene/Class.h"

void PathfindingLink::Describe(Class<PathfindingLink>& type)
{
    type.Field("end", &PathfindingLink::end);
    type.Field("costFactor", &PathfindingLink::costFactor);
    type.Field("oneWay", &PathfindingLink::oneWay);
}
