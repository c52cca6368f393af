/*
 * Turns numbers into short texts for display and makes random identifiers. Short takes the first
 * of Steps that the number is below, scales it and leaves the digits to format, while BigNumber
 * divides by 1000 until a suffix fits. They round differently: format takes halves to the even
 * digit in the usual rounding mode and drops trailing zeros, Fixed takes them away from 0 and
 * keeps its decimals.
 */
#include "framework/text/NumberUtil.h"

#include <limits>
#include <random>

namespace kelvrax {
namespace {

struct Step {
    double below, unit;
    int digits;
    std::string_view suffix;
};
// Ascending, as the first match wins. Each unit has one decimal below 1000 and none up to 9999.5,
// where rounding would make a fifth digit: 12,345 is 12.3k, 1,234,567 is 1235k and 9,999,500 is
// 10m.
constexpr Step Steps[] = {{1e3, 1, 1, ""},      {9999.5, 1, 0, ""},
                          {1e6, 1e3, 1, "k"},   {9'999'500, 1e3, 0, "k"},
                          {1e9, 1e6, 1, "m"},   {9.9995e9, 1e6, 0, "m"},
                          {1e12, 1e9, 1, "b"},  {9.9995e12, 1e9, 0, "b"},
                          {1e15, 1e12, 1, "t"}, {std::numeric_limits<double>::infinity(), 1e12, 0, "t"}};

// With exactly so many decimals, halves away from 0.
std::string Fixed(double number, int digits) {
    const double power = std::pow(10, digits);
    // Rounded beforehand because fmt takes an exact half to the even digit: 0.125 would be 0.12,
    // and is 0.13 here.
    return fmt::format("{:.{}f}", std::round(number * power) / power, digits);
}

}  // namespace

std::string NumberUtil::Short(double number) {
    if (number < 0) return "0";
    for (const Step& step : Steps)
        if (number < step.below) return format(number / step.unit, step.digits) + std::string(step.suffix);
    // Only infinity and NaN come this far, as neither is below the last bound.
    return fmt::format("{}", number);
}

std::string NumberUtil::coverNegativeNumber(double number) {
    const std::string text = Short(std::abs(number));
    // What rounds to nothing gets no sign: -0.04 is "0".
    return number < 0 && text != "0" ? "-" + text : text;
}

std::string NumberUtil::format(double number, int digits) {
    const double power = std::pow(10, digits);
    std::string text = fmt::format("{:.2f}", std::nearbyint(number * power) / power);
    // Two decimals are always written first, so "12.00" loses three characters and "12.30" one.
    if (text.ends_with("00"))
        text.resize(text.size() - 3);
    else if (text.ends_with('0'))
        text.pop_back();
    return text == "-0" ? "0" : text;
}

std::string NumberUtil::FormatPercentWithTwoDecimals(double ratio) {
    return Fixed(ratio * 100, 2) + "%";
}

float NumberUtil::Round(float value, int digits) {
    const float power = std::pow(10.0f, static_cast<float>(digits));
    return std::round(value * power) / power;
}

std::string NumberUtil::FormatH_M_S(int seconds) {
    const int hours = seconds / 3600, minutes = seconds % 3600 / 60, rest = seconds % 60;
    std::string text;
    // Parts that are 0 are left out, even in the middle: 3605 s give "1h5s".
    if (hours > 0) text += fmt::format("{}h", hours);
    if (minutes > 0) text += fmt::format("{}m", minutes);
    if (rest > 0) text += fmt::format("{}s", rest);
    return text;
}

std::string NumberUtil::NumberToBase32(std::int64_t number) {
    if (number == 0) return "0";
    std::string text;
    // The lowest digit comes first, so each goes in front of the last: 100 gives 4, then 3, so
    // "34".
    for (; number > 0; number /= 32) text.insert(text.begin(), "0123456789ABCDEFGHIJKLMNOPQRSTUV"[number % 32]);
    return text;
}

std::string NumberUtil::BigNumber(double number) {
    if (number < 1000) return fmt::format("{:.0f}", number);
    constexpr std::string_view suffixes[] = {"", "K", "M", "B", "T", "Qa", "Qi"};
    std::size_t thousands = 0;
    // Stops at the last suffix, after which the number itself grows: 5e21 is "5000.0Qi".
    for (; number >= 1000 && thousands + 1 < std::size(suffixes); ++thousands) number /= 1000;
    return Fixed(number, 1) + std::string(suffixes[thousands]);
}

// Straight from the system: identifiers must differ between runs that share a seed, and take no chance from battles.
std::string NumberUtil::GenShortUuid() {
    std::random_device bits;
    // The fixed 4 marks a random UUID, version 4, and 0x8000 over 14 random bits sets its variant,
    // so that group begins with 8, 9, a or b.
    return fmt::format("{:08x}{:04x}4{:03x}{:04x}{:04x}{:08x}", bits(), bits() & 0xFFFF, bits() & 0xFFF,
                       (bits() & 0x3FFF) | 0x8000, bits() & 0xFFFF, bits());
}

std::string NumberUtil::getUUID() {
    std::string text = GenShortUuid();
    // Each position counts the hyphens already put in, so they must go from left to right to give
    // groups of 8, 4, 4, 4 and 12.
    for (const std::size_t hyphen : {8, 13, 18, 23}) text.insert(hyphen, 1, '-');
    return text;
}

}  // namespace kelvrax
