// The monthly card and the super monthly card: each purchase is good for 30 more days. Cards go by their ids in the
// store.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/PassRows.h"

namespace kelvrax {

class DataSettingMonthlyCard : public DataBase {  // what cards bring, by their ids in the store
public:
    const DRSettingMonthlyCard* GetDRSettingMonthlyCard(int storeId) const { return cards_.Find(storeId); }

private:
    Table<DRSettingMonthlyCard> rows_{*this};
    Index<&DRSettingMonthlyCard::ProductId> cards_{rows_};
};
REGISTER_DATA(DataSettingMonthlyCard);

namespace MemberDataManager {

bool HasMonthlyCard();  // today, like the next
bool HasSuperMonthlyCard();
int GetMonthlyCardExpireDays(int storeId);  // whole days after today; below 0 without the card
int GameCoinPercent();                      // that cards and the town add to coins of battles
int doGameCoinAddition(int coins, int percent);

// The super card took the place of two older ones. Whoever has ever had it goes by it alone.
bool HasMiningPrivilege();
bool HasExpeditionPrivilege();
int GetDragonLairDailyFreeAttemptBonus(int dungeonId);

void SetMonthlyCardEventOrder(int storeId);
void CancelMonthlyCardEventOrder(int storeId);  // a refund takes 30 days from a card that still runs

}  // namespace MemberDataManager
}  // namespace kelvrax
