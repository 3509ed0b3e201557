#pragma once

#include "engine/scene/Behaviour.h"
#include "weapons/LoadoutSet.h"

class Button;
class Canvas;
class Graphic;
class Image;
class RectTransform;
class Sprite;
class Text;
class WeaponInfo;
class WeaponSelectedAD;
class WeaponSelectionUi;
enum class WeaponSlot;

/// Where the player chooses his weapons, his orders for the team, and where he enters the battle. Each .cpp
/// named here holds one side of it.
class LoadoutUi : public Behaviour
{
public:
    static constexpr int SLOT_PRIMARY = 0, SLOT_SECONDARY = 1, SLOT_GEAR_1 = 2, SLOT_GEAR_2 = 3,
                         SLOT_GEAR_3 = 4;

    static void Describe(Class<LoadoutUi>& type);

    // LoadoutUi.cpp: the screen
    void Awake() override;
    void Start() override;
    void Update() override;

    static void Show(bool tactics = false);
    static void Hide();
    static bool IsOpen();
    static bool HasBeenOpen() { return instance && instance->hasBeenOpen; }
    static bool HasBeenClosed() { return HasBeenOpen() && !IsOpen(); }

    void ShowCanvas();
    void HideCanvas();
    void ShowDeploymentTab();
    void ShowTacticsTab();
    void OnDeployClick();
    void OnCloseClick();
    void UpdateRank();
    void SetLoadoutVisible(bool isVisible);
    void SetMinimapVisible(bool isVisible);
    void SetLoadoutOverride(const Ref<GameObject>& object); // shown instead of the usual part
    void SetMinimapOverride(const Ref<GameObject>& object);

    // LoadoutChoice.cpp: the weapons
    void OpenWeaponSelector(int slot);
    void WeaponSelected(const Ref<WeaponEntry>& entry, WeaponSelectedAD& card);
    void FinalizeSelection();
    void CancelWeaponSelection();
    void UpdateLoadout();
    static bool IsLargeEntry(const Ref<WeaponEntry>& entry); // takes the second and third place for gear
    static Ref<WeaponEntry>& PlaceOf(LoadoutSet& loadout, int slot);
    static LoadoutSet PutIn(LoadoutSet loadout, int slot, const Ref<WeaponEntry>& entry);

    // StoredLoadout.cpp: what outlives the battle
    static void StoreSuggestions(); // the catalogue's, for places that the player has never filled
    static LoadoutSet LoadInitialLoadout();
    static Ref<WeaponEntry> LoadSlotEntry(WeaponSlot entrySlot, const std::string& keyName);
    static void SaveDefaultSlotEntry(int slot, const Ref<WeaponEntry>& entry);
    static void StoreChanges(LoadoutSet before, LoadoutSet now);
    static std::string GetSlotName(int slot);
    static bool IsOffered(const Ref<WeaponEntry>& entry); // to the player

    static inline Ref<LoadoutUi> instance;
    static inline bool isChosenBefore = false; // in the armoury: the battle needn't ask again

    Ref<GameObject> arsenalInspectorContainer, loadoutContainer, closeButton;
    Ref<RectTransform> minimapContainer, minimapParent, loadoutParent;
    Ref<Button> primaryButton, secondaryButton, gear1Button, gear2Button, gear3Button, largeGear2Button;
    Ref<Button> tacticsButton, deployButton; // the tabs
    Ref<Text> deployText, wayBackText, inspectorText, playerRank, playerLevelText;
    Ref<Image> inspectorImage, playerRankImage;
    Ref<WeaponInfo> inspectorWeaponInfo;
    Ref<WeaponSelectionUi> primaryWeaponSelection, secondaryWeaponSelection, gearWeaponSelection;
    Ref<Sprite> nothingSprite;

private:
    void SetupGameUi();
    void CloseLists();
    void Inspect(const Ref<WeaponEntry>& entry);
    void UpdateLoadoutButton(Button& button, const Ref<WeaponEntry>& entry) const;
    static void Override(Ref<GameObject>& old, const Ref<GameObject>& object, RectTransform& parent);
    static void Fade(const std::vector<Ref<Graphic>>& graphics, bool isChosen);

    Ref<Canvas> uiCanvas;
    std::vector<Ref<Graphic>> tacticsButtonGraphics, deployButtonGraphics;
    bool hasBeenOpen = false;
    int targetSlot = -1;
    Ref<WeaponEntry> selectedWeaponEntry;
    Ref<WeaponSelectedAD> selectUI; // the card of the last weapon that was picked
    Ref<GameObject> overrideLoadout, overrideMinimap;
};
