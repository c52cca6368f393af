// What the store answers and what has been bought: offers hide, buttons unlock, purchase forms close.
#pragma once

#include <string>
#include <vector>

namespace kelvrax {

struct IAPSkuItem;
struct RewardsDto;

struct InitIAPEventArgs {
    bool Result = false;
};
struct InitProductEventArgs {
    bool Result = false;
    std::vector<IAPSkuItem> SkuItems;
    bool IsSubs = false;
};
struct PurchaseOverEventArgs {
    int Type = 0;  // 0: cancelled
};
struct PurchaseFailedEventArgs {
    std::string ProductId;
    int FailedType = 0;
};
struct PurchaseCommonEventArgs {
    std::string UserData;  // the product's store type, "RemoveAds"
};
struct PurchaseChapterEventArgs {
    int ChapterIndex = 0;
    std::string Mode;  // empty: unknown
};
struct PurchaseDiamondFundEventArgs {
    int StoreId = 0;
};
struct PurchaseTravelPackageEventArgs {
    int StoreId = 0;
};
struct PurchaseBattlePassEventArgs {};
struct PurchasePassUltimateEventArgs {};
struct PurchaseAdventurePrivilegeCardEventArgs {};
struct PurchaseAutoBattleCardEventArgs {};
struct AutoBattleTicketGrantedEventArgs {};  // today's came from the server
struct PurchaseMiningEventArgs {};
struct MiniGamePurchaseEventArgs {};
struct MemberFirstBuyCrystalEventArgs {};
struct MemberFirstRechargeEventArgs {};
struct FirstRechargeEventArgs {};
struct PurchaseBalancyItemEventArgs {
    std::string OrderId, ProductId, PurchaseToken, Receipt;
};
struct SyncBalancyBuyPush {
    std::string OfferUnnyId, ProductId, OrderId, PurchaseToken, Receipt;
};

// A bag of a gift activity was taken, however it was paid; screens show themselves anew then.
struct GiftBuySuccessEventArgs {
    int GiftActId = 0;
    int GiftBagId = 0;  // 0: the whole activity was bought
};
struct GiftPopupCloseEventArgs {  // the player has seen what came
    int ActId = 0;
    std::vector<RewardsDto> Rewards;
};

// Offers and packs
struct AngelSlimeSpecialPackageEventArgs {};
struct ElecSlimeSpecialPackageEventArgs {};
struct IceSlimeSpecialPackageEventArgs {};
struct NeprusSpecialPackageEventArgs {};
struct VinomeraSpecialPackageEventArgs {};
struct NewbiePackEventArgs {};
struct MiningSlimeSpecialPackageEventArgs {
    std::vector<RewardsDto> RewardsDtos;
};
struct SlimeCelebrationPackEventArgs {};
struct RefreshSlimeTownPackEventArgs {};
struct CloseSlimeTownPackEventArgs {};
struct CloseSpecialOffersEventArgs {};
struct HideHomeIconButtonEventArgs {
    int BizId = 0;  // the offer that sold out
};

}  // namespace kelvrax
