/*
 * Makes the widget for a property and connects the two in both directions. AddPropertyEditor lets
 * FindMaker choose a member function by the property's type; that function creates the widget and
 * returns one function that copies the property's value into it and one that says whether this may
 * be done now. The value is copied once straight away, and the sidebar repeats it for editors that
 * follow. What the user enters travels back through the widget's event to PropertyChanged.
 */
#include "editor/materials/Pickers.h"
#include "editor/widgets/ColorPicker.h"
#include "editor/widgets/Inputs.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/PropertiesSidebarUI.h"
#include "engine/platform/Log.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/types/EnumType.h"
#include "engine/scene/types/RefType.h"
#include "engine/ui/Toggle.h"
#include "maps/AssetTable.h"
#include "maps/ground/MapEditorMaterial.h"

#include <algorithm>

namespace
{
// First entry of the sound list, so index 0 there means no sound.
constexpr const char* none = "(None)";

// For widgets that may be refreshed at any time, as opposed to those that wait until they lose the
// focus.
bool Always()
{
    return true;
}

// The reference returned is kept by the editor's functions, so it must not be used once the
// sidebar has destroyed its widgets.
template <class Widget>
Widget& AddTo(const Ref<Transform>& panel, const Ref<Widget>& prefab, const PropertyBinding& property)
{
    Widget& widget = Instantiate(*prefab, {.parent = &*panel});
    widget.GetGameObject().SetActive(true);
    widget.GetGameObject().name = property.name;
    SetObjectText(widget.GetGameObject(), property.name);
    return widget;
}

/// What the widget says is the property's new value.
template <class V>
void Connect(Event<V>& event, Component& widget, const PropertyBinding& property)
{
    // The binding is captured by value: callers pass temporaries, which are gone long before the
    // user touches the widget.
    event.AddListener(widget, [property](const V& value) {
        PropertiesSidebarUI::PropertyChanged(property, AnyValue(value));
    });
}
} // namespace

PropertiesSidebarUI::EditorMaker PropertiesSidebarUI::FindMaker(const MemberType& type)
{
    struct Row
    {
        const MemberType& type;
        EditorMaker maker;
    };
    // Types are compared by address below, which relies on TypeFor giving the same object for a
    // type each time.
    static const Row rows[] = {
        {TypeFor(TypeTag<float>()), &PropertiesSidebarUI::AddFloatEditor},
        {TypeFor(TypeTag<bool>()), &PropertiesSidebarUI::AddBoolEditor},
        {TypeFor(TypeTag<std::string>()), &PropertiesSidebarUI::AddStringEditor},
        {TypeFor(TypeTag<Vector3>()), &PropertiesSidebarUI::AddVector3Editor},
        {TypeFor(TypeTag<Ref<MapEditorMaterial>>()), &PropertiesSidebarUI::AddMaterialPicker},
        {TypeFor(TypeTag<Color>()), &PropertiesSidebarUI::AddColorPicker},
        {TypeFor(TypeTag<AudioAsset>()), &PropertiesSidebarUI::AddAudioAssetPicker}};
    // Each enum has a type object of its own, so they are recognized by its class and need no
    // rows.
    if (dynamic_cast<const EnumType*>(&type))
        return &PropertiesSidebarUI::AddEnumEditor;
    const auto row = std::ranges::find_if(rows, [&](const Row& known) { return &known.type == &type; });
    return row == std::end(rows) ? nullptr : row->maker;
}

void PropertiesSidebarUI::AddPropertyEditor(const PropertyBinding& property, bool follows)
{
    const EditorMaker maker = FindMaker(*property.type);
    // A property without an editor is only logged; the others are still shown.
    if (!maker)
        return Log(LogKind::Warning,
                   "The type of " + property.name + " is not supported by the property sidebar");
    const EditorInfo editor = (this->*maker)(property);
    // Done without asking canUpdate, since a new widget has to get its first value in any case,
    // even if it won't follow.
    editor.updateValue();
    if (follows)
        editorsToUpdate.push_back(editor);
}

/// In the order of their values; those below 0 come last.
PropertiesSidebarUI::EditorInfo PropertiesSidebarUI::AddEnumEditor(const PropertyBinding& property)
{
    std::vector<EnumType::Value> values = static_cast<const EnumType&>(*property.type).GetValues();
    // As unsigned, -1 becomes the largest number, so -1, 0, 2 are sorted to 0, 2, -1. Names with
    // equal values keep their order.
    std::ranges::stable_sort(values, {},
                             [](const auto& known) { return static_cast<unsigned>(known.value); });
    std::vector<std::string> names;
    for (const EnumType::Value& known : values)
        names.push_back(PropertyBinding::TitleCase(known.name));
    DropdownWithText& widget = AddTo(layoutPanel, dropdownPrefab, property);
    widget.SetOptions(names);
    // The handler keeps a copy of the sorted values, as the index counts in that order and not in
    // the enum's own.
    widget.onSelectedIndexChanged.AddListener(widget, [=](int index) {
        PropertyChanged(property, AnyValue(*property.type, &values.at(index).value));
    });
    return {[&widget, property, values] {
                // The value is read as an int, so the enum has to be stored as one. If two names
                // share a value, the first is shown.
                const int value = *static_cast<int*>(property.GetValue().GetData());
                const auto known = std::ranges::find(values, value, &EnumType::Value::value);
                widget.SetSelectedIndex(static_cast<int>(known - values.begin()));
            },
            Always};
}

