/*
 * Declares the screen for whole team orders: two maps tie places to their marks and orders to
 * their indicators, while a source, a destination and a flag describe the drag in progress. The
 * other map screens reach it by static calls. MinimapUi passes on each place whose button it
 * refreshes, and StrategyUi borrows the conversion from pixels to fractions of a panel.
 */
#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"

#include <unordered_map>

class Canvas;
class Order;
class RectTransform;
class SpawnPoint;
class TacticsOrderIndicator;
class TacticsPoint;

/// The map on which the player gives his whole team orders: an arrow from one place to another attacks, a
/// place that is only tapped is defended.
class BattlePlanUi : public Behaviour
{
public:
    static void Describe(Class<BattlePlanUi>& type);

    void Awake() override;
    void Update() override;

    void Setup();
    static void StartDragPoint(TacticsPoint& point);
    static void EndDrag();
    static void PointerEntered(TacticsPoint& point);
    static void PointerExited(TacticsPoint& point);
    static void RemoveOrder(Order& order);
    static void UpdateTacticsPointColor(SpawnPoint& spawn);
    void ShowCanvas();
    void HideCanvas();
    void ForcePlayerOrdersChanged(bool force);
    void Regroup();

    // StrategyUi::FindWorldPoint uses the result as a viewport point of the map camera, so both
    // axes have to run the same way as that viewport.
    static Vector2 LocalPositionWorldPixel(const RectTransform& panel, const Vector2& pixel); // from 0 to 1

    static inline Ref<BattlePlanUi> instance;

    Ref<RectTransform> tacticsPanel;
    Ref<TacticsPoint> tacticsPointPrefab;
    Ref<TacticsOrderIndicator> attackArrowPrefab, defendShieldPrefab;
    std::unordered_map<Ref<SpawnPoint>, Ref<TacticsPoint>> tacticsPoints;
    std::unordered_map<Ref<Order>, Ref<TacticsOrderIndicator>> orderIndicator;

private:
    void DragCompleted(const TacticsPoint& source, const TacticsPoint& destination);
    void SetArrowTransform(RectTransform& arrow, const Vector2& origin, const Vector2& destination) const;
    TacticsOrderIndicator& AddIndicator(const Ref<TacticsOrderIndicator>& prefab) const;

    Ref<Canvas> uiCanvas;
    Ref<RectTransform> attackArrowPreview;
    Ref<TacticsPoint> dragSource, dragDestination;
    bool isDragging = false;
};
