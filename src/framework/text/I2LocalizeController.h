// Puts the values of effects and leagues into their descriptions, where each has its own name: "#seconds#".
#pragma once

#include <span>
#include <string>
#include <string_view>

namespace kelvrax {

struct I2ParamDto {
    std::string ParamStr1, ParamStr2, ParamStr3, ParamStr4, ParamStr5, ParamStr6, ParamStr7, ParamStr8, ParamStr9;
    std::string ParamStr10, ParamStr11, ParamStr12, ParamStr13, ParamStr14, ParamStr15, ParamStr16, ParamStr17;
    std::string ParamStr18, ParamStr19, ParamStr20;
};

struct I2Param {
    std::string Key, Value;  // "#attack#%", and what takes its place
    std::string PrefixWithValue, SuffixWithValue;
};

class I2LocalizeController {
public:
    static std::string ReplaceSetParam(std::string_view desc, const I2ParamDto& values);         // each place once
    static std::string ReplaceDesc(std::string_view desc, std::span<const std::string> values);  // ^param1^, ^param2^ …
    // One after another; of each so many places from the left, all when it is below 1.
    static std::string ReplaceDesc(std::string_view desc, std::span<const I2Param> values, int count);
};

}  // namespace kelvrax
