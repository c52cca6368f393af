// Fills the places of a description, "Deal #damage#% damage to #number# foes", with the values of a JSON object.
#pragma once

#include <string>
#include <string_view>

namespace kelvrax {

class TextTemplateUtil {
public:
    // "#key#%" takes a number times percentScale, "#key#" as it is. The JSON may have single quotes.
    // Throws an invalid_argument when it is no object.
    static std::string FormatByJson(std::string_view text, std::string_view json, double percentScale);

    // The same for the term below "Relic/" or "Talent/"; what is no term is a description itself.
    static std::string FormatLocalizedByJson(std::string_view term, std::string_view json, double percentScale);
    static std::string FormatLocalizedByJson4Talent(std::string_view term, std::string_view json, double percentScale);
};

}  // namespace kelvrax
