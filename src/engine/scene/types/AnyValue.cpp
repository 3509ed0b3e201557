/*
 * Guards typed access by comparing the addresses of type descriptions.
 */
#include "engine/scene/types/AnyValue.h"

#include <stdexcept>

void AnyValue::Expect(const MemberType& wanted) const
{
    if (type != &wanted)
        throw std::invalid_argument("a value of another type was expected");
}
