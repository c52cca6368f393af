#include "battle/buffs/StatusWords.h"

#include <unordered_map>
#include <utility>

namespace kelvrax {

AttributeWord ReadAttribute(std::string_view word) {
    using enum AttributeType;
    static const std::unordered_map<std::string_view, AttributeType> attributes{
        {"造成伤害", CauseDamage},
        {"移动速度", MoveSpeed},
        {"攻击力", Attack},
        {"法术强度", AbilityPower},
        {"生命值", HealthPoint},
        {"生命值上限", HealthPointMax},
        {"护盾值", ShieldValue},
        {"护盾值上限", ShieldValueMax},
        {"金盾值上限", GoldShieldValueMax},
        {"眼盾值上限", EyeShieldValueMax},
        {"攻击速度", AttackSpeed},
        {"韧性", Tenacity},
        {"闪避率", DodgeRate},
        {"命中率", HitRate},
        {"减伤率", AvoRate},
        {"面板减伤率", DamageResistance},
        {"伤害弱化", Exhaust},
        {"吸血", SuckBlood},
        {"吸血恢复比例", CureRate},
        {"最终吸血恢复比例", FinalCureRate},
        {"最终吸血比例", FinalBloodRate},
        {"最终增伤", ExtraDamageRate},
        {"暴击倍率", CriticalMultiplier},
        {"暴击抗性", CriticalResistance},
        {"暴击最终伤害", CriticalDamageFinalRate},
        {"非暴击最终伤害", NoCriticalDamageFinalRate},
        {"自身受到暴击最终伤害", CriticalDamageFinalRateBySelf},
        {"击晕时长", StunTime},
        {"减速强度", SlowPowerRate},
        {"中毒伤害比率", PoisonDamageRate},
        {"自身额外伤害", ExtraSelfDamageRate},
        {"自身额外减伤", ExtraDamageResistance},
        {"存在护盾额外增减伤", ExtraShieldDamageAvo},
        {"自身技能触发额外减伤率", ExtraDamageResistanceSefSkill},
        {"多目标概率", MultiAttackChance},
        {"多目标数量", MultiAttackTargetNumber},
        {"最小多目标数量", MinMultiAttackTargetNumber},
        {"暴击概率", CriticalChance},
        {"攻击范围", AttackRange},
        {"范围增伤", RangeDamageMultiplier},
        {"溅射率", SplashChance},
        {"受特殊元素攻击增伤", SpecialElementDamageTakenRate},
        {"受火元素攻击增伤", FireElementDamageTakenRate},
    };
    constexpr std::string_view Percent = "百分比";
    const bool percent = word.ends_with(Percent);
    if (percent) word.remove_suffix(Percent.size());
    const auto found = attributes.find(word);
    return found == attributes.end() ? AttributeWord{} : AttributeWord{found->second, percent};
}

ActionControlType ReadActionControl(std::string_view text) {
    using enum ActionControlType;
    static constexpr std::pair<std::string_view, ActionControlType> Words[] = {
        {"移动禁止", MoveForbid},
        {"施法禁止", SkillForbid},
        {"攻击禁止", AttackForbid},
        {"普攻禁止", AttackForbid},
        {"受伤害禁止", HurtForbid},
        {"天赋秒杀禁止", TalentDeadHitForbid},
        {"影月2件套处决禁止", EquipDeadHitForbid},
        {"元素之塔的秒杀精英禁止", ElementDeadHitForbid},
        {"控制免疫", ImmuneControl},
    };
    ActionControlType controls = None;
    for (const auto& [word, control] : Words)
        if (text.find(word) != std::string_view::npos) controls |= control;
    return controls;
}

DamageType ReadDamageType(std::string_view word) {
    return word == "魔法伤害" ? DamageType::Magic : word == "真实伤害" ? DamageType::Real : DamageType::Physic;
}
CureType ReadCureType(std::string_view word) {
    return word == "护盾" ? CureType::Shield : word == "仅生命" ? CureType::OnlyHealth : CureType::All;
}

}  // namespace kelvrax
