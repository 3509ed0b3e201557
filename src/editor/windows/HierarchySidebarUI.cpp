/*
 * Shows the map's objects as a tree of categories, each with one line per kind, and selects the
 * objects behind a line when it is clicked. The tree is thrown away and rebuilt from the editor's
 * objects and the groups, at intervals or in the next Update once updateNext is set. The group
 * commands work from the current selection: a group counts as chosen as soon as one of its objects
 * is selected. They change the list of groups and leave the tree to the next rebuild.
 */
#include "editor/windows/HierarchySidebarUI.h"

#include "editor/EditorTexts.h"
#include "editor/MapEditor.h"
#include "editor/assets/FuzzySearch.h"
#include "editor/objects/MeoPrefab.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/Messages.h"
#include "engine/scene/Time.h"
#include "engine/ui/Button.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <unordered_set>
#include <utility>

void HierarchySidebarUI::Describe(Class<HierarchySidebarUI>& type)
{
    type.Field("treeView", &HierarchySidebarUI::treeView);
    type.Field("buttonCreateGroup", &HierarchySidebarUI::buttonCreateGroup);
    type.Field("buttonRemoveGroup", &HierarchySidebarUI::buttonRemoveGroup);
    type.Field("buttonRenameGroup", &HierarchySidebarUI::buttonRenameGroup);
}

void HierarchySidebarUI::DoInitialize()
{
    // The events just set a flag, so that creating or destroying many objects in one frame costs a
    // single rebuild.
    for (Event<>* const event :
         {&MapEditor::instance->onObjectCreated, &MapEditor::instance->onObjectDestroyed})
        event->AddListener(*this, [this] { updateNext = true; });
    buttonCreateGroup->onClick.AddListener(*this, [this] { CreateGroupOrMerge(); });
    buttonRemoveGroup->onClick.AddListener(*this, [this] { RemoveGroup(); });
    buttonRenameGroup->onClick.AddListener(*this, [this] { RenameGroup(); });
}

void HierarchySidebarUI::Update()
{
    // Without a flag the tree is still rebuilt every UPDATE_INTERVAL, which picks up changes that
    // raise neither event.
    if (!updateNext && Time::now - lastUpdate < UPDATE_INTERVAL)
        return;
    lastUpdate = Time::now;
    updateNext = false;
    UpdateHierarchy();
}

/// What was open stays open.
void HierarchySidebarUI::UpdateHierarchy()
{
    // Open categories are remembered by name, as the rebuild replaces the items themselves. This
    // must happen before Clear. Lines further down are left out by the check on the parent.
    std::set<std::string> expanded;
    for (const Ref<TreeView>& item : treeView->GetAllItems())
        if (item->GetParent() == treeView && item->IsExpanded())
            expanded.insert(item->GetText());
    treeView->Clear();

    Objects prefabs, others;
    for (const Ref<MapEditorObject>& object : MapEditor::FindObjectsToSave<MapEditorObject>())
        (::IsA<MeoPrefab>(*object) ? prefabs : others).push_back(object);
    AddCategory("Prefabs", prefabs, expanded);
    AddCategory("Game Objects", others, expanded);
    for (const std::shared_ptr<Group>& group : groups)
    {
        // Destroyed objects are dropped here. A group that has lost all of its objects still keeps
        // its category.
        std::erase_if(group->objects, [](const auto& object) { return !object; });
        AddCategory(group->name, group->objects, expanded);
    }
}

void HierarchySidebarUI::AddCategory(const std::string& name, const Objects& objects,
                                     const std::set<std::string>& expanded)
{
    TreeView& category = treeView->Add(name);
    category.RenderAsCategory();
    // The line holds its own copy of the list, which may be older than the map when it is clicked.
    // SelectObjects therefore skips objects that are gone.
    category.RegisterOnClick([objects] { SelectObjects(objects); });
    AddObjects(objects, category);
    // A name that was not open before, such as that of a new group, starts folded.
    if (!expanded.contains(name))
        category.Collapse();
}

