/*
 * Turns names into snake case and does small replacements and number formatting. The variants of
 * the conversion differ in what they drop, underline or put in small letters beforehand;
 * CamelCaseToSnakeCase then does the rest for each of them.
 */
#include "framework/text/StringUtility.h"

#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

bool IsCapital(char letter) {
    return letter >= 'A' && letter <= 'Z';
}
bool IsWord(char letter) {
    return IsCapital(letter) || (letter >= 'a' && letter <= 'z') || (letter >= '0' && letter <= '9');
}

// Each letter of `dropped` goes, each of `underlined` becomes an underline.
std::string Prepared(std::string_view text, std::string_view dropped, std::string_view underlined) {
    std::string prepared;
    for (const char letter : text)
        if (dropped.find(letter) == dropped.npos) prepared += underlined.find(letter) == underlined.npos ? letter : '_';
    // Otherwise each capital would get its own underline, and "GEMS" would end as "g_e_m_s".
    StringUtility::Replace(prepared, "GEMS", "gems");
    return prepared;
}

}  // namespace

std::string StringUtility::CamelCaseToSnakeCase(std::string_view text) {
    std::string snake;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Only after a letter or digit: "Max_Speed" gets no second underline, while "MaxHP"
        // becomes "max_h_p".
        if (IsCapital(text[i]) && i > 0 && IsWord(text[i - 1])) snake += '_';
        snake += IsCapital(text[i]) ? static_cast<char>(text[i] - 'A' + 'a') : text[i];
    }
    return snake;
}

std::string StringUtility::CamelCaseSpaceToSnakeCase(std::string_view text) {
    return CamelCaseToSnakeCase(Prepared(text, "' ", ""));
}

std::string StringUtility::CamelCaseToUnderlineSnakeCase(std::string_view text) {
    std::string prepared = Prepared(text, "'", " ");
    Replace(prepared, "HP", "hp");
    return CamelCaseToSnakeCase(prepared);
}

std::string StringUtility::CamelCaseToNoPercentSnakeCase(std::string_view text) {
    return CamelCaseToSnakeCase(Prepared(text, "'%", " +"));
}

void StringUtility::Replace(std::string& text, std::string_view what, std::string_view by, int times) {
    if (what.empty()) return;
    // The search goes on behind the inserted text, so replacing "a" by "aa" comes to an end. A
    // negative count moves away from 0 and thus sets no limit.
    for (std::size_t at = text.find(what); at != text.npos && times != 0; at = text.find(what, at + by.size()), --times)
        text.replace(at, what.size(), by);
}

std::string StringUtility::InvariantCultureToString(double number) {
    return fmt::format("{}", number);
}

std::string StringUtility::ToComparingFormat(double value, double limit, std::string_view color) {
    const std::string text = NumberUtil::Short(value), most = NumberUtil::Short(limit);
    // The numbers themselves are compared, not their shortened texts, so a value just below the
    // limit is coloured even if both read the same.
    return value >= limit ? text + "/" + most : fmt::format("<color={}>{}</color>/{}", color, text, most);
}

}  // namespace kelvrax
