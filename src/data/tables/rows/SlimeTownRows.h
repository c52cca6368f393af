// The slime town's buildings, fountain, workshop and stores.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "data/tables/rows/Numbered.h"
#include "engine/record/Record.h"

namespace kelvrax {

// DefaultState is an int that starts at 0, so a row without a value can't be told from one that
// says 0.
struct DRSlimeTown {
    int Id = 0;
    std::string Name;
    int MaxLevel = 0;
    std::string UnlockDes, Des;
    int ItemId = 0;
    std::string NodeName, ScriptName;
    int DefaultState = 0, PopItemId = 0;
    FIELDS(Id, Name, MaxLevel, UnlockDes, Des, ItemId, NodeName, ScriptName, DefaultState, PopItemId)
};

// BuildingId and UpgradeLevel together say which building and level a row is about; Id is a column
// of its own. UpgradeWorldLevel and UnlockBuildingId are text while UpgradeTowerLevel and
// BuildingId are ints, so check which kind you hold before comparing.
struct DRSlimeTownLevel {
    int Id = 0, BuildingId = 0, UpgradeLevel = 0;
    std::string UpgradeWorldLevel;
    int UpgradeTowerLevel = 0;
    std::string UpgradeMaterial;
    double UpgradeTime = 0;
    int SkipDiamond = 0;
    std::string Output, Params, GainProps, UnlockBuildingId;
    FIELDS(Id, BuildingId, UpgradeLevel, UpgradeWorldLevel, UpgradeTowerLevel, UpgradeMaterial, UpgradeTime,
           SkipDiamond, Output, Params, GainProps, UnlockBuildingId)
};

struct DRSlimeTownPopMaterial {
    int Id = 0;
    std::string Name;
    int ItemId = 0, UpItemId = 0;
    FIELDS(Id, Name, ItemId, UpItemId)
};

// CoinCount is a double but FragmentMaterialCount an int, so a coin sum put into an int loses any
// fraction and may not fit.
struct DRSettingSlimeTownAlchemy {
    int Id = 0, Sort = 0;
    std::string Name, Rewards, SourceQuality;
    int FragmentMaterialCount = 0;
    double CoinCount = 0;
    FIELDS(Id, Sort, Name, Rewards, SourceQuality, FragmentMaterialCount, CoinCount)
};

struct DRSettingSlimeTownFountain {
    int Id = 0, UnlockLv = 0;
    std::string Describe;
    int SummonMaterialId = 0, BeliefValue = 0, IconItemId = 0;
    FIELDS(Id, UnlockLv, Describe, SummonMaterialId, BeliefValue, IconItemId)
};

// Three parallel sets of eight columns: coin, material and six rates. Use the same number in every
// getter to stay within one set: GetSummonCoin(2) belongs with GetNormalRate(2), which is also
// GetNormalRateAt(1). Numbers run from 1 to 3 and positions from 0 to 2; anything else throws.
struct DRSlimeTownBeliefLevel {
    int Id = 0, BeliefLevel = 0, MaxBeliefValue = 0, SummonCoin1 = 0, SummonMaterial1 = 0;
    double NormalRate1 = 0, GoodRate1 = 0, RareRate1 = 0, EpicRate1 = 0, LegendRate1 = 0, PermanentRate1 = 0;
    int SummonCoin2 = 0, SummonMaterial2 = 0;
    double NormalRate2 = 0, GoodRate2 = 0, RareRate2 = 0, EpicRate2 = 0, LegendRate2 = 0, PermanentRate2 = 0;
    int SummonCoin3 = 0, SummonMaterial3 = 0;
    double NormalRate3 = 0, GoodRate3 = 0, RareRate3 = 0, EpicRate3 = 0, LegendRate3 = 0, PermanentRate3 = 0;
    // FIELDS goes set by set, while each NUMBERED list below gathers one kind across the sets. A
    // fourth set would have to be added to all eight lists, because each list has its own count:
    // one left out would still report 3 and throw for number 4.
    FIELDS(Id, BeliefLevel, MaxBeliefValue, SummonCoin1, SummonMaterial1, NormalRate1, GoodRate1, RareRate1, EpicRate1,
           LegendRate1, PermanentRate1, SummonCoin2, SummonMaterial2, NormalRate2, GoodRate2, RareRate2, EpicRate2,
           LegendRate2, PermanentRate2, SummonCoin3, SummonMaterial3, NormalRate3, GoodRate3, RareRate3, EpicRate3,
           LegendRate3, PermanentRate3)
    NUMBERED(SummonCoin, SummonCoin1, SummonCoin2, SummonCoin3)
    NUMBERED(SummonMaterial, SummonMaterial1, SummonMaterial2, SummonMaterial3)
    NUMBERED(NormalRate, NormalRate1, NormalRate2, NormalRate3)
    NUMBERED(GoodRate, GoodRate1, GoodRate2, GoodRate3)
    NUMBERED(RareRate, RareRate1, RareRate2, RareRate3)
    NUMBERED(EpicRate, EpicRate1, EpicRate2, EpicRate3)
    NUMBERED(LegendRate, LegendRate1, LegendRate2, LegendRate3)
    NUMBERED(PermanentRate, PermanentRate1, PermanentRate2, PermanentRate3)
};

// MinValue, MaxValue and LimitValue are three separate doubles, and the row doesn't clamp one by
// another.
struct DRSlimeTownBuff {
    int Id = 0, TalentId = 0;
    std::string TalentAddType;
    double MinValue = 0, MaxValue = 0;
    std::string Describe;
    int BuffIconId = 0, BuffDuration = 0;
    std::string BuffQuality;
    double LimitValue = 0;
    FIELDS(Id, TalentId, TalentAddType, MinValue, MaxValue, Describe, BuffIconId, BuffDuration, BuffQuality, LimitValue)
};

// ProductId is text here but an int in DRSettingSlimeTownPack. MaxPurchNum and MaxWeeklyPurchNum
// are separate columns, so a check of one says nothing about the other.
struct DRSlimeTownStore {
    int Id = 0;
    std::string Name, Type, AFContentType, BindScript;
    int ItemId = 0, MaterialId = 0, Num = 0, ExtraNum = 0, MaxPurchNum = 0, MaxWeeklyPurchNum = 0, LimitService = 0;
    std::string CurrencyType;
    double OriginalPrice = 0, CurrentPrice = 0;
    std::string ProductId;
    double RefreshTime = 0;
    std::string DisplayPos;
    int PageIndex = 0, Sort = 0;
    FIELDS(Id, Name, Type, AFContentType, BindScript, ItemId, MaterialId, Num, ExtraNum, MaxPurchNum, MaxWeeklyPurchNum,
           LimitService, CurrencyType, OriginalPrice, CurrentPrice, ProductId, RefreshTime, DisplayPos, PageIndex, Sort)
};

}  // namespace kelvrax
