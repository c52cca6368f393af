/*
 * Fills the placeholders of a description from a struct of fixed fields, a numbered list, or keys
 * with a prefix and suffix. Each function works on a copy and replaces one placeholder after
 * another, so a value put in early is searched again for the later ones.
 */
#include "framework/text/I2LocalizeController.h"

#include "framework/text/StringUtility.h"

namespace kelvrax {
namespace {

// "#param1#%" comes before "#param1#", which is a part of it.
constexpr std::pair<std::string_view, std::string I2ParamDto::*> Places[] = {
    {"#param1#%", &I2ParamDto::ParamStr4},
    {"#param1#", &I2ParamDto::ParamStr1},
    {"#param2#", &I2ParamDto::ParamStr2},
    {"#addScaleRegeneration#%", &I2ParamDto::ParamStr3},
    {"#seconds#", &I2ParamDto::ParamStr5},
    {"#moveSpeed#%", &I2ParamDto::ParamStr6},
    {"#DamagePercentage#%", &I2ParamDto::ParamStr7},
    {"#seconds2#", &I2ParamDto::ParamStr8},
    {"#damageincrease#%", &I2ParamDto::ParamStr9},
    {"#addScaleHp#%", &I2ParamDto::ParamStr10},
    {"#attack#%", &I2ParamDto::ParamStr11},
    {"#ShieldValue#%", &I2ParamDto::ParamStr12},
    {"#ChampionRunTime#", &I2ParamDto::ParamStr13},
    {"#ChampionReceiveRewardTime#", &I2ParamDto::ParamStr14},
    {"#damagereduce#%", &I2ParamDto::ParamStr15},
    {"#EnemyDieNum#", &I2ParamDto::ParamStr16},
    {"#CurseStack#", &I2ParamDto::ParamStr17},
    {"#CurseSecond#", &I2ParamDto::ParamStr18},
    {"#MummyCurseAttack#%", &I2ParamDto::ParamStr19},
    {"#MummyCurseHp#%", &I2ParamDto::ParamStr20},
};

}  // namespace

std::string I2LocalizeController::ReplaceSetParam(std::string_view desc, const I2ParamDto& values) {
    std::string text(desc);
    // In the order of Places: were "#param1#" first, "#param1#%" would get ParamStr1 and keep its
    // '%', and ParamStr4 would find no place. Where the '%' is part of the placeholder it goes
    // too, so the value has to bring its own.
    for (const auto& [place, value] : Places) StringUtility::Replace(text, place, values.*value, 1);
    return text;
}

std::string I2LocalizeController::ReplaceDesc(std::string_view desc, std::span<const std::string> values) {
    std::string text(desc);
    // Places count from 1, so values[0] goes to ^param1^. The closing ^ keeps that from matching
    // the start of ^param10^.
    for (std::size_t i = 0; i < values.size(); ++i)
        StringUtility::Replace(text, fmt::format("^param{}^", i + 1), values[i]);
    return text;
}

std::string I2LocalizeController::ReplaceDesc(std::string_view desc, std::span<const I2Param> values, int count) {
    std::string text(desc);
    for (const I2Param& value : values) {
        // Without a value the placeholder stays, rather than a lone prefix and suffix taking its
        // place.
        if (value.Key.empty() || value.Value.empty()) continue;
        // "+", "25" and "%" become "+25%". The count starts anew for each value.
        StringUtility::Replace(text, value.Key, value.PrefixWithValue + value.Value + value.SuffixWithValue,
                               count < 1 ? StringUtility::Everywhere : count);
    }
    return text;
}

}  // namespace kelvrax
