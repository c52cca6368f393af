/*
 * Turns a league configuration into the enemies of one wave. CoverData chooses the stage by the
 * wave's index, makes one enemy per category, shuffles them, places the boss and spreads the spawn
 * times. Gaps in the configuration are logged and cost an enemy or the whole wave, but don't
 * throw; only a null configuration does. Nothing here changes config_, so the same wave can be
 * asked for again, though its order is random.
 */
#include "battle/modes/ChampionWaves.h"

#include <algorithm>

#include "battle/records/Grown.h"
#include "engine/base/Log.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr std::ptrdiff_t AfterBoss = 20;  // enemies that still come when the boss is there

// Returns a pointer into the list itself, valid as long as the list lives, or null if nothing
// matches.
template <class List, class Key, class Member>
auto* First(const List& list, Key key, Member member) {
    const auto found = std::ranges::find(list, key, member);
    return found == list.end() ? nullptr : &*found;
}

// The first base entry alone decides. No entry or a blank name gives Bronze; a name that can't be
// read is logged and gives Glory.
RankEnum RankOf(const ChampionGameConfigDto& config) {
    if (config.enemyBaseConfig.empty()) return RankEnum::Bronze;
    const std::string& name = config.enemyBaseConfig.front().RankEnum;
    if (const auto rank = rec::FromName<RankEnum>(name)) return *rank;
    if (name.find_first_not_of(" \t\r\n") == std::string::npos) return RankEnum::Bronze;
    engine::Log::Error("Got unknown rank level {}", name);
    return RankEnum::Glory;
}

}  // namespace

ChampionWaves::ChampionWaves(std::shared_ptr<const ChampionGameConfigDto> config) : config_(std::move(config)) {
    if (!config_) throw std::runtime_error("A league battle needs its configuration");
    if (config_->passConfig.empty()) engine::Log::Error("gameConfig.passConfig为空！");
    if (config_->enemyBaseConfig.empty()) engine::Log::Error("gameConfig.enemyBaseConfig为空！");
    if (config_->enemyAdjustment.empty()) engine::Log::Error("gameConfig.enemyAdjustment为空！");
    rank_ = RankOf(*config_);
}

const MonsterSpawnConfigurationDto* ChampionWaves::GetMonsterSpawnConfiguration(StageEnum stage) const {
    return First(config_->passConfig, stage, &MonsterSpawnConfigurationDto::StageEnum);
}
int ChampionWaves::GetEnemyId(MonsterCategory category) const {
    const auto enemy = config_->enemyConfig.find(std::string(rec::NameOf(category)));
    return enemy == config_->enemyConfig.end() ? -1 : enemy->second;
}

StageEnum ChampionWaves::StageOf(int waveIndex) const {
    // Boss is tried before Elite, so it wins where both fall due. With intervals of 10 and 5,
    // index 9 is a boss wave and index 4 an elite one.
    for (const StageEnum stage : {StageEnum::Boss, StageEnum::Elite}) {
        const MonsterSpawnConfigurationDto* rules = GetMonsterSpawnConfiguration(stage);
        if (!rules) engine::Log::Error("缺少{}关卡配置", stage == StageEnum::Boss ? "boss" : "精英");
        // An interval of 0 means the stage never comes, and the check keeps it out of the
        // division.
        if (rules && rules->AppearingInterval != 0 && (waveIndex + 1) % rules->AppearingInterval == 0) return stage;
    }
    return StageEnum::Normal;
}

// Whom the server doesn't name can't come.
std::optional<EnemyLevelData> ChampionWaves::CoverDrEnemyLevel(MonsterCategory category, int waveIndex) const {
    const std::string_view name = rec::NameOf(category);
    const auto* base =
        First(config_->enemyBaseConfig, category, &MonsterBaseAttributeConfigurationDto::MonsterCategory);
    if (!base) engine::Log::Error("{}怪物基础属性没有配置", name);
    const auto* growth =
        First(config_->enemyAdjustment, category, &MonsterGrowthAttirbuteConfigurationDto::MonsterCategory);
    if (base && !growth) engine::Log::Error("{}怪物波动属性没有配置", name);
    const int enemy = GetEnemyId(category);
    if (enemy < 0) engine::Log::Error("The league has no enemy for {}", name);
    if (!base || enemy < 0) return std::nullopt;

    // Missing growth doesn't keep an enemy away: it comes with its base values and a null growth.
    // The wave's index serves as time, counted from 0.
    const Growth grown{
        .base = base->MonsterAttirbute, .growth = growth ? &growth->MonsterAttirbute : nullptr, .time = waveIndex};
    EnemyLevelData made{.DrEnemyLevel = Grown(enemy, grown)};
    if (!KnowsToughSkin())
        made.DrEnemyLevel.DeathResistance = made.DrEnemyLevel.HardenedSkin = made.DrEnemyLevel.Tenacity;
    made.SilverNum = static_cast<int>(grown.CalculateAttributeByFlat(AttributeGroup::CoinDrop));
    return made;
}

std::vector<EnemySpawnTimeData> ChampionWaves::CoverData(int waveIndex) const {
    const StageEnum stage = StageOf(waveIndex);
    const MonsterSpawnConfigurationDto* rules = GetMonsterSpawnConfiguration(stage);
    // Without rules the wave is empty.
    if (!rules) {
        engine::Log::Error("{}关卡信息配置缺失", rec::NameOf(stage));
        return {};
    }
    std::vector<EnemySpawnTimeData> wave;
    std::optional<EnemyLevelData> boss;
    for (const auto& [category, count] : rules->GetMonsterCategoryCount(waveIndex)) {
        if (count <= 0) continue;
        const auto enemy = CoverDrEnemyLevel(category, waveIndex);  // all of a category are alike
        // The boss is kept out of the shuffle, and since only one is held, a count of 3 still
        // brings one.
        if (category == MonsterCategory::Boss)
            boss = enemy;
        else if (enemy)
            wave.insert(wave.end(), count, EnemySpawnTimeData(*enemy));
    }
    // Swaps each place, from the last down, with one at or before it; Next(i) has to stay below i.
    for (std::size_t i = wave.size(); i > 1; --i) std::swap(wave[i - 1], wave[RandomUtils::Next(static_cast<int>(i))]);
    // With 50 others the boss goes in at index 30 and 20 follow it; with 15 it comes first.
    if (boss)
        wave.insert(wave.begin() + std::max<std::ptrdiff_t>(std::ssize(wave) - AfterBoss, 0),
                    EnemySpawnTimeData(*boss));

    // At least 1, against a division by zero. The configured total counts, not the size of the
    // wave, so enemies left out above don't widen the gaps.
    const int total = std::max(rules->GetMonsterTotalCount(waveIndex), 1);
    // Whole numbers only: a time of 30000 for 40 enemies gives 750, so the third comes at 1500.
    const int gap = static_cast<int>(rules->BaseLevelTime / static_cast<float>(total));
    for (std::size_t i = 0; i < wave.size(); ++i)
        wave[i].SetDREnemySpawnTime({.SpawnTime = static_cast<float>(i) * static_cast<float>(gap)});
    return wave;
}

}  // namespace kelvrax
