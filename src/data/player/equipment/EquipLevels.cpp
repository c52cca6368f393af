#include "data/player/equipment/EquipLevels.h"

#include <climits>

#include "data/EnumMaterial.h"
#include "data/player/MemberCoins.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/EquipService.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/equipment/DataSettingEquipLv.h"

namespace kelvrax {
namespace {

struct LevelPrice {
    int material = 0;
    std::int64_t count = 0, coins = 0;

    LevelPrice With(const DRSettingEquipLv& level) const {
        return {level.MaterialId, count + level.NewMaterialNum, coins + level.NewCoin};
    }
    bool Covered() const { return Wallet::Covers(material, count) && Wallet::Covers(EnumMaterial::gold, coins); }
};

int Raise(const MemberEquipDto& piece, int most) {
    const int level = EquipController::GetEquipPartevelByQuality(piece.EquipmentPartId, piece.EquipmentQualityId);
    const int last = DataSettingEquipLv::FindMaxLevel(piece.EquipmentQualityId);
    int reached = level;
    LevelPrice price;
    for (const auto* row : GetData<DataSettingEquipLv>().FindEquipmentLvDtos(level, piece.EquipmentQualityId)) {
        if (reached == last || reached - level == most || !price.With(*row).Covered()) break;
        price = price.With(*row);
        ++reached;
    }
    if (reached == level) return 0;
    const AppMetricaDataDto metrica{"upgrade", "equip_window", "upgrade_equip",
                                    AppMetricaDataManager::getEquipNameStr(piece.EquipId), "material"};
    DBComponent::Transaction([&] {
        EquipController::SaveEquipPartLevel(piece.EquipmentPartId, reached);
        MaterialDataManager::SubtractMaterialCount(price.material, price.count, metrica);
        MemberDataManager::SubtractMemberCoin(price.coins, metrica);
        EquipService::TellTasksOfWorn();
    });
    SystemReports::Upgrade({"equip", AppMetricaDataManager::GetEquipmentActionEquipType(piece.EquipmentPartId)}, level,
                           reached,
                           SystemReports::Paid({{price.material, price.count}, {EnumMaterial::gold, price.coins}}));
    SystemReports::PowerUp("level_up");
    return reached;
}

}  // namespace

bool EquipLevels::CanEquipLevel(int level, int equipmentQualityId) {
    const auto* row = GetData<DataSettingEquipLv>().FindSettingEquipmentLvDto(level, equipmentQualityId);
    return row && level < DataSettingEquipLv::FindMaxLevel(equipmentQualityId) && LevelPrice().With(*row).Covered();
}

int EquipLevels::Upgradation(const MemberEquipDto& piece) {
    return Raise(piece, 1);
}

int EquipLevels::OneClickupgradation(const MemberEquipDto& piece) {
    return Raise(piece, INT_MAX);
}

std::vector<RewardsDto> EquipLevels::ReduceLevel(int partId) {
    const int best = partId * 100 + static_cast<int>(EquipmentQualityEnum::FANTASY2);  // it cuts no levels off
    const auto refund = EquipService::FindReduceLevel(EquipController::GetEquipPartevelByQuality(partId, best), best);
    if (!refund) return {};
    const AppMetricaDataDto from{"down", "equip_window", "down_equip", std::to_string(partId), "material"};
    Grant grant(from);
    grant.Add(refund->materialId, refund->materialNum);
    grant.With([&] {
        MemberDataManager::GiveBackCoin(refund->coin, from);
        EquipController::SaveEquipPartLevel(partId, 1);
    });
    std::vector<RewardsDto> back = grant.Commit();
    back.push_back(RewardUtil::GetMaterialReward(EnumMaterial::gold, refund->coin));
    return back;
}

}  // namespace kelvrax
