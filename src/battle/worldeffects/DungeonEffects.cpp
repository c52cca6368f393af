/*
 * Turns the rows of a dungeon's difficulty into world effects and into the lines that describe
 * them. Holding picks the rows that count, BlockOf makes a block of each, and CreateDungeonEffect
 * joins the blocks into one composite. GetRealValueDic works out the numbers of a row, which the
 * strengthening block looks up in Changes and applies to an enemy. CalcDescription goes through
 * the same Holding and GetRealValueDic, so text and effect agree on rows and numbers.
 */
#include "battle/worldeffects/DungeonEffects.h"

#include <algorithm>
#include <cmath>

#include "battle/worldeffects/WorldEffectComposited.h"
#include "data/tables/worlds/DataSettingFbm.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "engine/record/Json.h"
#include "engine/text/Texts.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {
namespace {

using Setting = DRSettingFbmWorldEffect;
using WorldEffectSettingUtil::RealValues;

// A blank cell gives an empty value and never reaches the JSON parser.
template <class T>
T ReadCell(const std::string& json) {
    return engine::Trimmed(json).empty() ? T() : rec::FromJson<T>(json);
}

// ---- what a row can change about an enemy. It begins with all of its hit points.

using Change = void (*)(EntityEnemy& enemy, float value);

// Adds the value as it is, not as a share: a base of 1.5 and a value of 0.1 give 1.6. RaiseAttack
// multiplies instead, so there 200 becomes 220.
template <FloatNumeric& (AttributeComponent::*Attribute)()>
void Raise(EntityEnemy& enemy, float value) {
    FloatNumeric& number = (enemy.Combat().Attributes()->*Attribute)();
    number.SetBase(number.BaseValue() + value);
}
void RaiseAttack(EntityEnemy& enemy, float value) {
    FloatNumeric& attack = enemy.Combat().Attributes()->Attack();
    attack.SetBase(attack.BaseValue() * (1 + value));
}
// The share is taken from the Hp of the enemy's level row, not from its present maximum: Hp 1000,
// a maximum of 1500 and 0.25 give 1750. The sum is rounded down, and maximum and current points
// are both set to it, so this must run before the enemy takes damage.
void RaiseHealth(EntityEnemy& enemy, float value) {
    AttributeComponent& attributes = *enemy.Combat().Attributes();
    const double more = enemy.Element().Spawn.Level.DrEnemyLevel.Hp * value;
    const double health = std::floor(attributes.HealthPointMax().BaseValue() + more);
    attributes.HealthPointMax().SetBase(health);
    attributes.HealthPoint().SetBase(health);
}
void RaiseCriticalRate(EntityEnemy& enemy, float value) {
    EnemyAttackTowerDto& blows = *enemy.Combat().EnemyAttackTowerDto;
    // The base is multiplied first and then copied over the current rate, which drops whatever
    // that held apart from the base. A base of 0.5 and a value of 0.2 give 0.6.
    blows.CriticalRate = blows.BaseCriticalRate *= 1 + value;
}
void RaiseCriticalMultiplier(EntityEnemy& enemy, float value) {
    EnemyAttackTowerDto& blows = *enemy.Combat().EnemyAttackTowerDto;
    blows.CriticalMultiplier = blows.BaseCriticalMultiplier *= 1 + value;
}
void ReachAsFar(EntityEnemy& enemy, float value) {
    enemy.AttackRange = value;
}

const std::map<std::string_view, Change> Changes{
    {"atk", RaiseAttack},
    {"hp", RaiseHealth},
    {"atkSpeed", Raise<&AttributeComponent::AttackSpeed>},
    {"moveSpeed", Raise<&AttributeComponent::MoveSpeed>},
    {"hitRate", Raise<&AttributeComponent::HitRate>},
    {"dodgeRate", Raise<&AttributeComponent::DodgeRate>},
    {"tenacity", Raise<&AttributeComponent::Tenacity>},
    {"criticalRate", RaiseCriticalRate},
    {"criticalMulti", RaiseCriticalMultiplier},
    {"criticalResistance",
     [](EntityEnemy& enemy, float value) { Raise<&AttributeComponent::CriticalResistance>(enemy, std::trunc(value)); }},
    {"setAttackRange4All", ReachAsFar},
    {"setAttackRange4Long",
     [](EntityEnemy& enemy, float value) {
         if (enemy.IsLongRange()) ReachAsFar(enemy, value);
     }},
};

// ---- the blocks

class WorldEffectEnemyStrengthen final : public WorldEffectBase {
public:
    WorldEffectEnemyStrengthen(const Setting& setting, int difficulty)
        : values_(WorldEffectSettingUtil::GetRealValueDic(setting, difficulty)) {}

private:
    void WorldAttributeToEnemy(EntityEnemy& enemy) override {
        // The order of values_ matters, since some changes overwrite each other: a long-range
        // enemy keeps whichever of setAttackRange4All and setAttackRange4Long comes last. An
        // unknown key is logged for the enemy and skipped, and the other keys still apply.
        for (const auto& [key, value] : values_) {
            const auto change = Changes.find(engine::Trimmed(key));
            if (change == Changes.end())
                engine::Log::Error("Not supported WorldEffectEnemyStrengthen key {}", key);
            else
                change->second(enemy, value);
        }
    }
    const RealValues values_;
};

class WorldEffectDeadHitForbid final : public WorldEffectBase {
public:
    explicit WorldEffectDeadHitForbid(const Setting& setting) : forbidden_(ReadCell<std::vector<int>>(setting.Param)) {}

private:
    void WorldAttributeToEnemy(EntityEnemy& enemy) override {
        // An empty list doesn't mean that nothing is forbidden: it hands over to
        // ForbidInstantKills. Otherwise the numbers are flag values, not bit positions, and are
        // added to those the enemy already has.
        if (forbidden_.empty()) return ForbidInstantKills(enemy);
        for (const int kind : forbidden_)
            enemy.Combat().ActionControlTypeByDeadHit |= static_cast<ActionControlType>(kind);
    }
    const std::vector<int> forbidden_;
};

class WorldEffectEnemySkillTypeForbid final : public WorldEffectBase {
public:
    explicit WorldEffectEnemySkillTypeForbid(const Setting& setting)
        : forbidden_(ReadCell<std::vector<int>>(setting.Param)) {}

private:
    // Here an empty list forbids no skill, unlike in WorldEffectDeadHitForbid.
    bool Forbids(EnemySkillType skill) const override {
        return std::ranges::count(forbidden_, static_cast<int>(skill)) > 0;
    }
    const std::vector<int> forbidden_;
};

class WorldEffectImmuneControl final : public WorldEffectBase {
    void WorldAttributeToEnemy(EntityEnemy& enemy) override {
        using enum ActionControlType;
        enemy.Combat().AddActionControl("WorldEffectImmuneControl", ImmuneControl | ImmuneWorld2 | ImmuneAllEffect);
    }
};

constexpr std::string_view Circle = "WorldEffectEnemyStrengthenCircle";

// Circle rows get the same block as plain strengthening ones; taking turns is settled earlier, in
// Holding. An unknown name gives null, which the caller has to skip.
std::unique_ptr<WorldEffectBase> BlockOf(const Setting& setting, int difficulty) {
    if (setting.WorldEffect == "WorldEffectEnemyStrengthen" || setting.WorldEffect == Circle)
        return std::make_unique<WorldEffectEnemyStrengthen>(setting, difficulty);
    if (setting.WorldEffect == "WorldEffectDeadHitForbid") return std::make_unique<WorldEffectDeadHitForbid>(setting);
    if (setting.WorldEffect == "WorldEffectEnemySkillTypeForbid")
        return std::make_unique<WorldEffectEnemySkillTypeForbid>(setting);
    if (setting.WorldEffect == "WorldEffectImmuneControl") return std::make_unique<WorldEffectImmuneControl>();
    engine::Log::Error("未知的世界效果: {0} - {1}", setting.Id, setting.WorldEffect);
    return nullptr;
}

// Of those that take turns just the one whose turn it is, before all others
std::vector<const Setting*> Holding(int dungeonsId, int difficulty) {
    std::vector<const Setting*> rows = GetData<DataSettingFbm>().GetWorldEffect(dungeonsId, difficulty);
    // The Circle rows move to the front and others is the rest behind them, with the order inside
    // both groups kept.
    const auto others =
        std::ranges::stable_partition(rows, [](const Setting* row) { return row->WorldEffect == Circle; });
    std::vector<const Setting*> turns(rows.begin(), others.begin());
    rows.erase(rows.begin(), others.begin());
    if (turns.empty()) return rows;
    std::ranges::stable_sort(turns, {}, [](const Setting* row) { return std::pair(row->StartDifficulty, row->Id); });
    // Turns go by StartDifficulty, then Id, and start over at the end: with three rows,
    // difficulties 1 and 4 take the first and 5 the second. Difficulties below 1 count as 1, which
    // keeps the index from going negative.
    rows.insert(rows.begin(), turns[(std::max(difficulty, 1) - 1) % turns.size()]);
    return rows;
}

// "+10%" into "Bad mood: enemy Attack {atk}%".
void Fill(std::string& text, const std::string& key, float value) {
    std::string number = fmt::format("{:.3f}", value * 100);
    // Three decimals are always printed, so the trimming stops at the point at the latest and
    // can't eat the zeros of 100: "100.000" becomes "100." and then "100", while "12.500" becomes
    // "12.5". A minus sign comes from the number itself, and zero gets no sign.
    number.erase(number.find_last_not_of('0') + 1);
    if (number.ends_with('.')) number.pop_back();
    StringUtility::Replace(text, "{" + key + "}%", (value > 0 ? "+" : "") + number + "%");
}

}  // namespace

