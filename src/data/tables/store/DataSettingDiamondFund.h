// The steps of the diamond funds.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/PassRows.h"

namespace kelvrax {

class DataSettingDiamondFund : public DataBase {
public:
    using Row = DRSettingDiamondFund;

    const std::vector<Row>& GetAll() const { return steps_.GetAllDataRows(); }
    const Row* Find(int id) const { return steps_.GetDataRow(id); }
    const Row* FindByStoreId(int storeId) const { return byProduct_.Find(storeId); }  // the first of its stage
    // Rows come in the order of the table and point into it; an unknown fund or stage gives an
    // empty list.
    std::vector<const Row*> GetStageRows(int fund, int stage) const {
        std::vector<const Row*> rows;
        for (const Row& row : GetAll())
            if (row.FundType == fund && row.Stage == stage) rows.push_back(&row);
        return rows;
    }
    int GetMaxStage(int fund) const {
        // Starting from 1 means that a fund without rows reports stage 1, not 0. Stages 1, 3, 2
        // give 3, whatever their order.
        int last = 1;
        for (const Row& row : GetAll())
            if (row.FundType == fund) last = std::max(last, row.Stage);
        return last;
    }

private:
    Table<Row> steps_{*this};
    // Several steps can carry one StoreId, so the index is told to accept repeats and keep the
    // first. It reads steps_, which must be declared before it.
    Index<&Row::StoreId> byProduct_{steps_, Repeated::FirstCounts};
};
REGISTER_DATA(DataSettingDiamondFund);

}  // namespace kelvrax
