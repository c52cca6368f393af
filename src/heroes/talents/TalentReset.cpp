// Takes the levels of all talents back, for the gold that they have cost.
#include "data/EnumMaterial.h"
#include "data/player/DragonGuideRecord.h"
#include "data/player/MemberCoins.h"
#include "data/player/materials/MaterialsController.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/talents/Talents.h"
#include "data/tables/heroes/DataTalents.h"
#include "engine/app/Events.h"
#include "framework/events/HeroEvents.h"
#include "heroes/talents/TalentController.h"
#include "net/archive/BuiltinDataComponent.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

using MemberDataManager::Talents;

constexpr int FirstOfDragons = 1051, LastOfDragons = 1062;

void LeaveDragon() {
    DragonGuide::Change([](DragonGuideRecord& guide) { guide.SelectDragon = 0; });
    for (int talent = FirstOfDragons; talent <= LastOfDragons; ++talent) MemberDataManager::DeleteTalent(talent);
}

void LowerAll() {
    std::vector<int> raised;
    for (const auto& [id, talent] : Talents::All())
        if (talent.TalentLevel > 1) raised.push_back(talent.TalentId);
    for (const int talent : raised) MemberDataManager::SetTalent(talent, 1);
}

class ResetCard final : public MaterialUse {
    bool Takes(int materialId) const override { return materialId == EnumMaterial::ResetTalentCard; }
    bool Use(int, const AppMetricaDataDto& metrica) const override {
        if (TalentController::reSetTanentBackAllCoin() < 1) {
            ShowTip("No Talents available to reset. Cannot use.");
            return false;
        }
        const std::int64_t coins = TalentController::DoResetTalentByCard(metrica);
        DBComponent::AfterCommit([coins] { ShowRewards({RewardUtil::GetMaterialReward(EnumMaterial::gold, coins)}); });
        return true;
    }
};
REGISTER_INSTANCE(MaterialUse, ResetCard);

}  // namespace

std::int64_t TalentController::reSetTanentBackAllCoin() {
    std::int64_t coins = 0;
    for (const auto& [id, talent] : Talents::All())
        coins += GetData<DataSettingTalent>().GetTotalCoinByTalent(talent.TalentId, talent.TalentLevel);
    return coins;
}

std::int64_t TalentController::DoResetTalentByCard(const AppMetricaDataDto& metrica) {
    const std::int64_t coins = reSetTanentBackAllCoin();
    DBComponent::Together([&] {
        if (DragonGuide::Get().SelectDragon > 0) LeaveDragon();
        LowerAll();
        MemberDataManager::AddMemberCoin(coins, metrica);
        DBComponent::AfterCommit([] {
            engine::Fire(ReSetTalentRefreshUIEventArgs{});
            BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
        });
    });
    return coins;
}

}  // namespace kelvrax
