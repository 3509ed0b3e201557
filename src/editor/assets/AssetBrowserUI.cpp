/*
 * Lists what can be placed in a map, narrows it by category or search, and hands a clicked kind to
 * the place tool. The entries are gathered and sorted once; from then on list items, missing
 * pictures and the last choice refer to them by index. Showing a category or a search only
 * switches list items on or off and reorders them. Update works off the missing pictures one per
 * frame by making each object briefly in the level.
 */
#include "editor/assets/AssetBrowserUI.h"

#include "editor/MapEditor.h"
#include "editor/assets/AssetPreviewTextureRenderer.h"
#include "editor/assets/FuzzySearch.h"
#include "editor/objects/MeoAvoidanceBox.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/objects/MeoPrefab.h"
#include "editor/objects/MeoSpawners.h"
#include "editor/tools/MeTools.h"
#include "editor/widgets/Lists.h"
#include "engine/render/Picture.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RawImage.h"
#include "maps/properties/MeComponents.h"

#include <algorithm>
#include <set>
#include <unordered_map>

namespace
{
constexpr const char* builtIn = "Built-in Types";

/// "Nature/Trees/pine1" lies in "Trees".
std::string GetCategory(const std::string& path)
{
    const std::size_t end = path.rfind('/');
    // With "Trees/pine1" there is no second slash: start is npos, start + 1 wraps round to 0, and
    // the first 5 characters, "Trees", are taken.
    const std::size_t start = end == std::string::npos || end == 0 ? end : path.rfind('/', end - 1);
    return end == std::string::npos ? "" : path.substr(start + 1, end - start - 1);
}
} // namespace

void AssetBrowserUI::Describe(Class<AssetBrowserUI>& type)
{
    type.Field("searchInput", &AssetBrowserUI::searchInput);
    type.Field("categoryListView", &AssetBrowserUI::categoryListView);
    type.Field("assetListView", &AssetBrowserUI::assetListView);
}

void AssetBrowserUI::OnInitialize()
{
    // The order counts: list items are made from the entries, and ShowCategory needs the list
    // items.
    AddEntries();
    AddListItems();
    ShowCategory(builtIn);
    searchInput->onValueChanged.AddListener(*this, [this](const std::string& query) { Search(query); });
}

void AssetBrowserUI::AddEntries()
{
    entries = {{"Capture Point", builtIn, MeoCapturePoint::Create},
               {"Spawn Point", builtIn, MeoSpawnPoint::Create},
               {"Vehicle Spawn", builtIn, MeoVehicleSpawner::Create},
               {"Turret Spawn", builtIn, MeoTurretSpawner::Create},
               {"Avoidance Box", builtIn, MeoAvoidanceBox::Create}};
    for (const PrefabAsset& asset : AssetTable::GetAllPrefabs())
        if (asset.gameObject && !asset.path.empty())
        {
            const Ref<MeoPrefabAssistant> about = asset.gameObject->FindInChildren<MeoPrefabAssistant>(true);
            entries.push_back({FuzzySearch::GetDisplayName(asset.gameObject->name), GetCategory(asset.path),
                               [id = asset.id](Transform& parent) -> MapEditorObject& {
                                   return MeoPrefab::Create(id, parent);
                               },
                               about ? about->previewTexture : nullptr});
        }
    // Must happen before AddListItems, whose callbacks keep indices into this vector; sorting or
    // inserting later would make them point to other entries. Entries of the same name keep the
    // order in which they were added.
    std::ranges::stable_sort(entries, {}, &Entry::name);
}

void AssetBrowserUI::AddListItems()
{
    // A set, so each category is listed once and in alphabetical order.
    std::set<std::string> categories;
    for (std::size_t i = 0; i < entries.size(); ++i)
    {
        entries[i].listItem = assetListView->Add(entries[i].name, [this, i] { EntryClicked(i); });
        if (entries[i].picture)
            ShowPicture(entries[i], entries[i].picture);
        else
            withoutPicture.push_back(i);
        categories.insert(entries[i].category);
    }
    categoryListView->Add("Search Results", [this] { Search(searchInput->GetText()); });
    for (const std::string& category : categories)
        categoryListView->Add(category, [this, category] { ShowCategory(category); });
}

