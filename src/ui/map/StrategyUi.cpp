/*
 * Shows the map on which the squad is sent about, and turns a press or a world point into a stored
 * point with the spawn point around it. ClickedPoint orders at once, while OpenContextMenu asks
 * first; both find the ground with FindWorldPoint. hasPoint says whether the stored point still
 * counts, and Update shows the mark and the menu by it. The marker of the squad's order is
 * separate, and Update takes it away when nobody is on the way.
 */
#include "ui/map/StrategyUi.h"

#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/ParentOf.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "ui/hud/IngameUi.h"
#include "ui/map/BattlePlanUi.h"
#include "ui/map/MinimapCamera.h"
#include "ui/map/MinimapUi.h"

void StrategyUi::Describe(Class<StrategyUi>& type)
{
    type.Field("strategyPanel", &StrategyUi::strategyPanel);
    type.Field("pointGraphic", &StrategyUi::pointGraphic);
    type.Field("pointDropdown", &StrategyUi::pointDropdown);
    type.Field("squadOrderMarker", &StrategyUi::squadOrderMarker);
    type.Field("squadText", &StrategyUi::squadText);
    type.Field("gotoOrderMarkerTexture", &StrategyUi::gotoOrderMarkerTexture);
    type.Field("attackOrderMarkerTexture", &StrategyUi::attackOrderMarkerTexture);
    type.Field("defendOrderMarkerTexture", &StrategyUi::defendOrderMarkerTexture);
    type.Field("enterVehicleOrderMarkerTexture", &StrategyUi::enterVehicleOrderMarkerTexture);
    type.Method("RegroupClicked", &StrategyUi::RegroupClicked);
    type.Method("CloseClicked", &StrategyUi::CloseClicked);
}

void StrategyUi::Awake()
{
    // Set first, since HideSquadOrderMarker below works through it.
    instance = *this;
    canvas = FindComponent<Canvas>();
    FillMenu();
    HideSquadOrderMarker();
    // Closing turns off the canvas, not the object, so Update still takes down the order marker
    // while the map is shut.
    canvas->SetEnabled(false);
}

void StrategyUi::Update()
{
    pointGraphic->GetGameObject().SetActive(hasPoint);
    pointDropdown->GetGameObject().SetActive(hasPoint);
    squadText->text = IngameUi::instance->squadText->text;
    const Ref<FpsActorController>& player = FpsActorController::instance;
    const Ref<Squad> squad = player ? player->playerSquad : Ref<Squad>();
    if (!squad || !squad->sentTo || squad->aiMembers.empty())
        HideSquadOrderMarker(); // nobody is on his way there any more
}

void StrategyUi::Show()
{
    instance->canvas->SetEnabled(true);
    MinimapUi::PinToStrategyScreen();
}

void StrategyUi::Hide()
{
    instance->canvas->SetEnabled(false);
    // Dropped here so that an old question doesn't stand there at the next opening.
    instance->hasPoint = false;
    MinimapUi::PinToIngameScreen();
}

bool StrategyUi::IsOpen()
{
    return instance && instance->canvas->IsEnabled();
}

bool StrategyUi::MayOrder() const
{
    return ActorManager::PlayerIsAlive();
}

void StrategyUi::ClickedPoint(const Vector2& pixel)
{
    // A plain press closes an open menu even if it hits no ground.
    instance->hasPoint = false;
    if (instance->MayOrder() && instance->FindWorldPoint(pixel))
        instance->IssueOrderGoto();
}

void StrategyUi::OpenContextMenu(const Vector2& pixel)
{
    instance->hasPoint = instance->MayOrder() && instance->FindWorldPoint(pixel);
    if (instance->hasPoint)
        instance->ShowPointDropdown();
}

void StrategyUi::OpenContextMenuAtWorldPoint(const Vector3& world)
{
    StrategyUi& map = *instance;
    map.hasPoint = false;
    if (!map.MayOrder() || !MinimapCamera::instance)
        return;
    const Vector3 point = MinimapCamera::WorldToNormalizedPosition(world);
    map.clickedPoint = {point.x, point.y};
    // A world point off the map, such as one with x at 1.1, opens no menu. The edges 0 and 1 count
    // as off.
    if (point.x <= 0 || point.x >= 1 || point.y <= 0 || point.y >= 1)
        return;
    map.clickedWorldPoint = world;
    map.hasPoint = true;
    // This reads clickedWorldPoint, and the rows of the menu depend on the spawn point it finds,
    // so it stands between the two.
    map.FindNearbyThings();
    map.SetPointPosition(map.clickedPoint);
    map.ShowPointDropdown();
}

bool StrategyUi::FindWorldPoint(const Vector2& pixel)
{
    if (!MinimapCamera::instance)
        return false;
    // Panel fractions serve as viewport coordinates: a press at 0.5, 0.5 looks through the middle
    // of the map camera's picture. This holds while the map fills strategyPanel.
    const Vector2 point = BattlePlanUi::LocalPositionWorldPixel(*strategyPanel, pixel);
    const auto ground = Physics::Raycast(MinimapCamera::instance->camera->ViewportPointToRay(point),
                                         Physics::endless, Layer::Scenery);
    if (!ground)
        return false;
    // Nothing is stored before the hit is certain, so a miss leaves the last point's values as
    // they were.
    clickedPoint = point;
    clickedWorldPoint = ground->point;
    SetPointPosition(point);
    FindNearbyThings();
    return true;
}

void StrategyUi::FindNearbyThings()
{
    // Cleared first, or a click in the open would keep the place of the click before.
    clickedSpawnPoint = {};
    const auto measure = [&](const SpawnPoint& spawn) {
        return Length(ToGround(spawn.GetTransform().GetPosition() - clickedWorldPoint));
    };
    // Ranges may overlap, so the nearest wins: with places 30 and 20 away, both in range, the
    // second replaces the first.
    for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
        if (spawn->IsInsideProtectRange(clickedWorldPoint) &&
            (!clickedSpawnPoint || measure(*spawn) < measure(*clickedSpawnPoint)))
            clickedSpawnPoint = spawn;
}

void StrategyUi::SetPointPosition(const Vector2& point)
{
    for (const Ref<RectTransform>& mark : {pointGraphic, pointDropdown})
        mark->SetAnchors(point, point);
    // The mark is put right on the point, while the menu keeps the offset it has from it.
    pointGraphic->SetAnchoredPosition({});
}

void StrategyUi::SetSquadOrderMarker(const Vector3& world, MarkerType type)
{
    if (!instance || !MinimapCamera::instance)
        return; // not every level has a map
    instance->squadOrderMarker->sprite = type == MarkerType::Attack   ? instance->attackOrderMarkerTexture
                                         : type == MarkerType::Defend ? instance->defendOrderMarkerTexture
                                         : type == MarkerType::EnterVehicle
                                             ? instance->enterVehicleOrderMarkerTexture
                                             : instance->gotoOrderMarkerTexture;
    RectTransform& plate = RectOf(ParentOf(*instance->squadOrderMarker));
    const Vector3 point = MinimapCamera::WorldToNormalizedPosition(world);
    // Not clamped as a MinimapBlip is, so an order off the map gets anchors outside 0 to 1.
    plate.SetAnchors({point.x, point.y}, {point.x, point.y});
    plate.SetAnchoredPosition({});
    plate.GetGameObject().SetActive(true);
}

void StrategyUi::HideSquadOrderMarker()
{
    if (instance)
        ParentOf(*instance->squadOrderMarker).GetGameObject().SetActive(false);
}
