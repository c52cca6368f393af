/*
 * Sells and hands out the diamond funds, which are split into stages, each with levels that carry
 * a free and a paid reward. Paid goods come in through GiveStage and leave through TakeStage,
 * which edit the save; mail uses the same way in. LadderOf turns a stage into a ladder whose
 * functions read table, progress and save when called, and the dots, claim states and search for
 * something to take all rest on it. Each change ends in TellOfFund, which saves and tells the rest
 * of the game after the commit.
 */
#include "commerce/passes/DiamondFundController.h"

#include <algorithm>

#include "data/player/Dots.h"
#include "data/player/store/OrderDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Events.h"
#include "framework/events/PurchaseEvents.h"
#include "net/archive/BuiltinDataComponent.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/OpenUIForm.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

using Funds = DiamondFundController;
using Stage = Funds::Stage;
using Level = Funds::Level;

const DataSettingDiamondFund& FundTable() {
    return GetData<DataSettingDiamondFund>();
}

bool Contains(const auto& list, const auto& value) {
    return std::ranges::find(list, value) != list.end();
}

void TellOfFund(int storeId) {  // 0: something was taken
    // Runs only after the commit, so listeners don't see a change that could still be undone. The
    // save comes before the events.
    const auto tell = [storeId] {
        BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
        Fire(PurchaseDiamondFundEventArgs{storeId});
        Fire(DotsChanged{});
    };
    DBComponent::AfterCommit(tell, "diamond fund");
}

Stage StageOf(int storeId) {
    const Level* first = FundTable().FindByStoreId(storeId);
    // A product without rows in the table can't be given or taken, so this throws before the save
    // is touched.
    if (!first) throw std::invalid_argument(fmt::format("No fund has the product {}", storeId));
    return {static_cast<DiamondFundType>(first->FundType), first->Stage};
}

void GiveStage(const PaidGoods& goods) {
    const Stage stage = StageOf(goods.row.Id);
    // Goods delivered twice leave a single key, so the one erase in TakeStage is enough. The
    // window opens each time.
    if (!Funds::IsStagePurchased(stage))
        FundSave.Change([&](DiamondFundSaveData& save) { save.PurchasedStages.push_back(stage.Key()); });
    DBComponent::AfterCommit([stage] {
        // Indexed by the fund's number less one: fund 2 gives names[1], "ChapterFund". The order
        // must follow the enum.
        constexpr const char* names[] = {"TalentFund", "ChapterFund", "DragonLairFund"};
        OpenUIForm(EnumUIForm::CongratulateDiamondFund,
                   MerchandiseOpenParam{names[static_cast<std::size_t>(stage.Fund) - 1]});
    });
    TellOfFund(goods.row.Id);
}
void TakeStage(const PaidGoods& goods) {
    const Stage stage = StageOf(goods.row.Id);
    const auto levels = FundTable().GetStageRows(static_cast<int>(stage.Fund), stage.Number);
    FundSave.Change([&](DiamondFundSaveData& save) {
        std::erase(save.PurchasedStages, stage.Key());
        // Forgets the paid claims with the purchase, so a stage bought again can be claimed again.
        // Free claims stay, as they never depended on it.
        for (const Level* level : levels) std::erase(save.ClaimedPaidIds, level->Id);
    });
    TellOfFund(goods.row.Id);
}
REGISTER_GOODS(DiamondFund, GiveStage, TakeStage, ForGood);

std::vector<LadderStep> FundSteps(const Stage& stage) {
    std::vector<LadderStep> steps;
    for (const Level* level : FundTable().GetStageRows(static_cast<int>(stage.Fund), stage.Number))
        steps.push_back({level->Id, level->Threshold, {level->FreeReward, level->PaidReward}});
    return steps;
}

std::vector<Ladder::Claim> Claims() {
    std::vector<Ladder::Claim> claims;
    // Holds the claims of all funds together; a ladder finds its own by level id, so an id may not
    // occur twice in the table.
    const DiamondFundSaveData save = FundSave.Get();
    for (const int id : save.ClaimedFreeIds) claims.push_back({id, 0});
    for (const int id : save.ClaimedPaidIds) claims.push_back({id, 1});
    return claims;
}

std::optional<Stage> FirstClaimable(DiamondFundType fund) {
    // Ends at the first closed stage, at the latest past the last one, since IsStageUnlocked
    // refuses numbers above the maximum.
    for (Stage stage{fund, 1}; Funds::IsStageUnlocked(stage); ++stage.Number)
        if (Funds::LadderOf(stage).HasReward()) return stage;
    return {};
}
const Dot talent("battlePass.fund1", [] { return FirstClaimable(DiamondFundType::Talent).has_value(); }),
    chapter("battlePass.fund2", [] { return FirstClaimable(DiamondFundType::Chapter).has_value(); }),
    dragonLair("battlePass.fund3", [] { return FirstClaimable(DiamondFundType::DragonLair).has_value(); });

// The battle pass's icon leads there as well.
class DragonLairFundIcon final : public SpecialUnlockHandler {
    std::optional<bool> CanUnlock() override {
        if (!Funds::CanOpenHub()) return false;
        return std::nullopt;
    }
    int SharedIcon() const override { return 9; }
    bool IsShown() override { return false; }
};
REGISTER_HOME_ICON(DragonLairFundIcon, "Common", 85);

}  // namespace

