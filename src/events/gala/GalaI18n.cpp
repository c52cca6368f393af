/*
 * Builds short texts by fetching a translated term and putting values in place of its marks. The
 * two progress texts share Count, which also recolours a number whose goal is met. The puzzle
 * title takes its difficulty from GetDifficultyName, so both use the same terms.
 */
#include "events/gala/GalaI18n.h"

#include "engine/text/Texts.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {
namespace {

using engine::Texts;

// Only a count that the translation shows in red turns green.
std::string Count(const char* term, const char* hasKey, int has, const char* needsKey, int needs) {
    std::string text = Texts::Get(term);
    const std::string number = std::to_string(has);
    StringUtility::Replace(text, hasKey, number);
    StringUtility::Replace(text, needsKey, std::to_string(needs));
    for (const std::string colour : {"#AD0101", "#FF7A7A"}) {  // on light and on dark
        // Looked for after the marks were filled, since the tag has to close round the actual
        // number. With 9 of 9 a red 9 turns green; with 8 of 9, or without such a tag, the text
        // stays as it is.
        const std::string red = "<color=" + colour + ">" + number + "</color>";
        const std::size_t place = text.find(red);
        if (has >= needs && place != text.npos)
            text.replace(place, red.size(), "<color=#80F47D>" + number + "</color>");
    }
    return text;
}

}  // namespace

std::string GalaI18n::GetDifficultyName(int difficulty) {
    static constexpr const char* terms[] = {"Common/Normal", "Common/Hard", "Common/Hell"};
    return difficulty >= 1 && difficulty <= 3 ? Texts::Get(terms[difficulty - 1]) : "";
}

std::string GalaI18n::GetPuzzleTitle(int difficulty, int puzzleIndex) {
    std::string title = Texts::Get("GalaPuzzle/#difficulty# Puzzle #index#");
    // An unknown difficulty gives an empty name, so its place in the title stays blank.
    StringUtility::Replace(title, "#difficulty#", GetDifficultyName(difficulty));
    StringUtility::Replace(title, "#index#", std::to_string(puzzleIndex));
    return title;
}

std::string GalaI18n::FormatGridProgress(int filled, int total) {
    return Count("GalaPuzzle/Puzzle Grid Indicator (#placed#/#total#)", "#placed#", filled, "#total#", total);
}

std::string GalaI18n::FormatTypeCount(int placed, int required) {
    return Count("GalaPuzzle/(#placed#/#required#)", "#placed#", placed, "#required#", required);
}

}  // namespace kelvrax
