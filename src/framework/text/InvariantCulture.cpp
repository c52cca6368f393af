/*
 * Reads numbers with from_chars, which takes '.' as the decimal point whatever the locale. Float
 * and Double differ in what they make of commas before they share Read; their Parse throws where
 * TryParse returns false.
 */
#include "framework/text/InvariantCulture.h"

#include <charconv>
#include <stdexcept>

#include "engine/base/TextParts.h"

namespace kelvrax {
namespace {

template <class N>
bool Read(std::string_view text, N& number) {
    text = engine::Trimmed(text);
    // from_chars takes no leading '+', so it is dropped here. "+-5" keeps it and is refused.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    N value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be used up: "12a" stops at the 'a' and fails. On failure number keeps
    // its old value.
    if (error != std::errc() || end != text.data() + text.size()) return false;
    number = value;
    return true;
}

[[noreturn]] void Refuse(std::string_view text) {
    throw std::invalid_argument(fmt::format("'{}' is no number.", text));
}

}  // namespace

bool InvariantCulture::Float::TryParse(std::string_view text, float& number) {
    std::string points(text);
    std::replace_if(
        points.begin(), points.end(), [](char c) { return c == ',' || c == '/'; }, '.');
    return Read(points, number);
}

float InvariantCulture::Float::Parse(std::string_view text) {
    float number = 0;
    if (!TryParse(text, number)) Refuse(text);
    return number;
}

bool InvariantCulture::Double::TryParse(std::string_view text, double& number) {
    return Read(text, number);
}

double InvariantCulture::Double::Parse(std::string_view text) {
    std::string digits(text);
    const std::size_t point = std::min(digits.find('.'), digits.size());
    // Only commas before the point go: "1,234.5" is 1234.5, while "1.5,0" keeps its comma and is
    // refused. Without a point, all go.
    digits.erase(std::remove(digits.begin(), digits.begin() + static_cast<std::ptrdiff_t>(point), ','),
                 digits.begin() + static_cast<std::ptrdiff_t>(point));
    double number = 0;
    if (!TryParse(digits, number)) Refuse(text);
    return number;
}

}  // namespace kelvrax
