#pragma once

#include "engine/scene/Behaviour.h"
#include "maps/properties/PropertyBinding.h"

/// Marks components whose edited members are shown to map makers.
class IPropertyContainer
{
public:
    virtual ~IPropertyContainer() = default;
};

/// Finds the values of its object that map makers can change, once.
class PropertyProvider : public Behaviour
{
public:
    const std::vector<PropertyBinding>& GetBindings();
    void SetValue(const std::string& memberName, const AnyValue& value);

    static void CopyProperties(GameObject& from, GameObject& to, bool notify);
    static void CopyProperties(PropertyProvider& from, PropertyProvider& to, bool notify); // by shown names

protected:
    virtual std::vector<PropertyBinding> CreateBindings();
    static void Sort(std::vector<PropertyBinding>& bindings);

    std::vector<PropertyBinding> bindings;
};
