/*
 * Makes the list of values that can be changed on one component and turns them into text and back.
 * SetTarget has to come first, as CreateBindings goes through the target's class and makes a
 * binding for every saved field that can be written as text. CreateBinding decides where a change
 * ends up: in the object itself, or, with PrefabPropertyProvider, in a map of the provider's own.
 */
#include "maps/properties/GoPropertyProvider.h"

#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "maps/EnumEncoder.h"
#include "maps/properties/TypeSerializer.h"

namespace
{
bool IsSerializable(const FieldInfo& field)
{
    return field.isSaved && (TypeSerializer::Find(*field.type) || dynamic_cast<const EnumType*>(field.type));
}
} // namespace

void GoPropertyProvider::SetTarget(Component& value)
{
    // A second target is refused and the first one kept, because existing bindings would still
    // belong to it.
    if (target)
        Log(LogKind::Error, "Target already set");
    else if (!bindings.empty())
        Log(LogKind::Error, "Bindings already created");
    else
        target = value;
}

std::vector<PropertyBinding> GoPropertyProvider::CreateBindings()
{
    std::vector<PropertyBinding> made;
    if (!target)
    {
        Log(LogKind::Error, "Target not set");
        return made;
    }
    for (const bool isProperty : {false, true})
        for (const FieldInfo& field : target->GetClass().fields)
            if (field.IsProperty() == isProperty && IsSerializable(field))
                made.push_back(CreateBinding(*target, field));
    // The name belongs to the game object and not to the component, so it isn't among the fields
    // above.
    made.push_back(CreateBinding(target->GetGameObject(), *classOf<GameObject>->FindField("name")));
    Sort(made);
    return made;
}

std::string GoPropertyProvider::Serialize(const PropertyBinding& property)
{
    const AnyValue value = property.GetValue();
    if (const TypeSerializer* const serializer = TypeSerializer::Find(value.GetType()))
        return serializer->Serialize(value);
    // Types without a serializer must be enums held as an int. IsSerializable lets no others in,
    // and the cast relies on that.
    return EncodeEnum(static_cast<const EnumType&>(value.GetType()), *static_cast<int*>(value.GetData()));
}

bool GoPropertyProvider::Deserialize(const PropertyBinding& property, const std::string& text,
                                     const MaterialList* materials)
{
    std::optional<AnyValue> value;
    if (const TypeSerializer* const serializer = TypeSerializer::Find(*property.type))
        value = serializer->Deserialize(text, materials);
    else
        for (const EnumType::Value& known : static_cast<const EnumType&>(*property.type).GetValues())
            if (known.name == text)
                value.emplace(*property.type, &known.value);
    // Text that gives no value leaves the property untouched, and no change is announced.
    if (value)
        property.SetValue(*value);
    return value.has_value();
}

PropertyBinding PrefabPropertyProvider::CreateBinding(Object& owner, const FieldInfo& field)
{
    // The bindings refer to the map's entry, which stays in place while others are added. They
    // must not outlive this provider. Changing one leaves the template alone and tells no
    // component.
    AnyValue& value = values.insert_or_assign(field.name, field.Get(&owner)).first->second;
    return {field, [&value] { return value; }, [&value](const AnyValue& changed) { value = changed; }};
}
