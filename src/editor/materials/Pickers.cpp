/*
 * Shows a chosen material or texture in the editor and lets the user exchange it. A click on the
 * pick button opens a browser window that the pickers share and leaves a callback with it. When
 * that reports a real change, the picker updates its label and picture through its setter and then
 * raises its event. Each picker keeps its own choice, since the selection of a shared browser
 * moves on.
 */
#include "editor/materials/Pickers.h"

#include "editor/MapEditor.h"
#include "editor/assets/FuzzySearch.h"
#include "editor/materials/MaterialBrowserUI.h"
#include "editor/materials/TextureBrowserUI.h"
#include "editor/windows/MapEditorUI.h"
#include "engine/ui/Button.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"
#include "maps/ground/MaterialList.h"

void MaterialPicker::Describe(Class<MaterialPicker>& type)
{
    type.Field("textDescription", &MaterialPicker::textDescription);
    type.Field("textMaterialName", &MaterialPicker::textMaterialName);
    type.Field("imagePreview", &MaterialPicker::imagePreview);
    type.Field("buttonPick", &MaterialPicker::buttonPick);
}

void MaterialPicker::Awake()
{
    buttonPick->onClick.AddListener(*this, [this] { Pick(); });
}

void MaterialPicker::Pick()
{
    MaterialBrowserUI& browser = *MapEditor::instance->editorUI->materialBrowser;
    // The current choice goes in as the selection to start from.
    browser.Open(MaterialBrowserUI::Mode::Select, selectedMaterial);
    browser.SetCallback(*this, [this, &browser](DialogResult result) {
        // Copies the Ref, as the getter only refers to the browser's own member.
        const Ref<MapEditorMaterial> chosen = browser.GetSelectedMaterial();
        // Choosing the same material again counts as no change, so listeners aren't told.
        if (result == DialogResult::Cancel || chosen == selectedMaterial)
            return;
        // Set before the event, so that a listener that calls GetMaterial already gets the new
        // one.
        SetMaterial(chosen);
        onMaterialChanged.Raise(chosen);
    });
}

void MaterialPicker::SetMaterial(const Ref<MapEditorMaterial>& material)
{
    selectedMaterial = material;
    textMaterialName->text = material ? material->name : TexturePicker::NO_TEXTURE_NAME;
    imagePreview->texture =
        material ? material->GetAlbedoTexture() : MapEditor::instance->materialList->defaultAlbedoTexture;
}

void TexturePicker::Describe(Class<TexturePicker>& type)
{
    type.Field("textDescription", &TexturePicker::textDescription);
    type.Field("textTextureName", &TexturePicker::textTextureName);
    type.Field("imagePreview", &TexturePicker::imagePreview);
    type.Field("buttonPick", &TexturePicker::buttonPick);
    type.Field("pictureOfNone", &TexturePicker::pictureOfNone);
}

void TexturePicker::Awake()
{
    buttonPick->onClick.AddListener(*this, [this] { Pick(); });
}

void TexturePicker::Pick()
{
    TextureBrowserUI& browser = *MapEditor::instance->editorUI->textureBrowser;
    browser.Show();
    browser.SetCallback(*this, [this, &browser](DialogResult result) {
        const TextureAsset& chosen = browser.GetSelectedTexture();
        // The browser also offers an entry for no texture, so an empty asset can arrive here with
        // Ok; it clears the choice like any other change.
        if (result == DialogResult::Cancel || chosen == selectedTexture)
            return;
        SetTexture(chosen);
        onTextureChanged.Raise(chosen);
    });
}

void TexturePicker::SetTexture(const TextureAsset& texture)
{
    selectedTexture = texture;
    textTextureName->text =
        texture.HasValue() ? FuzzySearch::GetDisplayName(texture.GetName()) : NO_TEXTURE_NAME;
    // Tried in order: the texture's own picture, then pictureOfNone if this picker has one, then
    // the common picture for a missing texture.
    imagePreview->texture = texture.HasValue() ? texture.texture
                            : pictureOfNone    ? pictureOfNone
                                               : MapEditor::instance->materialList->missingAlbedoTexture;
}
