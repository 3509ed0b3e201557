/*
 * Builds the map, puts marks on it and moves it between the battle view, the strategy screen and
 * the loadout screen. Awake subscribes to news of fighters, vehicles and places; Start takes the
 * picture from MinimapCamera and adds the spawn points. Two flags decide the looks: isSmallMap is
 * the size in battle, and pinnedToIngameMap tells whether the map is in the battle view at all.
 * The methods here that change either of them end in UpdateMarks, which rescales marks and
 * refreshes buttons.
 */
#include "ui/map/MinimapUi.h"

#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "core/CalderscriptEvents.h"
#include "core/PlayerMoments.h"
#include "engine/input/Input.h"
#include "engine/platform/Log.h"
#include "engine/render/Picture.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/drawing/Sprite.h"
#include "places/SpawnPoint.h"
#include "soldiers/Fighter.h"
#include "ui/TouchPlace.h"
#include "ui/map/ActorBlip.h"
#include "ui/map/MinimapCamera.h"
#include "ui/map/VehicleBlip.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

namespace
{
template <class Blip>
Blip& AddBlip(const Ref<Blip>& prefab, const Ref<RectTransform>& parent)
{
    Blip& blip = Instantiate(*prefab, {.parent = &*parent});
    blip.GetGameObject().SetActive(true);
    RectOf(blip).SetAnchoredPosition({});
    blip.GetTransform().SetSiblingIndex(0); // under the older ones, and under the spawn points
    return blip;
}
} // namespace

void MinimapUi::Describe(Class<MinimapUi>& type)
{
    type.Field("minimap", &MinimapUi::minimap);
    type.Field("blips", &MinimapUi::blips);
    type.Field("miniMapParent", &MinimapUi::miniMapParent);
    type.Field("strategyParent", &MinimapUi::strategyParent);
    type.Field("loadoutParent", &MinimapUi::loadoutParent);
    type.Field("actorBlipPrefab", &MinimapUi::actorBlipPrefab);
    type.Field("vehicleBlipPrefab", &MinimapUi::vehicleBlipPrefab);
    type.Field("spawnPointButtonPrefab", &MinimapUi::spawnPointButtonPrefab);
    type.Field("spawnPointTopPrefab", &MinimapUi::spawnPointTopPrefab);
    type.Field("spawnPointTopContainer", &MinimapUi::spawnPointTopContainer);
    type.Field("spawnPointSprite", &MinimapUi::spawnPointSprite);
    type.Field("spawnPointSelectedSprite", &MinimapUi::spawnPointSelectedSprite);
    type.Field("spawnPointGhostSprite", &MinimapUi::spawnPointGhostSprite);
    type.Field("spawnPointSelectedGhostSprite", &MinimapUi::spawnPointSelectedGhostSprite);
    type.Method("ChangeMiniMap", &MinimapUi::ChangeMiniMap);
}

void MinimapUi::Awake()
{
    // Set before the listeners are added, since the static methods they call do nothing without
    // it.
    instance = *this;
    PlaceInBattle();
    gameEvents.onActorCreated.AddListener(*this, [](const Ref<Fighter>& actor) { AddActorBlip(*actor); });
    battleNews.onNewVehicle.AddListener(*this, [](const Ref<Vehicle>& vehicle) { AddVehicleBlip(*vehicle); });
    battleNews.onPlaceChanged.AddListener(*this, [](const Ref<SpawnPoint>&) { UpdateSpawnPointButtons(); });
}

void MinimapUi::Start()
{
    // MinimapCamera sets its instance in its own Awake, so it is looked for here and not in ours.
    // Without it no spawn point gets a button, and later refreshes find nothing to do.
    if (!MinimapCamera::instance)
    {
        Log(LogKind::Warning, "No minimap camera found!");
        return;
    }
    minimap->texture = MinimapCamera::instance->GetTexture();
    for (const Ref<SpawnPoint>& spawnPoint : ActorManager::instance->spawnPoints)
        AddSpawnPoint(*spawnPoint);
    // New buttons have only a letter and a place; colour, picture and size come from this.
    UpdateSpawnPointButtons();
}

/// Whoever fights on wants to see the battle, and whoever dies finds it small again. Fingers that have been
/// there since before, as the thumb with which he walks, may stay.
void MinimapUi::Update()
{
    if (isSmallMap)
        return;
    // With fingers only a press that starts in this frame counts, with the mouse a button held
    // down is enough. The map is small after the first hit, so holding on doesn't toggle it again.
    const bool isPressed = TouchPlace::UsesFingers()
                               ? std::ranges::any_of(Input::GetTouches(), &Input::Touch::hasBegun) ||
                                     Input::GetMouseButtonDown(0)
                               : Input::GetMouseButton(0);
    if (isPressed || !GetGameObject().FindInParents<Canvas>()->IsEnabled())
        ChangeMiniMap();
}

