/*
 * Offers passes whose steps are chapters, each with a free and a premium reward. RefreshConfig
 * fetches the list and stores it, then brings the shop's products, the home entry and the dots
 * into line; the lookups read only that stored list. LadderOf joins the steps, the chapter
 * reached, the ownership and the claims of one pass into a Ladder, which the dots, the reward
 * states and the claiming all use. Take then gives the rewards and records the claims in one
 * transaction. Pointers to a Pass lead into the stored list, so don't keep them across a refresh.
 */
#include "commerce/passes/ChapterPassController.h"

#include <algorithm>

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Dots.h"
#include "data/player/Worlds.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "framework/StartStep.h"
#include "framework/events/HomeIconEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "net/archive/BuiltinDataComponent.h"
#include "store/MyIAPManager.h"

namespace kelvrax {
namespace {

using Controller = ChapterPassController;
using Pass = Controller::Pass;
using Type = ChapterPassRewardType;
using State = ChapterPassRewardState;
using Passes = Collection<ChapterPassConfigRecord>;
using Owned = Records<&ChapterPassPurchaseRecord::PassId>;
using Pending = Records<&ChapterPassPendingPurchaseRecord::ProductId>;
using Taken = Collection<ChapterPassRewardRecord>;
using Forced = Records<&ChapterPassForceUpdateRecord::PassId>;

Pass Convert(const ChapterPassProductDto& product) {
    Pass pass;
    // The server's id goes into a field of its own and isn't the key of the collection, which is
    // why FindByPassId has to search.
    pass.PassId = product.id;
    pass.Mode = product.mode;
    pass.StartChapter = product.startChapter;
    pass.EndChapter = product.endChapter;
    pass.ProductId = product.productId;
    pass.ProductNameCns = product.productNameCns;
    pass.ProductPriceCns = product.productPriceCns;
    pass.BannerId = product.bannerId;
    pass.EntryRewards = product.entryRewards;
    pass.ForceUpdateFlag = product.forceUpdateFlag;
    pass.ForceUpdateTime = product.forceUpdateTime;
    for (const ChapterPassRewardDto& reward : product.rewards)
        pass.Rewards.push_back({reward.id, reward.chapter, reward.freeReward, reward.premiumReward});
    return pass;
}

// The server asks for the player's file, once for each of these times.
void ApplyForceUpdateMarkers(const std::vector<Pass>& passes) {
    for (const Pass& pass : passes) {
        if (pass.ForceUpdateFlag != 1 || !pass.ForceUpdateTime) continue;
        const std::int64_t time = *pass.ForceUpdateTime;
        const ChapterPassForceUpdateRecord* last = Forced::Get(pass.PassId);
        // Any time other than the recorded one counts, even an earlier one: after 500, another 500
        // is skipped, while 600 or 400 asks for the file again.
        if (last && last->ForceUpdateTime == time) continue;
        Forced::Change(pass.PassId, [time](ChapterPassForceUpdateRecord& record) { record.ForceUpdateTime = time; });
        engine::Log::Info("[ChapterPass] 应用强制更新 passId={0}, time={1}", pass.PassId, time);
        // Saved after the commit, so the file already contains the marker, and a rollback sends
        // nothing.
        DBComponent::AfterCommit([] { BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData(); });
    }
}

// Reads the stored list, so it also works with the last known passes when the server doesn't
// answer. Passes without a product number or a price in yuan are left out.
void RegisterCnsProducts() {
    for (const auto& [id, pass] : Passes::All())
        if (pass.ProductId >= 1 && pass.ProductPriceCns > 0)
            MyIAPManager::SetProduct(IAPSkuItem::ForYuan(pass.ProductId, pass.ProductNameCns, pass.ProductPriceCns));
}

// Called after each successful refresh, but IsUnlocked lets it through only once. The record is
// written before the save and the event, so that both find the module unlocked.
void TryUnlockHomeEntry() {
    const int module = GetData<DataSettingUnlockModel>().GetUnlockModelIdByName(Controller::UnlockModelName);
    if (module < 1 || !Controller::CanShowHomeEntry() || MemberDataManager::IsUnlocked(Controller::UnlockModelName))
        return;
    MemberDataManager::AddMemberUnlockModelRecord(std::to_string(module));
    BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
    Fire(RefreshHomeModelIconsEventArg{.BizId = module, .IsUnlock = true});
}

const StartStep refresh(StartTurn::Loads, "the chapter passes", Controller::RefreshConfig);

const std::string& TextOf(const ChapterPassRewardConfigRecord& row, Type type) {
    return type == Type::Free ? row.FreeReward : row.PremiumReward;
}

// Of two rows for one chapter the first counts.
std::vector<LadderStep> StepsOf(std::int64_t passId) {
    // A pass that is no longer listed has no steps.
    std::vector<LadderStep> steps;
    const Pass* pass = Controller::FindByPassId(passId);
    if (!pass) return steps;
    for (const ChapterPassRewardConfigRecord& row : pass->Rewards) {
        const auto text = [&](Type type) { return std::string(engine::Trimmed(TextOf(row, type))); };
        // The chapter is both the id of the step and what it needs. The texts stand in the order
        // free, premium, because the track of a claim is their index. Rows for chapters 3, 1 and 3
        // give the steps 1 and 3, the latter with the rewards of the first row.
        if (std::ranges::find(steps, row.Chapter, &LadderStep::id) == steps.end())
            steps.push_back({row.Chapter, row.Chapter, {text(Type::Free), text(Type::Premium)}});
    }
    std::ranges::stable_sort(steps, {}, &LadderStep::need);
    return steps;
}

// Claims are matched by chapter and not by the id of the reward row, so they stay valid when the
// server numbers its rows anew.
std::vector<Ladder::Claim> ClaimsOf(std::int64_t passId) {
    std::vector<Ladder::Claim> claims;
    for (const auto& [id, taken] : Taken::All())
        if (taken.PassId == passId) claims.push_back({taken.Chapter, taken.RewardType});
    return claims;
}

// Belongs inside the transaction of the gift. The save and the event wait for the commit and come
// once for each claim.
void Record(std::int64_t passId, const Ladder::Claim& claim) {
    Taken::Add({{}, passId, claim.id, claim.track});
    DBComponent::AfterCommit([passId, chapter = claim.id] {
        BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
        Fire(ChapterPassChangedEventArgs{ChapterPassChangeType::Claim, passId, chapter});
    });
}

// Each claim is a gift of its own, so that the statistics hear which one has brought something.
engine::Task<Ladder::Rewards> Take(std::int64_t passId, std::vector<Ladder::Claim> due) {
    // All choices are made first, then the claims are checked again, and only then is anything
    // given. Until the transaction nothing has changed, so each way out before it leaves the
    // player's claims open.
    Ladder ladder = Controller::LadderOf(passId);
    std::vector<Ladder::Parts> gifts;
    for (const Ladder::Claim& claim : due) {
        const std::vector<Ladder::Claim> one(1, claim);
        const auto gift = co_await Ladder::Choose(ladder.PartsOf(one));
        // Whoever backs out of one choice gets none of the gifts, not even those already chosen.
        if (!gift) co_return Ladder::Rewards();
        gifts.push_back(*gift);
    }
    // While the player was choosing, a claim may have been taken or the list replaced. The
    // comparison is with everything that is due, so a caller who passes only a part of it gets
    // nothing.
    if (ladder.Due() != due) co_return Ladder::Rewards();
    Ladder::Rewards given;
    DBComponent::Transaction([&] {
        for (std::size_t i = 0; i < due.size(); ++i) {
            const bool isFree = due[i].track == static_cast<int>(Type::Free);
            // For pass 12 and chapter 5 this is "12_5_Free" or "12_5_Premium". It is set anew
            // before each Give, or all the gifts would be reported under one name.
            ladder.source.ItemId = fmt::format("{}_{}_{}", passId, due[i].id, isFree ? "Free" : "Premium");
            std::ranges::move(ladder.Give(gifts[i]), std::back_inserter(given));
            Record(passId, due[i]);
        }
    });
    co_return given;
}

// Counts only what can be claimed now, with ownership, so a premium reward that isn't paid for
// lights no dot.
bool HasReward(std::string_view mode) {
    return std::ranges::any_of(Controller::GetProducts(mode),
                               [](const Pass* pass) { return Controller::LadderOf(pass->PassId).HasReward(); });
}
const Dot normal("chapterPass.Normal", [] { return HasReward("Normal"); }),
    hard("chapterPass.Hard", [] { return HasReward("Hard"); }),
    hell("chapterPass.Hell", [] { return HasReward("Hell"); });

}  // namespace

engine::Task<> ChapterPassController::RefreshConfig() {
    const std::string& channel = CurrentUserInfoManager::Instance().Channel;
    const ChapterPassApi::InfoAsk ask{channel.empty() ? std::nullopt : std::optional(channel)};
    const auto info = co_await ChapterPassApi::GetChapterPassInfo(ask);
    // Without an answer the stored passes stay, and only their products are registered.
    if (!info) co_return RegisterCnsProducts();
    std::vector<Pass> passes;
    std::ranges::transform(info->products, std::back_inserter(passes), Convert);
    // Markers and list are stored in one go. What follows reads the stored passes and therefore
    // has to come after it.
    StoreToShow([&] {
        ApplyForceUpdateMarkers(passes);
        Passes::Replace(passes);
    });
    RegisterCnsProducts();
    TryUnlockHomeEntry();
    Fire(DotsChanged{});
    Fire(ChapterPassChangedEventArgs{});
}

bool ChapterPassController::CanShowHomeEntry() {
    return !Passes::All().empty() && IsFeatureUnlocked();
}
bool ChapterPassController::IsFeatureUnlocked() {
    // Opens with the second chapter of the normal mode; progress in the other modes doesn't count.
    return GetUnlockedChapter("Normal") > 1;
}
int ChapterPassController::GetUnlockedChapter(const std::string& mode) {
    const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode(mode);
    // 0 if the mode has no unlocked world, which is less than any chapter from 1 on needs.
    return furthest ? furthest->RealWorldId : 0;
}

std::vector<const Pass*> ChapterPassController::GetProducts(std::string_view mode) {
    std::vector<const Pass*> passes;
    for (const auto& [id, pass] : Passes::All())
        if (engine::SameLetters(pass.Mode, mode)) passes.push_back(&pass);
    // Passes that start with the same chapter keep the order of the collection.
    std::ranges::stable_sort(passes, {}, [](const Pass* pass) { return pass->StartChapter; });
    return passes;
}

// The first pass with something to gain, else simply the first; null only if the mode has none.
const Pass* ChapterPassController::GetDefaultProduct(std::string_view mode) {
    const std::vector<const Pass*> passes = GetProducts(mode);
    const auto found = std::ranges::find_if(passes, [](const Pass* pass) { return HasPendingReward(*pass); });
    return found != passes.end() ? *found : passes.empty() ? nullptr : passes.front();
}

const Pass* ChapterPassController::GetInitialProduct() {
    const Pass* first = nullptr;
    for (const char* mode : Modes) {
        const Pass* pass = GetDefaultProduct(mode);
        // Asked once more, because GetDefaultProduct also returns a pass with nothing pending. If
        // Normal has only such a one and Hard has a reward waiting, Hard wins; if no mode has any,
        // it is the first pass found in the order of Modes.
        if (pass && HasPendingReward(*pass)) return pass;
        if (!first) first = pass;
    }
    return first;
}

const Pass* ChapterPassController::FindByPassId(std::int64_t passId) {
    const auto found =
        std::ranges::find_if(Passes::All(), [=](const auto& entry) { return entry.second.PassId == passId; });
    return found == Passes::All().end() ? nullptr : &found->second;
}
const Pass* ChapterPassController::FindByProductId(const std::string& productId) {
    // Compared as text, since that is the form in which the store names its products. If two
    // passes share a product, the first is found.
    const auto found = std::ranges::find_if(
        Passes::All(), [&](const auto& entry) { return std::to_string(entry.second.ProductId) == productId; });
    return found == Passes::All().end() ? nullptr : &found->second;
}

// The functions hold only the id and look everything up when called, so a Ladder survives a
// refresh and sees the new list.
Ladder ChapterPassController::LadderOf(std::int64_t passId) {
    return {.key = fmt::format("chapter.pass.{}", passId),
            .source = {"claim", "chapter_pass_window", "chapter_pass", "", "material"},
            .steps = [passId] { return StepsOf(passId); },
            .reached =
                [passId] {
                    const Pass* pass = FindByPassId(passId);
                    // A pass that has left the list counts as not begun.
                    return pass ? GetUnlockedChapter(pass->Mode) : 0;
                },
            .owns = [passId](int track) { return track == static_cast<int>(Type::Free) || IsOwned(passId); },
            .order = [passId](int) { return OrderDataManager::IdOfLast(Owned::Find(passId).ProductId); },
            .claimed = [passId] { return ClaimsOf(passId); },
            .trade = [passId](std::vector<Ladder::Claim> due) { return Take(passId, std::move(due)); },
            .code =
                [passId](const Ladder::Claim& claim) {
                    // The track is part of the code, so the free and the premium reward of one
                    // chapter never share one.
                    return fmt::format("chapter.pass.{}.{}.{}", passId, claim.id, claim.track);
                }};
}

bool ChapterPassController::IsOwned(std::int64_t passId) {
    return Owned::Has(passId);
}

bool ChapterPassController::HasPendingReward(const Pass& pass) {
    Ladder ladder = LadderOf(pass.PassId);
    // Without owns the ladder doesn't ask who has paid, so premium rewards that are reached but
    // not bought count as well. That is how an unsold pass can come first in the choice.
    ladder.owns = {};
    return ladder.HasReward();
}

State ChapterPassController::GetRewardState(std::int64_t passId, int chapter, Type type) {
    const Ladder ladder = LadderOf(passId);
    const int track = static_cast<int>(type);
    // The order decides which state is shown. With chapter 4 reached, chapter 5 is ChapterLocked
    // whether the pass is bought or not; chapter 4 is PurchaseLocked on the premium track until it
    // is paid, and Claimed outranks both.
    if (ladder.IsClaimed({chapter, track})) return State::Claimed;
    if (ladder.reached() < chapter) return State::ChapterLocked;
    return ladder.owns(track) ? State::Claimable : State::PurchaseLocked;
}

std::vector<RewardsDto> ChapterPassController::GetPurchaseRewardSummary(const Pass& pass) {
    std::vector<RewardsDto> all;
    for (const LadderStep& step : StepsOf(pass.PassId))
        std::ranges::move(RewardUtil::Read(step.rewards.back()), std::back_inserter(all));
    all = RewardUtil::MergeRewards(all);
    RewardUtil::Sort(all);
    return all;
}

// The note says which pass it was even when the server has another list by the time the payment arrives.
bool ChapterPassController::Purchase(const Pass& pass) {
    // False means that nothing was begun: the pass is owned already or the store doesn't know its
    // product.
    if (IsOwned(pass.PassId)) return false;
    const std::string productId = std::to_string(pass.ProductId);
    if (!MyIAPManager::GetProduct(productId)) {
        engine::Log::Warning("[ChapterPass] 商品未上架或客户端未取得商品信息: {}", productId);
        return false;
    }
    // Written before the purchase starts, so that the note is there however soon the payment
    // comes. The product is its key, and a second attempt overwrites the first.
    Pending::Change(productId, [&](ChapterPassPendingPurchaseRecord& pending) { pending.PassId = pass.PassId; });
    MyIAPManager::Purchase(productId);
    // True says only that the purchase has been started, not that it was paid.
    return true;
}

}  // namespace kelvrax
