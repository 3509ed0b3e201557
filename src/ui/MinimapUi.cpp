/*
 * Puts the spawn points and moving marks on the picture of the level. Start takes the texture from
 * the map's camera and makes a lettered button for each spawn point; a click stores the choice and
 * redraws all the buttons, so only one looks selected. SelectedSpawnPoint hands that choice out or
 * finds a substitute. One and the same map serves the loadout screen and the battle display,
 * moving between two parents.
 */
#include "ui/MinimapUi.h"

#include "core/ActorManager.h"
#include "core/ColorScheme.h"
#include "core/GameManager.h"
#include "core/soldier/Actor.h"
#include "core/soldier/ActorBlip.h"
#include "engine/platform/Log.h"
#include "engine/render/Picture.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Text.h"
#include "modes/SpawnPoint.h"
#include "ui/MinimapCamera.h"
#include "vehicles/VehicleBlip.h"

void MinimapUi::Describe(Class<MinimapUi>& type)
{
    type.Field("minimap", &MinimapUi::minimap);
    type.Field("blips", &MinimapUi::blips);
    type.Field("ingameParent", &MinimapUi::ingameParent);
    type.Field("actorBlipPrefab", &MinimapUi::actorBlipPrefab);
    type.Field("vehicleBlipPrefab", &MinimapUi::vehicleBlipPrefab);
    type.Field("spawnPointButtonPrefab", &MinimapUi::spawnPointButtonPrefab);
    type.Field("spawnPointSprite", &MinimapUi::spawnPointSprite);
    type.Field("spawnPointSelectedSprite", &MinimapUi::spawnPointSelectedSprite);
}

void MinimapUi::Start()
{
    // Without the camera there is neither texture nor buttons; the update functions then find
    // nothing to change.
    if (!MinimapCamera::instance)
    {
        Log(LogKind::Warning, "No minimap camera found!");
        return;
    }
    minimap->texture = MinimapCamera::instance->GetTexture();
    char letter = 'A';
    // Letters follow the order of the list, so the third spawn point is C.
    for (const Ref<SpawnPoint>& spawnPoint : ActorManager::instance->spawnPoints)
        AddButton(*spawnPoint, letter++);
    UpdateSpawnPointButtons();
}

void MinimapUi::AddButton(SpawnPoint& spawnPoint, char letter)
{
    Button& button = Instantiate(*spawnPointButtonPrefab, {.parent = &*blips});
    button.GetGameObject().SetActive(true);
    const Vector3 point = MinimapCamera::WorldToNormalizedPosition(spawnPoint.GetTransform().GetPosition());
    RectTransform& place = RectOf(button);
    // Both anchors sit on the normalized point, so the button keeps its place when the map is
    // resized: (0.25, 0.5) stays a quarter across and halfway up.
    place.SetAnchors({point.x, point.y}, {point.x, point.y});
    place.SetAnchoredPosition({});
    button.GetGameObject().FindInChildren<Text>()->text = std::string(1, letter);
    // The handler holds its own reference, not the parameter, which is gone by the time of a
    // click.
    button.onClick.AddListener(*this, [point = Ref<SpawnPoint>(spawnPoint)] { SelectSpawnPoint(point); });
    minimapSpawnPointButton[spawnPoint] = button;
}

/// New marks lie under the older ones, and under the spawn points.
void MinimapUi::AddActorBlip(Actor& actor)
{
    if (!instance)
        return;
    ActorBlip& blip = Instantiate(*instance->actorBlipPrefab, {.parent = &*instance->blips});
    blip.GetGameObject().SetActive(true);
    // The flag is true for an actor that isn't run by the computer.
    blip.SetActor(actor, !actor.aiControlled);
    RectOf(blip).SetAnchoredPosition({});
    blip.GetTransform().SetSiblingIndex(0);
}

