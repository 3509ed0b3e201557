/*
 * Connects the buttons and toggles of the menu bar to the editor's dialogs, tools and view
 * settings. Start does all the wiring once, so the editor, its panels and MeTools must exist by
 * then. Tool toggles work in both directions: a click sets the current tool, and onToolChanged
 * brings the toggles into line when the tool changes elsewhere. The navigation mesh is built in a
 * routine, because that takes longer than a click.
 */
#include "editor/windows/ToolsMenuUI.h"

#include "battle/GameModeParameters.h"
#include "editor/MapEditor.h"
#include "editor/materials/MaterialBrowserUI.h"
#include "editor/terrain/TerrainTools.h"
#include "editor/tools/MeTools.h"
#include "editor/tools/PhotoTool.h"
#include "editor/tools/PlaceTool.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/MapEditorUI.h"
#include "editor/windows/Messages.h"
#include "editor/windows/TabbedWindow.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/GameManager.h"

void ToolsMenuUI::Describe(Class<ToolsMenuUI>& type)
{
    type.Field("buttonSave", &ToolsMenuUI::buttonSave);
    type.Field("buttonLoad", &ToolsMenuUI::buttonLoad);
    type.Field("buttonPlay", &ToolsMenuUI::buttonPlay);
    type.Field("buttonEditorSettings", &ToolsMenuUI::buttonEditorSettings);
    type.Field("buttonHelp", &ToolsMenuUI::buttonHelp);
    type.Field("buttonAssets", &ToolsMenuUI::buttonAssets);
    type.Field("buttonMaterials", &ToolsMenuUI::buttonMaterials);
    type.Field("buttonLevelDetails", &ToolsMenuUI::buttonLevelDetails);
    type.Field("buttonExit", &ToolsMenuUI::buttonExit);
    type.Field("buttonOrientation", &ToolsMenuUI::buttonOrientation);
    type.Field("placeMark", &ToolsMenuUI::placeMark);
    type.Field("toggleNavMesh", &ToolsMenuUI::toggleNavMesh);
    type.Field("toggleNight", &ToolsMenuUI::toggleNight);
    type.Field("toggleMute", &ToolsMenuUI::toggleMute);
    type.Field("toggleSelect", &ToolsMenuUI::toggleSelect);
    type.Field("toggleTranslate", &ToolsMenuUI::toggleTranslate);
    type.Field("toggleRotate", &ToolsMenuUI::toggleRotate);
    type.Field("toggleScale", &ToolsMenuUI::toggleScale);
    type.Field("toggleTerrain", &ToolsMenuUI::toggleTerrain);
    type.Field("togglePhoto", &ToolsMenuUI::togglePhoto);
}

