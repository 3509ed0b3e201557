#pragma once

#include "editor/windows/SidebarBase.h"
#include "maps/properties/PropertyBinding.h"

class ColorPicker;
class DropdownWithText;
class FloatInput;
class InputWithText;
class MaterialPicker;
class SliderWithInput;
class Toggle;
class Transform;
class Vector3Editor;

/// Shows what can be changed in the chosen objects. If there are several, one widget serves all that have a
/// property of its name.
class PropertiesSidebarUI : public SidebarBase
{
public:
    /// How the widget of one property follows it.
    struct EditorInfo
    {
        std::function<void()> updateValue;
        std::function<bool()> canUpdate; // not while somebody is writing in it
    };
    using EditorMaker = EditorInfo (PropertiesSidebarUI::*)(const PropertyBinding& property);

    static void Describe(Class<PropertiesSidebarUI>& type);

    void Update() override;

    /// Sets a value so that it can be taken back. Changes of one property in a row are one step.
    static void PropertyChanged(const PropertyBinding& property, const AnyValue& value);

    Ref<Transform> layoutPanel;
    Ref<SliderWithInput> sliderPrefab;
    Ref<FloatInput> floatInputPrefab;
    Ref<DropdownWithText> dropdownPrefab;
    Ref<InputWithText> inputPrefab;
    Ref<Toggle> togglePrefab;
    Ref<Vector3Editor> vector3Prefab;
    Ref<MaterialPicker> materialPickerPrefab;
    Ref<ColorPicker> colorPickerPrefab;

protected:
    void DoInitialize() override;
    void OnShow() override { isStale = true; }

private:
    void Rebuild();
    void ShowOne(GameObject& object);
    void ShowAll(const std::vector<GameObject*>& objects);
    void AddPropertyEditor(const PropertyBinding& property, bool follows);
    void LockNewest() const;
    static EditorMaker FindMaker(const MemberType& type); // none: it has no editor

    // One a type; the table in the source says which
    EditorInfo AddEnumEditor(const PropertyBinding& property);
    EditorInfo AddFloatEditor(const PropertyBinding& property);
    EditorInfo AddSlider(const PropertyBinding& property);
    EditorInfo AddBoolEditor(const PropertyBinding& property);
    EditorInfo AddStringEditor(const PropertyBinding& property);
    EditorInfo AddVector3Editor(const PropertyBinding& property);
    EditorInfo AddMaterialPicker(const PropertyBinding& property);
    EditorInfo AddColorPicker(const PropertyBinding& property);
    EditorInfo AddAudioAssetPicker(const PropertyBinding& property);

    std::vector<EditorInfo> editorsToUpdate;
    bool isStale = true;
};
