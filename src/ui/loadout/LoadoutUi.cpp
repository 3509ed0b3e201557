/*
 * Runs the loadout screen: its canvas, its two tabs, the button into the battle, the rank and the
 * panels that may replace its usual parts. Awake sets the shared instance and waits for the call
 * to choose; Start connects the slot buttons and fills the loadout. From then on Show and Hide
 * switch the canvas, and Update works only while it is enabled. Both first cancel a pending weapon
 * choice, so that the screen doesn't open with a list from last time.
 */
#include "ui/loadout/LoadoutUi.h"

#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "engine/scene/Class.h"
#include "engine/scene/ParentOf.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/Texts.h"
#include "modes/GameModeBase.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "ui/loadout/WeaponInfo.h"
#include "ui/loadout/WeaponSelectionUi.h"
#include "ui/map/BattlePlanUi.h"
#include "ui/map/MinimapUi.h"
#include "ui/map/StrategyUi.h"

#include <algorithm>
#include <utility>

void LoadoutUi::Describe(Class<LoadoutUi>& type)
{
// Registers each member under its own name, so renaming a member renames its field as well.
#define WIDGET(name) type.Field(#name, &LoadoutUi::name)
    WIDGET(arsenalInspectorContainer);
    WIDGET(loadoutContainer);
    WIDGET(closeButton);
    WIDGET(minimapContainer);
    WIDGET(minimapParent);
    WIDGET(loadoutParent);
    WIDGET(primaryButton);
    WIDGET(secondaryButton);
    WIDGET(gear1Button);
    WIDGET(gear2Button);
    WIDGET(gear3Button);
    WIDGET(largeGear2Button);
    WIDGET(tacticsButton);
    WIDGET(deployButton);
    WIDGET(deployText);
    WIDGET(wayBackText);
    WIDGET(inspectorText);
    WIDGET(playerRank);
    WIDGET(playerLevelText);
    WIDGET(inspectorImage);
    WIDGET(playerRankImage);
    WIDGET(inspectorWeaponInfo);
    WIDGET(primaryWeaponSelection);
    WIDGET(secondaryWeaponSelection);
    WIDGET(gearWeaponSelection);
    WIDGET(nothingSprite);
#undef WIDGET
    type.Method("OnDeployClick", &LoadoutUi::OnDeployClick);
    type.Method("OnCloseClick", &LoadoutUi::OnCloseClick);
    type.Method("ShowDeploymentTab", &LoadoutUi::ShowDeploymentTab);
    type.Method("ShowTacticsTab", &LoadoutUi::ShowTacticsTab);
    type.Method("FinalizeSelection", &LoadoutUi::FinalizeSelection);
    type.Method("CancelWeaponSelection", &LoadoutUi::CancelWeaponSelection);
}

void LoadoutUi::Awake()
{
    // IsOpen and Hide cope with a missing instance, but Show doesn't and may be called only after
    // this.
    instance = *this;
    uiCanvas = FindComponent<Canvas>();
    uiCanvas->SetEnabled(false);
    battleNews.onTimeToChoose.AddListener(*this, [] {
        // Reads the flag and clears it in one step: a choice made beforehand spares the player one
        // request, and the next one opens the screen again.
        std::exchange(isChosenBefore, false) ? FpsActorController::instance->CloseLoadout() : Show();
    });
}

void LoadoutUi::Start()
{
    arsenalInspectorContainer->SetActive(false);
    // Collected once for the fades. This has to happen before SetupGameUi, which already fades
    // both lists through ShowDeploymentTab.
    tacticsButtonGraphics = tacticsButton->GetGameObject().FindAllInChildren<Graphic>(true);
    deployButtonGraphics = deployButton->GetGameObject().FindAllInChildren<Graphic>(true);
    // Two buttons lead to SLOT_GEAR_2, as either the small or the large one is shown.
    const std::pair<Ref<Button>, int> slots[]{
        {primaryButton, SLOT_PRIMARY}, {secondaryButton, SLOT_SECONDARY}, {gear1Button, SLOT_GEAR_1},
        {gear2Button, SLOT_GEAR_2},    {gear3Button, SLOT_GEAR_3},        {largeGear2Button, SLOT_GEAR_2}};
    // The lambda needs its own copy of slot, since it runs long after the loop has ended.
    for (const auto& [button, slot] : slots)
        button->onClick.AddListener(*this, [this, slot = slot] { OpenWeaponSelector(slot); });
    SetupGameUi();
}

void LoadoutUi::SetupGameUi()
{
    LoadoutSet& loadout = CurrentBattle::instance->loadout;
    // A single filled place is enough to keep the loadout as it is; the stored one is loaded only
    // when all five are empty.
    if (!loadout.primary && !loadout.secondary && !loadout.gear1 && !loadout.gear2 && !loadout.gear3)
        loadout = LoadInitialLoadout(); // nobody has chosen before the battle
    UpdateLoadout();
    // BattlePlanUi::instance has to be set by now, as this call and the next both go through it.
    BattlePlanUi::instance->Setup();
    ShowDeploymentTab();
}

void LoadoutUi::Update()
{
    if (!IsOpen())
        return;
    const bool isAlive = ActorManager::PlayerIsAlive();
    deployText->text = isAlive ? "放弃并重新部署" : "进入战斗";
    // The text's parent is hidden along with it. A living player is offered the way out only where
    // BringsBack holds, because it costs him his life.
    ParentOf(*deployText).GetGameObject().SetActive(!isAlive || GameModeBase::instance->BringsBack());
    closeButton->SetActive(isAlive);
    wayBackText->text = GameModeBase::instance->GetWayBack();
    // Without a text its parent would remain as an empty frame.
    ParentOf(*wayBackText).GetGameObject().SetActive(!wayBackText->text.empty());
}

