/*
 * Gathers the edited fields of an object's marked components into bindings, and reads or writes
 * values through them. Setting and copying both go through GetBindings, which builds the sorted
 * list on first need. Once that list holds something it is kept, so components added later aren't
 * noticed.
 */
#include "maps/properties/PropertyProvider.h"

#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "maps/properties/Utils.h"

#include <algorithm>
#include <tuple>

const std::vector<PropertyBinding>& PropertyProvider::GetBindings()
{
    // Empty stands for not made yet, so an object without bindings is searched again at each call.
    if (bindings.empty())
        bindings = CreateBindings();
    return bindings;
}

std::vector<PropertyBinding> PropertyProvider::CreateBindings()
{
    std::vector<PropertyBinding> made;
    for (Component* const component : GetGameObject().GetComponents())
        if (::IsA<IPropertyContainer>(*component))
            component->GetClass().EachField([&](const FieldInfo& field) {
                if (field.isEdited)
                    made.emplace_back(*component, field);
            });
    Sort(made);
    return made;
}

void PropertyProvider::Sort(std::vector<PropertyBinding>& bindings)
{
    // Equal order and name keep the order in which components and fields came. Width, Angle and
    // Team with orders 0, 0 and -1 become Team, Angle, Width.
    std::ranges::stable_sort(
        bindings, {}, [](const PropertyBinding& binding) { return std::tie(binding.order, binding.name); });
}

void PropertyProvider::SetValue(const std::string& memberName, const AnyValue& value)
{
    const std::vector<PropertyBinding>& all = GetBindings();
    const auto found = std::ranges::find(all, memberName, &PropertyBinding::memberName);
    if (found == all.end())
        Log(LogKind::Error, "Unable to find property: " + memberName);
    else
        found->SetValue(value);
}

void PropertyProvider::CopyProperties(GameObject& from, GameObject& to, bool notify)
{
    CopyProperties(GetOrCreateComponent<PropertyProvider>(from), GetOrCreateComponent<PropertyProvider>(to),
                   notify);
}

void PropertyProvider::CopyProperties(PropertyProvider& from, PropertyProvider& to, bool notify)
{
    // Matches by shown name, whereas SetValue looks for the member name. If several sources share
    // a name, the last one wins.
    for (const PropertyBinding& source : from.GetBindings())
        for (const PropertyBinding& target : to.GetBindings())
            if (source.name != target.name)
                continue;
            else if (notify)
                target.SetValue(source.GetValue());
            else
                target.SetValueQuiet(source.GetValue());
}
