/*
 * Declares the squad's order map, whose state is the last point found: hasPoint guards the clicked
 * fields, and the mark, the menu and the escape handling all follow it. Finding a point is done in
 * one .cpp and telling the squad in the other, and both meet in these fields. The static calls
 * work through instance, which Awake sets.
 */
#pragma once

#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"
#include "engine/ui/EscapeHandler.h"

class Canvas;
class Image;
class RectTransform;
class SpawnPoint;
class Sprite;
class Text;

/// The map on which the player sends his squad about.
class StrategyUi : public Behaviour, public EscapeHandler
{
public:
    // SetSquadOrderMarker picks the picture by this.
    enum class MarkerType
    {
        Attack,
        Defend,
        Goto,
        EnterVehicle
    };

    static void Describe(Class<StrategyUi>& type);

    void Awake() override;
    void Update() override;

    static void Show();
    static void Hide();
    static bool IsOpen();

    static void ClickedPoint(const Vector2& pixel);
    static void OpenContextMenu(const Vector2& pixel);
    static void OpenContextMenuAtWorldPoint(const Vector3& world);
    static void SetSquadOrderMarker(const Vector3& world, MarkerType type);
    static void HideSquadOrderMarker();

    // Throws std::logic_error if the menu has no row of that name.
    GameObject& GetRow(const std::string& order) const; // of the menu that a right click opens
    void RegroupClicked();
    void CloseClicked() { Hide(); }

    static inline Ref<StrategyUi> instance;

    Ref<RectTransform> strategyPanel, pointGraphic, pointDropdown;
    Ref<Image> squadOrderMarker;
    Ref<Text> squadText;
    Ref<Sprite> gotoOrderMarkerTexture, attackOrderMarkerTexture, defendOrderMarkerTexture,
        enterVehicleOrderMarkerTexture;

    Vector2 clickedPoint; // from 0 to 1 across the map
    Vector3 clickedWorldPoint;
    // Empty when the point is in no spawn point's protect range.
    Ref<SpawnPoint> clickedSpawnPoint;
    // Setting it to false is enough to close the menu, since Update hides it the next time it
    // runs.
    bool hasPoint = false;

protected:
    bool CanEscape() const override { return hasPoint; } // the question what to do there
    void Escape() override { hasPoint = false; }

private:
    // StrategyOrders.cpp: what it tells the squad
    void FillMenu();
    void ShowPointDropdown();
    void Issue(void (*order)(const StrategyUi& map));
    void IssueOrderGoto();

    bool FindWorldPoint(const Vector2& pixel);
    void FindNearbyThings();
    void SetPointPosition(const Vector2& point);
    bool MayOrder() const;

    Ref<Canvas> canvas;
};