bool DiamondFundController::IsBattlePassUnlocked() {
    return MemberDataManager::IsUnlocked(BattlePassModelEnum);
}
bool DiamondFundController::IsDragonLairFundUnlocked() {
    return IsFundEnabled && MemberDataManager::IsUnlocked(DragonLairFundModelEnum);
}
bool DiamondFundController::CanOpenHub() {
    return IsFundEnabled && IsBattlePassUnlocked();
}

bool DiamondFundController::IsStageUnlocked(const Stage& stage) {
    const int fund = static_cast<int>(stage.Fund);
    if (!IsFundEnabled || stage.Number < 1 || stage.Number > FundTable().GetMaxStage(fund)) return false;
    if (stage.Fund == DiamondFundType::DragonLair && !IsDragonLairFundUnlocked()) return false;
    if (stage.Number == 1) return true;
    const auto before = FundTable().GetStageRows(fund, stage.Number - 1);
    // A stage opens once the last level of the one before is reached: if that needs 50, progress
    // 49 keeps it closed and 50 opens it. This takes the rows to be in rising order. An empty
    // stage before doesn't block.
    return before.empty() || DiamondFunds::GetProgress(stage.Fund) >= before.back()->Threshold;
}

bool DiamondFundController::IsStagePurchased(const Stage& stage) {
    return Contains(FundSave.Get().PurchasedStages, stage.Key());
}

int DiamondFundController::StoreIdOf(const Stage& stage) {
    const auto levels = FundTable().GetStageRows(static_cast<int>(stage.Fund), stage.Number);
    return levels.empty() ? 0 : levels.front()->StoreId;
}

// The first stage is open from the start.
bool DiamondFundController::TryMarkStageUnlockAnimationPlayed(const Stage& stage) {
    if (stage.Number == 1 || !IsStageUnlocked(stage)) return false;
    if (Contains(FundSave.Get().PlayedStageUnlockAnimations, stage.Key())) return false;
    FundSave.Change([&](DiamondFundSaveData& save) { save.PlayedStageUnlockAnimations.push_back(stage.Key()); });
    return true;
}

Ladder DiamondFundController::LadderOf(const Stage& stage) {
    // Keeps even a level with threshold 0 out of reach while the stage is closed, and lets
    // GetClaimState tell a closed stage from one without progress.
    constexpr int Closed = -1;  // below any level
    return {.key = "DiamondFund." + stage.Key(),
            .steps = [stage] { return FundSteps(stage); },
            .reached = [stage] { return IsStageUnlocked(stage) ? DiamondFunds::GetProgress(stage.Fund) : Closed; },
            .owns = [stage](int track) { return track == 0 || IsStagePurchased(stage); },
            .order =
                [stage](int) {
                    const StoreData* goods = GetData<DataStore>().GetData(StoreIdOf(stage));
                    return goods ? OrderDataManager::IdOfLast(goods->ProductId) : "";
                },
            .claimed = Claims,
            .record =
                [](const Ladder::Claim& claim) {
                    FundSave.Change([&](DiamondFundSaveData& save) {
                        (claim.track == 0 ? save.ClaimedFreeIds : save.ClaimedPaidIds).push_back(claim.id);
                    });
                    TellOfFund(0);
                },
            .code =
                [](const Ladder::Claim& claim) {
                    // Level 12 on the paid track gives "DiamondFund.12.Paid".
                    return fmt::format("DiamondFund.{}.{}", claim.id, claim.track == 0 ? "Free" : "Paid");
                }};
}

PassRewardState DiamondFundController::GetClaimState(const Level& level, bool paid) {
    const Ladder ladder = LadderOf({static_cast<DiamondFundType>(level.FundType), level.Stage});
    const int track = paid ? 1 : 0;
    // The order counts: a closed stage is Locked even where a level was claimed, and a claimed
    // level stays Claimed whatever the progress. With threshold 20, progress 30 and no purchase,
    // the free reward is Claimable and the paid one Locked.
    if (ladder.reached() < 0) return PassRewardState::Locked;
    if (ladder.IsClaimed({level.Id, track})) return PassRewardState::Claimed;
    const bool isDue = ladder.reached() >= level.Threshold && ladder.owns(track);
    return isDue ? PassRewardState::Claimable : PassRewardState::Locked;
}

std::optional<Stage> DiamondFundController::TryGetFirstClaimableFund() {
    // The order of AllFunds decides between funds, the lowest stage within one.
    for (const DiamondFundType fund : AllFunds)
        if (const auto stage = FirstClaimable(fund)) return stage;
    return {};
}

bool DiamondFundController::TryReceiveFromMail(int materialId) {
    const auto& goods = GetData<DataStore>().GetAllData();
    const auto isMeant = [=](const StoreData& row) { return row.Type == "DiamondFund" && row.ItemId() == materialId; };
    const auto row = std::ranges::find_if(goods, isMeant);
    // False means that the item is no fund stage; nothing has been changed then.
    if (row == goods.end()) return false;
    GiveStage({*row, ""});
    return true;
}

void DiamondFundController::OpenBattlePassUi(std::optional<Stage> fund) {
    UIPassUltimateParam pass;
    if (fund) {
        pass.InitialFundType = fund->Fund;
        pass.InitialFundStage = fund->Number;
    }
    // The wanted fund goes along in both cases, also when the hub is closed and the plain battle
    // pass opens instead.
    OpenUIForm(CanOpenHub() ? EnumUIForm::HomeDiamondFundHub : EnumUIForm::HomeBattlePass2, std::move(pass));
}

}  // namespace kelvrax
