// A good of the booster page: its layout shows what it is, its class what it costs and whether the player has it.
//   class MiningSpeed final : public BoosterStoreItem { … };
// The page has a list for each ScriptName of the store's rows.
#pragma once

#include "data/tables/store/DataStore.h"
#include "framework/text/DateTimeUtility.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {

std::optional<std::int64_t> MillisecondsOf(const std::optional<DateTime>& time);

struct BoosterStoreData {
    const StoreData* StoreRow = nullptr;
};

class BoosterStoreItem : public ItemView<BoosterStoreData> {
protected:
    const StoreData& Row() const { return *Data().StoreRow; }
    void ShowPrice(Label& label) const;  // as the store has it
    void Buy() const;
};

}  // namespace kelvrax
