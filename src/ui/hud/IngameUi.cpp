/*
 * Drives the player's own display: health, weapon, ammunition, crosshair, resupply signs and
 * damage effects. The setters write texts and images at once, while hits, healing and resupply
 * start timed actions whose progress Update and LateUpdate turn into colour, position and
 * visibility. Awake has to come first, as it sets instance and stores the sizes, positions and
 * colour that the animations start from. The canvas is on only while isShown is set, forceHide is
 * not, and no other screen covers it.
 */
#include "ui/hud/IngameUi.h"

#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "core/ColorScheme.h"
#include "core/PlayerMoments.h"
#include "core/SoundBank.h"
#include "core/TeamPaint.h"
#include "engine/audio/AudioSource.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "player/touch/PlayerOperation.h"
#include "soldiers/Fighter.h"
#include "ui/TouchPlace.h"
#include "ui/dialog/DialogCanvas.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/loadout/WeaponPicture.h"
#include "ui/map/StrategyUi.h"
#include "ui/options/Options.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <cmath>

void IngameUi::Awake()
{
    instance = *this;
    canvas = FindComponent<Canvas>();
    const GameObject& display = GetTransform().GetRoot().GetGameObject();
    for (const Ref<Canvas>& one : display.FindAllInChildren<Canvas>(true))
        one->paint = PaintTeam;
    touchPlaces = display.FindAllInChildren<TouchPlace>(true);
    if (sightTexture)
        sightSize = sightTexture->GetSizeDelta();
    // UpdateResupply moves the signs, so their resting places are kept here and each frame's
    // offset is added to these, not to the last position.
    resupplyHealthAnchor = RectOf(*resupplyHealthIndicator).GetAnchoredPosition();
    resupplyAmmoAnchor = RectOf(*resupplyAmmoIndicator).GetAnchoredPosition();
    damageVignette->color = {1, 1, 1, 0};
    damageArcColor = damageIndicator->color;
    playerHeadImage->color = ColorScheme::TeamColor(CurrentBattle::PlayerTeam());
    HideVehicleBar();
    ShowExperience();
    canvas->SetEnabled(false);
    battleNews.onKill.AddListener(*this, [this](const BattleNews::Kill& kill) {
        ShowKillInfo(kill.killer, kill.dead);
        // The kill info is shown for each kill reported, but a streak grows only when the killer
        // is not run by the AI and the dead fighter was on another team.
        if (!kill.killer->aiControlled && kill.killer->team != kill.dead->team)
            UpdateContinuousKill(kill.byBomb);
    });
}

/// What hurt him in his last life is over.
void IngameUi::Show()
{
    vignetteAction.Stop();
    damageIndicatorAction.Stop();
    isShown = true;
    Refresh();
}

void IngameUi::Hide()
{
    isShown = false;
    Refresh();
}

bool IngameUi::IsCovered()
{
    const bool isSomebodyTalking = DialogCanvas::instance && DialogCanvas::instance->HasDialog();
    return LoadoutUi::IsOpen() || StrategyUi::IsOpen() || isSomebodyTalking;
}

void IngameUi::Refresh()
{
    canvas->SetEnabled(isShown && !forceHide && !IsCovered());
}

void IngameUi::SetVisibility(bool visible)
{
    instance->forceHide = !visible;
    // Asking for visibility also overrides an earlier Hide, so from here on only forceHide and
    // covering screens decide.
    instance->isShown = true;
    instance->Refresh();
}

void IngameUi::ToggleVisibility()
{
    // The present forceHide is exactly the wanted visibility: hidden becomes visible, and the
    // other way round.
    SetVisibility(instance->forceHide);
}

void IngameUi::SetHealth(float points)
{
    // Rounded up, so 0.4 points still read as 1 and a living fighter is not shown with 0.
    health->text = std::to_string(static_cast<int>(std::ceil(points)));
    if (const Ref<Fighter>& player = ActorManager::instance->player)
        healthImage->fillAmount = points / player->maxHealth;
}

void IngameUi::SetWeapon(const Ref<Weapon>& held)
{
    weapon->sprite = WeaponPicture::Find(*held);
    weaponName->text = WeaponPicture::GetName(*held);
}

/// A single shot widens the crosshair.
void IngameUi::SetAmmoText(int current, int spare)
{
    // Only a drop of exactly one counts: 30 to 29 widens a sight of 40 by 12, while 30 to 28 or a
    // refill does not. At -1 there is no earlier number to compare with.
    if (sightTexture && lastNumber != -1 && lastNumber - current == 1)
        sightTexture->SetSizeDelta(sightTexture->GetSizeDelta() + sightSize * 0.3f);
    lastNumber = current;
    SetBagAmmoText(current, spare, *currentAmmo, *spareAmmo);
}

void IngameUi::SetBagAmmoText(int current, int spare, Text& currentText, Text& spareText)
{
    // -1 blanks the number. For the spare count, -2 shows the endless sign, -1 blanks it, and
    // other negative values leave the text as it was.
    currentText.text = current == -1 ? "" : std::to_string(current);
    if (spare >= 0)
        spareText.text = "/" + std::to_string(spare);
    else if (spare == -2)
        spareText.text = "/∞";
    else if (spare == -1)
        spareText.text.clear();
}

void IngameUi::SetSightText(const std::string& name)
{
    sightText->text = name;
}

