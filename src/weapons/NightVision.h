/*
 * Declares goggles built on ToggleableItem, whose toggle steps are extended with what the player
 * sees and hears.
 */
#pragma once

#include "weapons/ToggleableItem.h"

class AudioClip;
class Canvas;
class Image;

/// Goggles that show the dark.
class NightVision : public ToggleableItem
{
public:
    static void Describe(Class<NightVision>& type);

    void Awake() override;
    void LateUpdate() override;
    void Equip(Actor& soldier) override;
    void Toggle(bool ignoreCooldown) override;
    void ToggleEnable() override;
    void ToggleDisable() override;

    // Takes the effect off without a sound, whoever the user is.
    void ForceDisable();

    // Static, so it holds for the game as a whole and not for one pair.
    static inline bool isEnabled = false; // the player looks through them

    Ref<Image> blackOverlay, vignette;
    Ref<AudioClip> enableClip, disableClip;

private:
    void Wear(bool value);

    Ref<Canvas> canvas;
};
