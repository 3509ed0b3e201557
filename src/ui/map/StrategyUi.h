#pragma once

#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"
#include "engine/ui/EscapeHandler.h"

#include <array>

class Button;
class Canvas;
class Image;
class RectTransform;
class SpawnPoint;
class Sprite;
class Text;
class Vehicle;

/// The map on which the player sends his squad about. Each .cpp named here holds one side of it.
class StrategyUi : public Behaviour, public EscapeHandler
{
public:
    enum class MarkerType
    {
        Attack,
        Defend,
        Goto,
        EnterVehicle
    };
    static constexpr int DROPDOWN_BUTTON_GOTO = 0, DROPDOWN_BUTTON_ATTACK = 1, DROPDOWN_BUTTON_DEFEND = 2,
                         DROPDOWN_BUTTON_ENTER_VEHICLE = 3;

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

    // StrategyOrders.cpp: what it tells the squad, and what its buttons do
    void IssueOrderGoto();
    void IssueOrderAttackPoint(SpawnPoint& spawn);
    void IssueOrderDefendPoint(SpawnPoint& spawn);
    void IssueOrderEnterVehicle(Vehicle& vehicle);
    void MoveClicked();
    void AttackClicked();
    void DefendClicked();
    void EnterClicked();
    void RegroupClicked();
    void CloseClicked() { Hide(); }

    static inline Ref<StrategyUi> instance;

    Ref<RectTransform> strategyPanel, pointGraphic, pointDropdown;
    std::vector<Ref<Button>> dropdownButtons;
    Ref<Image> squadOrderMarker;
    Ref<Text> squadText;
    Ref<Sprite> gotoOrderMarkerTexture, attackOrderMarkerTexture, defendOrderMarkerTexture,
        enterVehicleOrderMarkerTexture;

    Vector2 clickedPoint; // from 0 to 1 across the map
    Vector3 clickedWorldPoint;
    Ref<SpawnPoint> clickedSpawnPoint;
    Ref<Vehicle> clickedVehicle;
    bool hasPoint = false;

protected:
    bool CanEscape() const override { return hasPoint; } // the question what to do there
    void Escape() override { hasPoint = false; }

private:
    template <class Issue>
    void Choose(Issue issue);
    bool FindWorldPoint(const Vector2& pixel);
    void FindNearbyThings();
    void SetPointPosition(const Vector2& point);
    void ShowPointDropdown();
    bool MayOrder() const;

    Ref<Canvas> canvas;
};
