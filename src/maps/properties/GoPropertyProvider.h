#pragma once

#include "maps/properties/PropertyProvider.h"

#include <map>

class MaterialList;

/// Shows all that one component of a placed template says in its files. What is set goes straight to it.
class GoPropertyProvider : public PropertyProvider
{
public:
    void SetTarget(Component& value); // once, before anybody has asked for bindings

    static std::string Serialize(const PropertyBinding& property);
    /// Whether the text was of use.
    static bool Deserialize(const PropertyBinding& property, const std::string& text,
                            const MaterialList* materials);

protected:
    std::vector<PropertyBinding> CreateBindings() override;
    virtual PropertyBinding CreateBinding(Object& owner, const FieldInfo& field) { return {owner, field}; }

private:
    Ref<Component> target;
};

/// For templates of which only the looks are placed: it keeps the values itself, beginning with the
/// template's.
class PrefabPropertyProvider : public GoPropertyProvider
{
protected:
    PropertyBinding CreateBinding(Object& owner, const FieldInfo& field) override;

private:
    std::map<std::string, AnyValue> values; // by member
};
