#include "battle/abilities/SkillEffects.h"

#include <cmath>
#include <functional>

#include "battle/abilities/EffectReader.h"
#include "battle/abilities/SkillLevelValues.h"
#include "battle/buffs/StatusWords.h"
#include "battle/combat/CombatEntity.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/skills/DataSkillEffectsConfig.h"
#include "framework/text/FlexibleJsonUtil.h"

namespace kelvrax {
namespace {

// Placeholders in the rows: the main value of the skill's level, that of the artifact which casts it, and what follows
// a time that tough targets shorten
constexpr std::string_view Level = "等级配置", ArtifactLevel = "神器等级-配置", Toughness = "-韧性减免";
constexpr int LavaMeteor = 100014, FlameShroom = 2001, IceLolly = 1008;

bool Holds(const std::string& text, std::string_view part) {
    return text.find(part) != std::string::npos;
}
std::string Replaced(std::string text, std::string_view part, const std::string& by) {
    for (auto at = text.find(part); at != std::string::npos; at = text.find(part, at + by.size()))
        text.replace(at, part.size(), by);
    return text;
}

class SkillEffectReader final : public EffectReader {
public:
    SkillEffectReader(const SkillConfig& skill, const CombatEntity& caster) : skill_(skill), caster_(caster) {}

    Effect OwnDamage() const;
    Effect RowEffect(const std::string& text) const;

protected:
    std::string CureFormula(const std::string& text) const override {
        return Holds(text, Level) ? Replaced(text, Level, LevelValue(GrowthId(), "param1")) : text;
    }
    void ReadDuration(const std::string& text, AddStatusEffect& effect) const override;

private:
    int GrowthId() const { return skill_.ValueFormulaId.empty() ? skill_.Id : std::stoi(skill_.ValueFormulaId); }
    std::string LevelValue(int growthId, const char* name) const;
    std::string ArtifactValue(const char* name, const std::string& withoutArtifact) const;
    std::string DamageFormula() const;

    const SkillConfig& skill_;
    const CombatEntity& caster_;
};

std::string SkillEffectReader::LevelValue(int growthId, const char* name) const {
    const auto level =
        FindSkillLevelValues(skill_.Id, growthId, caster_.AttributeValue(AttributeType::SlimeLevel), caster_.starLevel);
    return level ? fmt::format("{}", level->Get(name)) : "0";
}
std::string SkillEffectReader::ArtifactValue(const char* name, const std::string& withoutArtifact) const {
    const auto whole = [&](AttributeType type) {
        return static_cast<int>(std::nearbyint(caster_.AttributeValue(type)));
    };
    const int artifact = whole(AttributeType::ArtifactId), level = whole(AttributeType::ArtifactLevel);
    const auto* row = GetData<DataArtifactLoader>().GetArtifactSkillLevelInfo(artifact, level);
    if (!row) return withoutArtifact;
    if (artifact == LavaMeteor)
        return fmt::format("{}", FlexibleJsonUtil::Deserialize<EffectValues>(row->Variable)[name]);
    engine::Log::Debug("未能获取到技能等级配置,技能Id:{},神器id：{},神器等级:{}", GrowthId(), artifact, level);
    return "0";
}

std::string SkillEffectReader::DamageFormula() const {
    const std::string& text = skill_.ValueFormula;
    if (Holds(text, ArtifactLevel)) {
        const std::string value = ArtifactValue("AtkRate", "");
        return value.empty() ? "" : Replaced(text, ArtifactLevel, value);
    }
    if (!Holds(text, Level)) return text;
    const int id = GrowthId();
    const char* name = id == 1016 ? "param2" : id == 1018 || id == 1023 || id == 1025 ? "attack" : "param1";
    return Replaced(text, Level, LevelValue(id, name));
}
Effect SkillEffectReader::OwnDamage() const {
    Effect effect{DamageEffect{ReadDamageType(skill_.DamageType), EffectFormula(DamageFormula())}};
    if (skill_.DamageTarget == "自身") effect.AddSkillEffectTargetType = AddSkillEffetTargetType::Self;
    return effect;
}

void SkillEffectReader::ReadDuration(const std::string& text, AddStatusEffect& effect) const {
    std::string seconds = Replaced(text, Toughness, "");
    effect.ToughnessAffectDuration = seconds != text;
    if (seconds == Level) {
        seconds = LevelValue(effect.ToughnessAffectDuration ? skill_.Id : GrowthId(), "param1");
    } else if (Holds(skill_.ValueFormula, ArtifactLevel)) {
        seconds = ArtifactValue("StunTimeA", seconds);
    } else if (effect.ToughnessAffectDuration && skill_.Id == FlameShroom) {
        effect.SecondsOfOwner = AttributeType::FlameShroomStunTime;  // talents raise it during the battle
    }
    effect.HeldByCaster = skill_.Id == IceLolly;
    effect.Duration = ReadMilliseconds(seconds);
}

// "AddStatus=1008", or "AddStatus=Id" for the row with the skill's own id
Effect SkillEffectReader::RowEffect(const std::string& text) const {
    const std::size_t sign = text.find('=');
    if (sign == std::string::npos) throw std::invalid_argument("no = in " + text);
    const std::string id = text.substr(sign + 1);
    const auto* row = GetData<DataSkillEffectsConfig>().GetData(id == "Id" ? skill_.Id : std::stoi(id));
    if (!row) throw std::invalid_argument("there is no effect " + id);
    return Read(text.substr(0, sign), *row);
}

}  // namespace

Effects ReadSkillEffects(const SkillConfig& skill, const CombatEntity& caster) {
    const SkillEffectReader reader(skill, caster);
    Effects effects;
    const auto add = [&](const std::function<Effect()>& read) {
        try {
            effects.push_back(std::make_shared<const Effect>(read()));
        } catch (const std::exception& problem) {
            engine::Log::Error("SkillConfig, row {} ({}): {}", skill.Id, skill.Name, problem.what());
        }
    };
    if (!skill.DamageTarget.empty()) add([&] { return reader.OwnDamage(); });
    for (int i = 0; i < 3; ++i)
        if (const std::string& text = skill.GetEffectAt(i); !text.empty()) add([&] { return reader.RowEffect(text); });
    return effects;
}

}  // namespace kelvrax
