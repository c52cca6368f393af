// What a server writes in all languages at once: {"English": "Welcome!", "Chinese": "欢迎！"}.
#pragma once

#include <string>

namespace kelvrax {

std::string InPlayersLanguage(const std::string& texts);  // else in English; what is no such JSON stands as it is

}  // namespace kelvrax
