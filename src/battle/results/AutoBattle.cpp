#include "battle/results/AutoBattle.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/results/BattleLoot.h"
#include "commerce/AutoBattleCardController.h"
#include "data/player/GameInfo.h"
#include "data/player/Value.h"
#include "data/player/Worlds.h"
#include "data/player/materials/MaterialDropDailyLimitHelper.h"
#include "data/player/materials/Wallet.h"
#include "data/player/profile/MemberGameScheduleService.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/AutoBattleCards.h"
#include "engine/motion/Completion.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UIDialog.h"

namespace kelvrax {
namespace {

constexpr int RefiningStone = 5005;
constexpr std::array NoMultipleMaterials = {50121, 50122, 50132, 50133};
const Value<int> Battles{"auto.bt.c"};

int Grantable(const std::string& key, int count) {
    return GetUpdateCanGrantCount(key, count, MaterialDailyLimitSource::AutoBattle);
}

// Who plays without adverts gets half of the coins on top, as if watching one; with a card all comes twice.
BattleRewardItem More(const BattleRewardItem& won, std::int64_t coins) {
    BattleRewardItem more;
    if (GameInfo::Get().HaveRemoveAdsGoods) more.CoinNum += coins / 2;
    if (!AutoBattleCardController::IsAutoBattleCardValid()) return more;
    more.CoinNum += coins;
    for (const auto& [material, count] : won.Materials) {
        if (std::ranges::find(NoMultipleMaterials, material) != NoMultipleMaterials.end()) continue;
        const int granted = Grantable(DropKey(material), count);
        if (granted < 1) continue;
        more.Materials[material] = granted;
        if (material == RefiningStone)
            GameInfo::Change([&](GameInfoDto& game) { game.WorldGameEnemyMaterialRefinedStoneDropCount += granted; });
    }
    for (const DRSettingEquipmentQuality* piece : won.Equips)
        if (Grantable(DropKey(*piece), 1) > 0) more.Equips.push_back(piece);
    return more;
}

engine::Task<Payment> TakeTicket() {
    const NetWait wait(0.5f);
    auto ticket = co_await AutoBattleCardController::UseAutoBattleTicket(1, "auto_battle");
    co_return std::move(ticket);
}

engine::Task<> AskToRetry() {
    engine::Completion<> again;
    const auto dialog = OpenUIForm(EnumUIForm::Disconnect,
                                   UIDialogPro{.CallConfirm = [again] { again.Set(); },
                                               .TextConfirm = "Retry",
                                               .TextTitle = "Tips",
                                               .TextContent = "No internet connection.Please connect and retry!"});
    if (dialog) co_await again;
}

}  // namespace

engine::Task<UIGameOverFormOpenParam> BeginSave4AutoBattle(UIGameOverFormOpenParam result) {
    if (result.Type == EnumGameOverType::Leave || !AutoBattleCardController::ShouldAutoBattle()) co_return result;
    auto saved = co_await ProcessAutoBattleRewards(std::move(result));
    co_return std::move(saved);
}

engine::Task<UIGameOverFormOpenParam> ProcessAutoBattleRewards(UIGameOverFormOpenParam result) {
    const BattleRewardItem won = result.levelControl ? result.levelControl->Won() : BattleRewardItem();
    for (int tries = 1;; ++tries) {
        Payment ticket = co_await TakeTicket();
        if (ticket.Missing()) co_return result;  // the last one is gone: the player goes on by hand
        if (ticket) {
            auto more = std::make_shared<BattleRewardItem>();
            ticket.Use([&] {
                MemberDataManager::CheckWorldGameEnemyEquipsDropCountReSet();
                *more = More(won, result.CoinNum);
                AutoBattleCardDataManager::AddToClaims({{}, "", RewardUtil::ToConfigStr(ToRewards(*more))});
                Battles.Set(Battles.Get() + 1);
                AutoBattleCardController::Count(1);
            });
            result.ExtraReward = std::move(more);
            result.AutoBattle = true;
            co_return result;
        }
        if (tries > 1) co_await AskToRetry();
    }
}

engine::Task<> ShowChapterResult(UIGameOverFormOpenParam result, bool harder) {
    auto saved = co_await BeginSave4AutoBattle(std::move(result));
    const bool won = saved.Type == EnumGameOverType::Success;
    MemberGameScheduleService::RecordMemberGameSchedule(won, saved.WorldId, saved.CoinNum + saved.ExtraCoin());
    const EnumUIForm form = won ? (harder ? EnumUIForm::MultiModeGameOverSuccess : EnumUIForm::GameOverSuccess)
                                : (harder ? EnumUIForm::MultiModeGameOver : EnumUIForm::GameOver);
    OpenUIForm(form, std::move(saved));
}
std::int64_t UIGameOverFormOpenParam::ExtraCoin() const {
    return ExtraReward ? ExtraReward->CoinNum : 0;
}

void DoAutoPlay() {
    engine::Fire(AutoPlayEventArgs{});
}

}  // namespace kelvrax
