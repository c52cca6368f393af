// What guild, cards and blessings let the player do better, summed over all of them. Each is a PrivilegeSource.
#pragma once

#include "data/player/talents/MemberFortressDto.h"
#include "data/tables/DataComponent.h"
#include "data/tables/rows/PassRows.h"
#include "framework/storage/StoredRecord.h"

namespace kelvrax {

NAMED_ENUM(PrivilegeType, AdditionalAttribute, OfflineChestTime, GuildShopDiscount, DailyFreeDraw, GameExpPerWave,
           ForgingEXPGain, FaithValueGain, LuckIncrease, GameMaterialDropRate, GameGoldDropRate, GameEquipmentDropRate,
           RuneRerollCost, BlacksmithForgingCost, PermanentBuffDrawAddition, CrystalVeinYield, SlimeCoreRerollCost,
           ExpeditionTaskTime, ExpeditionTaskNum, DailyShopDiscount)

struct PrivilegeData {
    kelvrax::PrivilegeType PrivilegeType{};
    std::string Variable;   // whole numbers, mostly percents; discounts are factors
    std::string AssetPath;  // the picture's asset
    FIELDS(PrivilegeType, Variable, AssetPath)
};

struct AdditionalAttributeParam {  // the Variable of an AdditionalAttribute
    std::int32_t TalenId = 0;      // of the battle's attributes
    std::string TalentAddType;     // AddValue or AddScale
    double TalentAttribute = 0;
    FIELDS(TalenId, TalentAddType, TalentAttribute)
};

class DataPrivilege : public DataBase {
public:
    const std::vector<DRSettingPrivilege>& All() const { return rows_.GetAllDataRows(); }
    std::vector<const DRSettingPrivilege*> GetAllConfigDatasBySource(std::string_view source) const;
    const std::vector<PrivilegeData>& Of(const DRSettingPrivilege& row) const { return privileges_.at(row.Id); }

private:
    void OnLoad() override;

    Table<DRSettingPrivilege> rows_{*this};
    std::map<int, std::vector<PrivilegeData>> privileges_;
};
REGISTER_DATA(DataPrivilege);

class PrivilegeControl {
public:
    // What is in force now, in the table's order. No source: of all.
    static std::vector<PrivilegeData> GetEffectivePrivilegeDatas(PrivilegeType type, std::string_view source = "");
    static bool Has(PrivilegeType type) { return !GetEffectivePrivilegeDatas(type).empty(); }
    static int GetEffectivePrivilegeValueByType(PrivilegeType type);
    static float GetEffectivePrivilegeRateByType(PrivilegeType type) {  // of percents
        return static_cast<float>(GetEffectivePrivilegeValueByType(type)) / 100;
    }
    // What privileges that change a price, by whole percents, make of it; rounded up.
    static std::int64_t Reprice(PrivilegeType type, std::int64_t price) {
        return (price * std::max(0, 100 + GetEffectivePrivilegeValueByType(type)) + 99) / 100;
    }
    static double GetDiscount(PrivilegeType type);                // of a shop: the factor of its prices, 1 without any
    static std::vector<FortressRaise> GetAdditionalAttributes();  // of the player's slimes in battle
};

// What a wheel of blessings has brought, for the rest of the server's day. One a wheel.
struct PrivilegeDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_PrivilegeDto";
    std::int32_t PrivilegeId = 0;  // its row
    std::string PrivilegeSource, PrivilegeType;
    std::string ExpiryDate;  // Unix seconds
    FIELDS_AFTER(StoredRecord, PrivilegeId, PrivilegeSource, PrivilegeType, ExpiryDate)
};

class Blessings {
public:
    static void Set(const DRSettingPrivilege& row);             // in place of what the same wheel brought before
    static const PrivilegeDto* Today(std::string_view source);  // none: the wheel wasn't turned today
};

}  // namespace kelvrax
