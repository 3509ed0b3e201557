/*
 * Keeps the sidebar in step with the selected objects and makes edits undoable. A new selection
 * only sets a flag; the next Update rebuilds the widgets and then refreshes those that follow
 * their property. Rebuild shows one object with its position, rotation and scale, or groups the
 * properties of several by name, and passes each binding to AddPropertyEditor. In the other
 * direction the widgets report to PropertyChanged, which records the step and sets the value.
 */
#include "editor/windows/PropertiesSidebarUI.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoSceneryCamera.h"
#include "editor/undo/SetPropertyAction.h"
#include "engine/scene/Transform.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RectTransform.h"
#include "maps/properties/PropertyProvider.h"
#include "maps/properties/Utils.h"

#include <algorithm>
#include <utility>

void PropertiesSidebarUI::Describe(Class<PropertiesSidebarUI>& type)
{
    type.Field("layoutPanel", &PropertiesSidebarUI::layoutPanel);
    type.Field("sliderPrefab", &PropertiesSidebarUI::sliderPrefab);
    type.Field("floatInputPrefab", &PropertiesSidebarUI::floatInputPrefab);
    type.Field("dropdownPrefab", &PropertiesSidebarUI::dropdownPrefab);
    type.Field("inputPrefab", &PropertiesSidebarUI::inputPrefab);
    type.Field("togglePrefab", &PropertiesSidebarUI::togglePrefab);
    type.Field("vector3Prefab", &PropertiesSidebarUI::vector3Prefab);
    type.Field("materialPickerPrefab", &PropertiesSidebarUI::materialPickerPrefab);
    type.Field("colorPickerPrefab", &PropertiesSidebarUI::colorPickerPrefab);
}

void PropertiesSidebarUI::DoInitialize()
{
    // Only marked here, so several changes in one frame cost one rebuild.
    MapEditor::instance->onSelectionChanged.AddListener(*this, [this] { isStale = true; });
}

void PropertiesSidebarUI::Update()
{
    if (std::exchange(isStale, false))
        Rebuild();
    // The check comes first, so that a refresh doesn't replace text somebody is still writing.
    for (const EditorInfo& editor : editorsToUpdate)
        if (editor.canUpdate())
            editor.updateValue();
}

void PropertiesSidebarUI::Rebuild()
{
    // These functions refer to the widgets destroyed below, so they must go first.
    editorsToUpdate.clear();
    // The loop ends only when the children are really gone, hence DestroyNow: a delayed removal
    // would leave it running forever.
    while (!layoutPanel->GetChildren().empty())
        DestroyNow(layoutPanel->GetChildren().back()->GetGameObject());
    std::vector<GameObject*> objects;
    for (const Ref<SelectableObject>& object : MapEditor::instance->GetSelection().GetObjects())
        objects.push_back(&object->GetGameObject());
    if (objects.size() == 1)
        ShowOne(*objects[0]);
    else if (!objects.empty())
        ShowAll(objects);
    else
        RectTransform::Cast(&*layoutPanel)->SetSize(1, 0); // its layout has no wish without children
}

void PropertiesSidebarUI::ShowOne(GameObject& object)
{
    const MemberType& vector = TypeFor(TypeTag<Vector3>());
    const Ref<Transform> place = object.GetTransform();
    AddPropertyEditor({"Position", vector, [place] { return AnyValue(place->GetPosition()); },
                       [place](const AnyValue& value) { place->SetPosition(value.As<Vector3>()); }},
                      true);
    // Rotation goes through the map object, not the transform, so the object must have a
    // MapEditorObject; it is dereferenced below as well.
    const Ref<MapEditorObject> placed = object.FindComponent<MapEditorObject>();
    AddPropertyEditor({"Rotation", vector, [placed] { return AnyValue(placed->GetTurn().angles); },
                       [placed](const AnyValue& value) { placed->SetAngles(value.As<Vector3>()); }},
                      true);
    AddPropertyEditor({"Scale", vector, [place] { return AnyValue(place->GetLocalScale()); },
                       [place](const AnyValue& value) { place->SetLocalScale(value.As<Vector3>()); }},
                      true);
    // LockNewest takes the panel's last child, so this must directly follow the adding of the
    // scale editor.
    if (placed->GetSelectableObject()->IsActionDisabled(EditorAction::Scale))
        LockNewest();
    for (const PropertyBinding& binding : GetOrCreateComponent<PropertyProvider>(object).GetBindings())
        if (!binding.hide)
        {
            AddPropertyEditor(binding, true);
            if (object.FindComponent<MeoSceneryCamera>())
                LockNewest();
        }
}

/// Map files don't keep what it shows.
void PropertiesSidebarUI::LockNewest() const
{
    const GameObject& editor = layoutPanel->GetChildren().back()->GetGameObject();
    for (const Ref<InputField>& field : editor.FindAllInChildren<InputField>(true))
        field->interactable = false;
}

/// Those that belong to each other have one name.
void PropertiesSidebarUI::ShowAll(const std::vector<GameObject*>& objects)
{
    std::vector<std::vector<PropertyBinding>> groups;
    for (GameObject* object : objects)
        for (const PropertyBinding& binding : GetOrCreateComponent<PropertyProvider>(*object).GetBindings())
        {
            // Groups keep the order in which their names first appear. If one object has Color and
            // Range and another only Color, the result is Color with two bindings and Range with
            // one. A new group is filled at once, so other[0] exists in each later search.
            auto group =
                std::ranges::find(groups, binding.name, [](const auto& other) { return other[0].name; });
            if (group == groups.end())
                group = groups.insert(group, std::vector<PropertyBinding>());
            group->push_back(binding);
        }
    // One widget can't serve two types, so a name that means different types in different objects
    // is left out. These widgets get their value once and don't follow it.
    for (const std::vector<PropertyBinding>& group : groups)
        if (std::ranges::all_of(group, [&](const auto& binding) { return binding.type == group[0].type; }))
            AddPropertyEditor(PropertyBinding(group), false);
}

/// Changes of one property in a row are one step, unless something was taken back between them.
void PropertiesSidebarUI::PropertyChanged(const PropertyBinding& property, const AnyValue& value)
{
    // A widget that reports the value it was just given ends here and leaves no undo step.
    if (property.GetValue() == value)
        return;
    MapEditor& editor = *MapEditor::instance;
    // Dragging a slider from 1 over 2 to 3 makes one action whose new value ends as 3, so one undo
    // returns to 1. After an undo the older action on top must stay as it is, hence the check of
    // CanRedo.
    if (auto* const last = editor.actionHistory.TopOfUndoStack<SetPropertyAction>();
        last && last->property == property && !editor.actionHistory.CanRedo())
        last->newValue = value;
    else
        editor.AddUndoableAction(std::make_unique<SetPropertyAction>(property, value));
    // The action is given only the new value, so it is created while the property still holds the
    // old one.
    property.SetValue(value);
}