void MinimapUi::AddActorBlip(Fighter& actor)
{
    // The second argument is true for a fighter the computer doesn't steer.
    if (instance)
        AddBlip(instance->actorBlipPrefab, instance->blips).SetActor(actor, !actor.aiControlled);
}

void MinimapUi::AddVehicleBlip(Vehicle& vehicle)
{
    if (instance)
        AddBlip(instance->vehicleBlipPrefab, instance->blips).SetVehicle(vehicle);
}

Image& MinimapUi::AddGenericBlip(const Ref<Sprite>& picture, const Vector2& normalizedPosition,
                                 const Vector2& size)
{
    GameObject& object = GameObject::Create("Scripted Blip", &*instance->blips);
    Image& blip = object.AddComponent<Image>();
    blip.sprite = picture;
    blip.raycastTarget = false;
    RectTransform& place = RectOf(blip);
    place.SetAnchors(normalizedPosition, normalizedPosition);
    place.SetAnchoredPosition({});
    place.SetPivot({0.5f, 0.5f});
    // This size stays as given: UpdateMarks rescales only what has a MinimapBlip, and none is
    // added here.
    place.SetSizeDelta(size);
    return blip;
}

Image& MinimapUi::AddGenericBlipWorld(const Ref<Sprite>& picture, const Vector3& worldPosition,
                                      const Vector2& size)
{
    const Vector3 point = MinimapCamera::WorldToNormalizedPosition(worldPosition);
    return AddGenericBlip(picture, {point.x, point.y}, size);
}

void MinimapUi::PinToStrategyScreen()
{
    // The flag goes first, because Pin ends in UpdateMarks, which reads it through IsSmall.
    instance->pinnedToIngameMap = false;
    instance->Pin(instance->strategyParent);
}

void MinimapUi::PinToLoadoutScreen()
{
    instance->pinnedToIngameMap = false;
    instance->Pin(instance->loadoutParent);
}

void MinimapUi::PinToIngameScreen()
{
    instance->pinnedToIngameMap = true;
    instance->Pin(instance->miniMapParent);
}

void MinimapUi::Pin(const Ref<RectTransform>& parent)
{
    minimap->GetTransform().SetParent(&*parent, false);
    minimap->GetTransform().SetSiblingIndex(0); // what a screen draws on it lies above
    UpdateMarks();
}

/// Large maps have large marks.
void MinimapUi::UpdateMarks()
{
    // Any screen but the battle view counts as large, even while isSmallMap is true.
    const float growth = IsSmall() ? 1 : 1.4f;
    for (Transform* const mark : blips->GetChildren())
        if (mark->FindComponent<MinimapBlip>())
            mark->SetLocalScale({growth, growth, 1});
    UpdateSpawnPointButtons();
}

bool MinimapUi::DrawObjectiveMarkersOnMinimap()
{
    return instance && MinimapCamera::instance && !instance->IsSmall() &&
           instance->minimap->GetGameObject().IsActive();
}

void MinimapUi::ChangeMiniMap()
{
    // Raised only on the way from small to large, so the test comes before the flag turns.
    if (isSmallMap)
        playerMoments.onMapEnlarged.Raise();
    isSmallMap = !isSmallMap;
    PlaceInBattle();
    UpdateMarks();
}

/// In the upper left corner, or in the middle of the screen: below the places' letters, and clear of what
/// whoever uses his fingers has around it.
void MinimapUi::PlaceInBattle()
{
    const Vector2 anchor = isSmallMap ? Vector2{0, 1} : Vector2{0.5f, 0.5f};
    miniMapParent->SetAnchors(anchor, anchor);
    constexpr float top = 274; // above the middle
    const float size = isSmallMap ? 201.8f : TouchPlace::UsesFingers() ? 440 : 578;
    // These numbers fit a pivot in the lower right corner. With the mouse the size is 578 and the
    // position 289, -304, so the map reaches from -289 to 289 across and from -304 up to 274. With
    // fingers 440 gives 220, -166 and the same upper edge.
    miniMapParent->SetAnchoredPosition(isSmallMap ? Vector2{217, -216} : Vector2{size / 2, top - size});
    miniMapParent->SetSizeDelta({size, size});
}
