/*
 * Lists the level's materials, lets the user add, edit and remove them, and serves as a picker in
 * Select mode. Three things have to agree: the items in the list view, entries, which ties each
 * item to its material, and selection. SelectMaterial is the one way to change the selection and
 * fills the inputs from it, while edits go straight to the selected material and then to its item.
 * Removal passes its checks first, is recorded for undo, and rebuilds the list.
 */
#include "editor/materials/MaterialBrowserUI.h"

#include "editor/MapEditor.h"
#include "editor/materials/Pickers.h"
#include "editor/undo/RemoveMaterialAction.h"
#include "editor/widgets/Inputs.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/Messages.h"
#include "engine/ui/Button.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Toggle.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/properties/MeComponents.h"

#include <algorithm>

void MaterialBrowserUI::Describe(Class<MaterialBrowserUI>& type)
{
    type.Field("listView", &MaterialBrowserUI::listView);
    type.Field("inputName", &MaterialBrowserUI::inputName);
    type.Field("albedoPicker", &MaterialBrowserUI::albedoPicker);
    type.Field("normalPicker", &MaterialBrowserUI::normalPicker);
    type.Field("buttonClose", &MaterialBrowserUI::buttonClose);
    type.Field("buttonAdd", &MaterialBrowserUI::buttonAdd);
    type.Field("buttonSelect", &MaterialBrowserUI::buttonSelect);
    type.Field("buttonCancel", &MaterialBrowserUI::buttonCancel);
    type.Field("buttonRemove", &MaterialBrowserUI::buttonRemove);
}

void MaterialBrowserUI::OnInitialize()
{
    buttonClose->onClick.AddListener(*this, [this] { Close(DialogResult::Ok); });
    buttonSelect->onClick.AddListener(*this, [this] { Close(DialogResult::Ok); });
    buttonCancel->onClick.AddListener(*this, [this] { Close(DialogResult::Cancel); });
    buttonAdd->onClick.AddListener(*this, [this] {
        MapEditorMaterial& material = MapEditor::instance->materialList->CreateDefaultMaterial();
        // The item has to exist before the selection, since SelectMaterial switches on the entry
        // that matches. The new entry is the last one, which is why back() finds it.
        AddToListView(material);
        SelectMaterial(material);
        listView->ScrollTo(*entries.back().item);
    });
    buttonRemove->onClick.AddListener(*this, [this] { RemoveSelectedMaterial(); });

    // Shared by the three inputs: each passes its event and what to change in the material. The
    // selection is looked up when the event comes, not when the listener is added, so an edit goes
    // to whatever is selected then, or nowhere if nothing is.
    const auto whenChanged = [this](auto& event, auto change) {
        event.AddListener(*this, [this, change](const auto& value) {
            if (!selection)
                return;
            change(*selection, value);
            ShowSelected();
        });
    };
    whenChanged(inputName->onTextChanged,
                [](MapEditorMaterial& material, const std::string& name) { material.name = name; });
    whenChanged(albedoPicker->onTextureChanged, [](MapEditorMaterial& material, const TextureAsset& texture) {
        material.SetAlbedoAsset(texture);
    });
    whenChanged(normalPicker->onTextureChanged, [](MapEditorMaterial& material, const TextureAsset& texture) {
        material.SetNormalAsset(texture);
    });
}

void MaterialBrowserUI::Open(Mode newMode, const Ref<MapEditorMaterial>& selected)
{
    Hide(); // whoever waited for another one is told
    // Set before Show, because RefreshMaterialList goes by it to decide which buttons are seen.
    mode = newMode;
    Show();
    const auto entry = std::ranges::find(entries, selected, &Entry::material);
    // A null or unlisted material leaves the selection as it is.
    if (entry == entries.end())
        return;
    SelectMaterial(selected);
    listView->ScrollTo(*entry->item);
}

void MaterialBrowserUI::RefreshMaterialList()
{
    buttonClose->GetGameObject().SetActive(mode == Mode::Browse);
    buttonSelect->GetGameObject().SetActive(mode == Mode::Select);
    buttonCancel->GetGameObject().SetActive(mode == Mode::Select);
    listView->Clear();
    // Cleared together with the list view, since the entries refer to its items.
    entries.clear();
    for (const Ref<MapEditorMaterial>& material : *MapEditor::instance->materialList)
        AddToListView(material);
    // Falls back to the first material. An empty list gives null, which also blanks the inputs.
    SelectMaterial(entries.empty() ? nullptr : entries[0].material);
}

void MaterialBrowserUI::AddToListView(const Ref<MapEditorMaterial>& material)
{
    Toggle& item = listView->Add(material->name);
    // The new state is ignored on purpose: a click on the item already selected would switch it
    // off, and SelectMaterial switches it on again.
    item.onValueChanged.AddListener(item, [this, material](bool) { SelectMaterial(material); });
    item.GetGameObject().FindInChildren<RawImage>(true)->texture = material->GetAlbedoTexture();
    entries.push_back({material, item});
}

void MaterialBrowserUI::SelectMaterial(const Ref<MapEditorMaterial>& material)
{
    // Set before the inputs are filled: if that sets off their listeners, they write to the new
    // material and not to the former one.
    selection = material;
    for (const Entry& entry : entries)
        entry.item->SetOnWithoutNotify(entry.material == material);
    inputName->SetText(material ? material->name : "");
    albedoPicker->SetTexture(material ? material->GetAlbedoAsset() : TextureAsset());
    normalPicker->SetTexture(material ? material->GetNormalAsset() : TextureAsset());
}

void MaterialBrowserUI::ShowSelected() const
{
    // The result of the search is used unchecked, so the selection must not be null and must have
    // an entry.
    const GameObject& item = std::ranges::find(entries, selection, &Entry::material)->item->GetGameObject();
    SetObjectText(item, selection->name);
    item.FindInChildren<RawImage>(true)->texture = selection->GetAlbedoTexture();
}

namespace
{
/// While a question stands, undo may take a material away or bring it back to the ground.
bool IsRemovable(const MapEditorMaterial& material)
{
    const MapEditor& editor = *MapEditor::instance;
    return editor.materialList->Contains(material) && !editor.editorTerrain->IsMaterialInUse(material);
}
} // namespace

void MaterialBrowserUI::RemoveSelectedMaterial()
{
    constexpr const char* title = "Remove material";
    if (!selection)
        return;
    // Use on the terrain rules removal out, use by objects only asks for consent, and an unused
    // material goes at once.
    if (MapEditor::instance->editorTerrain->IsMaterialInUse(*selection))
        return MessageUI::ShowMessage("This material cannot be removed. It is used on the terrain.", title);
    if (!MePrimitiveObject::IsMaterialInUse(*selection))
        return RemoveMaterial(*selection);
    MessageUI::ShowQuestion("This material is used by objects in this level. Removing it will leave these "
                            "object with a missing (pink) material.\n\nAre you sure you want to remove "
                            "this material?",
                            title, [this, material = selection](const MessageUI& window) {
                                if (window.GetDialogResult() == MessageUI::DialogResult::Yes &&
                                    IsRemovable(*material))
                                    RemoveMaterial(*material);
                            });
}

void MaterialBrowserUI::RemoveMaterial(MapEditorMaterial& material)
{
    MapEditor& editor = *MapEditor::instance;
    // Recorded while the material is still in the list. The refresh comes last, so that neither
    // entries nor selection goes on naming the removed material.
    editor.AddUndoableAction(std::make_unique<RemoveMaterialAction>(*editor.materialList, material));
    editor.materialList->Remove(material);
    RefreshMaterialList();
}
