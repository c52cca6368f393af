// Everything that is sold: goods, chests and the pool of the daily shop.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// Four prices stand side by side: OriginalPrice, CurrentPrice, CurrentPriceCNS and
// CurrentRussiaPrice. The row doesn't choose among them, nor between ProductId and
// ProductIdNewServer, so the caller must. ItemId is an int, but ShopItemId, ConfirmAssetId and
// GetAssetId are text.
struct DRStore {
    int Id = 0;
    std::string Name, CNSName, Type, AFContentType;
    int ItemId = 0, Num = 0, ExtraNum = 0;
    std::string CurrencyType;
    double OriginalPrice = 0, CurrentPrice = 0, CurrentPriceCNS = 0, DiscountRate = 0;
    std::string ProductId, ProductIdNewServer;
    int IsSubscribe = 0;
    double RefreshTime = 0;
    std::string DisplayPos;
    int PageIndex = 0, Sort = 0;
    std::string Layout, ScriptName, ShopItemId, ConfirmAssetId, GetAssetId;
    double CurrentRussiaPrice = 0;
    int SaveRewards2Service = 0, Rewards4DB = 0;
    FIELDS(Id, Name, CNSName, Type, AFContentType, ItemId, Num, ExtraNum, CurrencyType, OriginalPrice, CurrentPrice,
           CurrentPriceCNS, DiscountRate, ProductId, ProductIdNewServer, IsSubscribe, RefreshTime, DisplayPos,
           PageIndex, Sort, Layout, ScriptName, ShopItemId, ConfirmAssetId, GetAssetId, CurrentRussiaPrice,
           SaveRewards2Service, Rewards4DB)
};

// The key columns put the ten first, KeyTenNum before KeyNum, while Gems comes before GemsTen. All
// four are ints, so a swap compiles without a word.
struct DRChest {
    int Id = 0;
    std::string Name, Type, OpenScript;
    double AdTime = 0;
    int Gems = 0, GemsTen = 0, KeyTenNum = 0, KeyNum = 0;
    std::string ProbData;
    FIELDS(Id, Name, Type, OpenScript, AdTime, Gems, GemsTen, KeyTenNum, KeyNum, ProbData)
};

// The two world and wave columns are text, unlike the WorldId and Wave ints of the unlock rows, so
// they need parsing before a comparison.
struct DRDailyShop {
    int Id = 0;
    std::string Description;
    int ItemId = 0, Num = 0;
    std::string CurrencyType;
    double CurrentPrice = 0;
    int Sort = 0;
    std::string UnlockWorldWave, DisabledWorldWave;
    FIELDS(Id, Description, ItemId, Num, CurrencyType, CurrentPrice, Sort, UnlockWorldWave, DisabledWorldWave)
};

struct DRSettingSlimeCelebrathonPack {
    int Id = 0, StoreId = 0;
    std::string Rewards;
    FIELDS(Id, StoreId, Rewards)
};

}  // namespace kelvrax
