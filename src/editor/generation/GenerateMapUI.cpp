/*
 * Runs the window in which land is generated, looked at and taken into the editor. The buttons
 * start routines that work over many frames, and Update shows the outcome by reading the flags
 * those routines set: isBusy bars a second start, isTerrainGenerated says that there is land to
 * see. Generate wraps MakeLand, so that a failure ends in a message and the window can be used
 * again. LoadEditor then hands the finished land to a NewMapConstructor, for which the scene is
 * replaced.
 */
#include "editor/generation/GenerateMapUI.h"

#include "editor/generation/NewMapConstructor.h"
#include "editor/generation/TerrainGenerator.h"
#include "editor/widgets/Inputs.h"
#include "editor/windows/Messages.h"
#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderSettings.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "level/WaterLevel.h"
#include "maps/construction/PileTexturer.h"
#include "maps/construction/SceneConstructor.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/TerrainBiomeData.h"

#include <algorithm>
#include <cmath>
#include <random>
#include <utility>

void GenerateMapUI::Describe(Class<GenerateMapUI>& type)
{
    type.Field("window", &GenerateMapUI::window);
    type.Field("busyIndicator", &GenerateMapUI::busyIndicator);
    type.Field("placeholder", &GenerateMapUI::placeholder);
    type.Field("scenery", &GenerateMapUI::scenery);
    type.Field("eye", &GenerateMapUI::eye);
    type.Field("biomeContainer", &GenerateMapUI::biomeContainer);
    type.Field("dropdownBiomes", &GenerateMapUI::dropdownBiomes);
    type.Field("toggleSmall", &GenerateMapUI::toggleSmall);
    type.Field("toggleMedium", &GenerateMapUI::toggleMedium);
    type.Field("toggleLarge", &GenerateMapUI::toggleLarge);
    type.Field("buttonGenerate", &GenerateMapUI::buttonGenerate);
    type.Field("buttonOK", &GenerateMapUI::buttonOK);
    type.Field("buttonCancel", &GenerateMapUI::buttonCancel);
    type.Field("progressWindow", &GenerateMapUI::progressWindow);
}

void GenerateMapUI::Awake()
{
    std::vector<std::string> names;
    // Both lists grow together, so the index chosen in the dropdown also fits biomes, whatever was
    // left out.
    for (const BiomeAsset& asset : AssetTable::GetAllBiomes())
        if (asset.biome && asset.biome->allowNewMaps)
        {
            biomes.push_back(asset);
            names.push_back(asset.biome->GetDisplayName());
        }
    dropdownBiomes->SetOptions(names);
    buttonGenerate->onClick.AddListener(*this, [this] { BeginGenerating(); });
    buttonOK->onClick.AddListener(*this, [this] {
        if (isBusy)
            return;
        // Without land, OK first generates it and opens the editor afterwards; with land it opens
        // at once. The flag is set before the work starts. Cancel clears it, so land that is still
        // being made then does not open the editor.
        openEditorWhenDone = !isTerrainGenerated;
        isTerrainGenerated ? OpenEditor() : BeginGenerating();
    });
    buttonCancel->onClick.AddListener(*this, [this] {
        openEditorWhenDone = false;
        onCancel.Raise();
    });
}

void GenerateMapUI::Show()
{
    window->SetActive(true);
}

void GenerateMapUI::Hide()
{
    window->SetActive(false);
}

int GenerateMapUI::GetTerrainSize() const
{
    // Large is also what counts when no toggle is on.
    return toggleSmall->IsOn() ? 512 : toggleMedium->IsOn() ? 1024 : 2048;
}

void GenerateMapUI::BeginGenerating()
{
    if (!isBusy)
        StartRoutine(Generate());
}

namespace
{
/// It closes whatever ends the work.
class ShownProgress
{
public:
    ShownProgress(ProgressUI& window, const char* title, const char* status) : window(window)
    {
        window.SetTitle(title);
        window.SetStatus(status);
        window.SetProgress(0);
        window.Show();
    }
    ~ShownProgress()
    {
        // This also runs when an exception leaves MakeLand, so a failure does not leave the
        // progress window standing.
        if (window)
            window->Hide();
    }
    ShownProgress(const ShownProgress&) = delete;

private:
    const Ref<ProgressUI> window;
};
} // namespace

