// What a server writes in all languages at once: {"English": "Welcome!", "Chinese": "欢迎！"}.
#pragma once

#include <optional>
#include <string>

namespace kelvrax {

std::string InPlayersLanguage(const std::string& texts);  // else in English; what is no such JSON stands as it is
std::optional<std::string> OnlyInPlayersLanguage(const std::string& texts);  // for what has a name of its own besides

}  // namespace kelvrax
