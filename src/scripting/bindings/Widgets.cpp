#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Text.h"
#include "scripting/Expose.h"
#include "scripting/WidgetEvents.h"
#include "scripting/bindings/Bindings.h"

namespace
{
Ref<Image> GetImage(const Selectable& widget)
{
    const Ref<Graphic> picture = widget.picture ? widget.picture : widget.FindComponent<Graphic>();
    return picture && IsA<Image>(*picture) ? static_cast<Image*>(picture.Find()) : nullptr;
}

void AddOptions(Dropdown& list, const std::vector<std::string>& options)
{
    list.options.insert(list.options.end(), options.begin(), options.end());
    list.SetValueWithoutNotify(list.GetValue());
}
void ClearOptions(Dropdown& list)
{
    list.options.clear();
    list.SetValueWithoutNotify(0);
}

template <bool toEnd>
void MoveText(InputField& field, bool shift)
{
    field.edit.MoveTo(toEnd ? field.GetText().size() : 0, shift);
}

void Nothing(Component&) {} // the engine does it by itself
} // namespace

void ExposeWidgets()
{
    Expose<Image>("Image");
    Expose<Text>("Text");

    ExposeBase<Selectable>("Selectable") = {
        {"interactable"},
        {"animator", [](const Selectable& widget) { return widget.FindComponent<Animator>(); }},
        {"image", GetImage, [](Selectable& widget, const Ref<Image>& image) { widget.picture = image; }},
        {"IsInteractable()", &Selectable::IsInteractable},
        {"Select()", [](Selectable& widget) { Pointers::Select(widget.GetGameObject()); }},
        {"IsActive()", &Selectable::IsActiveAndEnabled},
        {"IsDestroyed()", [](Selectable*) { return false; }},
    };

    Expose<Button>("Button") = {
        {"onClick", &Button::onClick},
    };

    Expose<Dropdown>("Dropdown") = {
        {"captionText=caption"},
        {"value", &Dropdown::GetValue, &Dropdown::SetValue},
        {"onValueChanged", &Dropdown::onValueChanged},
        {"AddOptions(options)", AddOptions},
        {"ClearOptions()", ClearOptions},
        {"RefreshShownValue()", [](Dropdown& list) { list.SetValueWithoutNotify(list.GetValue()); }},
        {"Show()", &Dropdown::Open},
        {"Hide()", &Dropdown::Close},
    };

    Expose<InputField>("InputField") = {
        {"readOnly textComponent=writing characterLimit=mostCharacters"},
        {"const multiLine"},
        {"text", &InputField::GetText, &InputField::SetText},
        {"isFocused", &InputField::IsFocused},
        {"wasCanceled", &InputField::WasCancelled},
        {"caretPosition", [](const InputField& field) { return static_cast<int>(field.edit.GetCaret()); }},
        {"selectionAnchorPosition",
         [](const InputField& field) { return static_cast<int>(field.edit.GetFrom()); }},
        {"selectionFocusPosition",
         [](const InputField& field) { return static_cast<int>(field.edit.GetTo()); }},
        {"onValueChanged", &InputField::onValueChanged},
        {"onEndEdit", &InputField::onEndEdit},
        {"ActivateInputField()", &InputField::Focus},
        {"DeactivateInputField()",
         [](InputField& field) {
             if (field.IsFocused())
                 Pointers::Select({});
         }},
        {"MoveTextStart(shift)", MoveText<false>},
        {"MoveTextEnd(shift)", MoveText<true>},
        {"ForceLabelUpdate()", Nothing},
        {"CalculateLayoutInputHorizontal()", Nothing},
        {"CalculateLayoutInputVertical()", Nothing},
        {"GraphicUpdateComplete()", Nothing},
        {"LayoutComplete()", Nothing},
    };
}
