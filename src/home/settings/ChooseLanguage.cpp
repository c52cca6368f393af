/*
 * Keeps the player's language in two places: the settings row in the database, which holds the
 * choice, and a preference on the device for the time before that row can be read. A step at the
 * start settles which language applies and sets Texts. Later a tap runs Choose, which writes the
 * row, then switches the texts and the preference, then moves the marks. The Languages table ties
 * each language to its button, check mark and name.
 */
#include "home/settings/ChooseLanguage.h"

#include "data/player/GameInfo.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/device/Preferences.h"
#include "framework/StartStep.h"
#include "framework/storage/DBComponent.h"
#include "ui/LanguageNormalizeUtility.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

// language is the key that Texts and the settings use, node the ending of the names in the layout,
// name what the player reads. German has "_btnDeutsch" and "_checkDeutsch".
struct Language {
    std::string_view language, node, name;
};
// Thai stands in English letters: the font has no others for it.
constexpr Language Languages[] = {{"English", "English", "English"},
                                  {"Japanese", "Japanese", "日本語"},
                                  {"Korean", "Korean", "한국어"},
                                  {"German", "Deutsch", "Deutsch"},
                                  {"French", "Français", "Français"},
                                  {"Spanish", "Español", "Español"},
                                  {"Portuguese", "Português", "Português"},
                                  {"Italiano", "Italiano", "Italiano"},
                                  {"Turkish", "Turkish", "Türkçe"},
                                  {"Vietnamese", "Vietnamese", "Tiếng Việt"},
                                  {"Indonesian", "Indonesian", "Indonesia"},
                                  {"Russian", "Russian", "Русский"},
                                  {"Thai", "Thai", "Thai"},
                                  {"Polish", "Polish", "Polski"},
                                  {"Romanian", "Romanian", "Română"},
                                  {"TraditionalChinese", "TraditionalChinese", "繁體中文"},
                                  {"Chinese", "Chinese", "简体中文"}};

void Speak(const std::string& language) {
    Texts::SetLanguage(language);
    engine::Preferences::Set("language", language);  // for what shows before the player's file can be read
}

void Keep(std::string_view language) {
    // Starts from the stored row, so that the other settings in it survive the Upsert.
    auto setting = DBComponent::FindOne<GameSettingDto>().value_or(GameSettingDto{});
    setting.Language = language;
    DBComponent::Upsert(setting);
}

// Who has chosen none gets the edition's, whatever the player before them spoke. Only a new player goes on in theirs:
// it is most likely the same person, who couldn't change it before the castle.
const StartStep language(StartTurn::Settling, "the language", [] {
    const std::string spoken = engine::Preferences::Get<std::string>("language");
    // All three must hold: a language spoken before, a guide not yet completed and no settings
    // row. An existing row is therefore never overwritten here.
    if (!spoken.empty() && !MemberDataManager::IsGameGuideCompleted() && !DBComponent::FindOne<GameSettingDto>())
        Keep(spoken);
    if (const auto chosen = LanguageNormalizeUtility::MigrateGameSettingLanguageIfNeeded()) return Speak(*chosen);
    Texts::SetLanguage(LanguageNormalizeUtility::EditionLanguage);
    // Otherwise the preference would still name the earlier player's language at the next start.
    engine::Preferences::Delete("language");
});

}  // namespace

REGISTER_FORM(ChooseLanguage);

// An unknown language comes back as the caller's own view, so the result lives no longer than the
// text passed in.
std::string_view ChooseLanguage::NameOf(std::string_view language) {
    const auto* found = std::ranges::find(Languages, language, &Language::language);
    return found == std::end(Languages) ? language : found->name;
}

void ChooseLanguage::OnInit() {
    // row can be captured by reference because Languages lasts as long as the program.
    for (const Language& row : Languages)
        Click(Bind<Button>("_btn" + std::string(row.node)), [this, &row] { Choose(row.language); });
}

void ChooseLanguage::RefreshGou() {
    for (const auto& [language, node, name] : Languages) {
        const bool chosen = language == Texts::Language();
        Bind<Node>("_check" + std::string(node)).SetActive(chosen);
        Markup::Set(Bind<Node>("_btn" + std::string(node)), "src", chosen ? "card.gold" : "plate");
    }
}

void ChooseLanguage::Choose(std::string_view language) {
    if (language == Texts::Language()) return;
    Keep(language);  // first: where that fails, nothing changes
    Speak(std::string(language));
    RefreshGou();
    if (std::ranges::find(Texts::Languages(), language) == Texts::Languages().end()) ShowTip("setting.untranslated", 3);
}

}  // namespace kelvrax
