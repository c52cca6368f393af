/*
 * Runs the battle pass: turns waves into layers, works out what each track has waiting, gives it,
 * and opens extra boxes past the last layer. Progress sits in GameInfo and is brought up to date
 * by Climb, so it should be read through Reached or the experience getters. Claims go through a
 * Ladder that BattlePassOf builds from the functions here; its users differ in the steps they hand
 * over. FindMemberPassUltimate makes the picture for the page, and OrderOf finds the order that
 * paid for a track.
 */
#include "commerce/passes/PassUltimateController.h"

#include <algorithm>

#include "commerce/passes/LatePass.h"
#include "commerce/passes/PassController.h"
#include "commerce/passes/PassReports.h"
#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/GameInfo.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/Receipt.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/TowerShardApi.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/player/store/OrderDataManager.h"
#include "data/player/wheels/WheelController.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/store/DataStore.h"
#include "engine/base/Random.h"
#include "engine/base/TextParts.h"

namespace kelvrax {
namespace {

using engine::Task;

constexpr int LastLayer = 39;  // extra boxes begin there
constexpr const char* TrackNames[] = {"free", "premium", "ultimate"};

// What was learned since the last look becomes layers. Each uses up its experience; what is left when the last one is
// reached counts for the first extra box.
void Climb() {
    if (const int waves = GameInfo::Get().Wave; waves > 0)
        MemberDataManager::AddPassExpAndExtraExp(waves * MemberDataManager::GetWaveExp());
    // Read after the waves have been added, so that their experience already counts in this climb.
    const GameInfoDto& game = GameInfo::Get();
    int top = game.PassCanClaimMaxLayerNum, exp = game.PassExp;
    // At layer 4 with 250 experience and the next prices 100, 120 and 100, layers 5 and 6 are
    // reached and 30 stays.
    for (const auto& [number, layer] : BattlePassController::GetSettingPassAdaptOld()) {
        if (number <= top || exp < layer.Exp) continue;
        top = number;
        exp -= layer.Exp;
    }
    const bool climbed = top > game.PassCanClaimMaxLayerNum;
    // This can come true without a climb, when the ultimate track is bought after the last layer
    // was reached.
    const bool opensExtra = top >= LastLayer && game.OrderPassUltimate && !game.PassExtraEnable;
    if (!climbed && !opensExtra) return;
    GameInfo::Change([=](GameInfoDto& changed) {
        changed.PassCanClaimMaxLayerNum = top;
        changed.PassExp = exp;
        if (!opensExtra) return;
        changed.PassExtraEnable = true;
        changed.PassExtraBoxNum = 0;
        // Leftover experience goes to the first box if the last layer is reached in this very
        // call. Where the boxes open without a climb, their count starts from 0.
        changed.PassExtraExp = climbed ? exp : 0;
    });
    if (climbed && top >= LastLayer) ReportPassLevel(top, "xp");
}

std::int64_t Reached() {
    Climb();
    return GameInfo::Get().PassCanClaimMaxLayerNum;
}

std::vector<Ladder::Claim> Claimed() {
    std::vector<Ladder::Claim> claims;
    for (const auto& [id, claim] : Collection<PassUltimateRewardRecord>::All())
        claims.push_back({claim.LayerNum, claim.Type});
    return claims;
}

// The version keeps the same layer of two passes apart: layer 3 on track 1 of version 7 gives
// BattlePass.7.3.premium.
std::string CodeOf(const Ladder::Claim& claim) {
    return fmt::format("BattlePass.{}.{}.{}", RemotePass.Get().VersionId, claim.id, TrackNames[claim.track]);
}

std::vector<LadderStep> Steps() {
    std::vector<LadderStep> steps;
    for (const auto& [number, layer] : BattlePassController::GetSettingPassAdaptOld()) {
        // The layer's number serves both as the step's id and as what must be reached for it,
        // which is why Reached answers with a layer and not with experience.
        LadderStep& step = steps.emplace_back(LadderStep{number, number, {}});
        for (int track = FreePass; track <= UltimatePass; ++track) {
            const std::string& reward = layer.Rewards[static_cast<std::size_t>(track)];
            // Layer 0 is where the skin of the running pass may stand in for the table's reward.
            // These steps are for giving, so a skin that is already there can become shards.
            step.rewards.push_back(number == 0 ? PassUltimateController::checkHasSkinReturnReward(reward, track, true)
                                               : reward);
        }
    }
    return steps;
}

Ladder BattlePassOf(std::function<std::vector<LadderStep>()> steps) {
    // Steps come as a function, so a caller can narrow them down while ownership, claims, records
    // and codes stay the same for the whole pass.
    return {
        .key = "battle_pass",
        .run = "pass",
        .steps = std::move(steps),
        .reached = Reached,
        .owns = PassUltimateController::Owns,
        .order = PassUltimateController::OrderOf,
        .claimed = Claimed,
        .record =
            [](const Ladder::Claim& claim) { PassDataManager::DoSavePassUltimateRewardRecord(claim.id, claim.track); },
        .code = CodeOf};
}

// What needs no choice.
Ladder PlainRewards() {
    return BattlePassOf([] {
        std::vector<LadderStep> steps = Steps();
        // The text is emptied and not erased: rewards are found by their track's index, so the
        // others must keep their places.
        for (LadderStep& step : steps)
            for (std::string& reward : step.rewards)
                if (PassUltimateController::IsOptionalReward(reward)) reward.clear();
        return steps;
    });
}

// Empty when chance has run past all of them.
std::string DrawBox() {
    // The draw is used up prize by prize: 0.55 against chances of 0.3 and 0.4 leaves 0.25, then
    // falls below zero, and the second prize is taken.
    auto rest = static_cast<double>(engine::Random::Value());
    for (const WheelProbabilityDto& prize : WheelController::GetWheelProbability(PassUltimateController::ExtraWheel()))
        if ((rest -= prize.Probability) <= 0) return prize.Row->Rewards;
    return "";
}

const bool battlePassKnown = BoughtPass::Add([] { return BattlePassOf(Steps); });

// The dot follows whichever pass the player is in, the older one or this.
const Dot rewards("battlePass.rewards", [] {
    return PassUltimateController::HasUsePassUltimateData() ? PassUltimateController::HasCanCliamRewards()
                                                            : PassController::HasReward();
});

}  // namespace

int PassUltimateController::GetOpenExtraBoxExp() {
    // A pass without the remote flag keeps its fixed price. A remote price of zero or less is
    // replaced, since DueExtraBoxes divides by the result.
    constexpr int OldPass = 1000, Unknown = 50;
    if (!GameInfo::Get().PassRemoteFlag) return OldPass;
    const int price = RemotePass.Get().CycleExp;
    return price > 0 ? price : Unknown;
}

int PassUltimateController::GetPassUltimateExp() {
    Climb();
    return GameInfo::Get().PassExp;
}
int PassUltimateController::GetPassUltimateExtraExp() {
    Climb();
    return GameInfo::Get().PassExtraExp;
}

bool PassUltimateController::HasUsePassUltimateData() {
    // The older pass is left behind once reset data is there, or if nothing was ever recorded in
    // it.
    return !GameInfo::Get().PassGroupConfigResetData.empty() || Collection<PassRewardRecord>::All().empty();
}

bool PassUltimateController::Owns(int track) {
    const GameInfoDto& game = GameInfo::Get();
    // Whatever is neither free nor premium is answered as ultimate.
    return track == FreePass || (track == PremiumPass ? game.OrderPassPremium : game.OrderPassUltimate);
}

// Finds the order that paid for a track of the running pass, or gives an empty text. Order times
// are multiplied by 1000 to match the pass's. With a start of 50000 and an end of 150000, an order
// at 100 counts as 100000 and fits, while one at 200 is passed over as belonging to a later pass.
// An EndTime of 0 sets no upper limit.
std::string PassUltimateController::OrderOf(int track) {
    const StoreData* goods = GetData<DataStore>().GetData(track == UltimatePass ? StoreIdUltimate : StoreIdPremium);
    const RemoteBattlePassVersionInfo pass = RemotePass.Get();
    const auto isOfLater = [&](const OrderRecord& order) {  // by a clock that was ahead
        return pass.EndTime != 0 && order.RechargeTime * 1000 >= pass.EndTime;
    };
    const OrderRecord* last = nullptr;
    // Orders that LatePass has settled paid for an earlier pass and are left out. Of the rest the
    // last in the list wins, and it must still be no older than the start.
    if (Owns(track) && goods)
        for (const OrderRecord* order : OrderDataManager::GetStanding(goods->ProductId))
            if (!LatePass::Has(order->TransactionID) && !isOfLater(*order)) last = order;
    const bool isOfThisPass = last && last->RechargeTime * 1000 >= pass.StartTime;
    return isOfThisPass ? last->TransactionID : "";
}

PassUltimateDto PassUltimateController::FindMemberPassUltimate() {
    PassUltimateDto pass;
    pass.CanClaimMaxLayerNum = static_cast<int>(Reached());
    pass.NowMemberExp = GameInfo::Get().PassExp;
    // Below zero means that nothing claimable was found yet; layer 0 is a real answer.
    pass.NowClaimLayerNum = -1;
    const std::vector<Ladder::Claim> claimed = Claimed();
    const auto stateOf = [&](int layer, int track) {
        // Locked covers both a layer that isn't reached and a track that isn't owned.
        // LatePass::Keep relies on this to tell what a buyer missed.
        if (layer > pass.CanClaimMaxLayerNum || !Owns(track)) return PassRewardState::Locked;
        const bool isClaimed = std::ranges::find(claimed, Ladder::Claim{layer, track}) != claimed.end();
        return isClaimed ? PassRewardState::Claimed : PassRewardState::Claimable;
    };
    const BattlePassController::Layers layers = BattlePassController::GetSettingPassAdaptOld();
    for (const auto& [number, setting] : layers) {
        PassUltimateItemDto& layer = pass.Layers.emplace_back(PassUltimateItemDto{setting});
        layer.IsReached = number <= pass.CanClaimMaxLayerNum;
        layer.IsHighest = number == pass.CanClaimMaxLayerNum;
        // Each layer carries the price of the one after it: if layer 6 costs 80, layer 5 gets 80.
        // The last layer finds no next one and is left as it was.
        if (const auto next = layers.find(number + 1); next != layers.end()) layer.UnLockDiamond = next->second.Diamond;
        for (int track = FreePass; track <= UltimatePass; ++track) {
            const auto place = static_cast<std::size_t>(track);
            layer.States[place] = stateOf(number, track);
            std::string& reward = layer.SettingPassUltimate.Rewards[place];
            // For showing, the skin itself stays in place even if the player has it; the steps for
            // giving ask with true instead.
            if (number == 0) reward = checkHasSkinReturnReward(reward, track, false);
            if (layer.States[place] == PassRewardState::Claimable && pass.NowClaimLayerNum < 0)
                pass.NowClaimLayerNum = number;
        }
    }
    // With nothing to claim, the highest reached layer takes that place.
    if (pass.NowClaimLayerNum < 0) pass.NowClaimLayerNum = pass.CanClaimMaxLayerNum;
    return pass;
}

bool PassUltimateController::HasCanCliamRewards() {
    // The full steps are used here, so a waiting reward that needs a choice counts too, though
    // claiming everything at once leaves it out.
    return BattlePassOf(Steps).HasReward() || DueExtraBoxes() > 0;
}

PassUltimateController::Rewards PassUltimateController::GetCanClaimRewards() {
    Rewards all;
    const Ladder ladder = PlainRewards();
    // Due names a claim by id and track, so the step is looked up by its id and not by its
    // position.
    const std::vector<LadderStep> steps = ladder.steps();
    for (const auto& [id, track] : ladder.Due()) {
        const auto step = std::ranges::find(steps, id, &LadderStep::id);
        std::ranges::move(RewardUtil::Read(step->rewards[static_cast<std::size_t>(track)]), std::back_inserter(all));
    }
    return all;
}

Task<PassUltimateController::Rewards> PassUltimateController::ReviceAllRewards() {
    // The server says of which slimes the rarest shards can be.
    const Rewards due = GetCanClaimRewards();
    const bool drawsShards = std::ranges::any_of(
        due, [](const RewardsDto& reward) { return reward.Id() == EnumMaterial::RandomSlimeSSFragment; });
    if (drawsShards) co_await TowerShardApi::CheckHasRemoteSsTowerShard();
    // The ladder is built after the wait, so it works with the steps as they are now and not with
    // those that were looked at before it.
    const Ladder ladder = PlainRewards();
    co_return co_await ladder.ClaimAll();
}

// Gives a single reward through the same ladder as the rest, with the other layers dropped and the
// other tracks emptied. It starts from the full steps, so rewards that need a choice can be taken
// here.
Task<PassUltimateController::Rewards> PassUltimateController::ReviveReward(int layer, int track) {
    const Ladder one = BattlePassOf([=] {
        std::vector<LadderStep> steps = Steps();
        std::erase_if(steps, [=](const LadderStep& step) { return step.id != layer; });
        for (LadderStep& step : steps)
            for (int other = FreePass; other <= UltimatePass; ++other)
                if (other != track) step.rewards[static_cast<std::size_t>(other)].clear();
        return steps;
    });
    co_return co_await one.ClaimAll();
}

bool PassUltimateController::IsOptionalReward(std::string_view reward) {
    static constexpr std::string_view choices[] = {"5010", "5011", "5014", "5015", "5016",
                                                   "5018", "5020", "5022", "5023", "5024"};
    // Just the id before the first & is compared: "5010&1" is a choice, while a choice that comes
    // second in a longer text isn't noticed.
    return std::ranges::find(choices, reward.substr(0, reward.find('&'))) != std::end(choices);
}

// Puts the pass's own skin or material in place of the first reward of a paid track and keeps what
// follows the first #. With 20 shards due for a skin, "7&1#8&2" becomes "50102&20#8&2". The text
// comes back unchanged on the free track, without the refresh flag, or when the settings name no
// material or a count below 1.
std::string PassUltimateController::checkHasSkinReturnReward(const std::string& reward, int track, bool isGiven) {
    constexpr int InPlaceOfSkin = 50102;
    const GameInfoDto& game = GameInfo::Get();
    if (track == FreePass || !game.PassIsRefreshSlimSkin) return reward;
    const PassSettingRewardDto settings = PassSettings.Get(game.PassGroupConfigId);
    const bool isPremium = track == PremiumPass;
    const std::string& material = isPremium ? settings.premiumReward : settings.ultimateReward;
    const int count = isPremium ? settings.premiumRewardCount : settings.ultimateRewardCount;
    if (material.empty() || count < 1) return reward;
    std::string first = fmt::format("{}&{}", material, count);
    const MaterialsData* skin = GetData<DataMaterials>().GetMaterial(std::atoi(material.c_str()));
    // A count of 0 shards keeps the skin as the reward.
    if (isGiven && skin && skin->Type == "TowerSkin")
        if (const int shards = TowerSkinApi::checkHasSkinByRewardsInfo(material))
            first = fmt::format("{}&{}", InPlaceOfSkin, shards);
    const std::size_t rest = reward.find('#');
    return rest == std::string::npos ? first : first + reward.substr(rest);
}

Task<bool> PassUltimateController::OrderPassUltimateLayerNum(int layer, int diamonds) {
    const AppMetricaDataDto from{"buy", "home_window", "battle_pass", "battle_pass", "material"};
    Payment paid = co_await Wallet::Pay(EnumMaterial::gem, diamonds, from);
    // Meanwhile they may have reached it, or the next pass has begun, where it lies far ahead.
    if (!paid || Reached() != layer - 1) co_return false;
    // Buying moves the layer and leaves the experience alone, so what was gathered still counts
    // towards the next one.
    paid.Use([=] { GameInfo::Change([=](GameInfoDto& game) { game.PassCanClaimMaxLayerNum = layer; }); });
    co_return true;
}

int PassUltimateController::DueExtraBoxes() {
    // Asked first because it climbs, and that may be what opens the boxes. With 170 experience at
    // 50 a box three are due, or two if just two are left below the limit.
    const int exp = GetPassUltimateExtraExp();
    const GameInfoDto& game = GameInfo::Get();
    if (!game.PassExtraEnable || !game.OrderPassUltimate) return 0;
    return std::clamp(MostExtraBoxes - game.PassExtraBoxNum, 0, exp / GetOpenExtraBoxExp());
}

int PassUltimateController::ExtraWheel() {
    return RunesUnlocked.Get() ? 2 : 1;
}

PassUltimateController::Rewards PassUltimateController::ReviceExtraRewards(int count) {
    // The caller's count is a wish: asking for 10 with 3 due opens 3, and zero or less opens none.
    const int boxes = std::min(count, DueExtraBoxes());
    if (boxes <= 0) return {};
    Grant grant({.Action = "get",
                 .Screen = "home_window",
                 .Source = "battle_pass",
                 .ItemId = "battle_pass",
                 .Type = "material"},
                RewardUtil::GetUniqCode("BattlePass.Extra"));
    for (int i = 0; i < boxes; ++i) grant.Add(RewardUtil::Read(DrawBox()));
    // The record of opened boxes and the experience they cost goes with the grant, so that it is
    // written when the prizes are.
    grant.With([=] { MemberDataManager::SetPassUltimateExtraRewardRecord(boxes, GetOpenExtraBoxExp()); });
    Rewards given;
    DBComponent::Transaction([&] {
        const Receipt receipt;
        given = grant.Commit();
        // Boxes are due to owners of the ultimate track alone, so what they gave is noted with
        // that track's order.
        OrderDataManager::AddGiven(OrderOf(UltimatePass), receipt.Given());
    });
    return RewardUtil::MergeRewards(given);
}

// Draws the boxes that are still due but leaves their prizes with BoughtPass instead of granting
// them. They are then recorded as opened, at the same price as in ReviceExtraRewards, so they
// don't stay due.
void PassUltimateController::LeaveExtraBoxes() {
    Rewards drawn;
    // Counted once, before the record below changes what is due, so as many boxes are recorded as
    // were drawn.
    const int boxes = DueExtraBoxes();
    for (int i = 0; i < boxes; ++i) std::ranges::move(RewardUtil::Read(DrawBox()), std::back_inserter(drawn));
    BoughtPass::Leave(LatePass::Key, OrderOf(UltimatePass), drawn);
    MemberDataManager::SetPassUltimateExtraRewardRecord(boxes, GetOpenExtraBoxExp());
}

}  // namespace kelvrax
