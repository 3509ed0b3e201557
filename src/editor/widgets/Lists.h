#pragma once

#include "engine/scene/Behaviour.h"

#include <functional>
#include <string>

class Button;
class Text;
class Toggle;

// Lists whose entries are made from a template.

class ListView : public Behaviour
{
public:
    using Action = std::function<void()>;

    static void Describe(Class<ListView>& type);

    Button& Add(const std::string& text, const Action& onClick = {});
    void Clear();
    std::vector<Ref<Button>> Items() const;
    std::size_t Count() const { return Items().size(); }
    /// The highest ones first; equals stay in their order.
    void SortItems(const std::function<float(const Button& item)>& priority);

    Ref<Transform> itemContainer;
    Ref<Button> itemPrefab;
};

class ListViewToggle : public Behaviour
{
public:
    static void Describe(Class<ListViewToggle>& type);

    Toggle& Add(const std::string& text, const ListView::Action& onSelect = {}); // hears only that it is on
    void Clear();
    void ScrollTo(const Toggle& item) const;

    Ref<Transform> itemContainer;
    Ref<Toggle> itemPrefab; // whose group lets one be on at a time
};

/// A line with others below it, which can be folded.
class TreeView : public Behaviour
{
public:
    static void Describe(Class<TreeView>& type);

    void Awake() override;

    TreeView& Add(const std::string& text);
    void Remove(TreeView& item); // if it lies directly below
    void Clear();

    void SetText(const std::string& value);
    const std::string& GetText() const { return text; }
    Ref<TreeView> GetParent() const { return parent; }
    void RenderAsCategory(); // even if there is nothing below it
    void RegisterOnClick(const ListView::Action& action);

    bool IsExpanded() const;
    void Expand() { Fold(false); }
    void Collapse() { Fold(true); }
    bool HasChildren() const { return !GetChildren().empty(); }
    std::vector<Ref<TreeView>> GetAllItems() const; // that can be seen below it

    Ref<Transform> itemContainer;
    Ref<TreeView> itemPrefab;
    Ref<Text> itemText, categoryText;
    Ref<Button> interactButton, expandButton;

private:
    std::vector<Ref<TreeView>> GetChildren() const;
    void Fold(bool value);
    void SwitchAppearance() const;

    std::string text;
    Ref<TreeView> parent;
    bool forceCategoryAppearance = false;
};

// What is written on an entry.
void SetObjectText(const GameObject& object, const std::string& text);
std::string GetObjectText(const GameObject& object);
