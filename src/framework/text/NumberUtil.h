// The texts behind almost every number that a player sees: 12.3k, 25%, 1h2m5s. And new random identifiers.
#pragma once

#include <cstdint>
#include <string>

namespace kelvrax {

class NumberUtil {
public:
    static std::string Short(double number);  // at most four digits before the suffix; below 0: "0"
    static std::string Short(double number, int digits) { return format(number, digits); }
    static std::string coverNegativeNumber(double number);  // the same with a sign
    static std::string format(double number, int digits);   // rounded to `digits`; at most two are shown, no zeros
    static std::string formatPercent(double ratio) { return format(ratio * 100, 1) + "%"; }
    static std::string formatPercentTwo(double ratio) { return format(ratio * 100, 2) + "%"; }
    static std::string FormatPercentWithTwoDecimals(double ratio);  // always two decimals
    static float Round(float value, int digits);                    // halves away from 0
    static std::string FormatH_M_S(int seconds);                    // 1h2m5s; empty for 0
    static std::string NumberToBase32(std::int64_t number);         // empty below 0

    // Sums that outgrow 64 bits: 1.5K, 2.5M … Takes every whole number that turns into a double.
    template <class N>
    static std::string FormatBigNumberByDouble(const N& number) {
        return BigNumber(static_cast<double>(number));
    }

    static std::string getUUID();       // with hyphens
    static std::string GenShortUuid();  // 32 digits

private:
    static std::string BigNumber(double number);
};

}  // namespace kelvrax