Routine GenerateMapUI::Generate()
{
    isBusy = true;
    // Cleared before the work, so that Update brings back the placeholder and a failed run does
    // not count as land.
    isTerrainGenerated = false;
    try
    {
        co_await MakeLand();
        isTerrainGenerated = true;
    }
    catch (const std::exception& error)
    {
        MessageUI::ShowError("An error occurred while generating the map.", error);
    }
    isBusy = false;
    if (isTerrainGenerated && openEditorWhenDone)
        OpenEditor();
}

Routine GenerateMapUI::MakeLand()
{
    const ShownProgress shown(*progressWindow, "GENERATING MAP", "Crunching numbers...");
    const int size = GetTerrainSize();
    biomeContainer->BeginUpdate();
    biomeContainer->Populate(biomes.at(dropdownBiomes->GetSelectedIndex()), {size, size, size, true});
    biomeContainer->EndUpdate();
    co_await NextFrame();

    const unsigned seed = std::random_device()();
    Log("Generator seed: " + std::to_string(seed));
    const Ref<TerrainGenerator> generator =
        biomeContainer->GetGameObject().FindInChildren<TerrainGenerator>();
    // The generator does one band of rows for each Next, and a frame passes in between, so the bar
    // moves and the window stays alive.
    for (auto work = generator->GenerateAsync(seed, biomeContainer->originalWaterLevel); work.Next();)
    {
        progressWindow->SetProgress(work.GetValue());
        co_await NextFrame();
    }
    progressWindow->SetStatus("Finalizing...");
    co_await NextFrame();
    co_await NextFrame(); // so that it is read
    biomeContainer->GetPileTexturer()->ApplyTextureToTerrain(*biomeContainer->GetTerrain());
}

void GenerateMapUI::Update()
{
    busyIndicator->SetActive(isBusy);
    placeholder->SetActive(!isTerrainGenerated);
    const bool isSeen = isTerrainGenerated && window->IsActive();
    // While busy the container is active although the eye is off; water and backdrop wait until
    // the land is seen.
    biomeContainer->GetGameObject().SetActive(isSeen || isBusy);
    if (const Ref<WaterLevel> water = biomeContainer->GetWaterLevel())
        water->GetGameObject().SetActive(isSeen);
    if (const Ref<GameObject> backdrop = biomeContainer->GetBackdrop())
        backdrop->SetActive(isSeen);
    // The scenery is switched only when the view changes, as exchange returns the former value
    // while it stores the new one.
    if (std::exchange(wasSeen, isSeen) != isSeen)
        for (const Ref<GameObject>& each : scenery)
            each->SetActive(!isSeen);
    eye->GetGameObject().SetActive(isSeen);
    constexpr float clearAir = 0.0003f, usualAir = 0.0011f;
    RenderSettings::Get().fogDensity = isSeen ? clearAir : usualAir;
    if (isSeen)
        LookAround();
}

/// The land turns beside the window. Of large land one sees the middle, from below the clouds.
void GenerateMapUI::LookAround() const
{
    constexpr float speed = 5;      // degrees per second
    constexpr float farthest = 900; // metres
    // Land of 512 metres is seen from 537.6 metres away; 1024 would give 1075.2 and is held at
    // 900, as is 2048.
    const float away = std::min(biomeContainer->GetTerrain()->size * 1.05f, farthest);
    // One round takes 72 seconds. After 100 seconds, 500 degrees become 140.
    const Quaternion turn = Quaternion::Euler({0, static_cast<float>(std::fmod(Time::now * speed, 360)), 0});
    Transform& place = eye->GetTransform();
    // Position and rotation get the same turn, so the eye circles the origin and keeps looking
    // inwards, 25 degrees down.
    place.SetPosition(turn * Vector3{-0.17f * away, away * 0.45f, -away});
    place.SetRotation(turn * Quaternion::Euler({25, 0, 0}));
}

void GenerateMapUI::OpenEditor()
{
    StartRoutine(LoadEditor());
}

Routine GenerateMapUI::LoadEditor()
{
    isBusy = true;
    progressWindow->SetTitle("OPENING EDITOR");
    progressWindow->SetStatus("");
    progressWindow->Show();
    co_await NextFrame();
    co_await NextFrame();
    // Otherwise Update would go on switching land, eye and fog while the scene is being replaced.
    SetEnabled(false);
    // The land must outlive this scene, because the constructor below takes it into the next one.
    biomeContainer->PersistToNextScene();
    const std::string level = biomeContainer->GetGameObject().FindInChildren<TerrainGenerator>()->level;
    SceneConstructor::ReplaceSceneAsync(
        true, std::make_shared<NewMapConstructor>(biomeContainer, biomeContainer->asset, level));
}
