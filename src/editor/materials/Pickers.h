#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Event.h"
#include "maps/AssetTable.h"

#include <string>

class Button;
class MapEditorMaterial;
class RawImage;
class Text;

// Each shows what is chosen, with its picture, and opens the window in which it can be exchanged. Setting it
// from code raises nothing.

class MaterialPicker : public Behaviour
{
public:
    static void Describe(Class<MaterialPicker>& type);

    void Awake() override;

    void SetMaterial(const Ref<MapEditorMaterial>& material); // none: "(none)"
    const Ref<MapEditorMaterial>& GetMaterial() const { return selectedMaterial; }

    Event<Ref<MapEditorMaterial>> onMaterialChanged;
    Ref<Text> textDescription, textMaterialName;
    Ref<RawImage> imagePreview;
    Ref<Button> buttonPick;

private:
    void Pick();

    Ref<MapEditorMaterial> selectedMaterial;
};

class TexturePicker : public Behaviour
{
public:
    static constexpr const char* NO_TEXTURE_NAME = "(none)";

    static void Describe(Class<TexturePicker>& type);

    void Awake() override;

    void SetTexture(const TextureAsset& texture);
    const TextureAsset& GetTexture() const { return selectedTexture; }

    Event<TextureAsset> onTextureChanged;
    Ref<Text> textDescription, textTextureName;
    Ref<RawImage> imagePreview;
    Ref<Button> buttonPick;
    Ref<Texture> pictureOfNone; // none: that of a missing texture

private:
    void Pick();

    TextureAsset selectedTexture;
};
