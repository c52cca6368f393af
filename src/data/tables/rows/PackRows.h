// The contents of packs and daily boxes, and the shops of the mini-games.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// Days is a separate column from Id, so a box's day count can't be taken from its Id here.
struct DRSettingDailyBox {
    int Id = 0;
    std::string Rewards;
    int Days = 0;
    FIELDS(Id, Rewards, Days)
};

// ProductId is an int here, as in the other packs below that have one, while DRStore and
// DRSlimeTownStore keep theirs as text. Comparing the two needs a conversion.
struct DRSettingDailyPack {
    int Id = 0;
    std::string Rewards;
    int ProductId = 0;
    FIELDS(Id, Rewards, ProductId)
};

struct DRSettingNewbiePack {
    int Id = 0;
    std::string Rewards;
    FIELDS(Id, Rewards)
};

// Discount is text, not a number, so it can't go into a price calculation as it stands.
struct DRSettingIceSlimeSpecialPackage {
    int Id = 0;
    std::string Name, TipDesr, Discount, Rewards;
    int ProductId = 0, SlimeId = 0;
    FIELDS(Id, Name, TipDesr, Discount, Rewards, ProductId, SlimeId)
};

struct DRTravelPackage {
    int Id = 0, GroupId = 0, Index = 0;
    std::string Rewards;
    int ProductId = 0;
    FIELDS(Id, GroupId, Index, Rewards, ProductId)
};

struct DRSettingSlimeTownPack {
    int Id = 0;
    std::string Name, Rewards;
    int ProductId = 0;
    FIELDS(Id, Name, Rewards, ProductId)
};

// GoodsInfo is kept as unparsed text. MaxPurchNum starts at 0, and the row itself gives that 0 no
// special meaning.
struct DRSettingMiniGameStore {
    int Id = 0;
    std::string MiniGameEnum, Name, Type, BindScript;
    int ItemId = 0;
    std::string GoodsInfo;
    int MaxPurchNum = 0;
    std::string CurrencyType;
    int StoreId = 0, Sort = 0;
    FIELDS(Id, MiniGameEnum, Name, Type, BindScript, ItemId, GoodsInfo, MaxPurchNum, CurrencyType, StoreId, Sort)
};

}  // namespace kelvrax
