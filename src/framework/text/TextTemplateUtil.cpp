/*
 * Fills places such as "#key#" in a description from a JSON object. The localized calls first turn
 * a term into its description and then go through FormatByJson, which puts in the values one after
 * another.
 */
#include "framework/text/TextTemplateUtil.h"

#include <rapidjson/document.h>

#include <stdexcept>

#include "engine/text/Texts.h"
#include "framework/text/NumberUtil.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {
namespace {

// Whole numbers without a point, others with two decimals at most.
std::string Number(double number) {
    return NumberUtil::format(std::round(number * 100) / 100, 2);
}

std::string TextOf(const rapidjson::Value& value) {
    if (value.IsString()) return {value.GetString(), value.GetStringLength()};
    if (value.IsBool()) return value.GetBool() ? "True" : "False";
    // Null, arrays and objects end here; FormatByJson leaves their places in the text as they are.
    return "";
}

std::string Localized(std::string_view group, std::string_view term) {
    const std::string whole = std::string(group) + std::string(term);
    return engine::Texts::Has(whole) ? engine::Texts::Get(whole) : std::string(term);
}

}  // namespace

std::string TextTemplateUtil::FormatByJson(std::string_view text, std::string_view json, double percentScale) {
    std::string filled(text);
    if (text.empty() || json.empty()) return filled;
    std::string quoted(json);
    std::replace(quoted.begin(), quoted.end(), '\'', '"');
    rapidjson::Document values;
    values.Parse(quoted.c_str(), quoted.size());
    // A failed parse leaves the document null, so this catches broken JSON as well as arrays and
    // single values.
    if (!values.IsObject()) throw std::invalid_argument(fmt::format("No values for a text: {}", json));
    for (const auto& [name, value] : values.GetObject()) {
        const std::string place = fmt::format("#{}#", TextOf(name));
        const bool isNumber = value.IsNumber();
        // With 0.25 and a percentScale of 100, percent is "25%" and plain is "0.25". A text is the
        // same in both, without a sign.
        const std::string percent = isNumber ? Number(value.GetDouble() * percentScale) + "%" : TextOf(value);
        const std::string plain = isNumber ? Number(value.GetDouble()) : percent;
        if (plain.empty()) continue;
        // The longer place goes first: "#key#" is also the beginning of "#key#%", and replacing it
        // earlier would leave the sign behind an unscaled number.
        StringUtility::Replace(filled, place + "%", percent);
        StringUtility::Replace(filled, place, plain);
    }
    return filled;
}

std::string TextTemplateUtil::FormatLocalizedByJson(std::string_view term, std::string_view json, double percentScale) {
    return FormatByJson(Localized("Relic/", term), json, percentScale);
}

std::string TextTemplateUtil::FormatLocalizedByJson4Talent(std::string_view term, std::string_view json,
                                                           double percentScale) {
    return FormatByJson(Localized("Talent/", term), json, percentScale);
}

}  // namespace kelvrax
