/*
 * Registers the component types of the editor with the engine and installs the hook through which
 * a map descriptor gets its editor scene constructor. RegisterEditor is the way in; it works
 * through three groups: tools with input and cameras, objects in the level, then windows and
 * widgets. Within the first group the order of the lines matters, because later types use in the
 * same frame what earlier ones have worked out.
 */
#include "editor/Register.h"

#include "editor/EditorSceneConstructorV1.h"
#include "editor/EditorTexts.h"
#include "editor/MapEditor.h"
#include "editor/assets/AssetBrowserUI.h"
#include "editor/assets/AssetPreviewTextureRenderer.h"
#include "editor/cameras/CameraBase.h"
#include "editor/cameras/PreviewEffect.h"
#include "editor/generation/GenerateMapUI.h"
#include "editor/generation/GenerateOrLoadUI.h"
#include "editor/generation/TerrainGenerator.h"
#include "editor/gizmos/CircleRenderer.h"
#include "editor/gizmos/MeGizmos.h"
#include "editor/gizmos/ScreenSize.h"
#include "editor/gizmos/TransformGizmoPart.h"
#include "editor/level/LevelPictures.h"
#include "editor/level/LevelSettings.h"
#include "editor/level/SanityCheckUI.h"
#include "editor/materials/MaterialBrowserUI.h"
#include "editor/materials/Pickers.h"
#include "editor/materials/TextureBrowserUI.h"
#include "editor/objects/Assistants.h"
#include "editor/objects/Forms.h"
#include "editor/objects/MeoAvoidanceBox.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/objects/MeoPrefab.h"
#include "editor/objects/MeoSceneryCamera.h"
#include "editor/objects/MeoSpawners.h"
#include "editor/selection/SelectionMarks.h"
#include "editor/selection/SelectionRectangle.h"
#include "editor/sharing/UploadUI.h"
#include "editor/terrain/TerrainSidebarUI.h"
#include "editor/terrain/TerrainTools.h"
#include "editor/tools/MeTools.h"
#include "editor/tools/PhotoTool.h"
#include "editor/tools/PlaceTool.h"
#include "editor/tools/TransformTools.h"
#include "editor/widgets/Buttons.h"
#include "editor/widgets/ColorPicker.h"
#include "editor/widgets/Inputs.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/EditorSettingsUI.h"
#include "editor/windows/HelpUI.h"
#include "editor/windows/HierarchySidebarUI.h"
#include "editor/windows/LoadMapUI.h"
#include "editor/windows/MapEditorUI.h"
#include "editor/windows/Messages.h"
#include "editor/windows/NeighboursUI.h"
#include "editor/windows/PropertiesSidebarUI.h"
#include "editor/windows/SaveMapUI.h"
#include "editor/windows/TabbedWindow.h"
#include "editor/windows/ToolsMenuUI.h"
#include "engine/scene/Register.h"
#include "maps/MapDescriptor.h"

