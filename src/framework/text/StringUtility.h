// Names for analytics, made of names from tables, and small work on texts.
#pragma once

#include <string>
#include <string_view>

namespace kelvrax {

class StringUtility {
public:
    static std::string CamelCaseToSnakeCase(std::string_view text);           // HomeProfile: home_profile
    static std::string CamelCaseSpaceToSnakeCase(std::string_view text);      // without its spaces
    static std::string CamelCaseToUnderlineSnakeCase(std::string_view text);  // Max HP: max_hp
    static std::string CamelCaseToNoPercentSnakeCase(std::string_view text);  // Attack +5%: attack__5
    static std::string InvariantCultureToString(double number);               // as short as it can be read back

    static constexpr int Everywhere = -1;
    static void Replace(std::string& text, std::string_view what, std::string_view by, int times = Everywhere);

    // "5/10"; a value below its limit in the given colour, "#d8442a".
    static std::string ToComparingFormat(double value, double limit, std::string_view color);
};

}  // namespace kelvrax