bool LoadoutUi::IsOpen()
{
    return instance && instance->uiCanvas->IsEnabled();
}

void LoadoutUi::Show(bool tactics)
{
    instance->CancelWeaponSelection();
    if (StrategyUi::IsOpen())
        StrategyUi::Hide();
    instance->ShowCanvas();
    tactics ? instance->ShowTacticsTab() : instance->ShowDeploymentTab();
}

void LoadoutUi::Hide()
{
    if (!instance)
        return;
    instance->CancelWeaponSelection();
    instance->HideCanvas();
}

void LoadoutUi::ShowCanvas()
{
    // Isn't set back on closing, so HasBeenClosed can tell a closed screen from one that was never
    // shown.
    hasBeenOpen = true;
    uiCanvas->SetEnabled(true);
    // The loadout on display may have changed while the screen was closed, for instance by a
    // weapon he picked up.
    UpdateLoadout();
    UpdateRank();
    MinimapUi::PinToLoadoutScreen();
}

void LoadoutUi::HideCanvas()
{
    MinimapUi::PinToIngameScreen();
    uiCanvas->SetEnabled(false);
}

/// Whoever is still alive has to die first to come back with other weapons.
void LoadoutUi::OnDeployClick()
{
    Fighter& player = *ActorManager::instance->player;
    if (player.dead)
        return FpsActorController::instance->CloseLoadout();
    // For a living player this click doesn't close the screen. Once he is dead, the next click
    // takes the branch above and lets him in.
    player.Damage({}, {.healthDamage = 200,
                       .isPiercing = true,
                       .point = player.CenterPosition(),
                       .direction = Vector3::forward});
    ShowDeploymentTab();
}

/// Whoever has no keys gets back into the battle unharmed, too.
void LoadoutUi::OnCloseClick()
{
    FpsActorController::instance->CloseLoadout();
}

void LoadoutUi::Fade(const std::vector<Ref<Graphic>>& graphics, bool isChosen)
{
    // The tab that isn't chosen is dimmed, not hidden, so it stays in view as the way back.
    for (const Ref<Graphic>& graphic : graphics)
        graphic->CrossFadeAlpha(isChosen ? 1 : 0.3f, 0.2f, true);
}

void LoadoutUi::ShowDeploymentTab()
{
    // The tabs differ only in this panel and in the fades; the weapon buttons aren't touched.
    BattlePlanUi::instance->tacticsPanel->GetGameObject().SetActive(false);
    Fade(tacticsButtonGraphics, false);
    Fade(deployButtonGraphics, true);
}

void LoadoutUi::ShowTacticsTab()
{
    BattlePlanUi::instance->tacticsPanel->GetGameObject().SetActive(true);
    Fade(tacticsButtonGraphics, true);
    Fade(deployButtonGraphics, false);
}

void LoadoutUi::UpdateRank()
{
    const ActorManager& actors = *ActorManager::instance;
    // A level below 1 or an empty list would make the index below wrap around to a huge number.
    if (actors.playerLevel <= 0 || actors.militaryRank.empty())
        return;
    // Levels count from 1 and the list from 0. With ten ranks, level 1 gives index 0 and level 14
    // stops at index 9, though the text still says Lv 14.
    const std::size_t rank =
        std::min(static_cast<std::size_t>(actors.playerLevel), actors.militaryRank.size()) - 1;
    playerRank->text = Texts::GetValue(actors.militaryRank[rank]);
    // There has to be a sprite for each rank name, as at() throws otherwise.
    playerRankImage->sprite = actors.militaryRankSprites.at(rank);
    playerLevelText->text = "Lv " + std::to_string(actors.playerLevel);
}

// An override, once set, is switched in place of the usual container, which then keeps its state.
void LoadoutUi::SetLoadoutVisible(bool isVisible)
{
    (overrideLoadout ? overrideLoadout : loadoutContainer)->SetActive(isVisible);
}

/// The map keeps its layout while it is hidden.
void LoadoutUi::SetMinimapVisible(bool isVisible)
{
    if (overrideMinimap)
        return overrideMinimap->SetActive(isVisible);
    minimapContainer->SetLocalScale(isVisible ? Vector3{1, 1, 1} : Vector3{});
}

void LoadoutUi::SetLoadoutOverride(const Ref<GameObject>& object)
{
    Override(overrideLoadout, object, *loadoutParent);
}

void LoadoutUi::SetMinimapOverride(const Ref<GameObject>& object)
{
    Override(overrideMinimap, object, *minimapParent);
}

// Switches the old panel off and remembers the new one. An empty object just removes the override,
// so the usual part is used again.
void LoadoutUi::Override(Ref<GameObject>& old, const Ref<GameObject>& object, RectTransform& parent)
{
    if (old)
        old->SetActive(false);
    old = object;
    RectTransform* const place = object ? RectTransform::Cast(&object->GetTransform()) : nullptr;
    if (!place)
        return;
    place->SetParent(&parent, false);
    // Anchors in opposite corners with no offset and no extra size make the panel fill its parent,
    // whatever size that has.
    place->SetAnchors({0, 0}, {1, 1});
    place->SetAnchoredPosition({});
    place->SetSizeDelta({});
}
