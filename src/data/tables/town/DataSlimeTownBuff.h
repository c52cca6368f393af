// What the town's fountain can grant.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SlimeTownRows.h"

namespace kelvrax {

class DataSlimeTownBuff : public DataBase {
public:
    const DRSlimeTownBuff* Get(int buffId) const { return byId_.Find(buffId); }

    // Of a blessing for good. When its own row is about something else by now, any other of that talent.
    const DRSlimeTownBuff* GetPermanentBuffConfig(int buffId, int talentId) const {
        const auto fits = [talentId](const DRSlimeTownBuff& row) {
            return row.BuffQuality == "60" && row.TalentId == talentId;
        };
        if (const DRSlimeTownBuff* row = Get(buffId); row && fits(*row)) return row;
        for (const DRSlimeTownBuff& row : rows_)
            if (fits(row)) return &row;
        return nullptr;
    }

    std::vector<const DRSlimeTownBuff*> GetAllPermanentBuffs() const {  // in the table's order
        std::vector<const DRSlimeTownBuff*> lasting;
        for (const DRSlimeTownBuff& row : rows_)
            if (row.BuffQuality == "60") lasting.push_back(&row);
        return lasting;
    }

private:
    Table<DRSlimeTownBuff> rows_{*this};
    Index<&DRSlimeTownBuff::Id> byId_{rows_};
};
REGISTER_DATA(DataSlimeTownBuff);

}  // namespace kelvrax
