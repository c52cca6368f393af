/*
 * Picks the rows of a dungeon that apply to a difficulty. Each lookup by difficulty takes the
 * dungeon's group and drops the rows that do not cover it. Scenes and waves then come down to a
 * single row, while enemies, effects and bonuses keep them all.
 */
#include "data/tables/worlds/DataSettingFbm.h"

#include <algorithm>

namespace kelvrax {
namespace {

template <class Row>
bool Covers(const Row& row, int difficulty) {
    int last = 0;
    // Row types without an EndDifficulty compile too and count as open-ended, like a row whose
    // last difficulty is 0.
    if constexpr (requires { row.EndDifficulty; }) last = row.EndDifficulty;
    return row.StartDifficulty <= difficulty && (last == 0 || last >= difficulty);
}

// Takes the rows by value, so that erasing leaves the dungeon's group whole.
template <class Row>
std::vector<const Row*> Covering(std::vector<const Row*> rows, int difficulty) {
    std::erase_if(rows, [difficulty](const Row* row) { return !Covers(*row, difficulty); });
    return rows;
}
// With open-ended rows from 1 and from 10, difficulty 12 gets the second and difficulty 9 the
// first. Of equal starts the earlier row wins.
template <class Row>
const Row* Nearest(const std::vector<const Row*>& rows, int difficulty) {
    const std::vector<const Row*> covering = Covering(rows, difficulty);
    const auto nearest = std::ranges::max_element(covering, {}, &Row::StartDifficulty);
    return nearest == covering.end() ? nullptr : *nearest;
}

}  // namespace

const DRSettingFbmScene* DataSettingFbm::GetScene(int dungeonsId, int difficulty) const {
    return Nearest(scenesOf_[dungeonsId], difficulty);
}
const DRSettingFbmWave* DataSettingFbm::GetWave(int dungeonsId, int difficulty) const {
    return Nearest(wavesOf_[dungeonsId], difficulty);
}
std::vector<const DRSettingFbmWaveEnemy*> DataSettingFbm::GetWaveEnemies(int dungeonsId, int difficulty,
                                                                         int wave) const {
    auto rows = Covering(waveEnemiesOf_[dungeonsId], difficulty);
    std::erase_if(rows, [wave](const DRSettingFbmWaveEnemy* row) { return row->Wave != wave; });
    return rows;
}
std::vector<const DRSettingFbmWorldEffect*> DataSettingFbm::GetWorldEffect(int dungeonsId, int difficulty) const {
    return Covering(worldEffectsOf_[dungeonsId], difficulty);
}
std::vector<const DRSettingFbmBonus*> DataSettingFbm::GetBonus(int dungeonsId, int difficulty) const {
    return Covering(bonusesOf_[dungeonsId], difficulty);
}

}  // namespace kelvrax