void IngameUi::Heal()
{
    healSounds->PlayRandom();
    resupplyHealthAction.Start();
    StartRoutine(ShowForASecond(ResupplyHPText));
}

void IngameUi::Resupply()
{
    resupplySounds->PlayRandom();
    resupplyAmmoAction.Start();
    StartRoutine(ShowForASecond(ResupplyAmmoText));
}

// The reference is taken by value because the routine still needs it after the wait, when the
// caller's own may be gone.
Routine IngameUi::ShowForASecond(Ref<Text> text)
{
    text->SetEnabled(true);
    co_await Seconds(1);
    text->SetEnabled(false);
}

void IngameUi::Hit()
{
    if (instance && Options::GetToggle(OptionToggle::Hitmarkers))
        instance->ShowHitmarker();
}

void IngameUi::ShowHitmarker()
{
    // Hits that land while the marker is still up neither restart it nor play the sound again.
    if (!hitmarkerAction.TrueDone())
        return;
    hitmarkerAction.Start();
    hitmarker->GetComponent<AudioSource>().Play();
}

void IngameUi::ShowVignette(float intensity, float duration)
{
    vignetteIntensity = intensity;
    vignetteAction.StartLifetime(duration);
}

void IngameUi::ShowDamageIndicator(float angle, bool)
{
    damageIndicatorAction.Start();
    damageIndicator->GetTransform().SetLocalRotation(Quaternion::Euler({0, 0, angle}));
    damageIndicatorColor = {};
}

void IngameUi::Update()
{
    playerMoments.onBattleSeen.Raise();
    const Ref<Fighter>& player = ActorManager::instance->player;
    const bool isArmed = player && !player->dead && player->activeWeapon;
    const Weapon* const held = isArmed ? &player->activeWeapon->GetActiveSubWeapon() : nullptr;
    const bool isReloading = held && held->reloading;
    reloadFillImage->fillAmount =
        isReloading ? held->CountDownReloadTime / held->configuration.reloadTime : 0;
    reloadingText->SetEnabled(isReloading);
    UpdateResupply(*resupplyHealthIndicator, resupplyHealthAction, resupplyHealthAnchor);
    UpdateResupply(*resupplyAmmoIndicator, resupplyAmmoAction, resupplyAmmoAnchor);
    if (!CurrentBattle::gameOver && Input::GetKeyDown(KeyCode::End))
        ToggleVisibility();
    // Repeated each frame because IsCovered depends on the state of other screens, and a change
    // there does not call Refresh here.
    Refresh();
    FollowHands();
    UpdateBars();
    UpdateSquad();
    UpdateCrosshair(isArmed);
}

void IngameUi::FollowHands()
{
    // Goes on only when the way of playing has changed, so each place is exchanged once per change
    // and not every frame.
    if (usesFingers == TouchPlace::UsesFingers())
        return;
    usesFingers = !usesFingers;
    for (const Ref<TouchPlace>& place : touchPlaces)
        place->Exchange();
}

/// Rises while it fades.
void IngameUi::UpdateResupply(Graphic& indicator, const TimedAction& action, const Vector2& anchor) const
{
    indicator.SetEnabled(!action.TrueDone());
    RectOf(indicator).SetAnchoredPosition(anchor + Vector2{0, action.Ratio() * 30});
    // Full until halfway, then down to nothing: a ratio of 0.75 gives 0.5.
    indicator.color = {1, 1, 1, Clamp01(2 - 2 * action.Ratio())};
}

/// There is one as long as he has something to aim with.
void IngameUi::UpdateCrosshair(bool isArmed)
{
    if (!sightTexture)
        return;
    sightTexture->GetGameObject().SetActive(isArmed && !PlayerOperation::IsFireStarePressed());
    const Vector2 size = sightTexture->GetSizeDelta();
    const auto settle = [](float now, float usual) {
        // Caps the size at 2.1 times the usual one, then shrinks it by the frame's share of a
        // second, but not below the usual. With a usual 40, a size of 100 is cut to 84 and, at a
        // delta of 0.02, becomes 82.32.
        return std::max(usual, std::clamp(now, usual, usual * 2.1f) * (1 - Time::delta));
    };
    sightTexture->SetSizeDelta({settle(size.x, sightSize.x), settle(size.y, sightSize.y)});
}

void IngameUi::LateUpdate()
{
    hitmarker->SetEnabled(!hitmarkerAction.TrueDone());
    UpdateVignette();
    damageIndicator->color = damageArcColor * damageIndicatorColor;
    // Set after the product above, which would otherwise overwrite it. The arc stays full for two
    // thirds of its time and then fades: a ratio of 5/6 gives 0.5.
    damageIndicator->color.a = Clamp01(3 - 3 * damageIndicatorAction.Ratio());
    damageIndicator->SetEnabled(!damageIndicatorAction.TrueDone());
}

/// It begins with a red flash.
void IngameUi::UpdateVignette()
{
    damageVignette->SetEnabled(!vignetteAction.TrueDone());
    // The red is gone after the first tenth: at a ratio of 0.05 redness is 0.25, which leaves
    // green and blue at 0.75.
    const float ratio = vignetteAction.Ratio(), redness = Lerp(0.5f, 0, Clamp01(ratio * 10));
    const float alpha = Lerp(0, vignetteIntensity, vignetteIntensityCurve.Evaluate(ratio));
    damageVignette->color = {1, 1 - redness, 1 - redness, alpha};
}
