// The full name of a type, "kelvrax::PlayerCoinChangeEventArgs", known to the compiler.
#pragma once

#include <string_view>

namespace kelvrax::engine {

template <class T>
constexpr std::string_view TypeName() {
    constexpr std::string_view signature = __PRETTY_FUNCTION__;  // "... [with T = name; ...]" or "... [T = name]"
    constexpr std::size_t from = signature.find("T = ") + 4;
    constexpr std::size_t semicolon = signature.find(';', from);
    constexpr std::size_t to = semicolon == std::string_view::npos ? signature.rfind(']') : semicolon;
    return signature.substr(from, to - from);
}

}  // namespace kelvrax::engine
