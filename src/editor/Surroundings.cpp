/*
 * Switches the editor between day and night, and its sound on and off. The volume itself is the
 * mute state: unmuting sets it to 1, whatever it was before.
 */
#include "editor/MapEditor.h"
#include "engine/audio/AudioListener.h"
#include "engine/render/RenderSettings.h"
#include "level/LevelColorGrading.h"
#include "level/TimeOfDay.h"

void MapEditor::DayTime()
{
    // Set first, since GetPresetData is given this flag below.
    isNight = false;
    TimeOfDay::instance->ApplyMapEditorDay();
    RenderSettings::Get().grading = LevelColorGrading::instance->GetPresetData(isNight);
}

void MapEditor::NightTime()
{
    isNight = true;
    TimeOfDay::instance->ApplyNight();
    RenderSettings::Get().grading = LevelColorGrading::instance->GetPresetData(isNight);
}

void MapEditor::MuteAudio(bool mute)
{
    AudioListener::volume = mute ? 0 : 1;
}

bool MapEditor::IsAudioMuted()
{
    return AudioListener::volume == 0;
}
