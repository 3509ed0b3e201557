/*
 * Carries the settings into the running game. RealtimeApply is the light part, run whenever a
 * slider or toggle moves. Apply repeats it and adds what waits for saving; at startup it also
 * gathers the weather objects and coarsens the terrain. ApplyQuality stands apart and is called
 * from Options::Start and Save. Values come through the static getters, so the widgets must have
 * been collected first.
 */
#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "engine/audio/AudioMixer.h"
#include "engine/platform/Log.h"
#include "engine/render/RenderQuality.h"
#include "engine/render/Terrain.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"
#include "player/PlayerFpParent.h"
#include "player/keys/TamberInput.h"
#include "ui/options/Options.h"
#include "vehicles/VehicleFov.h"
#include "weapons/MuzzleFlashManager.h"

#include <algorithm>
#include <cmath>

float Options::VolumeDB(float volume)
{
    // Turns a slider from 0 to 1 into decibels along a curve: 1 gives 0, 0.5 gives about -7.9 and
    // 0 gives -79. Most of the drop thus lies near the lower end.
    return 1 - std::pow(80.0f, 1 - volume);
}

/// What the player hears and feels while he is still in the menu.
void Options::RealtimeApply()
{
    const float sounds = VolumeDB(GetSlider(OptionSlider::SfxVolume));
    for (const char* parameter : {"volume", "SoundVolume", "Exvolume", "CombatCloseVolume", "Priority1Volume",
                                  "CombatFarVolume", "Priority2Volume", "ImportantVolume"})
        audioMixer->SetFloat(parameter, sounds);
    musicAudioMixer->SetFloat("volume", VolumeDB(GetSlider(OptionSlider::MusicVolume)));
    musicAudioMixer->SetFloat("stingVolume", VolumeDB(GetSlider(OptionSlider::MusicStingVolume)));
    RenderQuality::correctsColors = GetToggle(OptionToggle::ColorCorrection);
    RenderQuality::hasGlare = GetDropdown(OptionDropdown::Bloom) > 0;
    // Held below 1 whatever the slider's own bounds are.
    TamberInput::AXIS_BUTTON_DEADZONE = std::clamp(GetSlider(OptionSlider::JoystickDeadzone), 0.0f, 0.99f);
    TamberInput::SetJoystickBindingEnabled(GetToggle(OptionToggle::AllowJoystickBinds));
}

void Options::ApplyAtEndOfFrame()
{
    StartRoutine(ApplyLater());
}

Routine Options::ApplyLater()
{
    // Apply looks for weather objects and terrain, so it waits until the rest of this frame has
    // run.
    co_await EndOfFrame();
    Apply(true);
}

void Options::Apply(bool startup)
{
    RealtimeApply();
    maxDrawDistance =
        GetDropdown(OptionDropdown::DrawDistance) == 0 ? DRAW_DISTANCE_REDUCED : DRAW_DISTANCE_FULL;
    ApplyToSoldiers();
    AiActorController::LoadParameters(GetDropdown(OptionDropdown::Difficulty));
    // Searched once for each level; later calls switch the objects in this list, whether they are
    // on or off by then.
    if (startup)
        weatherObjects = GameObject::FindAllWithTag("Weather");
    for (const Ref<GameObject>& weather : weatherObjects)
        if (weather)
            weather->SetActive(GetToggle(OptionToggle::WeatherEffects));
    const int flashes = GetDropdown(OptionDropdown::MuzzleFlashLight);
    MuzzleFlashManager::SetBrightness(flashes == 0 ? 0 : flashes == 1 ? 0.5f : 1.05f);
    if (startup)
        ApplyToTerrain();
    ApplyFov();
    GameManager::OnOptionsApplied();
}

/// Those who come to the battle from now on.
void Options::ApplyToSoldiers()
{
    ActorManager::prefersBoxMen = GetToggle(OptionToggle::BoxMen);
}

/// The player sees at once what he has chosen.
void Options::ApplyFov()
{
    // Without a player in the level there is no view to set up, but the vehicles' value is set all
    // the same.
    if (PlayerFpParent::instance)
        PlayerFpParent::instance->SetupHorizontalFov(GetSlider(OptionSlider::Fov));
    VehicleFov::Set(GetSlider(OptionSlider::VehicleFov));
}

void Options::ApplyQuality()
{
    Log("Applying quality change");
    constexpr float lowest = 0.5f, step = 0.125f; // of the detail; the upper levels have all of it
    // Level 0 gives 0.5, level 2 gives 0.75, and from level 4 on the result is held at 1.
    RenderQuality::detail =
        std::min(1.0f, lowest + step * static_cast<float>(GetDropdown(OptionDropdown::Quality)));
}

/// Makes what the level has coarser, so it must happen only once.
void Options::ApplyToTerrain() const
{
    const int quality = GetDropdown(OptionDropdown::TerrainQuality),
              density = GetDropdown(OptionDropdown::VegetationDensity),
              distance = GetDropdown(OptionDropdown::VegetationDrawDistance);
    // Factors for the lower levels only. A level at or above the array's size has no entry and
    // leaves the terrain as the level made it, so the checks below also guard the index.
    constexpr float densities[VEGETATION_DENSITY_MAX_QUALITY]{0, 0.1f, 0.6f},
        distances[VEGETATION_DISTANCE_MAX_QUALITY]{0.15f, 0.5f};
    for (const Ref<Terrain>& terrain : World::FindAll<Terrain>())
    {
        // A tolerance of 5 becomes 10 * 2 = 20 at level 1 and 20 * 3 = 60 at level 0. The floor
        // makes sure that even a very fine terrain gets coarser.
        if (quality == 1)
            terrain->errorTolerance = std::max(terrain->errorTolerance, 10.0f) * 2;
        else if (quality == 0)
            terrain->errorTolerance = std::max(terrain->errorTolerance, 20.0f) * 3;
        if (density < VEGETATION_DENSITY_MAX_QUALITY)
            terrain->plantDensity *= densities[density];
        // Without plants there is no distance to draw them at; the factor below leaves the zero
        // alone.
        if (density == 0)
            terrain->plantDistance = 0;
        if (distance < VEGETATION_DISTANCE_MAX_QUALITY)
            terrain->plantDistance *= distances[distance];
    }
}
