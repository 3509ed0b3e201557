#pragma once

#include "core/TimedAction.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class Fighter;
class Canvas;
class CapturePoint;
class Graphic;
class Image;
class KillInfoItem;
class RectTransform;
class SoundBank;
class Sprite;
class Text;
class TouchPlace;
class UIAnimation;
class Weapon;

/// A title for so many kills in a row.
struct KillIcon
{
    static void Describe(Class<KillIcon>& type);

    std::string name; // a key of the text table
    Ref<Sprite> sprite;
};

/// What the player sees of himself and of the battle while he fights. Each .cpp named here holds one side of
/// it.
class IngameUi : public Behaviour
{
public:
    static void Describe(Class<IngameUi>& type);

    void Awake() override;
    void Update() override;
    void LateUpdate() override;

    // IngameUi.cpp: his health, his weapon, what hits him
    void Show();
    void Hide();
    static void SetVisibility(bool visible);
    static bool IsHidden() { return instance->forceHide; } // by the player, or a script
    static bool IsCovered();                               // a screen lies over it
    static void ToggleVisibility();
    void SetHealth(float points);
    void SetWeapon(const Ref<Weapon>& held);
    void SetAmmoText(int current, int spare); // -1: no number; -2 spare ones: they never end
    void SetBagAmmoText(int current, int spare, Text& currentText, Text& spareText);
    void SetSightText(const std::string& name);
    void Heal();
    void Resupply();
    static void Hit(); // he has hit somebody
    void ShowHitmarker();
    void ShowVignette(float intensity, float duration);
    void ShowDamageIndicator(float angle, bool onlyBalanceDamage); // degrees, 0 being ahead, 90 to the left

    // IngameUiBars.cpp: vehicles and flags
    void ShowVehicleBar(float amount, bool stopFlash = true);
    void HideVehicleBar(bool stopFlash = true);
    void FlashVehicleBar(float amount);
    void SetVehicleBarAmount(float amount);
    void ShowFlagIndicator();
    void SetFlagIndicator(float amount, int owner, int pendingOwner);
    void HideFlagIndicator();

    // IngameUiKills.cpp: who has fallen, and what the player gains from it
    void ShowKillInfo(const Ref<Fighter>& killer, const Ref<Fighter>& dead);
    void UpdateContinuousKill(bool beKilledByBomb);
    void AddKillNumber(int count);

    static inline Ref<IngameUi> instance;

    Ref<Canvas> canvas;
    Ref<Text> health, currentAmmo, spareAmmo, weaponName, sightText, squadText;
    Ref<Text> PcurrentAmmo, PspareAmmo, ScurrentAmmo, SspareAmmo; // of the primary and the secondary weapon
    Ref<Text> ResupplyAmmoText, ResupplyHPText, reloadingText;
    Ref<Image> healthImage, reloadFillImage, weapon;
    Ref<GameObject> recoverHealthTip, squadPanel;
    Ref<RectTransform> sightTexture;
    Ref<Graphic> hitmarker, damageVignette, damageIndicator, resupplyHealthIndicator, resupplyAmmoIndicator;
    Ref<SoundBank> healSounds, resupplySounds;
    Curve vignetteIntensityCurve;

    Ref<GameObject> vehicleHealthBackground, flagIndicatorParent;
    Ref<Image> vehicleHealth; // nine blocks when all is well
    Ref<Image> vehiclePicture;
    Ref<Image> flagIndicatorBackground, flagIndicator;

    std::vector<Ref<KillInfoItem>> killInfoItems;
    // "LianSha" are kills in a row.
    Ref<GameObject> killImage, lianShaDialog;
    Ref<Text> killText, lianShaText;
    Ref<Image> lianShaImage;
    Ref<UIAnimation> lianShaUIAnimation;
    Ref<Image> FixedKillImage;         // seen as long as a row of kills may go on
    std::vector<KillIcon> lianShaList; // the last one also stands for all longer rows

    Ref<Text> playerLevel, expNumber, levelExpText;
    Ref<Image> expImage, playerHeadImage, playerLevelImage;

private:
    void UpdateResupply(Graphic& indicator, const TimedAction& action, const Vector2& anchor) const;
    void UpdateCrosshair(bool isArmed);
    void UpdateVignette();
    Routine ShowForASecond(Ref<Text> text);
    void UpdateBars();
    void UpdateSquad();
    Routine FlashVehicleBarRoutine(float amount);
    void ShowExperience();
    void ShowStreak(const KillIcon& icon);
    void ResetStreak();
    void HideStreak();
    void HideKillImage();

    void Refresh();

    void FollowHands();

    bool isShown = false, forceHide = false;
    bool usesFingers = false;
    std::vector<Ref<TouchPlace>> touchPlaces;
    Vector2 sightSize, resupplyHealthAnchor, resupplyAmmoAnchor; // as they were made
    int lastNumber = -1;                                         // of shots in the magazine
    float vignetteIntensity = 0;
    Color damageIndicatorColor{1, 1, 0, 1}, damageArcColor; // the second one is its art's own
    std::size_t killInfoIndex = 0, killsInARow = 0;         // whose turn is next; kills in a row
    int tempKillNumber = 0;                                 // kills in this battle
    RoutineHandle vehicleFlash;
    TimedAction hitmarkerAction{0.15f}, damageIndicatorAction{1.5f}, resupplyHealthAction{1.5f},
        resupplyAmmoAction{1.5f}, vignetteAction{1};
};
