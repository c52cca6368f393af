/*
 * Builds the enemies of a duel from the config alone, without keeping any state, so both sides get
 * the same wave for the same index. Wave picks a pattern, turns its kinds into spawns through
 * Spawn, puts the boss among them and spreads their moments evenly. Grow later rebuilds the
 * numbers of a single enemy through the same LevelOf, so whoever goes over follows the same
 * formulas as those who come by themselves.
 */
#include "battle/duel/DuelEnemies.h"

#include <algorithm>

#include "data/tables/enemies/DataEnemy.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

constexpr int BossBeforeEnd = 20;  // places before the end of its wave

// A number without a formula counts as 0.
float At(const MonsterAttributeDto::Value& value, std::int64_t level) {
    return value ? value->CalculateValue(level) : 0;
}

// Hit points have a level of their own; the other numbers, the passive skill among them, go by the
// common one.
DREnemyLevel LevelOf(const MonsterCategoryAttributeDto& kind, std::int64_t level, std::int64_t hpLevel) {
    const MonsterAttributeDto& numbers = *kind.monsterAttributeDto;
    const int skill = static_cast<int>(At(numbers.SkillLevel, level));
    DREnemyLevel row;
    row.EnemyId = kind.monsterId;
    row.Level = level;
    row.Hp = At(numbers.HP, hpLevel);
    row.Attack = At(numbers.ATK, level);
    row.AttackSpeed = At(numbers.AttackSpeed, level);
    row.MoveSpeed = At(numbers.MoveSpeed, level);
    row.AttackRange = At(numbers.AttackRange, level);
    // Kind 12 with skill 3 gets 12003; a skill below 1 gives 0.
    row.PassiveSkillLevelId = skill < 1 ? 0 : kind.monsterId * 1000 + skill;
    row.Tenacity = At(numbers.Toughness, level);
    row.DeathResistance = At(numbers.DeathResistance, level);
    row.HardenedSkin = At(numbers.HardenedSkin, level);
    row.DodgeRate = At(numbers.DodgeRate, level);
    row.HitRate = At(numbers.HitRate, level);
    row.CriticalRate = At(numbers.CritRate, level);
    row.CriticalMultiplier = At(numbers.CritDamageMultiplier, level);
    row.CriticalResistance = static_cast<int>(At(numbers.CriticalResistance, level));
    row.SplashRate = At(numbers.SplashRate, level);
    row.SplashMultiplier = At(numbers.SplashDamageMultiplier, level);
    row.ArmorPenetration = At(numbers.ArmorPenetration, level);
    return row;
}

}  // namespace

const MonsterSpawnConfig* DuelEnemies::Pattern(int index) const {
    const auto& patterns = config_.monsterSpawnConfigList;
    // Patterns repeat: with 3 of them, wave 4 takes the one at 1. A negative index counts as 0.
    return patterns.empty() ? nullptr : &patterns[static_cast<std::size_t>(std::max(index, 0)) % patterns.size()];
}
float DuelEnemies::Seconds(int index) const {
    const MonsterSpawnConfig* pattern = Pattern(index);
    return pattern ? pattern->waveIntervalTime + pattern->baseLevelTime : 0;
}

std::optional<EnemySpawnTimeData> DuelEnemies::Spawn(int index, const MonsterCategoryAttributeDto& kind) const {
    if (!kind.monsterAttributeDto) {
        engine::Log::Error("怪物基础属性没有配置");
        return std::nullopt;
    }
    // Both levels rise by the same amount. With a first level of 10 and 2 more per wave, index 3
    // gives level 16, while players are shown 4, the number of the wave.
    const std::int64_t grown = index * config_.waveMonsterLevel;
    EnemyLevelData level(LevelOf(kind, config_.firstWaveMonsterLevel + grown, config_.HpLevel() + grown));
    level.DrEnemyLevel.DisplayLevel = index + 1;
    level.ElementType = kind.monsterElemet;
    EnemySpawnTimeData spawn(std::move(level));
    // The kind goes along with the enemy, because Grow and IsImmuneElite need it long after the
    // wave has been built.
    spawn.MonsterCategoryAttribute = std::make_shared<MonsterCategoryAttributeDto>(kind);
    return spawn;
}

