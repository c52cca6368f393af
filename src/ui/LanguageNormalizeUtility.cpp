#include "ui/LanguageNormalizeUtility.h"

#include "data/player/GameInfo.h"
#include "engine/text/Texts.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {

std::string LanguageNormalizeUtility::Normalize(std::string_view language) {
    return std::string(language.empty() || language == RemovedArabicLanguage ? FallbackLanguage : language);
}

std::string LanguageNormalizeUtility::NormalizeSupported(std::string_view language) {
    const bool supported = std::find(Supported.begin(), Supported.end(), language) != Supported.end();
    return std::string(supported ? language : FallbackLanguage);
}

std::string LanguageNormalizeUtility::GetCurrentLanguageOrDefault() {
    return Normalize(engine::Texts::Language());
}

std::optional<std::string> LanguageNormalizeUtility::MigrateGameSettingLanguageIfNeeded() {
    auto setting = DBComponent::FindOne<GameSettingDto>();
    if (!setting) return {};
    const std::string language = NormalizeSupported(setting->Language);
    if (language != setting->Language) {
        setting->Language = language;
        DBComponent::UpdateOne(*setting);
    }
    return language;
}

}  // namespace kelvrax
