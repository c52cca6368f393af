#include "battle/abilities/EffectReader.h"

#include <algorithm>
#include <stdexcept>

#include "battle/buffs/StatusWords.h"
#include "data/tables/skills/DataStatusConfig.h"
#include "framework/text/InvariantCulture.h"

namespace kelvrax {
namespace {

// What stands behind the prefix in the first line that begins with it
std::string After(const DRSkillEffectsConfig& row, std::string_view prefix) {
    for (const std::string* line : {&row.KV1, &row.KV2, &row.KV3})
        if (line->starts_with(prefix)) return line->substr(prefix.size());
    return "";
}

AttributeModifyEffect ReadAttributeModify(const DRSkillEffectsConfig& row) {
    const AttributeWord word = ReadAttribute(row.KV1);
    if (word.attribute == AttributeType::None) throw std::invalid_argument("there is no attribute " + row.KV1);
    AttributeModifyEffect effect{word.attribute, word.percent ? ModifierType::FinalPctAdd : ModifierType::FinalAdd};
    if (row.KV2 == "等级配置2")
        effect.GrowthSkillId = std::stoi(row.Param1);
    else
        effect.NumericValue = EffectFormula(row.KV2);
    return effect;
}

}  // namespace

const DRStatusConfig* EffectReader::FindStatus(const std::string& id) {
    const StatusConfig* status = GetData<DataStatusConfig>().GetData(id);
    if (!status) throw std::invalid_argument("there is no status " + id);
    return status;
}
int EffectReader::ReadMilliseconds(const std::string& seconds) {
    return static_cast<int>(InvariantCulture::Float::Parse(seconds) * 1000);
}
void EffectReader::ReadParam(const std::string& text, EffectValues& params) {
    if (text.empty()) return;
    const std::size_t sign = text.find('=');
    if (sign == std::string::npos) throw std::invalid_argument("no = in " + text);
    std::string number = text.substr(sign + 1);
    std::erase(number, '%');
    params.insert_or_assign(text.substr(0, sign), InvariantCulture::Float::Parse(number));
}

void EffectReader::ReadDuration(const std::string& text, AddStatusEffect& effect) const {
    effect.Duration = ReadMilliseconds(text);
}
AddStatusEffect EffectReader::ReadAddStatus(const DRSkillEffectsConfig& row) const {
    AddStatusEffect effect{.AddStatusConfig = FindStatus(After(row, "状态类型="))};
    if (const std::string duration = After(row, "持续时间="); !duration.empty()) ReadDuration(duration, effect);
    ReadParam(row.Param1, effect.Params);
    ReadParam(row.Param2, effect.Params);
    return effect;
}

Effect EffectReader::Read(const std::string& kind, const DRSkillEffectsConfig& row) const {
    Effect effect;
    effect.Instant = row.TriggerType == "立即触发";
    if (row.Target == "自身") effect.AddSkillEffectTargetType = AddSkillEffetTargetType::Self;
    if (kind == "Damage") {
        effect.Kind = DamageEffect{ReadDamageType(After(row, "伤害类型=")), EffectFormula(After(row, "伤害取值="))};
    } else if (kind == "Cure") {
        effect.Kind =
            CureEffect{ReadCureType(After(row, "治疗类型=")), EffectFormula(CureFormula(After(row, "治疗取值=")))};
    } else if (kind == "AddStatus") {
        effect.Kind = ReadAddStatus(row);
        effect.AddSkillEffectTargetType = AddSkillEffetTargetType::SkillTarget;
    } else if (kind == "AttributeModify") {
        effect.Kind = ReadAttributeModify(row);
    } else if (kind == "ActionControl") {
        effect.Kind = ActionControlEffect{ReadActionControl(row.KV1 + "|" + row.KV2 + "|" + row.KV3)};
    }
    return effect;
}

}  // namespace kelvrax
