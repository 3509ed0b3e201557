/*
 * Builds one button per spawn point on a map picture and lets each click change that point's
 * planned owner. The plan lives in spawnMode and touches no spawn point until Play applies it,
 * refreshes what depends on ownership and destroys the screen. Start must add the buttons before
 * Reset, because SetMode colors the button it finds in spawnPointButton.
 */
#include "ui/menus/ConfigFlagsUi.h"

#include "ai/squads/OrderManager.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/ColorScheme.h"
#include "core/TeamPaint.h"
#include "engine/platform/Log.h"
#include "engine/render/Picture.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "places/SpawnPoint.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/MinimapCamera.h"
#include "ui/map/MinimapUi.h"

#include <algorithm>

namespace
{
using FlagMode = ConfigFlagsUi::FlagMode;

FlagMode GetDefault(const SpawnPoint& point)
{
    // In reverse mode the sides swap: a point with defaultOwner 1 counts as Blue, and GetOwner
    // then makes it team 0.
    const int blue = CurrentBattle::GameParameters().reverseMode ? 1 : 0;
    return !point.GetGameObject().IsActive() ? FlagMode::Disabled
           : point.defaultOwner < 0          ? FlagMode::Neutral
           : point.defaultOwner == blue      ? FlagMode::Blue
                                             : FlagMode::Red;
}

int GetOwner(FlagMode mode)
{
    // Disabled also gives -1, but both callers deal with that mode before they ask.
    return mode == FlagMode::Blue ? 0 : mode == FlagMode::Red ? 1 : -1;
}
} // namespace

void ConfigFlagsUi::Describe(Class<ConfigFlagsUi>& type)
{
    type.Field("panel", &ConfigFlagsUi::panel);
    type.Field("minimapImage", &ConfigFlagsUi::minimapImage);
    type.Field("buttonPrefab", &ConfigFlagsUi::buttonPrefab);
    type.Field("playButton", &ConfigFlagsUi::playButton);
    type.Field("refusal", &ConfigFlagsUi::refusal);
    type.Method("Play", &ConfigFlagsUi::Play);
    type.Method("Reset", &ConfigFlagsUi::Reset);
}

void ConfigFlagsUi::Start()
{
    GetComponent<Canvas>().paint = PaintTeam;
    minimapImage->texture = MinimapCamera::instance->GetTexture();
    spawnPoints = ActorManager::instance->spawnPoints;
    for (const Ref<SpawnPoint>& point : spawnPoints)
        AddButton(point);
    Reset();
}

void ConfigFlagsUi::AddButton(const Ref<SpawnPoint>& point)
{
    Button& button = Instantiate(*buttonPrefab, {.parent = &*panel});
    // The copy has to show even if the prefab itself is kept inactive.
    button.GetGameObject().SetActive(true);
    button.GetGameObject().name = point->shortName;
    const Vector3 place = MinimapCamera::WorldToNormalizedPosition(point->GetTransform().GetPosition());
    // Both anchors sit on the same spot, so the button keeps its size and follows the panel's:
    // place (0.25, 0.5) is a quarter across and halfway up. The zero offset below puts it exactly
    // there.
    RectOf(button).SetAnchors({place.x, place.y}, {place.x, place.y});
    RectOf(button).SetAnchoredPosition({});
    button.GetGameObject().FindInChildren<Text>()->text = point->shortName;
    // The lambda holds its own copy of point, since it runs long after this call.
    button.onClick.AddListener(*this, [this, point] {
        constexpr int modes = 4;
        // Goes round in the order of the enum: Red (2) becomes Disabled (3), then (3 + 1) % 4 is
        // Neutral again. A new mode needs a higher count here.
        SetMode(point, static_cast<FlagMode>((static_cast<int>(spawnMode.at(point)) + 1) % modes));
    });
    spawnPointButton[point] = button;
}

/// Soldiers need a place to come from.
void ConfigFlagsUi::SetMode(const Ref<SpawnPoint>& point, FlagMode mode)
{
    constexpr Color off{0.2f, 0.2f, 0.2f, 0.5f};
    spawnMode[point] = mode;
    spawnPointButton.at(point)->GetComponent<Image>().color =
        mode == FlagMode::Disabled ? off : ColorScheme::TeamColor(GetOwner(mode));
    // Looks through the whole plan after each change. While the first Reset is still filling the
    // map the answer is provisional, and the last point settles it.
    const auto has = [&](FlagMode team) {
        return std::ranges::any_of(spawnMode, [&](const auto& entry) { return entry.second == team; });
    };
    playButton->interactable = has(FlagMode::Blue) && has(FlagMode::Red);
    refusal->SetActive(!playButton->interactable);
}

void ConfigFlagsUi::Reset()
{
    Log("Reset!");
    for (const Ref<SpawnPoint>& point : spawnPoints)
        SetMode(point, GetDefault(*point));
}

void ConfigFlagsUi::Play()
{
    for (const Ref<SpawnPoint>& point : spawnPoints)
        if (const FlagMode mode = spawnMode.at(point); mode == FlagMode::Disabled)
            point->GetGameObject().SetActive(false);
        else
            point->SetOwner(GetOwner(mode), true);
    // Orders and map buttons are refreshed after the loop, when every point has its final owner or
    // is switched off.
    OrderManager::RefreshAllOrders();
    MinimapUi::UpdateSpawnPointButtons();
    if (!CurrentBattle::IsSpectating())
        LoadoutUi::Show();
    Destroy(GetGameObject());
}
