/*
 * Fills containers with copies of a prefab to make lists of buttons, lists of toggles, and trees
 * whose items can hold further items. AddTo and Empty do the shared work of making and destroying
 * items, and what a list holds is read from the container's children rather than recorded apart.
 * In a tree, a change to the children, the text or the folding must be followed by
 * SwitchAppearance, which derives the labels and the expand button from the current state.
 */
#include "editor/widgets/Lists.h"

#include "engine/files/Text.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/layout/Layout.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

namespace
{
// Switches the copy on, so an inactive template still gives an active item.
template <class T>
T& AddTo(const Ref<Transform>& container, const Ref<T>& prefab, const std::string& text)
{
    T& item = Instantiate(*prefab, {.parent = &*container});
    item.GetGameObject().name = text;
    item.GetGameObject().SetActive(true);
    return item;
}

// Ends only because DestroyNow takes the child out of the container at once; delayed destruction
// would loop forever.
void Empty(const Transform& container)
{
    while (!container.GetChildren().empty())
        DestroyNow(container.GetChildren().back()->GetGameObject());
}

// Looks below a child named "Text" if there is one, otherwise in the whole object. A Text must be
// found there, as the result is dereferenced.
Text& FindLabel(const GameObject& object)
{
    Transform* const named = object.GetTransform().FindChild("Text");
    return *(named ? named->GetGameObject() : object).FindInChildren<Text>(true);
}
} // namespace

void SetObjectText(const GameObject& object, const std::string& text)
{
    FindLabel(object).text = text;
}

std::string GetObjectText(const GameObject& object)
{
    return FindLabel(object).text;
}

void ListView::Describe(Class<ListView>& type)
{
    type.Field("itemContainer", &ListView::itemContainer);
    type.Field("itemPrefab", &ListView::itemPrefab);
}

Button& ListView::Add(const std::string& text, const Action& onClick)
{
    Button& item = AddTo(itemContainer, itemPrefab, text);
    SetObjectText(item.GetGameObject(), text);
    if (onClick)
        item.onClick.AddListener(item, onClick);
    return item;
}

void ListView::Clear()
{
    Empty(*itemContainer);
}

std::vector<Ref<Button>> ListView::Items() const
{
    std::vector<Ref<Button>> items;
    for (const Transform* child : itemContainer->GetChildren())
        items.push_back(child->GetGameObject().FindInChildren<Button>(true));
    return items;
}

// Puts the highest priority first. Each priority is asked for once, before sorting, and equal ones
// keep their order: 1, 3, 1 for A, B, C gives B, A, C.
void ListView::SortItems(const std::function<float(const Button& item)>& priority)
{
    std::vector<Ref<Button>> items = Items();
    std::map<const Button*, float> ranks;
    for (const Ref<Button>& item : items)
        ranks[&*item] = priority(*item);
    std::ranges::stable_sort(items, std::greater(), [&](const auto& item) { return ranks[&*item]; });
    // Places are given from the front, so a later move does not disturb those already set.
    for (int place = 0; const Ref<Button>& item : items)
        item->GetTransform().SetSiblingIndex(place++);
}

void ListViewToggle::Describe(Class<ListViewToggle>& type)
{
    type.Field("itemContainer", &ListViewToggle::itemContainer);
    type.Field("itemPrefab", &ListViewToggle::itemPrefab);
}

Toggle& ListViewToggle::Add(const std::string& text, const ListView::Action& onSelect)
{
    Toggle& item = AddTo(itemContainer, itemPrefab, text);
    SetObjectText(item.GetGameObject(), text);
    item.SetOnWithoutNotify(false);
    // The event also comes when the toggle is switched off, which must not count as selecting.
    if (onSelect)
        item.onValueChanged.AddListener(item, [onSelect](bool isOn) {
            if (isOn)
                onSelect();
        });
    return item;
}

void ListViewToggle::Clear()
{
    Empty(*itemContainer);
}

