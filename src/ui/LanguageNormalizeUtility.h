// Which of the languages that can be chosen stands for a stored or reported name. Arabic isn't offered any more.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

namespace kelvrax {

class LanguageNormalizeUtility {
public:
    static constexpr std::string_view FallbackLanguage = "English", RemovedArabicLanguage = "Arabic";
    static inline std::string EditionLanguage = "Chinese";  // until the player chooses another
    static constexpr std::array<std::string_view, 17> Supported{
        "English", "Japanese",   "Korean",     "German",  "French", "Spanish", "Portuguese", "Italiano",
        "Turkish", "Vietnamese", "Indonesian", "Russian", "Thai",   "Polish",  "Romanian",   "TraditionalChinese",
        "Chinese"};

    static std::string Normalize(std::string_view language);           // English for Arabic or none
    static std::string NormalizeSupported(std::string_view language);  // English also for what can't be chosen
    static std::string GetCurrentLanguageOrDefault();

    // Puts the player's stored choice right, and returns it; none: nothing is stored.
    static std::optional<std::string> MigrateGameSettingLanguageIfNeeded();
};

}  // namespace kelvrax
