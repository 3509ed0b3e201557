/*
 * Gives each spawn point a button on the map and a letter at the top of the screen, and keeps both
 * in step with the battle. AddSpawnPoint fills two maps keyed by the spawn point, and
 * UpdateSpawnPointButton derives colours, picture and size afresh from the owner, the choice and
 * where the map is pinned. A change of the choice, or of the right to choose, therefore ends in a
 * refresh of the buttons. SelectedSpawnPoint reads the choice back, with a fallback when there is
 * none.
 */
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/ColorScheme.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "places/SpawnPoint.h"
#include "ui/hud/BattleFlagPanel.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/BattlePlanUi.h"
#include "ui/map/MinimapCamera.h"
#include "ui/map/MinimapUi.h"

namespace
{
/// Letters have to stand out from the sky.
Color GetStripColor(int owner)
{
    constexpr Color blue{0.43359375f, 0.4375f, 1, 1}, red{1, 0.26953125f, 0.26953125f, 1};
    return owner == 0 ? blue : owner == 1 ? red : ColorScheme::TeamColor(owner);
}
} // namespace

void MinimapUi::AddSpawnPoint(SpawnPoint& spawnPoint)
{
    Button& button = Instantiate(*spawnPointButtonPrefab, {.parent = &*blips});
    button.GetGameObject().SetActive(true);
    const Vector3 point = MinimapCamera::WorldToNormalizedPosition(spawnPoint.GetTransform().GetPosition());
    RectTransform& place = RectOf(button);
    place.SetAnchors({point.x, point.y}, {point.x, point.y});
    place.SetAnchoredPosition({});
    button.GetGameObject().FindInChildren<Text>()->text = spawnPoint.GetLetter();
    // The listener outlives this call, so it keeps a Ref of its own instead of the parameter.
    button.onClick.AddListener(*this, [point = Ref<SpawnPoint>(spawnPoint)] { SelectSpawnPoint(point); });
    minimapSpawnPointButton[spawnPoint] = button;

    Image& top = Instantiate(*spawnPointTopPrefab, {.parent = &*spawnPointTopContainer});
    top.GetGameObject().SetActive(true);
    top.GetGameObject().FindInChildren<Text>()->text = spawnPoint.GetLetter();
    top.GetComponent<BattleFlagPanel>().SetSpawn(spawnPoint);
    // Both maps have to gain their entry here: UpdateSpawnPointButton looks for the spawn point
    // only among the buttons and then takes the letter with at(), which throws if there is none.
    spawnTopPointImage[spawnPoint] = top;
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
    if (!instance || !instance->minimapSpawnPointButton.contains(spawnPoint))
        return;
    const MinimapUi& map = *instance;
    Button& button = *map.minimapSpawnPointButton.at(spawnPoint);
    const Color team = ColorScheme::TeamColor(spawnPoint.owner);
    button.colors.normal = team;
    button.colors.highlighted = {team.r + 0.2f, team.g + 0.2f, team.b + 0.2f, 1};
    button.colors.pressed = {};
    button.colors.selected = team;
    // Dimming marks what can't be chosen, so it is kept for the screens where a choice is open: a
    // team value of 0.5 becomes 0.3. Elsewhere a disabled button keeps its full colour.
    const bool mayChoose = map.playerCanSelectSpawnPoint && !map.pinnedToIngameMap;
    button.colors.disabled = mayChoose ? team * Color{0.6f, 0.6f, 0.6f, 1} : team;
    button.OnPropertyChanged();
    const bool isSelected = map.selectedSpawnPoint == spawnPoint;
    Image& image = button.GetComponent<Image>();
    image.sprite = spawnPoint.isGhostSpawn
                       ? (isSelected ? map.spawnPointSelectedGhostSprite : map.spawnPointGhostSprite)
                       : (isSelected ? map.spawnPointSelectedSprite : map.spawnPointSprite);
    image.raycastTarget = !map.pinnedToIngameMap; // a tap on the small map is for the map itself
    button.interactable = map.playerCanSelectSpawnPoint && spawnPoint.owner == CurrentBattle::PlayerTeam();
    const bool takesPart = spawnPoint.IsActiveAndEnabled();
    button.GetGameObject().SetActive(takesPart);
    map.SizeButton(button, isSelected);
    BattlePlanUi::UpdateTacticsPointColor(spawnPoint);
    Image& top = *map.spawnTopPointImage.at(spawnPoint);
    top.color = GetStripColor(spawnPoint.owner);
    top.GetGameObject().SetActive(takesPart && !spawnPoint.isGhostSpawn); // else nothing happens there
}

void MinimapUi::SizeButton(Button& button, bool isSelected) const
{
    constexpr float usual = 22, chosen = 29, letter = 12; // units on the small map
    // A chosen button is 29 units on the small map and 58 on a large one, its letter 12 and 24.
    const float growth = IsSmall() ? 1 : 2, size = (isSelected ? chosen : usual) * growth;
    RectOf(button).SetSizeDelta({size, size});
    button.GetGameObject().FindInChildren<Text>(true)->fontSize = letter * growth;
}

void MinimapUi::SelectSpawnPoint(const Ref<SpawnPoint>& spawnPoint)
{
    if (!instance)
        return;
    instance->selectedSpawnPoint = spawnPoint;
    OnNewSpawnPointSelected();
}

Ref<SpawnPoint> MinimapUi::SelectedSpawnPoint()
{
    // With the loadout open the answer is empty, even if a place has been chosen.
    if (!instance || LoadoutUi::IsOpen())
        return {};
    const Ref<SpawnPoint>& chosen = instance->selectedSpawnPoint;
    if (chosen)
    {
        // A dead player whose chosen place isn't his team's gets the loadout again. The place is
        // still returned, so callers can't take the result to be the player's own.
        if (chosen->owner != CurrentBattle::PlayerTeam() && !ActorManager::PlayerIsAlive())
            LoadoutUi::Show(false);
        return chosen;
    }
    // The first match in the list wins, with no regard to distance.
    for (const Ref<SpawnPoint>& spawnPoint : ActorManager::instance->spawnPoints)
        if (spawnPoint->owner == CurrentBattle::PlayerTeam() && spawnPoint->IsFrontLine())
            return spawnPoint;
    return {};
}

void MinimapUi::SetPlayerCanSelectSpawnPoint(bool active)
{
    if (!instance)
        return;
    instance->playerCanSelectSpawnPoint = active;
    // Cleared before the refresh, or the old choice would still be drawn as selected.
    if (!active)
        instance->selectedSpawnPoint = {};
    UpdateSpawnPointButtons();
}
