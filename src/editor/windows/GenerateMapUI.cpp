/*
 * Offers the landscapes in a dropdown and three sizes as toggles, then makes a map from the choice
 * and opens it. OK starts Generate as a routine, which changes the button's text, lets frames pass
 * and only then does the work. Cancel raises onCancel and leaves the rest to its listeners.
 */
#include "editor/windows/GenerateMapUI.h"

#include "editor/NewMap.h"
#include "editor/widgets/Inputs.h"
#include "editor/widgets/Lists.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "maps/AssetTable.h"
#include "maps/MapDescriptorDataV1.h"
#include "maps/ground/TerrainBiomeData.h"

#include <random>
#include <utility>

void GenerateMapUI::Describe(Class<GenerateMapUI>& type)
{
    type.Field("dropdownBiomes", &GenerateMapUI::dropdownBiomes);
    type.Field("toggleSmall", &GenerateMapUI::toggleSmall);
    type.Field("toggleMedium", &GenerateMapUI::toggleMedium);
    type.Field("toggleLarge", &GenerateMapUI::toggleLarge);
    type.Field("buttonOK", &GenerateMapUI::buttonOK);
    type.Field("buttonCancel", &GenerateMapUI::buttonCancel);
}

void GenerateMapUI::Start()
{
    // The names go in the order of Landscape::GetAll, because Generate uses the selected index to
    // look up the landscape there.
    std::vector<std::string> names;
    for (const Landscape& landscape : Landscape::GetAll())
        names.push_back(AssetTable::GetBiome({landscape.biome}).biome->GetDisplayName());
    dropdownBiomes->SetOptions(names);
    buttonCancel->onClick.AddListener(*this, [this] { onCancel.Raise(); });
    buttonOK->onClick.AddListener(*this, [this] {
        // The flag stays set once OK is pressed, so further clicks during the wait do not start a
        // second map.
        if (!std::exchange(isBusy, true))
            StartRoutine(Generate());
    });
}

int GenerateMapUI::GetSize() const
{
    // The large toggle is not asked: whatever is neither small nor medium gives 2048.
    return toggleSmall->IsOn() ? 512 : toggleMedium->IsOn() ? 1024 : 2048;
}

/// Large land takes some seconds, so the button says so first.
Routine GenerateMapUI::Generate()
{
    SetObjectText(buttonOK->GetGameObject(), "GENERATING MAP");
    // Control has to go back to the engine for the new text to be drawn, since MakeNewMap then
    // runs without a pause.
    co_await NextFrame();
    co_await NextFrame();
    const Landscape& landscape = Landscape::GetAll().at(dropdownBiomes->GetSelectedIndex());
    // A fresh number from random_device goes in each time, so the same landscape and size need not
    // give the same map.
    OpenNewMap(MakeNewMap(std::random_device()(), landscape, GetSize()));
}
