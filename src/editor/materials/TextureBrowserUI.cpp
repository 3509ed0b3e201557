/*
 * Fills a window with a clickable picture for each texture and filters them by a search text. The
 * list is rebuilt at each showing; a click stores the texture and closes the window with Ok, after
 * which the opener reads GetSelectedTexture. Typing hides the entries that don't match and sorts
 * the list by score.
 */
#include "editor/materials/TextureBrowserUI.h"

#include "editor/MapEditor.h"
#include "editor/assets/FuzzySearch.h"
#include "editor/materials/Pickers.h"
#include "editor/widgets/Inputs.h"
#include "editor/widgets/Lists.h"
#include "engine/ui/Button.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/ScrollRect.h"
#include "maps/ground/MaterialList.h"

#include <algorithm>

void TextureBrowserUI::Describe(Class<TextureBrowserUI>& type)
{
    type.Field("listView", &TextureBrowserUI::listView);
    type.Field("buttonOK", &TextureBrowserUI::buttonOK);
    type.Field("buttonCancel", &TextureBrowserUI::buttonCancel);
    type.Field("inputSearch", &TextureBrowserUI::inputSearch);
    type.Field("scrollRect", &TextureBrowserUI::scrollRect);
}

void TextureBrowserUI::OnInitialize()
{
    buttonOK->onClick.AddListener(*this, [this] { Close(DialogResult::Ok); });
    buttonCancel->onClick.AddListener(*this, [this] { Close(DialogResult::Cancel); });
    inputSearch->onTextChanged.AddListener(*this,
                                           [this](const std::string& query) { SetSearchQuery(query); });
}

void TextureBrowserUI::OnShow()
{
    listView->Clear();
    std::vector<TextureAsset> textures = AssetTable::GetAllTextures();
    // Sorted by asset name, not by the display name that the button shows.
    std::ranges::sort(textures, {}, &TextureAsset::GetName);
    // Added before the sorted textures, so the entry for no texture comes first.
    AddTexture({}, TexturePicker::NO_TEXTURE_NAME);
    for (const TextureAsset& texture : textures)
        AddTexture(texture, FuzzySearch::GetDisplayName(texture.GetName()));
}

void TextureBrowserUI::AddTexture(const TextureAsset& texture, const std::string& name)
{
    // The texture is captured by value, since the vector in OnShow is gone by the time of a click.
    const Button& item = listView->Add(name, [this, texture] {
        // Stored before Close, so that a callback run by closing reads this texture and not the
        // one before.
        selectedTexture = texture;
        Close(DialogResult::Ok);
    });
    RawImage& image = *item.GetGameObject().FindInChildren<RawImage>(true);
    image.texture =
        texture.HasValue() ? texture.texture : MapEditor::instance->materialList->missingAlbedoTexture;
    image.color = {1, 1, 1, 1};
}

/// The best ones come first; an empty field shows all.
void TextureBrowserUI::SetSearchQuery(const std::string& query) const
{
    const auto score = [&](const Button& item) {
        return FuzzySearch::GetShownScore(query, GetObjectText(item.GetGameObject()));
    };
    // Only a score above 0 keeps an item visible; with an empty query no score is computed.
    for (const Ref<Button>& item : listView->Items())
        item->GetGameObject().SetActive(query.empty() || score(*item) > 0);
    if (query.empty())
        return;
    listView->SortItems([&](const Button& item) { return static_cast<float>(score(item)); });
    // Reached only with a query: clearing the field leaves the scroll position alone.
    scrollRect->SetNormalizedPosition({0, 1});
}
