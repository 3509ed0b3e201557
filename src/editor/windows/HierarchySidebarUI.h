#pragma once

#include "editor/windows/SidebarBase.h"

#include <memory>
#include <set>
#include <string>

class MapEditorObject;
class TreeView;

/// Lists all that stands on the map, to choose it by its kind. Things can be gathered in groups, which last
/// as long as the editor is open.
class HierarchySidebarUI : public SidebarBase
{
public:
    static constexpr float UPDATE_INTERVAL = 3; // seconds

    static void Describe(Class<HierarchySidebarUI>& type);

    void Update() override;

    void CreateGroupOrMerge(); // with all groups of which something is chosen
    void RemoveGroup();
    void RenameGroup();

    Ref<TreeView> treeView;
    Ref<Button> buttonCreateGroup, buttonRemoveGroup, buttonRenameGroup;

protected:
    void DoInitialize() override;
    void OnShow() override { updateNext = true; }

private:
    using Objects = std::vector<Ref<MapEditorObject>>;
    struct Group
    {
        std::string name;
        Objects objects;
    };

    void UpdateHierarchy();
    void AddCategory(const std::string& name, const Objects& objects, const std::set<std::string>& expanded);
    static void AddObjects(const Objects& objects, TreeView& category);
    static void SelectObjects(const Objects& objects);
    static Objects GetSelectedObjects();
    std::vector<std::size_t> FindSelectedGroups() const;

    std::vector<std::shared_ptr<Group>> groups;
    int nextGroup = 1;
    double lastUpdate = 0;
    bool updateNext = true;
};
