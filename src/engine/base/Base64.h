// Bytes as text of letters, digits, + and /, with = at the end.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace kelvrax::engine {

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // none: it is no such text

}  // namespace kelvrax::engine
