// What the stars of slimes cost and bring: odd ones open a place for a gift that is drawn by chance, even ones make
// the player's slimes stronger. Each slime does that by its rarity and level, too.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SlimeRows.h"

namespace kelvrax {

class DataSettingSlimeStarUpEntryLoader : public DataBase {
public:
    const DRSettingSlimeStarUpEntry* GetSettingSlimeStarUpEntryDtoById(int entryId) const {  // a gift; null: none
        return entries_.GetDataRow(entryId);
    }
    int GetSlimeStarUpUsedFragmentNum(int starLevel) const;  // for all stars up to this one
    std::set<int> GetSlimeStarUpEntrySocketIds(int starLevel) const;
    double GetBonus(const std::string& rarityLevel, int starLevel) const;

private:
    Table<DRSettingSlimeStarUpConfig> stars_{*this};
    Table<DRSettingSlimeStarUpEntry> entries_{*this};
};
REGISTER_DATA(DataSettingSlimeStarUpEntryLoader);

class DataSettingSlimeRarityBonus : public DataBase {
public:
    const DRSettingSlimeRarityBonus* GetSlimeRarityBonusByRarityLevel(const std::string& rarityLevel) const {
        return byRarity_.Find(rarityLevel);
    }

private:
    Table<DRSettingSlimeRarityBonus> rows_{*this};
    Index<&DRSettingSlimeRarityBonus::RarityLevel> byRarity_{rows_};
};
REGISTER_DATA(DataSettingSlimeRarityBonus);

}  // namespace kelvrax
