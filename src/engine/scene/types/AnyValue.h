#pragma once

#include "engine/scene/types/MemberType.h"

/// A value of any type that members have: what editor, undo steps and scripts hand around.
class AnyValue
{
public:
    explicit AnyValue(const MemberType& type) : type(&type), value(type.New()) {}
    AnyValue(const MemberType& type, const void* from) : AnyValue(type) { type.Copy(value, from); }
    template <class V>
    explicit AnyValue(const V& from) : AnyValue(TypeFor(TypeTag<V>()), &from)
    {
    }
    AnyValue(const AnyValue& other) : AnyValue(*other.type, other.value) {}
    AnyValue& operator=(AnyValue other)
    {
        std::swap(type, other.type);
        std::swap(value, other.value);
        return *this;
    }
    ~AnyValue() { type->Delete(value); }

    template <class V>
    const V& As() const
    {
        Expect(TypeFor(TypeTag<V>()));
        return *static_cast<const V*>(value);
    }
    void Expect(const MemberType& wanted) const; // throws if it is of another type

    const MemberType& GetType() const { return *type; }
    void* GetData() const { return value; }
    bool operator==(const AnyValue& other) const
    {
        return type == other.type && type->Equal(value, other.value);
    }

private:
    const MemberType* type;
    void* value;
};
