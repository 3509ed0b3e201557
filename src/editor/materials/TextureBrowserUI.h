#pragma once

#include "editor/windows/ChoiceWindow.h"
#include "maps/AssetTable.h"

#include <vector>

class InputWithText;
class ListView;
class ScrollRect;

/// All textures that a material can have, with pictures. A click chooses one.
class TextureBrowserUI : public ChoiceWindow
{
public:
    static void Describe(Class<TextureBrowserUI>& type);

    const TextureAsset& GetSelectedTexture() const { return selectedTexture; } // that was last clicked

    Ref<ListView> listView;
    Ref<Button> buttonOK, buttonCancel;
    Ref<InputWithText> inputSearch;
    Ref<ScrollRect> scrollRect;

protected:
    void OnInitialize() override;
    void OnShow() override;

private:
    void AddTexture(const TextureAsset& texture, const std::string& name);
    void SetSearchQuery(const std::string& query) const;

    TextureAsset selectedTexture;
};