void MinimapUi::AddVehicleBlip(Vehicle& vehicle)
{
    if (!instance)
        return;
    VehicleBlip& blip = Instantiate(*instance->vehicleBlipPrefab, {.parent = &*instance->blips});
    blip.GetGameObject().SetActive(true);
    blip.SetVehicle(vehicle);
    RectOf(blip).SetAnchoredPosition({});
    blip.GetTransform().SetSiblingIndex(0);
}

void MinimapUi::UpdateSpawnPointButtons()
{
    if (!instance)
        return;
    for (const auto& [spawnPoint, button] : instance->minimapSpawnPointButton)
        if (spawnPoint)
            UpdateSpawnPointButton(*spawnPoint);
}

void MinimapUi::UpdateSpawnPointButton(SpawnPoint& spawnPoint)
{
    // May be called for a spawn point that has no button, for instance before Start has made them.
    if (!instance || !instance->minimapSpawnPointButton.contains(spawnPoint))
        return;
    Button& button = *instance->minimapSpawnPointButton.at(spawnPoint);
    const bool isSelected = instance->selectedSpawnPoint == spawnPoint;
    Image& image = button.GetComponent<Image>();
    image.color = ColorScheme::TeamColor(spawnPoint.owner);
    image.sprite = isSelected ? instance->spawnPointSelectedSprite : instance->spawnPointSprite;
    // Only points of the player's own team can be clicked, and only while choosing is allowed; the
    // others still show their owner's colour.
    button.interactable =
        instance->playerCanSelectSpawnPoint && spawnPoint.owner == GameManager::PlayerTeam();
    button.GetGameObject().SetActive(spawnPoint.IsActiveAndEnabled());
}

void MinimapUi::SelectSpawnPoint(const Ref<SpawnPoint>& spawnPoint)
{
    if (!instance)
        return;
    instance->selectedSpawnPoint = spawnPoint;
    UpdateSpawnPointButtons();
}

Ref<SpawnPoint> MinimapUi::SelectedSpawnPoint()
{
    // An explicit choice wins, without its owner being checked again. Next comes the first
    // front-line point of the player's team, and last whatever ActorManager finds for the team.
    if (instance && instance->selectedSpawnPoint)
        return instance->selectedSpawnPoint;
    for (const Ref<SpawnPoint>& spawnPoint : ActorManager::instance->spawnPoints)
        if (spawnPoint->owner == GameManager::PlayerTeam() && spawnPoint->IsFrontLine())
            return spawnPoint;
    return ActorManager::GetSpawnPointForTeam(GameManager::PlayerTeam());
}

void MinimapUi::SetPlayerCanSelectSpawnPoint(bool active)
{
    if (!instance)
        return;
    instance->playerCanSelectSpawnPoint = active;
    // Forbidding the choice also forgets it, so SelectedSpawnPoint falls back to its own search.
    if (!active)
        instance->selectedSpawnPoint = {};
    UpdateSpawnPointButtons();
}

void MinimapUi::PinToLoadoutScreen(RectTransform& loadoutParent)
{
    RectTransform& map = RectOf(*instance->minimap);
    map.SetParent(&loadoutParent, false);
    // Anchored to opposite corners with no offset and no extra size, the map fills its new parent.
    map.SetAnchors({0, 0}, {1, 1});
    map.SetAnchoredPosition({});
    map.SetSizeDelta({});
    instance->Enlarge(2);
}

void MinimapUi::PinToIngameScreen()
{
    RectTransform& map = RectOf(*instance->minimap);
    map.SetParent(&*instance->ingameParent, false);
    // Here the map has a fixed size and is placed from the parent's upper left corner, 217 to the
    // right and 216 down.
    map.SetAnchors({0, 1}, {0, 1});
    map.SetAnchoredPosition({217, -216});
    map.SetSizeDelta({201.8f, 201.8f});
    instance->Enlarge(1);
}

void MinimapUi::Enlarge(float spawnPointScale)
{
    // Only the spawn point buttons are scaled; the marks of actors and vehicles keep their size.
    for (const auto& [spawnPoint, button] : minimapSpawnPointButton)
        button->GetTransform().SetLocalScale({spawnPointScale, spawnPointScale, 1});
}
