/*
 * Takes talents back to level 1 and returns the gold spent on them, as the effect of a reset card.
 * DoResetTalentByCard counts the gold, then drops the dragon, lowers the levels and pays back
 * within one DBComponent::Together. What others see of it, such as reports, events, reward windows
 * and the save, is put off with AfterCommit. The pack that brings such cards is delivered here
 * too.
 */
#include "heroes/talents/TalentReset.h"

#include <map>

#include "data/EnumMaterial.h"
#include "data/player/DragonGuideRecord.h"
#include "data/player/MemberCoins.h"
#include "data/player/materials/MaterialsController.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/talents/TalentController.h"
#include "data/player/talents/Talents.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/heroes/DataTalents.h"
#include "engine/app/Events.h"
#include "framework/events/HeroEvents.h"
#include "heroes/talents/Dragons.h"
#include "heroes/talents/TalentService.h"
#include "net/archive/BuiltinDataComponent.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

using MemberDataManager::Talents;

// The material whose Child lists what the pack holds.
constexpr int Pack = 10021;

std::int64_t reSetTanentBackAllCoin() {
    std::int64_t coins = 0;
    for (const auto& [id, talent] : Talents::All())
        coins += GetData<DataSettingTalent>().GetTotalCoinByTalent(talent.TalentId, talent.TalentLevel);
    return coins;
}

// Former levels are noted before they are overwritten, because the report needs them. Talents at
// level 1 have nothing to lose and are neither written nor reported.
void LowerAll() {
    std::map<int, int> before;
    for (const auto& [id, talent] : Talents::All())
        if (talent.TalentLevel > 1) before.emplace(talent.TalentId, talent.TalentLevel);
    for (const auto& [talent, level] : before) MemberDataManager::SetTalent(talent, 1);
    // Takes a copy of the map, since this runs when LowerAll() may have returned. Reading the
    // talents afterwards gives the report their new levels.
    DBComponent::AfterCommit([before] {
        for (const MemberTalentDto& talent : TalentController::GetMemberTalentDtos())
            if (const auto was = before.find(talent.Talent->Id); was != before.end())
                TalentService::talent_action("reset", talent, 0, was->second);
    });
}

void GivePack(const PaidGoods& goods) {
    const AppMetricaDataDto metrica{"buy", "shop_window", "reset_talent", "reset_talent", "material"};
    const auto rewards = RewardUtil::ReviceReward(RewardUtil::Read(GetData<DataMaterials>().GetMaterial(Pack)->Child),
                                                  metrica, "ResetTalents." + goods.orderId);
    DBComponent::AfterCommit([rewards] {
        ShowRewards(rewards);
        BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
    });
}
REGISTER_GOODS(ResetTalents, GivePack);

class ResetCard final : public MaterialUse {
    bool Takes(int materialId) const override { return materialId == EnumMaterial::ResetTalentCard; }
    bool Use(int, const AppMetricaDataDto& metrica) const override {
        // With no gold to give back, the use is refused before anything changes.
        if (reSetTanentBackAllCoin() < 1) {
            ShowTip("No Talents available to reset. Cannot use.");
            return false;
        }
        const std::int64_t coins = DoResetTalentByCard(metrica);
        DBComponent::AfterCommit([coins] { ShowRewards({RewardUtil::GetMaterialReward(EnumMaterial::gold, coins)}); });
        return true;
    }
};
REGISTER_INSTANCE(MaterialUse, ResetCard);

}  // namespace

std::int64_t DoResetTalentByCard(const AppMetricaDataDto& metrica) {
    // Counted first: both losing the dragon and LowerAll() change the levels that this sum is made
    // from.
    const std::int64_t coins = reSetTanentBackAllCoin();
    DBComponent::Together([&] {
        if (DragonGuide::Get().SelectDragon > 0) Dragon::OnReDragon();
        LowerAll();
        MemberDataManager::GiveBackCoin(coins, metrica);
        // Waits for the commit, so that the screens refresh from the finished state and the save
        // contains it.
        DBComponent::AfterCommit([] {
            engine::Fire(ReSetTalentRefreshUIEventArgs{});
            BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
        });
    });
    return coins;
}

}  // namespace kelvrax
