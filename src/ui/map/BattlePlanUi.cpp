/*
 * Lets the player give orders by dragging between points on a map panel. Setup makes a point for
 * each spawn that has a minimap button; the points then report through StartDragPoint,
 * PointerEntered, PointerExited and EndDrag, which keep the drag's state in the single instance.
 * Update draws a preview from that state, and DragCompleted turns it into an order with an
 * indicator, or takes the same order back. orderIndicator links the orders given here to what is
 * drawn for them.
 */
#include "ui/map/BattlePlanUi.h"

#include "ai/squads/OrderManager.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "engine/input/Input.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "ui/map/MinimapUi.h"
#include "ui/map/TacticsOrderIndicator.h"
#include "ui/map/TacticsPoint.h"

#include <cmath>
#include <limits>

void BattlePlanUi::Describe(Class<BattlePlanUi>& type)
{
    type.Field("tacticsPanel", &BattlePlanUi::tacticsPanel);
    type.Field("tacticsPointPrefab", &BattlePlanUi::tacticsPointPrefab);
    type.Field("attackArrowPrefab", &BattlePlanUi::attackArrowPrefab);
    type.Field("defendShieldPrefab", &BattlePlanUi::defendShieldPrefab);
    type.Method("ForcePlayerOrdersChanged", &BattlePlanUi::ForcePlayerOrdersChanged);
    type.Method("Regroup", &BattlePlanUi::Regroup);
}

void BattlePlanUi::Awake()
{
    instance = *this;
    uiCanvas = GetGameObject().FindInParents<Canvas>();
}

void BattlePlanUi::Setup()
{
    for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
    {
        // A spawn without a minimap button gets no point, and UpdateTacticsPointColor later passes
        // over it.
        const auto button = MinimapUi::instance->GetButtons().find(spawn);
        if (button == MinimapUi::instance->GetButtons().end())
            continue;
        TacticsPoint& point = Instantiate(*tacticsPointPrefab, {.parent = &*tacticsPanel});
        point.spawnPoint = spawn;
        point.GetGameObject().SetActive(true);
        point.GetGameObject().FindInChildren<Text>(true)->text =
            button->second->GetGameObject().FindInChildren<Text>(true)->text;
        // The point takes over the button's anchors and has no offset, so its anchors alone say
        // where it is. The arrows rely on that when they read min as a point's place.
        const Anchors& place = RectOf(*button->second).GetAnchors();
        RectOf(point).SetAnchors(place.min, place.max);
        RectOf(point).SetAnchoredPosition({});
        tacticsPoints[spawn] = point;
    }
    // The preview is an attack arrow without an order and isn't in orderIndicator. Until it
    // exists, Update does nothing.
    attackArrowPreview = RectOf(AddIndicator(attackArrowPrefab));
    attackArrowPreview->GetGameObject().SetActive(false);
}

TacticsOrderIndicator& BattlePlanUi::AddIndicator(const Ref<TacticsOrderIndicator>& prefab) const
{
    TacticsOrderIndicator& indicator = Instantiate(*prefab, {.parent = &*tacticsPanel});
    indicator.GetGameObject().SetActive(true);
    return indicator;
}

void BattlePlanUi::StartDragPoint(TacticsPoint& point)
{
    instance->dragSource = point;
    instance->isDragging = true;
    // Indicators added since the last drag are siblings too, so the preview is moved behind them
    // in the order again.
    instance->attackArrowPreview->SetSiblingIndex(std::numeric_limits<int>::max());
}

void BattlePlanUi::EndDrag()
{
    // Let go over no point, the drag gives no order. Over its own source it does: that is how a
    // defence is ordered.
    if (instance->dragSource && instance->dragDestination)
        instance->DragCompleted(*instance->dragSource, *instance->dragDestination);
    instance->isDragging = false;
}

void BattlePlanUi::PointerEntered(TacticsPoint& point)
{
    instance->dragDestination = point;
}

void BattlePlanUi::PointerExited(TacticsPoint& point)
{
    // Cleared only if it is still this point, so that a late exit from the old point doesn't wipe
    // out the new one that was entered before it.
    if (instance->dragDestination == point)
        instance->dragDestination = {};
}

void BattlePlanUi::Update()
{
    if (!attackArrowPreview)
        return;
    // Over no point the destination is empty and differs from the source, so the arrow follows the
    // mouse. Over the source itself it is hidden, as that would be a defence.
    const bool isShown = isDragging && dragDestination != dragSource;
    attackArrowPreview->GetGameObject().SetActive(isShown);
    if (isShown)
        SetArrowTransform(*attackArrowPreview, RectOf(*dragSource).GetAnchors().min,
                          dragDestination ? RectOf(*dragDestination).GetAnchors().min
                                          : LocalPositionWorldPixel(*tacticsPanel, Input::mousePosition));
}