std::deque<EnemyElement> DuelEnemies::Wave(int index) const {
    std::deque<EnemyElement> wave;
    const MonsterSpawnConfig* pattern = Pattern(index);
    if (!pattern) return wave;
    std::vector<EnemySpawnTimeData> spawns;
    bool hasBoss = false;
    for (const auto& [category, count] : pattern->GetMonsterCountByCategory()) {
        const MonsterCategoryAttributeDto* kind = pattern->GetMonsterCategoryAttribute(category);
        // The boss is left out of the common row and put in below. It comes if the pattern counts
        // exactly one; with another count there is none.
        if (category == MonsterCategory::Boss) hasBoss = count == 1;
        if (!kind || category == MonsterCategory::Boss || count <= 0) continue;
        if (const auto spawn = Spawn(index, *kind))
            spawns.insert(spawns.end(), static_cast<std::size_t>(count), *spawn);
    }
    // Places are counted from the end: among 30 others the boss gets index 10, with 20 behind it.
    // If there are 20 or fewer, it comes first.
    if (hasBoss)
        if (auto boss = Spawn(index, *pattern->GetMonsterCategoryAttribute(MonsterCategory::Boss)))
            spawns.insert(spawns.end() - std::min<std::ptrdiff_t>(std::ssize(spawns), BossBeforeEnd), std::move(*boss));

    // In milliseconds: 30 seconds for 60 enemies put them 500 apart, so the one at place 4 comes
    // at 2000. The divisor is the pattern's own total, not the number of spawns built here.
    const float apart = pattern->baseLevelTime / static_cast<float>(pattern->totalEnemies) * 1000;
    for (int place = 0; EnemySpawnTimeData & spawn : spawns) {
        spawn.SetDREnemySpawnTime({.SpawnTime = apart * static_cast<float>(place)});
        // Both are read before the spawn is moved into the element.
        const int id = spawn.Level.DrEnemyLevel.EnemyId, size = spawn.MonsterCategoryAttribute->monsterSize;
        if (const EnemyData* enemy = GetData<DataEnemy>().GetEnemyData(id))
            wave.push_back(EnemyElement::Create4Pvp(std::move(spawn), enemy, place, size));
        else
            engine::Log::Error("Can not get enemy data by id '{}'.", id);
        // An enemy without data still uses up its place, so those behind it keep their moments.
        ++place;
    }
    return wave;
}

// Hit points keep the distance that those of the waves have.
bool DuelEnemies::Grow(EnemyElement& enemy, int steps) const {
    const auto kind = enemy.Spawn.MonsterCategoryAttribute;
    if (!kind || !kind->monsterAttributeDto) return false;
    DREnemyLevel& row = enemy.Spawn.Level.DrEnemyLevel;
    // Steps are multiplied for the real level but not for the shown one. From level 16, shown as
    // 4, two steps of 5 lead to 26, shown as 6. Relics can make steps negative, but neither level
    // falls below 1.
    const std::int64_t level = std::max<std::int64_t>(row.Level + config_.killMonsterLevel * steps, 1);
    const std::int64_t shown = std::max<std::int64_t>(row.DisplayLevel + steps, 1);
    // If hit points start at level 14 and the rest at 10, an enemy that reaches 26 has the hit
    // points of 30. The whole row is replaced, so the shown level has to be worked out before and
    // put back after.
    row = LevelOf(*kind, level, level + config_.HpLevel() - config_.firstWaveMonsterLevel);
    row.DisplayLevel = shown;
    return true;
}

// Applies to the two elite categories and only if the config grants it; an enemy without a kind is
// not immune.
bool DuelEnemies::IsImmuneElite(const EnemyElement& enemy) const {
    const auto& kind = enemy.Spawn.MonsterCategoryAttribute;
    return config_.eliteMonsterImmuneControl && kind &&
           (kind->monsterCategory == MonsterCategory::TankElite ||
            kind->monsterCategory == MonsterCategory::RangedElite);
}

}  // namespace kelvrax