void ToolsMenuUI::Start()
{
    MapEditor& editor = *MapEditor::instance;
    MapEditorUI& panels = *editor.editorUI;
    // Listeners are tied to this menu, while the panels are captured by reference and must still
    // exist when a button is clicked.
    const auto connect = [this](const Ref<Button>& button, auto work) {
        button->onClick.AddListener(*this, work);
    };
    connect(buttonSave, [&panels] { panels.ShowOnlySaveDialog(); });
    connect(buttonLoad, [&panels] { panels.ShowOnlyLoadDialog(); });
    connect(buttonPlay, [&panels] { panels.ShowOnlyPlayDialog(); });
    connect(buttonEditorSettings, [&panels] { panels.ShowOnly(*panels.editorSettingsWindow); });
    connect(buttonHelp, [&panels] { panels.ShowOnly(*panels.helpWindow); });
    connect(buttonLevelDetails, [&panels] {
        // The current tool is laid down before the window opens, as it is for the asset browser
        // below.
        MeTools::instance->SwitchToNoopTool();
        panels.ShowOnly(*panels.levelDetailsWindow);
    });
    connect(buttonAssets, [&panels] {
        MeTools::instance->SwitchToNoopTool();
        panels.ShowOnly(*panels.assetBrowser);
    });
    connect(buttonMaterials, [&panels] {
        // The material browser is opened in a mode of its own and not through ShowOnly, so the
        // other windows have to be hidden here.
        panels.HideAll();
        panels.materialBrowser->Open(MaterialBrowserUI::Mode::Browse);
    });
    connect(buttonExit, Exit);
    connect(buttonOrientation, [this] { ToggleToolOrientation(); });

    const MeTools& tools = *MeTools::instance;
    ConnectTool(toggleSelect, tools.noopTool);
    ConnectTool(toggleTranslate, tools.translateTool);
    ConnectTool(toggleRotate, tools.rotateTool);
    ConnectTool(toggleScale, tools.scaleTool);
    ConnectTool(toggleTerrain, tools.terrainHeightTool);
    ConnectTool(togglePhoto, tools.photoTool);
    MeTools::instance->onToolChanged.AddListener(
        *this, [this] { placeMark->SetActive(MeTools::instance->IsCurrent<PlaceTool>()); });

    // The toggle only takes over the present state here; MuteAudio is meant for later changes by
    // the user.
    toggleMute->SetOnWithoutNotify(MapEditor::IsAudioMuted());
    toggleMute->onValueChanged.AddListener(*this, MapEditor::MuteAudio);
    // The listener comes before SetOn, unlike with the mute toggle, so that a change made by SetOn
    // also reaches the editor's light.
    toggleNight->onValueChanged.AddListener(
        *this, [&editor](bool isOn) { isOn ? editor.NightTime() : editor.DayTime(); });
    toggleNight->SetOn(GameManager::GameParameters().nightMode);
    toggleNavMesh->onValueChanged.AddListener(*this, [this](bool isOn) {
        // The old mesh goes in either case. Switched on, the toggle has a new one built, so that
        // it fits the map as it is now.
        MapEditor::HideNavMesh();
        if (isOn)
            StartRoutine(ShowWays());
    });
}

/// Each follows the other. While something is being placed none is on.
void ToolsMenuUI::ConnectTool(const Ref<Toggle>& toggle, const Ref<AbstractTool>& tool)
{
    // Three cases: the toggle's own tool is current and it goes on, something is being placed and
    // it goes off, or another tool is current and it is left as it is.
    const auto follow = [toggle, tool] {
        const MeTools& tools = *MeTools::instance;
        if (tools.GetCurrent() == tool)
            toggle->SetOn(true);
        else if (tools.IsCurrent<PlaceTool>())
            toggle->SetOn(false);
    };
    toggle->onValueChanged.AddListener(*this, [tool](bool isOn) {
        // Going off chooses no tool. Otherwise the toggles that follow switches off during placing
        // would replace the place tool.
        if (isOn)
            MeTools::instance->SetCurrent(tool);
    });
    MeTools::instance->onToolChanged.AddListener(*this, follow);
    // Called once by hand, because the tool that is current already raises no event for this new
    // listener.
    follow();
}

void ToolsMenuUI::ToggleToolOrientation()
{
    using Orientation = MeTools::Orientation;
    // The label names the orientation that now holds: coming from Global, the tools follow the
    // selection and the button reads LOCAL.
    const bool isGlobal = MeTools::instance->GetOrientation() == Orientation::Global;
    MeTools::instance->SetOrientation(isGlobal ? Orientation::WithSelection : Orientation::Global);
    SetObjectText(buttonOrientation->GetGameObject(), isGlobal ? "LOCAL" : "GLOBAL");
}

Routine ToolsMenuUI::ShowWays()
{
    co_await MapEditor::instance->GenerateNavMeshAsync();
    // The toggle may have been switched off during the wait, and then the finished mesh stays
    // hidden.
    if (toggleNavMesh->IsOn()) // still
        MapEditor::ShowNavMesh();
}

void ToolsMenuUI::Exit()
{
    // The answer comes later through the callback, and anything but Yes leaves the editor open.
    MessageUI::ShowQuestion("Are you sure? Any changes are lost.", "Exit", [](const MessageUI& window) {
        if (window.GetDialogResult() == MessageUI::DialogResult::Yes)
            GameManager::ReturnToMenu();
    });
}
