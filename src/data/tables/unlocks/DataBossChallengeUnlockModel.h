// When each boss of the boss challenge unlocks, in their order on its screen.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/UnlockRows.h"

namespace kelvrax {

// Keeps pointers to the table's rows in a list ordered by Sequence, from which both the full list
// and the search by boss are served. OnLoad rebuilds that list on each load; the rows themselves
// stay in the table.
class DataBossChallengeUnlockModel : public DataBase {
public:
    const std::vector<const DRBossChallengeUnlockModel*>& FindAll() const { return bosses_; }
    const DRBossChallengeUnlockModel* GetDRBossChallengeUnlockModelByBossId(int bossId) const {
        // If a boss has several rows, the one with the lowest Sequence is found.
        const auto found =
            std::find_if(bosses_.begin(), bosses_.end(), [&](const auto* row) { return row->BossId == bossId; });
        return found == bosses_.end() ? nullptr : *found;
    }

private:
    void OnLoad() override {
        // Without this a second load would keep the old pointers beside the new ones.
        bosses_.clear();
        for (const DRBossChallengeUnlockModel& row : rows_) bosses_.push_back(&row);
        std::stable_sort(bosses_.begin(), bosses_.end(),
                         [](const auto* a, const auto* b) { return a->Sequence < b->Sequence; });
    }

    Table<DRBossChallengeUnlockModel> rows_{*this};
    std::vector<const DRBossChallengeUnlockModel*> bosses_;
};
REGISTER_DATA(DataBossChallengeUnlockModel);

}  // namespace kelvrax
