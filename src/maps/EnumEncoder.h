#pragma once

#include "engine/scene/types/EnumType.h"

#include <string>

std::string EncodeEnum(const EnumType& type, int value);
int DecodeEnum(const EnumType& type, const std::string& text);

/// How map files write the values of an enumeration: by name, or as a number if they have none. Any other
/// text is an std::invalid_argument.
template <class E>
struct EnumEncoder
{
    static std::string Encode(E value) { return EncodeEnum(GetType(), static_cast<int>(value)); }
    static E Decode(const std::string& text) { return static_cast<E>(DecodeEnum(GetType(), text)); }
    static const EnumType& GetType() { return static_cast<const EnumType&>(TypeFor(TypeTag<E>())); }
};
