// What enemies drop, and how much of it counts a day.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/EnemyDropRows.h"

namespace kelvrax {

struct DropItem {
    int Id = 0, Count = 0;
    int Probability = 0, ProbabilityBase = 0;  // so many times of so many
};

struct EnemyDataDropItem {
    std::vector<DropItem> CoinList, MaterialsList, EquipsList, EquipSetsList;

    // What each boss drops in any case, and what may come on top. None: both are empty.
    static std::pair<EnemyDataDropItem, EnemyDataDropItem> SplitBossChallengeDropItem(const EnemyDataDropItem* source);
};

class DataEnemyDropItem : public DataBase {
public:
    const EnemyDataDropItem* GetEnemyDataDropItem(int id) const;  // null when there is none
    int GetRandomEquipQualityIdBySetId(int setId) const;          // -1: the set has none
    const DREnemyDropItemLimit* GetDropLimit(const std::string& key) const { return limits_.Find(key); }
    std::vector<std::string> GetMaterialDropLimitItemKeys() const;

    static std::vector<DropItem> ParseDropItems(std::string_view config);  // "1003,50,1,1#1001,2,30,100"

private:
    void OnLoad() override;

    Table<DREnemyDropItemGroups> groupRows_{*this};
    Table<DREnemyDropItems> rows_{*this};
    Table<DREnemyDropEquipSet> setRows_{*this};
    Table<DREnemyDropItemLimit> limitRows_{*this};
    Index<&DREnemyDropItemGroups::GroupKey> groups_{groupRows_, Repeated::FirstCounts};
    Index<&DREnemyDropItemLimit::ItemKey> limits_{limitRows_, Repeated::LastCounts};
    std::unordered_map<int, EnemyDataDropItem> drops_;
    std::unordered_map<int, std::vector<int>> equipSets_;
};
REGISTER_DATA(DataEnemyDropItem);

}  // namespace kelvrax