void BattlePlanUi::DragCompleted(const TacticsPoint& source, const TacticsPoint& destination)
{
    constexpr int urgent = 10;
    const bool defends = &source == &destination;
    // Direction counts: an order from one point to another doesn't match the one back, so both can
    // stand. RemoveOrder erases from the map that this loop walks through, so the loop has to be
    // left at once.
    for (const auto& [given, indicator] : orderIndicator)
        if (given && given->source == source.spawnPoint && given->target == destination.spawnPoint)
            return RemoveOrder(*given); // to give it again takes it back
    Order& order = *new Order(defends ? OrderType::Defend : OrderType::Attack, source.spawnPoint,
                              destination.spawnPoint, true);
    order.basePriority = urgent;
    OrderManager::AddPlayerOrder(order);

    TacticsOrderIndicator& indicator = AddIndicator(defends ? defendShieldPrefab : attackArrowPrefab);
    indicator.order = order;
    orderIndicator[order] = indicator;
    const Vector2 origin = RectOf(source).GetAnchors().min;
    // An attack is drawn as an arrow between the two points; a defence has no way to go and its
    // shield is just put on the point.
    if (!defends)
        return SetArrowTransform(RectOf(indicator), origin, RectOf(destination).GetAnchors().min);
    RectOf(indicator).SetAnchors(origin, origin);
    RectOf(indicator).SetAnchoredPosition({});
}

void BattlePlanUi::RemoveOrder(Order& order)
{
    OrderManager::RemovePlayerOrder(order);
    // An order without an indicator is still withdrawn from the OrderManager; there is just
    // nothing to take off the panel.
    const auto found = instance->orderIndicator.find(order);
    if (found == instance->orderIndicator.end())
        return;
    Destroy(found->second->GetGameObject());
    instance->orderIndicator.erase(found);
}

void BattlePlanUi::UpdateTacticsPointColor(SpawnPoint& spawn)
{
    // Static, so it can be called before Awake has set the instance.
    if (!instance)
        return;
    const auto found = instance->tacticsPoints.find(spawn);
    if (found == instance->tacticsPoints.end())
        return;
    found->second->GetGameObject().SetActive(spawn.IsActiveAndEnabled()); // else it takes no part
    found->second->UpdateColor();
}

// Gives the pixel as a fraction of the panel, the measure that anchors use: with the panel at x =
// 100 and 400 wide, pixel 300 gives 0.5. Outside the panel the result goes below 0 or above 1.
Vector2 BattlePlanUi::LocalPositionWorldPixel(const RectTransform& panel, const Vector2& pixel)
{
    const Rect bounds = panel.GetBounds();
    return {(pixel.x - bounds.x) / bounds.width, (pixel.y - bounds.y) / bounds.height};
}

void BattlePlanUi::SetArrowTransform(RectTransform& arrow, const Vector2& origin,
                                     const Vector2& destination) const
{
    const Rect panel = tacticsPanel->GetRect();
    // Anchors are fractions, so they are scaled by the panel's size first; on a panel that isn't
    // square, length and angle would be wrong otherwise.
    const Vector2 way = (origin - destination) * Vector2{panel.width, panel.height};
    arrow.SetAnchors(origin, origin);
    arrow.SetAnchoredPosition({});
    arrow.SetSize(0, Length(way));
    // way points from the destination back to the origin, hence the half turn. From (0.25, 0.5) to
    // (0.75, 0.5) on a panel 800 wide, way is (-400, 0): the length is 400 and the angle 180 + 180
    // = 360, so the arrow isn't turned.
    arrow.SetLocalRotation(Quaternion::Euler({0, 0, std::atan2(way.y, way.x) * degreesPerRadian + 180}));
}

void BattlePlanUi::ShowCanvas()
{
    // A canvas that is already open doesn't pin the minimap a second time.
    if (uiCanvas->IsEnabled())
        return;
    MinimapUi::PinToStrategyScreen();
    uiCanvas->SetEnabled(true);
}

void BattlePlanUi::HideCanvas()
{
    MinimapUi::PinToIngameScreen();
    uiCanvas->SetEnabled(false);
}

void BattlePlanUi::ForcePlayerOrdersChanged(bool force)
{
    OrderManager::SetForcePlayerOrders(force);
}

void BattlePlanUi::Regroup()
{
    const FpsActorController& player = *FpsActorController::instance;
    // Does nothing for a dead player or one without a squad.
    if (ActorManager::PlayerIsAlive() && player.playerSquad)
        player.playerSquad->Regroup();
}
