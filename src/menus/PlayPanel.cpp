/*
 * Links the map cards to the picture, the texts and the start of a battle. Start picks the card of
 * the last battle and passes it to ChangeMapToggle, which later choices can use too. Update runs
 * apart from that and keeps the picture's size and the reward counter current.
 */
#include "menus/PlayPanel.h"

#include "core/PlayerMoments.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/drawing/Texture.h"
#include "game/GameManager.h"
#include "menus/InstantActionMaps.h"
#include "menus/MainMenu.h"
#include "menus/MapToggle.h"

#include <algorithm>

void PlayPanel::Describe(Class<PlayPanel>& type)
{
    type.Field("curMapToggle", &PlayPanel::curMapToggle);
    type.Field("bgImage", &PlayPanel::bgImage);
    type.Field("mapNameText", &PlayPanel::mapNameText);
    type.Field("descripeText", &PlayPanel::descripeText);
    type.Field("Star", &PlayPanel::Star);
    type.Field("StarText", &PlayPanel::StarText);
    type.Method("ClickStartGame", &PlayPanel::ClickStartGame);
}

void PlayPanel::Awake()
{
    ins = *this;
}

/// Where he fought last is chosen already. The cards start later, and see it.
void PlayPanel::Start()
{
    const MapEntry& last = GameManager::instance->lastMapEntry;
    const std::vector<MapEntry>& maps = InstantActionMaps::instance->officialEntries;
    // Without a match curMapToggle keeps the value it had, and it must refer to a card by then,
    // since it is dereferenced below. Every mapIndex has to lie within officialEntries, or at()
    // throws.
    for (const Ref<MapToggle>& card : GetGameObject().FindAllInChildren<MapToggle>())
        if (maps.at(card->mapIndex).IsSameAs(last))
        {
            card->GetComponent<Toggle>().SetOn(true);
            curMapToggle = card;
        }
    ChangeMapToggle(*curMapToggle);
}

/// The picture covers screens of any shape.
void PlayPanel::Update()
{
    constexpr Vector2 usual{1680, 945};
    RectTransform& picture = RectOf(*bgImage);
    const Vector2 page = picture.GetParentRect()->GetRect().GetSize();
    // The larger ratio wins, so both sides are covered and the proportions stay. A page of 2520 by
    // 945 gives 1.5 and 1, hence a picture of 2520 by 1417.5. It never gets smaller than the usual
    // size.
    picture.SetSizeDelta(usual * std::max({1.0f, page.x / usual.x, page.y / usual.y}));
    const int rewards = Preferences::GetInt("TaskNum");
    Star->SetActive(rewards > 0);
    StarText->text = std::to_string(rewards);
}

void PlayPanel::ChangeMapToggle(MapToggle& toggle)
{
    curMapToggle = toggle;
    bgImage->texture = toggle.menuBg;
    GameManager::instance->loadingBg = toggle.menuBg;
    UpdateCurrentMap(toggle.map, toggle.mapInfo);
}

void PlayPanel::UpdateCurrentMap(const std::string& nameKey, const std::string& storyKey)
{
    mapNameText->text = nameKey;
    descripeText->text = storyKey;
}

void PlayPanel::ClickStartGame()
{
    constexpr int weapons = 2;
    // Such a map goes to the weapons panel first, and nothing is raised or started here.
    if (!curMapToggle->givesWeapons)
        return MainMenu::instance->OpenPanel(weapons);
    playerMoments.onBattleChosen.Raise();
    InstantActionMaps::instance->StartGame();
}
