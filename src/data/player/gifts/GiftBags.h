// What is in the bags of gift activities, wherever they come from: the table, or the server.
#pragma once

#include "data/player/gifts/GiftActivityVo.h"
#include "data/player/gifts/GiftBagDataManager.h"
#include "data/player/gifts/PurchaseLimits.h"

namespace kelvrax {

class GiftBags {
public:
    // Rows hold until the server sends others.
    static std::vector<const DRSettingGiftBag*> Of(int activityId);
    static const DRSettingGiftBag* Find(int bagId);
    static const DRSettingGiftBag* OfStore(int storeId);  // what the player buys as that row of the store

    static void Replace(int activityId, std::vector<RemoteGiftBagDto> sent);  // those that the server sent before go
    static const RemoteGiftBagDto* Sent(int bagId);                           // null: it is a row
    static bool AreSent(int activityId);

    // What is in it for everybody, without what the player chooses. No record: for who hasn't begun the activity.
    static std::vector<RewardsDto> SelectMaterials(const DRSettingGiftBag& bag, const MemberGiftActivityDo* record);
    static bool IsDaily(const GiftActivityVo& activity, int bagId);  // its limit is for a day, not for the activity
    static LimitedItem LimitOf(const GiftActivityVo& activity, int bagId);
};

}  // namespace kelvrax