void ListViewToggle::ScrollTo(const Toggle& item) const
{
    Arrange(RectOf(*this)); // it may be new
    const int place = item.GetTransform().GetSiblingIndex(),
              last = static_cast<int>(itemContainer->GetChildren().size()) - 1;
    // 1 is the top and 0 the bottom: the second of five items gives 1 - 1/4 = 0.75. A single item
    // would divide by 0, hence the max.
    GetComponent<ScrollRect>().SetNormalizedPosition(
        {0, 1 - static_cast<float>(place) / static_cast<float>(std::max(last, 1))});
}

void TreeView::Describe(Class<TreeView>& type)
{
    type.Field("itemContainer", &TreeView::itemContainer);
    type.Field("itemPrefab", &TreeView::itemPrefab);
    type.Field("itemText", &TreeView::itemText);
    type.Field("categoryText", &TreeView::categoryText);
    type.Field("interactButton", &TreeView::interactButton);
    type.Field("expandButton", &TreeView::expandButton);
}

void TreeView::Awake()
{
    // Folds an open item and opens a folded one.
    if (expandButton)
        expandButton->onClick.AddListener(*this, [this] { Fold(IsExpanded()); });
    SwitchAppearance();
}

TreeView& TreeView::Add(const std::string& childText)
{
    TreeView& child = AddTo(itemContainer, itemPrefab, childText);
    child.itemPrefab = itemPrefab; // copying has turned a template's reference to itself
    child.parent = *this;
    child.SetText(childText);
    // Now the parent's own look: its first child makes it a category, and further ones raise the
    // count.
    SwitchAppearance();
    return child;
}

void TreeView::Remove(TreeView& item)
{
    // Items of another parent are left alone, also those deeper in this tree.
    if (item.parent.Find() != this)
        return;
    DestroyNow(item.GetGameObject());
    SwitchAppearance();
}

void TreeView::Clear()
{
    Empty(*itemContainer);
    SwitchAppearance();
}

void TreeView::SetText(const std::string& value)
{
    text = value;
    SwitchAppearance();
}

// Keeps the item a category even when it has no children.
void TreeView::RenderAsCategory()
{
    forceCategoryAppearance = true;
    SwitchAppearance();
}

void TreeView::RegisterOnClick(const ListView::Action& action)
{
    if (interactButton)
        interactButton->onClick.AddListener(*this, action);
}

bool TreeView::IsExpanded() const
{
    return itemContainer->GetGameObject().IsActiveSelf();
}

void TreeView::Fold(bool value)
{
    itemContainer->GetGameObject().SetActive(!value);
    SwitchAppearance();
}

std::vector<Ref<TreeView>> TreeView::GetChildren() const
{
    std::vector<Ref<TreeView>> children;
    for (const Transform* child : itemContainer->GetChildren())
        if (const Ref<TreeView> item = child->GetGameObject().FindComponent<TreeView>())
            children.push_back(item);
    return children;
}

// Goes through the deeper levels too, unlike GetChildren. The search also finds this item itself,
// which is taken out.
std::vector<Ref<TreeView>> TreeView::GetAllItems() const
{
    std::vector<Ref<TreeView>> items = GetGameObject().FindAllInChildren<TreeView>();
    std::erase_if(items, [this](const auto& item) { return item.Find() == this; });
    return items;
}

void TreeView::SwitchAppearance() const
{
    // Counts direct children only, so deeper items do not show in the number.
    const std::size_t count = GetChildren().size();
    const bool isCategory = forceCategoryAppearance || count > 0;
    const auto show = [](const Ref<Text>& label, bool isShown, const std::string& words) {
        if (!label)
            return;
        label->GetGameObject().SetActive(isShown);
        label->text = words;
    };
    show(itemText, !isCategory, text);
    // An item "trees" with three children reads "TREES (3)".
    show(categoryText, isCategory, ToUpper(fmt::format("{} ({})", text, count)));
    if (!expandButton)
        return;
    expandButton->GetGameObject().SetActive(isCategory);
    // While the item is folded, the button is mirrored top to bottom.
    expandButton->GetTransform().SetLocalScale({1, IsExpanded() ? 1.0f : -1.0f, 1});
}
