#pragma once

#include "engine/scene/Behaviour.h"

#include <string>

class ColorPickerUI;
class HierarchySidebarUI;
class LoadMapUI;
class MaterialBrowserUI;
class ProgressUI;
class SaveMapUI;
class SelectionRectangle;
class SidebarBase;
class SystemMessagesUI;
class TabbedWindow;
class TextureBrowserUI;
class WindowBase;

/// Everything that lies over the editor's picture. Of the exclusive panels one is open at a time.
class MapEditorUI : public Behaviour
{
public:
    static void Describe(Class<MapEditorUI>& type);

    void Start() override;
    void Update() override;

    void HideAll(); // that are exclusive
    void ShowOnly(WindowBase& window);
    void ShowOnly(SidebarBase& sidebar);
    void ShowOnlySaveDialog();
    void ShowOnlyLoadDialog();

    // To try the map out. It is played from its file.
    void ShowOnlyPlayDialog();
    void SaveThenPlayMap();
    void PlayMap(const std::string& filePath);

    bool IsWindowOpen() const; // in which keys may mean something else

    std::vector<Ref<WindowBase>> exclusiveWindows;
    std::vector<Ref<SidebarBase>> exclusiveSidebars;
    Ref<SidebarBase> propertiesSidebar, terrainSidebar;
    Ref<HierarchySidebarUI> hierarchySidebar;
    Ref<SaveMapUI> saveMapWindow;
    Ref<LoadMapUI> loadMapWindow;
    Ref<WindowBase> editorSettingsWindow, helpWindow, assetBrowser;
    Ref<TabbedWindow> levelDetailsWindow;
    Ref<SelectionRectangle> selectionRectangle;
    Ref<ProgressUI> progressWindow;
    Ref<SystemMessagesUI> systemMessages;
    Ref<ColorPickerUI> colorPickerWindow;
    Ref<MaterialBrowserUI> materialBrowser;
    Ref<TextureBrowserUI> textureBrowser;
    Ref<GameObject> nightVisionIndicator, photoFrame;

private:
    void ToolChanged();
    bool IsAnythingOpen() const; // that takes the place of the tool's panel
};
