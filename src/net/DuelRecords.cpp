/*
 * Turns the server's battle records into values that a duel can use: weather, enemy attributes by
 * level, and counts for each wave. Unreadable weather falls back to defaults, while lookups that
 * find nothing return null.
 */
#include "net/DuelRecords.h"

#include <algorithm>
#include <limits>

namespace kelvrax {

EnumWeather WeatherDto::ParseWeatherEnum() const {
    if (const auto known = rec::FromName<EnumWeather>(weatherEnum)) return *known;
    // Text that is neither a name nor a number gives 0 and so Cloudy; "3" gives Rain.
    const int number = std::atoi(weatherEnum.c_str());
    return number > 0 ? static_cast<EnumWeather>(number) : EnumWeather::Cloudy;
}
WeatherSystemData WeatherDto::ParseWeatherSystem() const {
    try {
        // The optional lets a JSON null through as a system without effects.
        return rec::FromJson<std::optional<WeatherSystemData>>(weatherSystem).value_or(WeatherSystemData());
    } catch (const rec::FormatError&) {
        return {};
    }
}

float MonsterAttributeValueDto::CalculateValue(std::int64_t level) const {
    if (!initial) return 0;
    // Level 1 has the initial value. With 100, an increase of 10 and a max of 120, level 2 gives
    // 110 and level 5 is cut from 140 to 120.
    const float grown = *initial + increase.value_or(0) * static_cast<float>(level - 1);
    return std::min(grown, max.value_or(std::numeric_limits<float>::max()));
}

std::vector<std::pair<MonsterCategory, int>> MonsterSpawnConfig::GetMonsterCountByCategory() const {
    std::vector<std::pair<MonsterCategory, int>> counts;
    if (monsterCategoryAttributeDtoList.empty() || totalEnemies <= 0) return counts;
    int rest = totalEnemies;
    for (const MonsterCategoryAttributeDto& kind : monsterCategoryAttributeDtoList) {
        if (kind.monsterCategory == MonsterCategory::Infantry) continue;
        // Rounds down, so infantry also gets the fractions: of 10 enemies a share of 0.25 takes 2
        // and leaves 8.
        const int count = static_cast<int>(kind.distributionProbability.value_or(0) * static_cast<float>(totalEnemies));
        rest -= count;
        const auto known = std::ranges::find(counts, kind.monsterCategory, &std::pair<MonsterCategory, int>::first);
        known == counts.end() ? void(counts.emplace_back(kind.monsterCategory, count)) : void(known->second = count);
    }
    // Shares that add up to more than the whole would make the rest negative, hence the floor of
    // 0.
    counts.emplace_back(MonsterCategory::Infantry, std::max(rest, 0));
    return counts;
}
const MonsterCategoryAttributeDto* MonsterSpawnConfig::GetMonsterCategoryAttribute(MonsterCategory category) const {
    const auto kind =
        std::ranges::find(monsterCategoryAttributeDtoList, category, &MonsterCategoryAttributeDto::monsterCategory);
    // Points into the list itself, so it holds only while this config lives and its list isn't
    // changed.
    return kind == monsterCategoryAttributeDtoList.end() ? nullptr : &*kind;
}

const FightPlayerInfoDto* DuelConfig::Player(PresetMode which) const {
    const auto player = std::ranges::find(fightPlayerInfoList, which, &FightPlayerInfoDto::presetMode);
    return player == fightPlayerInfoList.end() ? nullptr : &*player;
}

}  // namespace kelvrax
