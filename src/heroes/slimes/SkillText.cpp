/*
 * Fills a skill's translated text with the numbers of a level, and builds its type line with the
 * cooldown. Both read the skill's configs through ValuesAt, which turns the JSON of each config
 * into a map from name to number.
 */
#include "heroes/slimes/SkillText.h"

#include <cmath>

#include "data/tables/heroes/SlimeLevelControl.h"
#include "engine/text/Texts.h"
#include "framework/text/FlexibleJsonUtil.h"
#include "framework/text/I2LocalizeController.h"

namespace kelvrax {
namespace {

using engine::Texts;
using Values = std::map<std::string, double>;

std::vector<Values> ValuesAt(const DRSettingSkill& skill, int level) {
    std::vector<Values> values;
    for (const SkillLevelConfig& config :
         GetData<DataSkillConfig>().GetSkillLevelConfigs(skill.SkillValueId, level, SlimeLevelControl::IsNewServer()))
        values.push_back(FlexibleJsonUtil::Deserialize<Values>(config.SkillParams));
    return values;
}

// parts is a power of ten that sets the decimals: 1e3 keeps three, so 12.34567 becomes 12.346.
std::string Rounded(double value, double parts) {
    return fmt::format("{}", std::round(value * parts) / parts);
}

// "#time#" takes a value as it is, "#attack#%" as percent of one. These two are percent already.
std::vector<I2Param> Places(const Values& values) {
    std::vector<I2Param> places;
    for (const auto& [name, value] : values) {
        // An attack of 1.5 reads 150%, while an addScaleHp of 15 reads 15%.
        const bool isPercent = name == "addScaleHp" || name == "addScaleRegeneration";
        const std::string red = "<color=#c91c1c>", end = "</color>";
        // The form with the percent sign goes first, because the plain one is contained in it and
        // would match there too.
        places.push_back({"#" + name + "#%", Rounded(isPercent ? value : value * 100, 1e3) + "%", red, end});
        places.push_back({"#" + name + "#", Rounded(value, 1e5), red, end});
    }
    return places;
}

}  // namespace

std::string DescribeSkill(const DRSettingSkill& skill, int level) {
    std::string text = Texts::Get("Slime/" + skill.SkillDesc);
    const std::vector<Values> all = ValuesAt(skill, level);
    // The address tells the last map, so two configs with equal numbers aren't confused. Without
    // configs the text keeps its places unfilled.
    for (const Values& values : all)  // each fills one place of a name, the last one all that are left
        text = I2LocalizeController::ReplaceDesc(text, Places(values), &values == &all.back() ? 0 : 1);
    return text;
}

std::string TypeOfSkill(const DRSettingSkill& skill, int level, double sooner) {
    const std::string type = Texts::Get("Slime/" + skill.SkillType + " Skill");
    const std::vector<Values> values = skill.IsActive() ? ValuesAt(skill, level) : std::vector<Values>();
    // Only the first config is asked for the cooldown; passive skills don't load any.
    if (values.empty() || !values.front().contains("cd")) return type;
    double cooldown = values.front().at("cd");
    // With a cooldown of 30, a duration of 10 and sooner at 0.2, 20 * 0.2 = 4 comes off and 26 is
    // left. A cooldown no longer than the duration stays as it is.
    cooldown -= std::max(0.0, cooldown - skill.SkillDuration) * sooner;
    return fmt::format("{} [ {} {} ]", type, std::nearbyint(cooldown * 10) / 10, Texts::Get("Slime/sec"));
}

}  // namespace kelvrax
