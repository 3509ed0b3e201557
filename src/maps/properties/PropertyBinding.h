#pragma once

#include "engine/scene/Ref.h"
#include "engine/scene/types/AnyValue.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Object;
class FieldInfo;

/// One value of a placed thing that map makers can change, whatever keeps it. Copies of a binding are equal.
class PropertyBinding
{
public:
    struct Range
    {
        float min, max;
        bool operator==(const Range&) const = default;
    };
    using Getter = std::function<AnyValue()>;
    using Setter = std::function<void(const AnyValue&)>;

    PropertyBinding(Object& owner, const FieldInfo& field);
    PropertyBinding(const FieldInfo& field, Getter getValue, Setter setValue); // kept elsewhere
    PropertyBinding(const std::string& name, const MemberType& type, Getter getValue, Setter setValue);
    explicit PropertyBinding(const std::vector<PropertyBinding>& bindings); // one for all of them

    std::vector<PropertyBinding> GetParts() const; // those for which it stands, or itself
    AnyValue GetValue() const { return accessors->getValue(); }
    void SetValue(const AnyValue& value) const;
    void SetValueQuiet(const AnyValue& value) const { accessors->setValue(value); }

    static std::string PickName(const std::string& fromType, const std::string& fromAttribute);
    static std::string TitleCase(const std::string& text); // "captureRange" becomes "Capture Range"

    bool operator==(const PropertyBinding&) const = default;

    std::string memberName; // maps keep the value under it
    std::string name;       // shown to map makers
    const MemberType* type;
    int order = 0;
    std::optional<Range> range;
    bool hide = false;

private:
    struct Accessors
    {
        Getter getValue;
        Setter setValue;
        std::function<void()> onChange;
    };
    std::shared_ptr<const Accessors> accessors;
    std::shared_ptr<const std::vector<PropertyBinding>> parts; // none: it is a single one
};
