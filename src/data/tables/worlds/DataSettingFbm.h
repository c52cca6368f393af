// What a difficulty of a dungeon is made of: its scene, its waves and their enemies, its rules, what a win brings.
// What talents it takes is up to the TalentFilter.
// A row covers the difficulties from its first to its last one; without a last one, all from there on.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/DungeonRows.h"

namespace kelvrax {

class DataSettingFbm : public DataBase {
public:
    // The one that begins nearest to the difficulty; null: there is none.
    const DRSettingFbmScene* GetScene(int dungeonsId, int difficulty) const;
    const DRSettingFbmWave* GetWave(int dungeonsId, int difficulty) const;

    // All that cover it, in the table's order
    std::vector<const DRSettingFbmWaveEnemy*> GetWaveEnemies(int dungeonsId, int difficulty, int wave) const;  // from 1
    std::vector<const DRSettingFbmWorldEffect*> GetWorldEffect(int dungeonsId, int difficulty) const;
    std::vector<const DRSettingFbmBonus*> GetBonus(int dungeonsId, int difficulty) const;

    const DRSettingFbmEnemy* GetEnemy(int settingId) const { return enemies_.GetDataRow(settingId); }

private:
    Table<DRSettingFbmScene> scenes_{*this};
    Table<DRSettingFbmWave> waves_{*this};
    Table<DRSettingFbmWaveEnemy> waveEnemies_{*this};
    Table<DRSettingFbmEnemy> enemies_{*this};
    Table<DRSettingFbmWorldEffect> worldEffects_{*this};
    Table<DRSettingFbmBonus> bonuses_{*this};

    Groups<&DRSettingFbmScene::DungeonsId> scenesOf_{scenes_};
    Groups<&DRSettingFbmWave::DungeonsId> wavesOf_{waves_};
    Groups<&DRSettingFbmWaveEnemy::DungeonsId> waveEnemiesOf_{waveEnemies_};
    Groups<&DRSettingFbmWorldEffect::DungeonsId> worldEffectsOf_{worldEffects_};
    Groups<&DRSettingFbmBonus::DungeonsId> bonusesOf_{bonuses_};
};
REGISTER_DATA(DataSettingFbm);

}  // namespace kelvrax
