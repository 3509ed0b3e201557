#pragma once

#include "engine/scene/types/AnyValue.h"

#include <optional>
#include <string>

class MaterialList;

/// How maps write the values of one type of property. There is a row for each type.
struct TypeSerializer
{
    static const TypeSerializer* Find(const MemberType& type); // none: such values aren't kept in maps

    const MemberType* serializedType;
    std::string (*Serialize)(const AnyValue& value);
    /// None if the text says nothing of this type.
    std::optional<AnyValue> (*Deserialize)(const std::string& text, const MaterialList* materials);
};
