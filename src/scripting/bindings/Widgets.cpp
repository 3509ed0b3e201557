/*
 * Registers the user interface widgets with the scripting layer under names that scripts expect,
 * even where the engine's widgets are built differently. Rows bind directly where a widget has a
 * matching member; otherwise the functions in the unnamed namespace translate, for instance
 * between characters and bytes in a text field. Values without a counterpart in the widget are
 * stored beside it with ReadKept, WriteKept or Kept, so scripts can set them and read them back.
 * Layout calls that need no work are bound to a function that does nothing.
 */
#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextSelection.h"
#include "engine/ui/Toggle.h"
#include "scripting/Expose.h"
#include "scripting/WidgetEvents.h"
#include "scripting/bindings/Bindings.h"

namespace
{
Ref<Image> GetImage(const Selectable& widget)
{
    // The picture set on the widget comes first, then a Graphic found on it. That may be something
    // other than an image, such as a text, so the type is tested before the static_cast; in that
    // case, and with no graphic at all, the result is null.
    const Ref<Graphic> picture = widget.picture ? widget.picture : widget.FindComponent<Graphic>();
    return picture && IsA<Image>(*picture) ? static_cast<Image*>(picture.Find()) : nullptr;
}

void AddOptions(Dropdown& list, const std::vector<std::string>& options)
{
    // New options go to the end, so the indices of the existing ones stay valid. Setting the same
    // value again refreshes the caption without raising onValueChanged.
    list.options.insert(list.options.end(), options.begin(), options.end());
    list.SetValueWithoutNotify(list.GetValue());
}
void ClearOptions(Dropdown& list)
{
    list.options.clear();
    // Back to 0, so that the value does not keep the index of an option that is gone; scripts are
    // not notified.
    list.SetValueWithoutNotify(0);
}

template <bool toEnd>
void MoveText(InputField& field, bool shift)
{
    // The edit counts in bytes. Zero and the full size are character borders in either count, so
    // no conversion is needed. With shift the anchor stays and the selection stretches to the new
    // place.
    field.edit.MoveTo(toEnd ? field.GetText().size() : 0, shift);
}

// Places in a text are counted in characters, as scripts see them.

int CountTo(const InputField& field, std::size_t byte)
{
    // The view is cut at the byte without copying the text. In UTF-8 "é" takes two bytes, so for
    // "aéb" byte 3 gives 2 characters.
    return TextEdit::Count(std::string_view(field.edit.GetText()).substr(0, byte));
}
// The reverse of CountTo. Zero or a negative number gives 0, and a number past the end gives the
// size of the text.
std::size_t FindByte(const InputField& field, int character)
{
    const std::string& text = field.edit.GetText();
    std::size_t byte = 0;
    // Each round steps over one character: one byte forward, then on past UTF-8 continuation
    // bytes, whose top two bits are 10. For character 2 of "aéb" the first round stops at byte 1,
    // the second passes byte 2 and stops at 3, where "b" begins.
    for (int i = 0; i < character && byte < text.size(); ++i)
        while (++byte < text.size() && (text[byte] & 0xC0) == 0x80)
            ;
    return byte;
}
int GetCaret(const InputField& field)
{
    return CountTo(field, field.edit.GetCaret());
}
int GetAnchor(const InputField& field)
{
    return CountTo(field, field.edit.GetAnchor());
}
// Moves caret and anchor together, which drops any selection; SetFocus moves the caret alone and
// so keeps the anchor.
void SetCaret(InputField& field, int character)
{
    field.edit.MoveTo(FindByte(field, character));
}
void SetFocus(InputField& field, int character)
{
    field.edit.MoveTo(FindByte(field, character), true);
}
void SetAnchor(InputField& field, int character)
{
    // The edit has no call here to move the anchor alone, so the caret is remembered, both ends go
    // to the new anchor, and the caret is then drawn back with the selection. With the caret at 5,
    // anchor 0 ends as a selection from 0 to 5. The saved place is in bytes and stays valid
    // because the text does not change.
    const std::size_t caret = field.edit.GetCaret();
    SetCaret(field, character);
    field.edit.MoveTo(caret, true);
}

// A field that a script has put together may lack some parts.

template <auto part>
constexpr char colorOfMissing[] = "color";
// Reads the colour of the part's own graphic, or without the part the kept colour, which is white
// until a script sets one. Once the part exists, the kept colour is no longer consulted.
template <auto part>
Color GetColor(const InputField& field)
{
    return field.*part ? (field.*part)->template GetComponent<Graphic>().color
                       : ReadKept(field, colorOfMissing<part>, Color{1, 1, 1, 1});
}
template <auto part>
void SetColor(InputField& field, const Color& color)
{
    if (field.*part)
        (field.*part)->template GetComponent<Graphic>().color = color;
    else
        WriteKept(field, colorOfMissing<part>, color);
}
float GetCaretWidth(const InputField& field)
{
    // Without a caret mark the width reads as 0, and SetCaretWidth has no effect.
    return field.mark ? field.mark->GetRect().width : 0;
}
void SetCaretWidth(InputField& field, float width)
{
    if (field.mark)
        field.mark->SetSize(0, width);
}

// The character is only stored for scripts to read back, and reads as an asterisk until one is
// set.
std::string GetMask(const InputField& field) // nobody types in secret here
{
    return ReadKept(field, "asteriskChar", std::string("*"));
}
void SetMask(InputField& field, const std::string& letter)
{
    WriteKept(field, "asteriskChar", letter.substr(0, 1));
}
// Axis 0 is width and 1 is height, and the member pointer picks the least, preferred or flexible
// size, so one template serves six rows. The wish is looked up at each read, so the
// CalculateLayoutInput calls have nothing to prepare.
template <int axis, float SizeWish::*size>
float GetFieldWish(const InputField& field)
{
    return FindWish(RectOf(field), axis).*size;
}

Ref<Text> GetItemText(const Dropdown& list)
{
    // Until a script sets a text, the one found under the dropdown's row is given, or null if
    // there is no row. SetItemText only stores its choice and leaves the row as it is.
    return ReadKept(list, "itemText",
                    list.row ? list.row->GetGameObject().FindInChildren<Text>(true) : Ref<Text>());
}
void SetItemText(Dropdown& list, const Ref<Text>& text)
{
    WriteKept(list, "itemText", text);
}

// The range changes first, then the current value is set again. With a value of 8, lowering
// maxValue to 5 hands 8 to SetValue once more, to be fitted into the range that now ends at 5.
template <auto end>
void SetEnd(Slider& slider, float value)
{
    slider.*end = value;
    slider.SetValue(slider.GetValue()); // within its new range
}

// No viewport is stored: it is whatever rectangle the content lies in. Setting it therefore moves
// the content under the new parent, and does nothing if either is missing.
Ref<RectTransform> GetViewport(const ScrollRect& view)
{
    return view.content ? view.content->GetParentRect() : nullptr;
}
void SetViewport(ScrollRect& view, const Ref<RectTransform>& viewport)
{
    if (view.content && viewport)
        view.content->SetParent(&*viewport, false);
}
template <int axis>
float GetPosition(const ScrollRect& view)
{
    return view.GetNormalizedPosition()[axis];
}
template <int axis>
void SetPosition(ScrollRect& view, float value)
{
    // Both axes are read and written back together, so that changing one leaves the other where it
    // was.
    Vector2 position = view.GetNormalizedPosition();
    position[axis] = value;
    view.SetNormalizedPosition(position);
}
int NoWish(const ScrollRect&)
{
    return -1;
}

// Taking a Component lets this one function serve the rows of different widgets.
void Nothing(Component&) {} // the engine does it by itself
} // namespace