PropertiesSidebarUI::EditorInfo PropertiesSidebarUI::AddFloatEditor(const PropertyBinding& property)
{
    // A property with limits gets a slider; AddSlider dereferences the range and relies on this
    // check.
    if (property.range)
        return AddSlider(property);
    FloatInput& widget = AddTo(layoutPanel, floatInputPrefab, property);
    Connect(widget.onValueChanged, widget, property);
    return {[&widget, property] { widget.SetValue(property.GetValue().As<float>()); },
            [&widget] { return !widget.IsFocused(); }};
}

PropertiesSidebarUI::EditorInfo PropertiesSidebarUI::AddSlider(const PropertyBinding& property)
{
    SliderWithInput& widget = AddTo(layoutPanel, sliderPrefab, property);
    // The limits are set before the first value arrives, so that it isn't held against those of
    // the prefab.
    widget.SetRange(property.range->min, property.range->max);
    Connect(widget.onValueChanged, widget, property);
    return {[&widget, property] { widget.SetValue(property.GetValue().As<float>()); },
            [&widget] { return !widget.IsFocused(); }};
}

PropertiesSidebarUI::EditorInfo PropertiesSidebarUI::AddBoolEditor(const PropertyBinding& property)
{
    Toggle& widget = AddTo(layoutPanel, togglePrefab, property);
    Connect(widget.onValueChanged, widget, property);
    return {[&widget, property] {
                // Set silently and only if it differs, so a refresh doesn't come back as a change
                // by the user.
                if (const bool isOn = property.GetValue().As<bool>(); widget.IsOn() != isOn)
                    widget.SetOnWithoutNotify(isOn);
            },
            Always};
}

PropertiesSidebarUI::EditorInfo PropertiesSidebarUI::AddStringEditor(const PropertyBinding& property)
{
    InputWithText& widget = AddTo(layoutPanel, inputPrefab, property);
    // It listens for the end of the edit, so a whole text is one change and not one for each key.
    Connect(widget.onEndEdit, widget, property);
    return {[&widget, property] { widget.SetText(property.GetValue().As<std::string>()); },
            [&widget] { return !widget.IsFocused(); }};
}

PropertiesSidebarUI::EditorInfo PropertiesSidebarUI::AddVector3Editor(const PropertyBinding& property)
{
    Vector3Editor& widget = AddTo(layoutPanel, vector3Prefab, property);
    widget.SetDescription(property.name);
    Connect(widget.onValueChanged, widget, property);
    return {[&widget, property] { widget.SetValue(property.GetValue().As<Vector3>()); },
            [&widget] { return !widget.IsFocused(); }};
}

PropertiesSidebarUI::EditorInfo PropertiesSidebarUI::AddMaterialPicker(const PropertyBinding& property)
{
    MaterialPicker& widget = AddTo(layoutPanel, materialPickerPrefab, property);
    Connect(widget.onMaterialChanged, widget, property);
    // The picker has no text to protect, so it takes the property's material at each refresh.
    return {[&widget, property] { widget.SetMaterial(property.GetValue().As<Ref<MapEditorMaterial>>()); },
            Always};
}

PropertiesSidebarUI::EditorInfo PropertiesSidebarUI::AddColorPicker(const PropertyBinding& property)
{
    ColorPicker& widget = AddTo(layoutPanel, colorPickerPrefab, property);
    Connect(widget.onColorChanged, widget, property);
    return {[&widget, property] { widget.SetColor(property.GetValue().As<Color>()); }, Always};
}

PropertiesSidebarUI::EditorInfo PropertiesSidebarUI::AddAudioAssetPicker(const PropertyBinding& property)
{
    // Both functions below keep a reference to this list, not a copy, so it must outlive the
    // widget and keep its order.
    const std::vector<AudioAsset>& sounds = AssetTable::GetAllAudioClips();
    std::vector<std::string> names{none};
    for (const AudioAsset& sound : sounds)
        names.push_back(sound.GetName());
    DropdownWithText& widget = AddTo(layoutPanel, dropdownPrefab, property);
    widget.SetOptions(names);
    widget.onSelectedIndexChanged.AddListener(widget, [=, &sounds](int index) {
        // The list is one longer than the sounds: index 3 means sounds[2], and index 0 an empty
        // AudioAsset.
        PropertyChanged(property, AnyValue(index ? sounds.at(index - 1) : AudioAsset()));
    });
    return {[&widget, property, &sounds] {
                // The way back adds the 1 again: the sound at position 2 selects index 3. An id
                // that is not in the table selects 0, the entry for no sound.
                const auto chosen =
                    std::ranges::find(sounds, property.GetValue().As<AudioAsset>().id, &AudioAsset::id);
                widget.SetSelectedIndex(
                    chosen == sounds.end() ? 0 : static_cast<int>(chosen - sounds.begin()) + 1);
            },
            Always};
}
