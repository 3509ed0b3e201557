/*
 * Declares the menu bar, whose buttons open dialogs and whose toggles change the view or choose a
 * tool.
 */
#pragma once

#include "engine/scene/Behaviour.h"

class AbstractTool;
class Button;
class Toggle;

/// The bar above everything.
class ToolsMenuUI : public Behaviour
{
public:
    static void Describe(Class<ToolsMenuUI>& type);

    void Start() override;

    Ref<Button> buttonSave, buttonLoad, buttonPlay, buttonEditorSettings, buttonHelp, buttonAssets,
        buttonMaterials, buttonLevelDetails, buttonExit, buttonOrientation;
    Ref<GameObject> placeMark; // seen while something is being placed
    Ref<Toggle> toggleNavMesh, toggleNight, toggleMute;
    // ConnectTool ties each of these to one tool of MeTools; those above switch settings instead.
    Ref<Toggle> toggleSelect, toggleTranslate, toggleRotate, toggleScale, toggleTerrain, togglePhoto;

private:
    void ConnectTool(const Ref<Toggle>& toggle, const Ref<AbstractTool>& tool);
    void ToggleToolOrientation();
    Routine ShowWays();
    // Static, as it needs nothing from the bar itself.
    static void Exit();
};