void ExposeWidgets()
{
    // IsDestroyed takes a pointer where the other rows take a reference, because a destroyed
    // widget arrives as null and must still get an answer.
    ExposeBase<Selectable>("Selectable") = {
        {"interactable"},
        {"animator", [](const Selectable& widget) { return widget.FindComponent<Animator>(); }},
        {"image", GetImage, [](Selectable& widget, const Ref<Image>& image) { widget.picture = image; }},
        {"IsInteractable()", &Selectable::IsInteractable},
        {"Select()", [](Selectable& widget) { Pointers::Select(widget.GetGameObject()); }},
        {"IsActive()", &Selectable::IsActiveAndEnabled},
        {"IsDestroyed()", [](Selectable* widget) { return !widget; }},
        {"GraphicUpdateComplete()", Nothing},
        {"LayoutComplete()", Nothing},
    };

    Expose<Button>("Button") = {
        {"onClick", &Button::onClick},
    };

    Expose<Dropdown>("Dropdown") = {
        {"captionText=caption"},
        {"itemText", GetItemText, SetItemText},
        {"captionImage", Kept<Ref<Image>>()}, // its options are texts alone
        {"itemImage", Kept<Ref<Image>>()},
        {"value", &Dropdown::GetValue, &Dropdown::SetValue},
        {"onValueChanged", &Dropdown::onValueChanged},
        {"AddOptions(options)", AddOptions},
        {"ClearOptions()", ClearOptions},
        {"RefreshShownValue()", [](Dropdown& list) { list.SetValueWithoutNotify(list.GetValue()); }},
        {"Show()", &Dropdown::Open},
        {"Hide()", &Dropdown::Close},
    };

    // caretPosition and selectionFocusPosition read the same place but differ when set: the first
    // drops the selection, the second extends it from the anchor.
    Expose<InputField>("InputField") = {
        {"readOnly textComponent=writing characterLimit=mostCharacters"},
        {"const multiLine"},
        {"text", &InputField::GetText, &InputField::SetText},
        {"isFocused", &InputField::IsFocused},
        {"wasCanceled", &InputField::WasCancelled},
        {"caretPosition", GetCaret, SetCaret},
        {"selectionAnchorPosition", GetAnchor, SetAnchor},
        {"selectionFocusPosition", GetCaret, SetFocus},
        {"caretColor", GetColor<&InputField::mark>, SetColor<&InputField::mark>},
        {"selectionColor", GetColor<&InputField::selection>, SetColor<&InputField::selection>},
        {"caretWidth", GetCaretWidth, SetCaretWidth},
        {"caretBlinkRate", &InputField::blinksPerSecond},
        {"customCaretColor", Kept<bool, true>()},
        {"shouldHideMobileInput", Kept<bool>()},
        {"asteriskChar", GetMask, SetMask},
        {"minWidth", GetFieldWish<0, &SizeWish::least>},
        {"minHeight", GetFieldWish<1, &SizeWish::least>},
        {"preferredWidth", GetFieldWish<0, &SizeWish::preferred>},
        {"preferredHeight", GetFieldWish<1, &SizeWish::preferred>},
        {"flexibleWidth", GetFieldWish<0, &SizeWish::flexible>},
        {"flexibleHeight", GetFieldWish<1, &SizeWish::flexible>},
        {"layoutPriority", [](const InputField&) { return 1; }},
        {"onValueChanged", &InputField::onValueChanged},
        {"onEndEdit", &InputField::onEndEdit},
        {"ActivateInputField()", &InputField::Focus},
        {"DeactivateInputField()",
         [](InputField& field) {
             // Only a focused field may clear the selection; otherwise the call would take it away
             // from some other widget.
             if (field.IsFocused())
                 Pointers::Select({});
         }},
        {"MoveTextStart(shift)", MoveText<false>},
        {"MoveTextEnd(shift)", MoveText<true>},
        {"ForceLabelUpdate()", Nothing},
        {"CalculateLayoutInputHorizontal()", Nothing},
        {"CalculateLayoutInputVertical()", Nothing},
    };

    Expose<Slider>("Slider") = {
        {"wholeNumbers fillRect=filled handleRect=handle"},
        {"value", &Slider::GetValue, &Slider::SetValue},
        {"normalizedValue", &Slider::GetNormalizedValue, &Slider::SetNormalizedValue},
        {"minValue", [](const Slider& slider) { return slider.lowest; }, SetEnd<&Slider::lowest>},
        {"maxValue", [](const Slider& slider) { return slider.highest; }, SetEnd<&Slider::highest>},
        {"onValueChanged", &Slider::onValueChanged},
    };

    Expose<Toggle>("Toggle") = {
        {"isOn", &Toggle::IsOn, &Toggle::SetOn},
        {"onValueChanged", &Toggle::onValueChanged},
    };

    // StopMovement sets the velocity to zero and leaves the scroll position alone. The two
    // scrollbar spacings are merely kept and move nothing.
    Expose<ScrollRect>("ScrollRect") = {
        {"content horizontal vertical inertia elasticity decelerationRate=deceleration"},
        {"scrollSensitivity=wheelStep"},
        {"viewport", GetViewport, SetViewport},
        {"velocity", &ScrollRect::velocity},
        {"normalizedPosition", &ScrollRect::GetNormalizedPosition, &ScrollRect::SetNormalizedPosition},
        {"horizontalNormalizedPosition", GetPosition<0>, SetPosition<0>},
        {"verticalNormalizedPosition", GetPosition<1>, SetPosition<1>},
        {"horizontalScrollbarSpacing", Kept<float>()},
        {"verticalScrollbarSpacing", Kept<float>()},
        {"StopMovement()", [](ScrollRect& view) { view.velocity = {}; }},
        {"IsActive()", &ScrollRect::IsActiveAndEnabled},
        {"IsDestroyed()", [](ScrollRect* view) { return !view; }},
        // It takes whatever room it is given.
        {"minWidth", NoWish},
        {"minHeight", NoWish},
        {"preferredWidth", NoWish},
        {"preferredHeight", NoWish},
        {"flexibleWidth", NoWish},
        {"flexibleHeight", NoWish},
        {"layoutPriority", NoWish},
        {"CalculateLayoutInputHorizontal()", Nothing},
        {"CalculateLayoutInputVertical()", Nothing},
        {"SetLayoutHorizontal()", Nothing},
        {"SetLayoutVertical()", Nothing},
        {"GraphicUpdateComplete()", Nothing},
        {"LayoutComplete()", Nothing},
    };
}
