#include "framework/text/ByLanguage.h"

#include "engine/record/Json.h"
#include "engine/text/Texts.h"

namespace kelvrax {

std::string InPlayersLanguage(const std::string& texts) {
    try {
        const auto all = rec::FromJson<std::map<std::string, std::string>>(texts);
        const std::string other = engine::Texts::ReadsChinese() ? "Chinese" : "English";
        for (const std::string& language : {engine::Texts::Language(), other, std::string("English")})
            if (const auto found = all.find(language); found != all.end()) return found->second;
    } catch (const rec::FormatError&) {
    }
    return texts;
}

}  // namespace kelvrax
