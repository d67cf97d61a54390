#pragma once
#include <string>
#include <string_view>
#include <typeinfo>

namespace Engine {

// A class's name without its namespaces, as templates, views and log lines use it.
constexpr std::string_view WithoutNamespace(std::string_view name) {
    size_t arguments = name.find('<');
    size_t colon = name.substr(0, arguments).rfind(':');
    return colon == std::string_view::npos ? name : name.substr(colon + 1);
}

template<class T> constexpr std::string_view TypeName() {
    std::string_view text = __PRETTY_FUNCTION__; // "... [T = Vantrel::Player]"
    size_t start = text.find("T = ") + 4;
    return WithoutNamespace(text.substr(start, text.size() - 1 - start));
}

std::string ShortTypeName(const std::type_info& type);

} // namespace Engine
