/*
 * Gives the editor one way to read and set a value, wherever it is kept. A binding holds a getter,
 * a setter and a function that announces changes; SetValue runs the setter and then the
 * announcement, so a listener finds the new value in place. The constructors build on one another,
 * from bare name and type, to a described field, to a field of a living object. Several bindings
 * of one type can also be joined into one that sets them all.
 */
#include "maps/properties/PropertyBinding.h"

#include "engine/scene/Component.h"
#include "engine/scene/Field.h"

#include <algorithm>
#include <stdexcept>

PropertyBinding::PropertyBinding(const FieldInfo& field, Getter getValue, Setter setValue)
    : PropertyBinding(field.name, *field.type, std::move(getValue), std::move(setValue))
{
    // Only the shown name takes the title; memberName keeps the field's own.
    name = PickName(field.name, field.title);
    order = field.order;
    hide = field.isHidden;
    // Equal limits mean that the field has none, and range stays as it was.
    if (field.lowest != field.highest)
        range = {static_cast<float>(field.lowest), static_cast<float>(field.highest)};
}

// The functions keep a reference to field, so the class description has to outlive the binding.
PropertyBinding::PropertyBinding(Object& owner, const FieldInfo& field)
    : PropertyBinding(
          field, [owner = Ref(owner), &field] { return field.Get(&*owner); },
          [owner = Ref(owner), &field](const AnyValue& value) { field.Set(&*owner, value); })
{
    // Only components hear of changes. For other owners, such as a game object whose name is set,
    // the announcement stays empty.
    if (const Ref<Component> component = dynamic_cast<Component*>(&owner))
        accessors = std::make_shared<Accessors>(Accessors{accessors->getValue, accessors->setValue,
                                                          [component] { component->OnPropertyChanged(); }});
}

PropertyBinding::PropertyBinding(const std::string& name, const MemberType& type, Getter getValue,
                                 Setter setValue)
    : memberName(name), name(PickName(name, "")), type(&type),
      accessors(std::make_shared<Accessors>(Accessors{std::move(getValue), std::move(setValue), [] {}}))
{
}

namespace
{
const PropertyBinding& GetFirst(const std::vector<PropertyBinding>& bindings)
{
    // Runs before the joined binding is built, so that the constructor's use of bindings[0] is
    // sound.
    if (bindings.empty())
        throw std::invalid_argument("At-least one binding is required");
    if (!std::ranges::all_of(bindings, [&](const auto& other) { return other.type == bindings[0].type; }))
        throw std::invalid_argument("All bindings must be same type");
    return bindings[0];
}
} // namespace

PropertyBinding::PropertyBinding(const std::vector<PropertyBinding>& bindings)
    : PropertyBinding(GetFirst(bindings))
{
    name += " [" + std::to_string(bindings.size()) + "]";
    // The functions below share this list and don't point to the binding, so they still work in
    // copies of it.
    const auto all = parts = std::make_shared<const std::vector<PropertyBinding>>(bindings);
    const auto setAll = [all](const AnyValue& value) {
        for (const PropertyBinding& binding : *all)
            binding.SetValueQuiet(value);
    };
    // Announcing is kept apart from setting: every part has its new value before the first
    // component hears of it.
    const auto tellAll = [all] {
        for (const PropertyBinding& binding : *all)
            binding.accessors->onChange();
    };
    // Reading shows the first part's value, even if the others differ. New accessors are made
    // because the current ones are shared with that part; changing those in place would make
    // tellAll call itself.
    accessors = std::make_shared<Accessors>(Accessors{bindings[0].accessors->getValue, setAll, tellAll});
}

std::vector<PropertyBinding> PropertyBinding::GetParts() const
{
    return parts ? *parts : std::vector{*this};
}

void PropertyBinding::SetValue(const AnyValue& value) const
{
    SetValueQuiet(value);
    accessors->onChange();
}

std::string PropertyBinding::PickName(const std::string& fromType, const std::string& fromAttribute)
{
    return TitleCase(fromAttribute.empty() ? fromType : fromAttribute);
}

std::string PropertyBinding::TitleCase(const std::string& text)
{
    const auto isUpper = [](char letter) { return letter >= 'A' && letter <= 'Z'; };
    const auto isLower = [](char letter) { return letter >= 'a' && letter <= 'z'; };
    std::string title;
    char previous = ' ';
    for (const char letter : text)
    {
        // A space goes only between a small letter and a capital: minDistance becomes Min
        // Distance, while a run of capitals, or a capital after a digit, stays joined.
        if (previous != ' ' && isUpper(letter) && isLower(previous))
            title += ' ';
        title += previous == ' ' && isLower(letter) ? static_cast<char>(letter - 'a' + 'A') : letter;
        previous = letter;
    }
    return title;
}
