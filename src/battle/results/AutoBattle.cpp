#include "battle/results/AutoBattle.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/results/BattleLoot.h"
#include "data/player/Collection.h"
#include "data/player/GameInfo.h"
#include "data/player/Value.h"
#include "data/player/Worlds.h"
#include "data/player/materials/MaterialDropDailyLimitHelper.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/Wallet.h"
#include "data/player/profile/MemberGameScheduleService.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/AutoBattleCards.h"
#include "engine/base/Log.h"
#include "engine/motion/Waits.h"
#include "framework/storage/StoreNowOrLater.h"
#include "store/AutoBattleCardController.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/NetLoading.h"

namespace kelvrax {
namespace {

constexpr std::array NoMultipleMaterials = {50121, 50122, 50132, 50133};

// Who plays without adverts gets half of the coins on top, as if watching one; with a card all comes twice.
BattleRewardItem More(const BattleRewardItem& won, std::int64_t coins) {
    BattleRewardItem more;
    if (GameInfo::Get().HaveRemoveAdsGoods) more.CoinNum += coins / 2;
    if (!AutoBattleCardController::IsAutoBattleCardValid()) return more;
    more.CoinNum += coins;
    more.Materials = won.Materials;
    for (const int material : NoMultipleMaterials) more.Materials.erase(material);
    more.Equips = won.Equips;
    CutToDailyLimits(more);
    return more;
}

// Whether the server may know of more: those of a new day, or some that were paid without its answer. Others that were
// won since make no difference.
bool MayComeBack() {
    return !AutoBattleCardController::KnowsToday() ||
           std::ranges::any_of(Collection<OpenSpendDto>::All(), [](const auto& each) {
               return each.second.material == EnumMaterial::AutoGrindTicket && !each.second.taken;
           });
}

// Those that the server may have taken without an answer would be missing at the next try.
engine::Task<> BringBackTickets() {
    MaterialSync::Instance().OnTick();
    const auto isSettled = [] { return !MaterialSync::Instance().IsSynchronizing(); };
    co_await engine::Until(isSettled);
}

}  // namespace

engine::Task<UIGameOverFormOpenParam> BeginSave4AutoBattle(UIGameOverFormOpenParam result) {
    if (result.Type == EnumGameOverType::Leave || !AutoBattleCardController::AutoBattle()) co_return result;
    if (!AutoBattleCardController::KnowsToday()) {  // after midnight the new day's tickets have to be asked for
        const NetWait wait(0.5f);
        co_await AutoBattleCardController::UpdateTodayTicket();
    }
    if (!AutoBattleCardController::ShouldAutoBattle()) co_return result;
    auto saved = co_await ProcessAutoBattleRewards(std::move(result));
    co_return std::move(saved);
}

engine::Task<UIGameOverFormOpenParam> ProcessAutoBattleRewards(UIGameOverFormOpenParam result) {
    const BattleRewardItem won = result.levelControl ? result.levelControl->Won() : BattleRewardItem();
    Payment ticket = co_await TakeTickets(1, "auto_battle");
    if (!ticket) co_return result;  // the last one is gone: the player goes on by hand
    auto more = std::make_shared<BattleRewardItem>();
    ticket.Use([&] {
        MemberDataManager::CheckWorldGameEnemyEquipsDropCountReSet();
        *more = More(won, result.CoinNum);
        AutoBattleCardDataManager::AddToClaims({{}, "", RewardUtil::ToConfigStr(ToRewards(*more))});
        AutoBattles.Set(AutoBattles.Get() + 1);
        AutoBattleCardController::Count(1);
    });
    result.ExtraReward = std::move(more);
    result.AutoBattle = true;
    co_return result;
}

engine::Task<Payment> TakeTickets(int count, std::string source, bool covers) {
    for (int tries = 1;; ++tries) {
        std::optional<NetWait> wait;
        if (covers) wait.emplace(0.5f);
        if (tries > 1) co_await BringBackTickets();
        Payment tickets = co_await AutoBattleCardController::UseAutoBattleTicket(count, source);
        wait.reset();
        if (tickets || (tickets.Missing() && !MayComeBack())) co_return std::move(tickets);
        if (tries % 2 == 0) co_await AskToRetry("No internet connection. Please connect and retry!");
    }
}

engine::Task<> ShowChapterResult(UIGameOverFormOpenParam result, bool harder) {
    UIGameOverFormOpenParam saved = result;
    try {
        saved = co_await BeginSave4AutoBattle(std::move(result));
    } catch (const std::exception& error) {  // it goes on by hand
        engine::Log::Exception("An auto battle can't be settled", error);
    }
    const bool won = saved.Type == EnumGameOverType::Success;
    StoreNowOrLater([won, world = saved.WorldId, coins = saved.CoinNum + saved.ExtraCoin()] {
        MemberGameScheduleService::RecordMemberGameSchedule(won, world, coins);
    });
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
