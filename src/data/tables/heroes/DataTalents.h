// The talents, and what each of their levels is worth and costs.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/TalentRows.h"

namespace kelvrax {

class DataTalents : public DataBase {
public:
    const std::vector<DRTalents>& GetAllTalents() const { return rows_.GetAllDataRows(); }
    const DRTalents* GetTalentsInfoById(int talentId) const { return rows_.GetDataRow(talentId); }

private:
    Table<DRTalents> rows_{*this};
};
REGISTER_DATA(DataTalents);

// The levels of each talent, grouped by its id. The lookup and both totals compare level numbers
// and do not count positions, so the order within a group does not matter to them.
class DataSettingTalent : public DataBase {
public:
    const DRSettingTalent* GetSettingTalentDtoFromMap(int talentId, int talentLevel) const {  // null: no such level
        // A talent without rows has an empty group, so the search ends in null and the totals
        // below in 0.
        const auto& levels = levels_[talentId];
        const auto found = std::ranges::find(levels, talentLevel, &DRSettingTalent::TalnetLevel);
        return found == levels.end() ? nullptr : *found;
    }
    std::int64_t GetTotalCoinByTalent(int talentId, int maxLevel) const {  // from the first level up to this one
        std::int64_t coins = 0;
        // The coins of maxLevel itself are left out: with 10, 20 and 30 coins at levels 1 to 3, a
        // maxLevel of 3 gives 30.
        for (const DRSettingTalent* row : levels_[talentId])
            if (row->TalnetLevel < maxLevel) coins += row->Coins;
        return coins;
    }
    std::int64_t GetTotalSilverByTalent(int talentId, int above, int upTo) const {  // of the levels between
        std::int64_t silver = 0;
        // Here the upper level counts and the lower one does not: above 1 and up to 3 takes the
        // silver of levels 2 and 3. The bounds differ from those of the coins, so the two loops
        // cannot share a condition.
        for (const DRSettingTalent* row : levels_[talentId])
            if (row->TalnetLevel > above && row->TalnetLevel <= upTo) silver += row->Silvers;
        return silver;
    }

private:
    Table<DRSettingTalent> rows_{*this};
    Groups<&DRSettingTalent::TalentId> levels_{rows_};
};
REGISTER_DATA(DataSettingTalent);

class DataSettingTalentUnlock : public DataBase {  // the tiers in which talents are bought
public:
    const std::vector<DRSettingTalentUnlock>& GetAllTiers() const { return rows_.GetAllDataRows(); }
    const DRSettingTalentUnlock* FindSettingTalentUnlockByUnlockId(int unlockId, const std::string& category) const {
        // Id and category have to match together; the first such row in the table is taken, and
        // null means there is none.
        for (const DRSettingTalentUnlock& tier : rows_)
            if (tier.UnlockId == unlockId && tier.TalentCategory == category) return &tier;
        return nullptr;
    }

private:
    Table<DRSettingTalentUnlock> rows_{*this};
};
REGISTER_DATA(DataSettingTalentUnlock);

class DataSettingResetTalents : public DataBase {
public:
    const std::vector<DRSettingResetTalents>& FindAllSetting() const { return rows_.GetAllDataRows(); }

private:
    Table<DRSettingResetTalents> rows_{*this};
};
REGISTER_DATA(DataSettingResetTalents);

}  // namespace kelvrax
