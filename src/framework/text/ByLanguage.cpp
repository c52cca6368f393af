/*
 * Picks one text out of a JSON map from language to text, trying the player's language, then
 * Near's, and for InPlayersLanguage English as well. Unreadable JSON and a missing language both
 * come back from Find as nullopt.
 */
#include "framework/text/ByLanguage.h"

#include "engine/record/Json.h"
#include "engine/text/Texts.h"

namespace kelvrax {
namespace {

std::optional<std::string> Find(const std::string& texts, std::initializer_list<std::string> languages) {
    try {
        const auto all = rec::FromJson<std::map<std::string, std::string>>(texts);
        for (const std::string& language : languages)
            if (const auto found = all.find(language); found != all.end()) return found->second;
    } catch (const rec::FormatError&) {
    }
    return std::nullopt;
}

// Whoever reads Chinese may get the "Chinese" entry when their exact language has none. For others
// this repeats the first key, which changes nothing.
std::string Near() {
    return engine::Texts::ReadsChinese() ? "Chinese" : engine::Texts::Language();
}

}  // namespace

std::string InPlayersLanguage(const std::string& texts) {
    return Find(texts, {engine::Texts::Language(), Near(), "English"}).value_or(texts);
}

std::optional<std::string> OnlyInPlayersLanguage(const std::string& texts) {
    return Find(texts, {engine::Texts::Language(), Near()});
}

}  // namespace kelvrax