void HierarchySidebarUI::AddObjects(const Objects& objects, TreeView& category)
{
    // The map sorts the kinds by category name, so the lines keep their order from one rebuild to
    // the next.
    std::map<std::string, Objects> bundles;
    for (const Ref<MapEditorObject>& object : objects)
        bundles[object->GetCategoryName()].push_back(object);
    for (const auto& [kind, bundle] : bundles)
    {
        const std::string name = FuzzySearch::GetDisplayName(kind);
        // Three objects of a kind give the plural name followed by "(3)", a single one just its
        // name.
        category.Add(bundle.size() > 1 ? fmt::format("{} ({})", GetPlural(name), bundle.size()) : name)
            .RegisterOnClick([bundle = bundle] { SelectObjects(bundle); });
    }
}

void HierarchySidebarUI::SelectObjects(const Objects& objects)
{
    Selection::Objects chosen;
    for (const Ref<MapEditorObject>& object : objects)
        if (object)
            chosen.push_back(object->GetSelectableObject());
    MapEditor& editor = *MapEditor::instance;
    // With the modifier held the objects join the selection, otherwise they replace it.
    editor.input->addToSelectionModifier ? editor.AddToSelection(chosen)
                                         : editor.SetSelection(Selection(chosen));
}

HierarchySidebarUI::Objects HierarchySidebarUI::GetSelectedObjects()
{
    Objects chosen;
    // Selected things without a MapEditorObject cannot be grouped and are passed over.
    for (const Ref<SelectableObject>& object : MapEditor::instance->GetSelection().GetObjects())
        if (const Ref<MapEditorObject> found = object->FindComponent<MapEditorObject>())
            chosen.push_back(found);
    return chosen;
}

// The indices come out in ascending order, which RemoveGroup relies on. They hold only until the
// groups change.
std::vector<std::size_t> HierarchySidebarUI::FindSelectedGroups() const
{
    const Objects chosen = GetSelectedObjects();
    const std::unordered_set<Ref<MapEditorObject>> known(chosen.begin(), chosen.end());
    std::vector<std::size_t> found;
    for (std::size_t i = 0; i < groups.size(); ++i)
        if (std::ranges::any_of(groups[i]->objects,
                                [&](const auto& object) { return known.contains(object); }))
            found.push_back(i);
    return found;
}

void HierarchySidebarUI::CreateGroupOrMerge()
{
    const std::vector<std::size_t> merged = FindSelectedGroups();
    // A merged group takes the name of the first group found, and the counter moves on only when a
    // new name is needed.
    Group made{merged.empty() ? "Group " + std::to_string(nextGroup++) : groups[merged[0]]->name,
               GetSelectedObjects()};
    // Seeded with the selection so that nothing is listed twice: with a and b selected and a group
    // of b and c, the result is a, b, c.
    std::unordered_set<Ref<MapEditorObject>> known(made.objects.begin(), made.objects.end());
    for (const std::size_t i : merged)
        for (const Ref<MapEditorObject>& object : groups[i]->objects)
            if (known.insert(object).second)
                made.objects.push_back(object);
    // The selection has not changed, so this removes the very groups just merged. It has to come
    // after their objects are copied and before the new group is added, which would otherwise be
    // removed as well. It also asks for the rebuild.
    RemoveGroup();
    groups.push_back(std::make_shared<Group>(made));
}

void HierarchySidebarUI::RemoveGroup()
{
    std::vector<std::size_t> chosen = FindSelectedGroups();
    // Erasing from the back keeps the remaining indices right: for 0 and 2, group 2 goes first and
    // 0 still means the same group.
    for (; !chosen.empty(); chosen.pop_back())
        groups.erase(groups.begin() + static_cast<std::ptrdiff_t>(chosen.back()));
    updateNext = true;
}

void HierarchySidebarUI::RenameGroup()
{
    const std::vector<std::size_t> chosen = FindSelectedGroups();
    if (chosen.size() > 1)
        MessageUI::ShowMessage("It is not possible to rename multiple groups at once.", "Rename group");
    // With nothing chosen the command ends silently; with several, the message above has been
    // shown.
    if (chosen.size() != 1)
        return;
    // The prompt's callback shares ownership of the group instead of keeping an index, which would
    // point elsewhere once groups are added or removed.
    const std::shared_ptr<Group> group = groups[chosen[0]];
    MessageUI::ShowPrompt("Enter a new group name", "Rename group", group->name,
                          [this, group](const MessageUI& window) {
                              if (window.GetDialogResult() != MessageUI::DialogResult::Ok)
                                  return;
                              group->name = window.GetInputText();
                              updateNext = true;
                          });
}
