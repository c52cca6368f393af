// What the stars of slimes cost and bring: odd ones open a socket for a core that is drawn by chance, even ones make
// the player's slimes stronger. Each slime does that by its rarity and level, too.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SlimeRows.h"

namespace kelvrax {

NAMED_ENUM(SlimeStarUpEntryQualityEnum, Common = 1, Good, Rare, Epic, Legend, Myth)

class DataSettingSlimeStarUpEntryLoader : public DataBase {
public:
    using Star = DRSettingSlimeStarUpConfig;
    using Core = DRSettingSlimeStarUpEntry;

    const Star* GetSettingSlimeStarUpConfigDto(int levelIndex) const { return stars_.GetDataRow(levelIndex); }
    const Star* GetSettingSlimeStarUpConfigDto(std::string_view rewardType, int socketId) const;
    std::vector<const Star*> GetSettingSlimeStarUpConfigDtos(std::string_view rewardType) const;  // "Entry", "Bonus"
    int GetMaxStarLevel() const;
    int GetSlimeStarUpUsedFragmentNum(int starLevel) const;  // for all stars up to this one
    std::set<int> GetSlimeStarUpEntrySocketIds(int starLevel) const;
    double GetBonus(const std::string& rarityLevel, int starLevel) const;  // of all stars up to this one
    static double GetBonusOf(const Star& star, const std::string& rarityLevel);
    static double GetChanceOf(const Star& star, SlimeStarUpEntryQualityEnum quality);

    const Core* GetSettingSlimeStarUpEntryDtoById(int entryId) const { return entries_.GetDataRow(entryId); }
    std::vector<const Core*> GetSettingSlimeStarUpEntryDtos(SlimeStarUpEntryQualityEnum quality) const;  // to draw from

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
