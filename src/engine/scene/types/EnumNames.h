#pragma once

#include "engine/scene/types/EnumType.h"

#include <algorithm>
#include <string>

/// What files call the values of an enumeration, in their order.
template <class E>
const std::vector<EnumType::Value>& NamesOf()
{
    return static_cast<const EnumType&>(TypeFor(TypeTag<E>())).GetValues();
}

template <class E>
requires std::is_enum_v<E> std::string NameOf(E value)
{
    return std::ranges::find(NamesOf<E>(), static_cast<int>(value), &EnumType::Value::value)->name;
}
