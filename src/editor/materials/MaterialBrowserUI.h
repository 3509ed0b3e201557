/*
 * Declares the window that lists the map's materials, either to edit them or to let a caller pick
 * one. Open takes the mode and the material to start from; a caller such as MaterialPicker then
 * sets a callback and reads GetSelectedMaterial when that runs. The list is refreshed whenever the
 * window is shown.
 */
#pragma once

#include "editor/windows/ChoiceWindow.h"
#include "maps/AssetTable.h"

#include <vector>

class InputWithText;
class ListViewToggle;
class MapEditorMaterial;
class TexturePicker;
class Toggle;

/// The materials of the map, to change them, or to choose one for something.
class MaterialBrowserUI : public ChoiceWindow
{
public:
    enum class Mode
    {
        Browse,
        Select
    };
    static void Describe(Class<MaterialBrowserUI>& type);

    void Open(Mode newMode, const Ref<MapEditorMaterial>& selected = {}); // none: the first one
    // Refers to the member itself, so it changes with the next selection; copy the Ref to keep a
    // choice.
    const Ref<MapEditorMaterial>& GetSelectedMaterial() const { return selection; }

    Ref<ListViewToggle> listView;
    Ref<InputWithText> inputName;
    Ref<TexturePicker> albedoPicker, normalPicker;
    Ref<Button> buttonClose, buttonAdd, buttonSelect, buttonCancel, buttonRemove;

protected:
    void OnInitialize() override;
    void OnShow() override { RefreshMaterialList(); }

private:
    void RefreshMaterialList();
    void AddToListView(const Ref<MapEditorMaterial>& material);
    void SelectMaterial(const Ref<MapEditorMaterial>& material);
    void ShowSelected() const; // its name and pictures, wherever they stand
    void RemoveSelectedMaterial();
    void RemoveMaterial(MapEditorMaterial& material);

    struct Entry
    {
        Ref<MapEditorMaterial> material;
        Ref<Toggle> item;
    };
    std::vector<Entry> entries;
    Ref<MapEditorMaterial> selection;
    Mode mode = Mode::Browse;
};
