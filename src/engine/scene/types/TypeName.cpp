/*
 * Demangles a type's name and keeps what follows the last colon, so engine::Door gives "Door".
 */
#include "engine/scene/types/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

std::string NameOf(const std::type_info& type)
{
    const std::unique_ptr<char, void (*)(void*)> full(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    const std::string name = full.get();
    return name.substr(name.rfind(':') + 1);
}
