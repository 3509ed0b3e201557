/*
 * Tells the scene system which assets the manager needs, and builds from one of them the points
 * that the player can aim at.
 */
#include "ai/squads/OrderManager.h"
#include "ai/squads/SquadOrderPoint.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "engine/ui/drawing/Sprite.h"

void OrderManager::Describe(Class<OrderManager>& type)
{
    type.Field("orderPointPrefab", &OrderManager::orderPointPrefab);
    type.Field("pointOrderFlagTexture", &OrderManager::pointOrderFlagTexture);
    type.Field("pointOrderVehicleTexture", &OrderManager::pointOrderVehicleTexture);
}

SquadOrderPoint& OrderManager::CreateOrderPoint(Transform& parent, ObjectiveType type,
                                                const Ref<Sprite>& picture)
{
    // Needs a manager that is awake and has its prefab filled in, as both are dereferenced.
    SquadOrderPoint& point = Instantiate(*instance->orderPointPrefab, {.parent = &parent});
    // Whatever offset or turn the prefab has, the point ends up exactly on its parent.
    point.GetTransform().SetLocalPosition({});
    point.GetTransform().SetLocalRotation({});
    point.type = type;
    point.image->sprite = picture;
    return point;
}
