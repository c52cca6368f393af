// Equipment, its sets and entries, the forge, and the runes.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "data/tables/rows/Numbered.h"
#include "engine/record/Record.h"

namespace kelvrax {

struct DRSettingEquip {
    int Id = 0;
    std::string EquipName, EquipDesr;
    int EquipmentSetId = 0, EquipmentPartId = 0;
    FIELDS(Id, EquipName, EquipDesr, EquipmentSetId, EquipmentPartId)
};

// Part, level and quality choose the row, and no single piece is named. Two pieces for the same
// part therefore have the same Attack and Health at the same level and quality.
struct DRSettingEquipLv {
    int Id = 0, EquipmentPartId = 0, EquipmentLv = 0, Quality = 0;
    double Attack = 0, Health = 0;
    // There are two sets of amounts, MaterialNum with Coin and NewMaterialNum with NewCoin, but
    // only one MaterialId. Take both amounts from the same set.
    int MaterialNum = 0, MaterialId = 0, Coin = 0, NewMaterialNum = 0, NewCoin = 0;
    FIELDS(Id, EquipmentPartId, EquipmentLv, Quality, Attack, Health, MaterialNum, MaterialId, Coin, NewMaterialNum,
           NewCoin)
};

struct DRSettingEquipmentQuality {
    int Id = 0, EquipmentId = 0;
    // The quality is text here and an int in DRSettingEquipLv, so going from one to the other
    // needs a conversion.
    std::string EquipmentQuality;
    int EquipmentDroppedAsset = 0, EquipmentPackageAsset = 0, EquipmentWearingAsset = 0;
    std::string AdditionalAttributeIds, AdditionalAllAttributeIds;
    // SuperLevel and EquipmentQuality appear together in DRSettingEquipDismantle too, so it takes
    // both, not the quality alone, to find what a piece yields.
    int EquipmentBoxDroppedAsset = 0, EquipmentIconItem = 0, ExtractState = 0, SuperLevel = 0;
    FIELDS(Id, EquipmentId, EquipmentQuality, EquipmentDroppedAsset, EquipmentPackageAsset, EquipmentWearingAsset,
           AdditionalAttributeIds, AdditionalAllAttributeIds, EquipmentBoxDroppedAsset, EquipmentIconItem, ExtractState,
           SuperLevel)
};

struct DRSettingEquipmentAdditionalAttribute {
    int Id = 0, TalentId = 0;
    std::string TalentAddType;
    double TalentAttribute = 0;
    std::string Describe;
    int SlimeTalentIconId = 0;
    FIELDS(Id, TalentId, TalentAddType, TalentAttribute, Describe, SlimeTalentIconId)
};

// The numbers are 2 and 4, with no 1 or 3, so a place in a NUMBERED list is not the number:
// Variable4 is second in its list. The two GameMode members have their number in the middle of the
// name and are in no such list.
struct DRSettingEquipmentSet {
    int Id = 0;
    std::string SetName, Variable2, Inactive2GameMode, Variable4, Inactive4GameMode, Desc2, Desc4;
    FIELDS(Id, SetName, Variable2, Inactive2GameMode, Variable4, Inactive4GameMode, Desc2, Desc4)
    NUMBERED(Variable, Variable2, Variable4)
    NUMBERED(Desc, Desc2, Desc4)
};

struct DRSettingEquipmentDetail {
    int Id = 0, EquipmentQualityId = 0, EquipmentId = 0;
    FIELDS(Id, EquipmentQualityId, EquipmentId)
};

// There is no separate column for the forge's level, so Id is all that tells one level from
// another.
struct DRSettingEquipForgeLv {
    int Id = 0;
    // Sums of these need 64 bits as well: ten levels at 300 million coins make 3000000000, which
    // is more than an int holds.
    std::int64_t UpgradeExp = 0, UpgradeCoin = 0, ForgeCoin = 0;
    int ForgeFragment = 0, ForgeMaterial = 0;
    // The row does not make these seven rates add up to any total, so a draw must either sum them
    // itself or rely on the table.
    double RateCommon = 0, RateGood = 0, RateRare = 0, RateEpic = 0, RateLegend = 0, RateSEpic = 0, RateSLegend = 0;
    FIELDS(Id, UpgradeExp, UpgradeCoin, ForgeCoin, ForgeFragment, ForgeMaterial, RateCommon, RateGood, RateRare,
           RateEpic, RateLegend, RateSEpic, RateSLegend)
};

// Four pairs lie side by side, and the number joins them: InsCount3 belongs to InsPool3. Code that
// walks the two NUMBERED lists must use the same number in both.
struct DRSettingEquipDismantle {
    int Id = 0;
    std::string EquipmentQuality;
    int SuperLevel = 0, FragmentCount = 0, InsPool1 = 0, InsCount1 = 0, InsPool2 = 0, InsCount2 = 0, InsPool3 = 0,
        InsCount3 = 0, InsPool4 = 0, InsCount4 = 0;
    std::string RuneQuality;
    FIELDS(Id, EquipmentQuality, SuperLevel, FragmentCount, InsPool1, InsCount1, InsPool2, InsCount2, InsPool3,
           InsCount3, InsPool4, InsCount4, RuneQuality)
    NUMBERED(InsPool, InsPool1, InsPool2, InsPool3, InsPool4)
    NUMBERED(InsCount, InsCount1, InsCount2, InsCount3, InsCount4)
};

struct DRSettingInscriptionPool {
    int Id = 0;
    std::string Comments;
    // These six do not line up with the forge's seven rates: there is a Myth here, but no SEpic or
    // SLegend. Match them by name, not by position.
    double InsRateCommon = 0, InsRateGood = 0, InsRateRare = 0, InsRateEpic = 0, InsRateLegend = 0, InsRateMyth = 0;
    FIELDS(Id, Comments, InsRateCommon, InsRateGood, InsRateRare, InsRateEpic, InsRateLegend, InsRateMyth)
};

struct DRSettingInscription {
    int Id = 0;
    // BodyPartId is text, whereas EquipmentPartId on the equipment rows is an int, so the two
    // cannot be compared directly.
    std::string Quality, BodyPartId, Attribution, Describe, Comments;
    FIELDS(Id, Quality, BodyPartId, Attribution, Describe, Comments)
};

}  // namespace kelvrax
