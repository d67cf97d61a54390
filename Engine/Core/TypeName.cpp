/*
 * Demangles a type's name at run time and drops its namespaces.
 */
#include "Engine/Core/TypeName.h"
#include <cstdlib>
#include <cxxabi.h>

namespace Engine {

std::string ShortTypeName(const std::type_info& type) {
    int status = 0;
    char* full = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name(WithoutNamespace(full ? full : type.name()));
    // The demangler used malloc; name holds its own copy.
    std::free(full);
    return name;
}

} // namespace Engine
