#pragma once

#include <string>
#include <typeinfo>

/// What the code calls it, without namespaces.
std::string NameOf(const std::type_info& type);
