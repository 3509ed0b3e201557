#pragma once

#include "editor/windows/WindowBase.h"
#include "maps/AssetTable.h"

#include <functional>
#include <optional>
#include <vector>

class AssetPreviewTextureRenderer;
class InputField;
class ListView;
class MapEditorObject;
class Texture;
class Transform;

/// All that can be placed, with pictures. Whoever clicks one has it at his cursor.
class AssetBrowserUI : public WindowBase
{
public:
    /// One kind of thing.
    struct Entry
    {
        std::string name, category;
        std::function<MapEditorObject&(Transform& parent)> createObject;
        Ref<Texture> picture = {}; // none: one is taken of it
        Ref<Button> listItem = {};
        int orderByScore = 0; // for what was last searched
    };

    static void Describe(Class<AssetBrowserUI>& type);

    void Update() override; // makes one picture a frame

    void Search(const std::string& query);
    void ShowCategory(const std::string& category);
    bool PlaceAgain() const; // what was placed last; false: nothing was

    Ref<InputField> searchInput;
    Ref<ListView> categoryListView, assetListView;

protected:
    void OnInitialize() override;

private:
    void AddEntries();
    void AddListItems();
    void SortByName() const;
    void EntryClicked(std::size_t entry);
    static MapEditorObject& Make(const Entry& entry);
    void MakePicture();
    static void ShowPicture(const Entry& entry, const Ref<Texture>& picture);

    std::vector<Entry> entries; // by name
    std::vector<std::size_t> withoutPicture;
    std::optional<std::size_t> last;
};