std::unique_ptr<WorldEffectBase> CreateDungeonEffect(int dungeonsId, int difficulty, LevelControl& level) {
    WorldEffectComposited::Effects blocks;
    // Rows without a block are left out; with none at all the composite is still returned, just
    // empty.
    for (const Setting* row : Holding(dungeonsId, difficulty))
        if (auto block = BlockOf(*row, difficulty)) blocks.push_back(std::move(block));
    auto all = std::make_unique<WorldEffectComposited>(std::move(blocks));
    all->SetLevel(level);
    return all;
}

namespace WorldEffectSettingUtil {

RealValues GetRealValueDic(const Setting& setting, int difficulty) {
    // Counts the steps above the difficulty at which the row starts; before that the row has no
    // values.
    const int level = difficulty - setting.StartDifficulty;
    if (level < 0) return {};
    using Numbers = std::map<std::string, float>;
    const auto growth = ReadCell<Numbers>(setting.Growth), most = ReadCell<Numbers>(setting.Max);
    RealValues values;
    for (const auto& [key, begin] : ReadCell<Numbers>(setting.Param)) {
        const auto grows = growth.find(key), cap = most.find(key);
        // With 0.1 in Param, 0.05 in Growth, 0.3 in Max and a start at 3, difficulty 5 gives 0.2,
        // and 9 gives 0.4, cut to 0.3. A key missing from Growth stays constant, one missing from
        // Max has no cap, and keys that Param lacks are ignored.
        float value = begin + (grows == growth.end() ? 0 : grows->second * static_cast<float>(level));
        if (cap != most.end()) value = std::min(value, cap->second);
        values.emplace_back(key, value);
    }
    // The map has sorted the keys by name, so their place in the text of Param brings back the
    // written order. The quotes keep "atk" from being found inside "atkSpeed".
    std::ranges::sort(values, {}, [&](const auto& one) { return setting.Param.find('"' + one.first + '"'); });
    return values;
}

std::vector<std::string> CalcDescription(int dungeonsId, int difficulty) {
    std::vector<std::string> lines;
    for (const Setting* row : Holding(dungeonsId, difficulty)) {
        if (engine::Trimmed(row->Description).empty()) continue;
        std::string& line = lines.emplace_back(engine::Texts::Get("FbmHome/" + row->Description));
        for (const auto& [key, value] : GetRealValueDic(*row, difficulty)) Fill(line, key, value);
    }
    return lines;
}

}  // namespace WorldEffectSettingUtil
}  // namespace kelvrax
