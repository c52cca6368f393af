// The monthly card and the super monthly card: each purchase is good for 30 more days. Cards go by their ids in the
// store.
#pragma once

namespace kelvrax::MemberDataManager {

bool HasMonthlyCard();  // today, like the next
bool HasSuperMonthlyCard();
int doGameCoinAddition(int coins);  // what cards and the town add to coins that a battle has brought

void SetMonthlyCardEventOrder(int storeId);
void CancelMonthlyCardEventOrder(int storeId);  // a refund takes 30 days from a card that still runs
void SetMonthlyCardClaim(int storeId);          // today's reward was taken

}  // namespace kelvrax::MemberDataManager
