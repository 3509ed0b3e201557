#pragma once

#include "editor/objects/MapEditorObject.h"
#include "editor/tools/AbstractTool.h"

#include <optional>

/// Brings new objects into the map. They follow the cursor until a click leaves them there; who pulls before
/// he lets go turns them.
class PlaceTool : public AbstractTool, public IShowPropertiesSidebarUI
{
public:
    static constexpr float ACTIVATION_RADIUS = 50; // pixels that the cursor has to leave before they turn

    void SetObjectsToPlace(const std::vector<Ref<MapEditorObject>>& editorObjects);
    bool IsSelectionChangeAllowed() const override { return false; }
    void Update() override;

protected:
    void OnInitialize() override;
    void OnDeactivate() override { SetObjectsToPlace({}); }

private:
    void Turn(const Vector3& cursor);
    void PlaceObjects();

    Ref<GameObject> placeholder; // in the middle of what will be placed
    std::vector<Ref<MapEditorObject>> previewObjects;
    bool wasDragging = false;
    Vector3 spawnPosition;           // where the button was pressed
    std::optional<float> startAngle; // degrees; once they turn
};
