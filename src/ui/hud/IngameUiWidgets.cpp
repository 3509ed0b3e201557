/*
 * Registers the fields of KillIcon and IngameUi, and three methods of IngameUi, under text names.
 * The names tie the class to whatever refers to its members by text, so a renamed member has to be
 * renamed there too.
 */
#include "core/SoundBank.h"
#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/KillInfoItem.h"

// Describes one entry of lianShaList. ShowStreak looks up the name as a text key and shows the
// sprite beside it.
void KillIcon::Describe(Class<KillIcon>& type)
{
    type.Field("name", &KillIcon::name);
    type.Field("sprite", &KillIcon::sprite);
}

void IngameUi::Describe(Class<IngameUi>& type)
{
// The macro turns the member's own name into the text, so the two can't drift apart:
// WIDGET(health) registers "health" for IngameUi::health.
#define WIDGET(name) type.Field(#name, &IngameUi::name)
    WIDGET(health);
    WIDGET(currentAmmo);
    WIDGET(spareAmmo);
    WIDGET(weaponName);
    WIDGET(sightText);
    WIDGET(squadText);
    WIDGET(PcurrentAmmo);
    WIDGET(PspareAmmo);
    WIDGET(ScurrentAmmo);
    WIDGET(SspareAmmo);
    WIDGET(ResupplyAmmoText);
    WIDGET(ResupplyHPText);
    WIDGET(reloadingText);
    WIDGET(healthImage);
    WIDGET(reloadFillImage);
    WIDGET(weapon);
    WIDGET(recoverHealthTip);
    WIDGET(squadPanel);
    WIDGET(sightTexture);
    WIDGET(hitmarker);
    WIDGET(damageVignette);
    WIDGET(damageIndicator);
    WIDGET(resupplyHealthIndicator);
    WIDGET(resupplyAmmoIndicator);
    WIDGET(healSounds);
    WIDGET(resupplySounds);
    WIDGET(vignetteIntensityCurve);
    WIDGET(vehicleHealthBackground);
    WIDGET(flagIndicatorParent);
    WIDGET(vehicleHealth);
    WIDGET(vehiclePicture);
    WIDGET(flagIndicatorBackground);
    WIDGET(flagIndicator);
    WIDGET(killInfoItems);
    WIDGET(killImage);
    WIDGET(lianShaDialog);
    WIDGET(killText);
    WIDGET(lianShaText);
    WIDGET(lianShaImage);
    WIDGET(lianShaUIAnimation);
    WIDGET(lianShaList);
    WIDGET(FixedKillImage);
    WIDGET(playerLevel);
    WIDGET(expNumber);
    WIDGET(levelExpText);
    WIDGET(expImage);
    WIDGET(playerHeadImage);
    WIDGET(playerLevelImage);
#undef WIDGET
    // These are the names that the kill code hands to Invoke and CancelInvoke as plain strings.
    // The compiler doesn't compare them, so change both places together.
    type.Method("ResetStreak", &IngameUi::ResetStreak);
    type.Method("HideStreak", &IngameUi::HideStreak);
    type.Method("HideKillImage", &IngameUi::HideKillImage);
}