namespace
{
/// In this order they act: keys, the editor, handles, the tools that follow them, the eye.
void RegisterTools()
{
    // MapEditor's click handling and both cameras read the state held here. Registered after them,
    // it would give them the keys and mouse of the frame before.
    Register<MeInput>();
    Register<MapEditor>();
    Register<SelectableGizmoPart>();
    Register<TransformGizmoPart>();
    Register<TranslateGizmoPart>();
    Register<RotateGizmoPart>();
    Register<ScaleGizmoPart>();
    Register<FollowGroundGizmoPart>();
    Register<AbstractGizmo>();
    Register<TransformGizmo>();
    Register<TranslateGizmo>();
    Register<RotateGizmo>();
    Register<ScaleGizmo>();
    Register<MeGizmos>();
    Register<AbstractTool>();
    Register<NoopTool>();
    Register<PhotoTool>();
    // While this tool is current, CameraBase::Update switches the previews on; AssetBrowserUI
    // hands it the objects it has just made.
    Register<PlaceTool>();
    Register<TransformTool>();
    Register<TranslateTool>();
    Register<RotateTool>();
    Register<ScaleTool>();
    Register<TerrainTool>();
    Register<TerrainHeightTool>();
    Register<TerrainAlphaTool>();
    Register<MeTools>();
    // Stays behind MeTools, because CameraBase::Update asks MeTools which tool is current. The two
    // cameras below call the Start and Update of this type at the beginning of their own.
    Register<CameraBase>();
    Register<FlyingCamera>();
    Register<OrthographicCamera>();
    // Added by a camera to its own object at run time, the first time PlaceTool is found to be
    // current.
    Register<PreviewEffect>();
}

// A new kind of object that users place and save needs more than a line here: an entry in
// AssetBrowserUI::AddEntries to be offered in the list, and a Write call in
// MapEditor::WriteObjects to get into the descriptor. MeoSpawnPoint has no Write call of its own,
// and MeoSceneryCamera has no entry in the browser, as a descriptor holds just one.
void RegisterObjects()
{
    Register<PrefabRenderer>();
    Register<SelectableObjectSettings>();
    Register<SelectableObject>();
    Register<ClickedForm>();
    Register<MapEditorObject>();
    Register<MeoCapturePoint>();
    Register<MeoSpawnPoint>();
    Register<MeoVehicleSpawner>();
    Register<MeoTurretSpawner>();
    Register<MeoAvoidanceBox>();
    Register<MeoSceneryCamera>();
    Register<MeoPrefab>();
    Register<EditorOnly>();
    Register<MeoCapturePointAssistant>();
    Register<MeoVehicleSpawnerAssistant>();
    Register<MeoTurretSpawnerAssistant>();
    Register<PrefabRendererAssistant>();
    Register<ActivatedWhileSelected>();
    Register<ColorLinesWhileSelected>();
    Register<ScaleWithDistance>();
    Register<ScaleLineWithDistance>();
    Register<FaceCurrentCamera>();
    Register<CircleRenderer>();
}

void RegisterWindows()
{
    Register<InputWithText>();
    Register<FloatInput>();
    Register<Vector3Editor>();
    Register<SliderWithInput>();
    Register<DropdownWithText>();
    Register<DropdownMenu>();
    Register<ExtendedButton>();
    Register<ListView>();
    Register<ListViewToggle>();
    Register<TreeView>();
    Register<WindowFrame>();
    Register<WindowBase>();
    Register<TabbedWindow>();
    Register<ChoiceWindow>();
    Register<ColorPicker>();
    Register<ColorPickerUI>();
    Register<MaterialPicker>();
    Register<TexturePicker>();
    Register<MaterialBrowserUI>();
    Register<TextureBrowserUI>();
    Register<MessageUI>();
    Register<MessageUIAssistant>();
    Register<ProgressUI>();
    Register<SystemMessage>();
    Register<SystemMessagesUI>();
    Register<SaveMapUI>();
    Register<LoadMapUI>();
    Register<EditorSettingsUI>();
    Register<HelpUI>();
    Register<NeighboursUI>();
    Register<LevelInfoUI>();
    Register<WorldUI>();
    Register<AtmosphereUI>();
    Register<SkyboxUI>();
    Register<MinimapSettingsUI>();
    Register<SceneryCameraSettingsUI>();
    Register<SanityCheckUI>();
    Register<UploadUI>();
    Register<AssetBrowserUI>();
    // Has to be alive in the scene along with AssetBrowserUI, which reaches it through the
    // instance set in Awake and asks it for at most one picture a frame.
    Register<AssetPreviewTextureRenderer>();
    Register<SidebarBase>();
    Register<PropertiesSidebarUI>();
    Register<HierarchySidebarUI>();
    Register<TerrainSidebarUI>();
    Register<ToolsMenuUI>();
    // MapEditor::HandleClicks drives this one through editorUI; it gets its corners from there.
    Register<SelectionRectangle>();
    Register<MapEditorUI>();
    Register<TerrainGenerator>();
    Register<GenerateMapUI>();
    Register<GenerateOrLoadUI>();
    Register<EditorLanguage>();
}
} // namespace

void RegisterEditor()
{
    RegisterTools();
    RegisterObjects();
    RegisterWindows();
    // The descriptor code calls the editor through this hook, so ask for an editor constructor
    // only after RegisterEditor has run. The lambda captures nothing and makes a new constructor
    // on each call, passing on shared ownership of the data. Its return type is spelled out
    // because make_shared alone would give a pointer to the derived class.
    MapDescriptor::makeEditorConstructor =
        [](const std::shared_ptr<const MapDescriptorDataV1>& data) -> std::shared_ptr<ISceneConstructor> {
        return std::make_shared<EditorSceneConstructorV1>(data);
    };
}