void AssetBrowserUI::ShowCategory(const std::string& category)
{
    for (const Entry& entry : entries)
        entry.listItem->GetGameObject().SetActive(entry.category == category);
    // A search may have left the items ordered by score.
    SortByName();
}

void AssetBrowserUI::SortByName() const
{
    // The entries are already sorted by name, so their index serves as the place in the list.
    for (int place = 0; const Entry& entry : entries)
        entry.listItem->GetTransform().SetSiblingIndex(place++);
}

/// Whatever has at least a third of the best one's score.
void AssetBrowserUI::Search(const std::string& query)
{
    if (query.empty())
        return ShowCategory(builtIn);
    int best = 0;
    // Stores each entry's score while looking for the highest, as the limit below depends on the
    // best of all.
    for (Entry& entry : entries)
        best = std::max(best, entry.orderByScore = FuzzySearch::GetShownScore(query, entry.name));
    std::unordered_map<const Object*, int> scores;
    for (const Entry& entry : entries)
    {
        // With a best score of 30 the limit is 10, and 11 is the lowest score shown. If nothing
        // matches, the limit of 1 hides everything.
        entry.listItem->GetGameObject().SetActive(entry.orderByScore > std::max(best / 3, 1));
        // SortItems hands back buttons, not entries, so the scores are looked up by the button's
        // address.
        scores[entry.listItem.Find()] = entry.orderByScore;
    }
    SortByName(); // equals stay in this order
    assetListView->SortItems([&](const Button& item) { return static_cast<float>(scores[&item]); });
}

void AssetBrowserUI::EntryClicked(std::size_t entry)
{
    // Set before PlaceAgain, which reads it to know what to make.
    last = entry;
    Hide();
    PlaceAgain();
}

// Creates the object in the current level and tells each of its components that properties
// changed. Used both for placing and for the short-lived models of MakePicture.
MapEditorObject& AssetBrowserUI::Make(const Entry& entry)
{
    MapEditorObject& made = entry.createObject(MapEditor::instance->GetLevel());
    for (Component* component : made.GetGameObject().GetComponents())
        component->OnPropertyChanged();
    return made;
}

bool AssetBrowserUI::PlaceAgain() const
{
    if (last)
        MeTools::instance->SwitchToPlaceTool({Make(entries[*last])});
    return last.has_value();
}

void AssetBrowserUI::Update()
{
    if (!withoutPicture.empty())
        MakePicture();
}

/// Those that are seen come first.
void AssetBrowserUI::MakePicture()
{
    const auto shown = std::ranges::find_if(withoutPicture, [this](std::size_t i) {
        return entries[i].listItem->GetGameObject().IsActiveSelf();
    });
    const auto next = shown == withoutPicture.end() ? withoutPicture.begin() : shown;
    // Taken before the erase, which invalidates next. The reference itself points into entries and
    // stays valid.
    const Entry& entry = entries[*next];
    // Removed before rendering, so an entry that yields no picture isn't tried again every frame.
    withoutPicture.erase(next);
    MapEditorObject& model = Make(entry);
    if (const Ref<Picture> picture = AssetPreviewTextureRenderer::instance->Render(model.GetGameObject()))
        ShowPicture(entry, *picture);
    // The model was put into the level only to be photographed, and must be gone before the user
    // sees or saves it.
    DestroyNow(model.GetGameObject());
}

void AssetBrowserUI::ShowPicture(const Entry& entry, const Ref<Texture>& picture)
{
    RawImage& image = *entry.listItem->GetGameObject().FindInChildren<RawImage>(true);
    image.texture = picture;
    image.color = {1, 1, 1, 1};
}
