/*
 * Serves the boxes for coming day after day from one of two sources, the server's cycle or the
 * built-in table, and AreSent picks the source for boxes, day count and claims alike. A sign-in
 * raises the count through CountDay, Next finds the first box not yet taken, and Claim grants it
 * and marks it in one go. After a claim, and at the start, refreshDailyBox fetches a new cycle if
 * nothing is left of the current one.
 */
#include "data/player/daily/DailyController.h"

#include "data/player/Dots.h"
#include "data/player/GameInfo.h"
#include "data/player/Value.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/store/DataSettingDailyBox.h"
#include "engine/app/Events.h"
#include "framework/StartStep.h"
#include "net/Endpoint.h"

namespace kelvrax {
namespace {

constexpr Endpoint<Nothing, DailyGiftDto> GetDailyGifts{"/dailyGifts/getDailyGifts"};

// Cycle and DaysOfCycle describe the same cycle and are replaced in one transaction in Begin.
const Value<RemoteDailyLoginRewardInfo> Cycle{"home.dailyLoginReward.remote.info"};
const Value<DailBoxRewards> DaysOfCycle{"home.dailyBoxReward.remote.info"};

constexpr int MostOfTable = 30;

bool AreSent() {
    return RestrictedModuleReleaseController::IsRelease("DailyLoginReward");
}

std::vector<DailyBoxDto> FindMemberDailyBoxNewDto() {
    std::vector<DailyBoxDto> boxes;
    if (Cycle.Get().CurrentCycId == 0) return boxes;
    for (const DailyGiftDetailDto& day : DaysOfCycle.Get().DailyGiftDtoList) {
        // Boxes are numbered by their place, not by their day: gifts for days 1, 3 and 7 become 1,
        // 2 and 3. Claims are stored under that number, so the order must not change within a
        // cycle.
        const int index = static_cast<int>(boxes.size()) + 1;
        boxes.push_back({index, day.dayIndex, RewardUtil::Read(day.rewards),
                         ClaimedNewDailyBoxes::Has(std::to_string(index)), DailyController::Days() >= day.dayIndex});
    }
    return boxes;
}

bool IsLeft(const DailyBoxDto& box) {
    return !box.ReviceType;
}

// The first group that isn't all taken.
std::vector<DailyBoxDto> FindMemberDailyBoxDto() {
    std::vector<DailyBoxDto> boxes;
    for (const auto& group : GetData<DataSettingDailyBox>().FindAllDic()) {
        boxes.clear();
        for (const DRSettingDailyBox& row : group)
            boxes.push_back({row.Id, row.Days, RewardUtil::Read(row.Rewards),
                             ClaimedDailyBoxes::Has(std::to_string(row.Id)), DailyController::Days() >= row.Days});
        // Stops with the group still in boxes. If all groups are taken, the last one stays there,
        // which lets Next show its final box.
        if (std::ranges::any_of(boxes, IsLeft)) break;
    }
    return boxes;
}

// The old cycle stays until this one is there, so nothing is lost when the server doesn't answer.
void Begin(DailyGiftDto cycle) {
    // The order gives the boxes their numbers and makes back() the last day. The list must not be
    // empty, which refreshDailyBox checks before it calls this.
    std::ranges::sort(cycle.dailyGifts, {}, &DailyGiftDetailDto::dayIndex);
    DBComponent::Transaction([&] {
        Cycle.Set({cycle.id, 0, cycle.dailyGifts.back().dayIndex});
        DaysOfCycle.Set({cycle.dailyGifts});
        // The new cycle numbers its boxes from 1 again, so old claims would make them look taken.
        Collection<MemberRevceNewDailyBox>::RemoveIf([](const auto&) { return true; });
    });
    engine::Fire(DotsChanged{});
}

engine::Task<> Renew() {
    co_await DailyController::refreshDailyBox();
}
const StartStep boxes(StartTurn::Loads, "the boxes for coming each day", Renew);

}  // namespace

std::vector<DailyBoxDto> DailyController::Boxes() {
    return AreSent() ? FindMemberDailyBoxNewDto() : FindMemberDailyBoxDto();
}

int DailyController::Days() {
    return AreSent() ? Cycle.Get().TotalDailyNum : GameInfo::Get().TotalDailyNum;
}

// The count stops at the last day there is: 30 for the table, the last box's day for a cycle.
// Without a cycle the day isn't counted at all.
void DailyController::CountDay() {
    if (!AreSent())
        GameInfo::Change([](GameInfoDto& game) { game.TotalDailyNum = std::min(game.TotalDailyNum + 1, MostOfTable); });
    else if (Cycle.Get().CurrentCycId != 0)
        Cycle.Change([](RemoteDailyLoginRewardInfo& cycle) {
            cycle.TotalDailyNum = std::min(cycle.TotalDailyNum + 1, cycle.MaxDailyNum);
        });
}

// When all are taken the last box is returned, so a caller must look at ReviceType before offering
// it.
std::optional<DailyBoxDto> DailyController::Next() {
    const std::vector<DailyBoxDto> boxes = Boxes();
    if (boxes.empty()) return std::nullopt;
    const auto next = std::ranges::find_if(boxes, IsLeft);
    return next == boxes.end() ? boxes.back() : *next;
}

// Looks the box up afresh and takes just the index from the argument, as a window may hold a copy
// from before a claim.
bool DailyController::CanClaim(const DailyBoxDto& box) {
    const auto next = Next();
    return next && next->Index == box.Index && next->CanRevcice && !next->ReviceType;
}

bool DailyController::HasReward() {
    const auto next = Next();
    return next && CanClaim(*next);
}

std::vector<RewardsDto> DailyController::Claim(const DailyBoxDto& box, int times) {
    if (!CanClaim(box)) return {};
    Grant grant({"claim", "home_window", "daily_sign", fmt::format("day_{}", box.Index), "material"},
                RewardUtil::GetUniqCode(
                    fmt::format("daily.gifts.cycleId{}.day{}", AreSent() ? Cycle.Get().CurrentCycId : 0, box.Days)));
    std::vector<RewardsDto> rewards = box.RewardsDtos;
    for (RewardsDto& reward : rewards) reward.SetCount(reward.GetCount() * times);
    grant.Add(std::move(rewards));
    grant.With([id = std::to_string(box.Index)] {
        // The change is empty because the record has nothing to fill in beyond its key.
        AreSent() ? ClaimedNewDailyBoxes::Change(id, [](auto&) {}) : ClaimedDailyBoxes::Change(id, [](auto&) {});
        // Waits for the commit, so that refreshDailyBox already sees this box as taken and can
        // tell whether the cycle is used up.
        DBComponent::AfterCommit([] { Renew().Start(); });
    });
    return grant.Commit();
}

engine::Task<bool> DailyController::refreshDailyBox() {
    // With the table in use this is true at once, and the server isn't asked.
    const auto isThere = [] { return std::ranges::any_of(Boxes(), IsLeft) || !AreSent(); };
    if (isThere()) co_return true;
    const auto answer = co_await GetDailyGifts();
    // Without this second look, a late answer would begin the cycle anew and wipe the days and
    // claims made since.
    if (isThere()) co_return true;  // somebody else has asked, too
    if (!answer || answer->dailyGifts.empty()) co_return false;
    Begin(*answer);
    co_return true;
}

}  // namespace kelvrax
