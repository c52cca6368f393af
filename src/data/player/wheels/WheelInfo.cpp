// What screens tell of a wheel before it is spun.
#include "data/player/Value.h"
#include "data/player/Worlds.h"
#include "data/player/equipment/UnlockedEquips.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/wheels/WheelController.h"
#include "data/player/wheels/WheelDataManager.h"
#include "data/tables/wheels/DataSettingWheel.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

// A choice without a SelectType suits everyone, so it belongs after the more particular ones:
// FindNowWheelId takes the first that suits. An unknown SelectType suits nobody.
bool Suits(const DRSettingWheelEvent& choice) {
    if (choice.SelectType.empty()) return true;
    if (choice.SelectType == "KeyValue") return Records<&KeyValueDataDo::Key>::Has(choice.Parameter);
    return choice.SelectType == "World" && WorldWaveUtil::IsAfterWorldWave(choice.Parameter) != WorldWaveUtil::NotYet;
}

constexpr int GalaEvent = 10;
const Value<int> GalaWheel{"gala.activity.wheelId."};

// Picks the wheel of an event for this player. For the gala event a kept wheel wins, even if its
// condition no longer holds, as long as the event still lists it. Otherwise the first suitable
// choice in the order of the list is taken. 0 means that there is none.
int FindNowWheelId(int eventId) {
    const auto& choices = GetData<DataSettingWheel>().FindEvents(eventId);
    const int kept = eventId == GalaEvent ? GalaWheel.Get() : 0;
    if (kept && std::ranges::find(choices, kept, &DRSettingWheelEvent::WheelId) != choices.end()) return kept;
    const auto now = std::ranges::find_if(choices, [](const auto* choice) { return Suits(*choice); });
    if (now == choices.end()) {
        engine::Log::Error("Wheel is not found from event {}", eventId);
        return 0;
    }
    return (*now)->WheelId;
}

// Can be null, so callers have to check before they read the wheel.
const DRSettingWheel* FindNowWheel(int eventId) {
    return GetData<DataSettingWheel>().FindSettingByWheelId(FindNowWheelId(eventId));
}

bool IsWheelEnable(const DRSettingWheel& wheel) {
    const auto now = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
    // The start is included and the end isn't: from 100 to 200, the seconds 100 to 199 count. An
    // EndSec below 1 means that the wheel has no end.
    return wheel.Status == 1 && now >= wheel.StartSec && (wheel.EndSec < 1 || now < wheel.EndSec);
}

std::map<int, int> GetWheelGuarantees(int eventId, int wheelId) {
    std::map<int, int> left;
    for (const auto* certain : GetData<DataSettingWheel>().FindGuarantees(wheelId)) {
        const int since = WheelDataManager::GetGuaranteeTime(eventId, certain->GuaranteeId);
        // Matches the check in Draw: with a guarantee of 10 and 9 spins since, 1 is left and the
        // next spin is certain. A counter can go beyond the limit when its prize wasn't on the
        // wheel, and then it still says 1. Guarantees without a positive limit aren't shown.
        if (certain->GuaranteeLotteryTime > 0)
            left[certain->GuaranteeRewardId] = std::max(1, certain->GuaranteeLotteryTime - since);
    }
    return left;
}

MemberWheelBoxRecord BoxesOf(int eventId) {
    const DRSettingWheel* wheel = FindNowWheel(eventId);
    // Without a wheel the loop is 0 days, so the stored cycle is returned as it is and never
    // renewed.
    return WheelDataManager::GetMemberWheelBoxRecord(eventId, wheel ? wheel->BoxLoopDays : 0);
}

// A box of any equipment is shown as all that it may be, and so are artifacts and relics of any kind.
void Add(std::vector<RewardProbItemVo>& items, RewardsDto reward, float percent) {
    const bool isBox = reward.PropCategory == "Material" && RewardUtil::GetEquipmentQualityEnum(reward.Id());
    if (isBox) {
        // Only unlocked pieces are listed, and they share the percentage evenly: 6 % over 3 pieces
        // gives 2 % each. If none is unlocked, the box goes on below like any other reward.
        const auto pieces = UnlockedEquips::FindEquips(
            {*RewardUtil::GetEquipmentQualityEnum(reward.Id()), RewardUtil::GetEquipSuperEnum(reward.Id())});
        for (const auto* piece : pieces)
            items.push_back(RewardProbabilityUtil::ToRewardProb(*piece, percent / static_cast<float>(pieces.size())));
        if (!pieces.empty()) return;
    }
    // A reward of no known kind, or of a kind without outcomes, is listed as itself with its full
    // percentage.
    const RewardKind* kind = RewardKind::Find(reward);
    const std::vector<RewardsDto> outcomes = kind ? kind->Outcomes(reward) : std::vector<RewardsDto>();
    for (const RewardsDto& outcome : outcomes)
        items.push_back({percent / static_cast<float>(outcomes.size()), outcome});
    if (!outcomes.empty()) return;
    if (reward.PropCategory == "Equip") reward.SequenceNumber = reward.Id();
    items.push_back({percent, std::move(reward)});
}

RewardGroupVo ToRewardGroupVo(const WheelProbabilityDto& slot) {
    RewardGroupVo group{.GroupProbability = static_cast<float>(slot.Probability * 100),
                        .GroupName = slot.Row->Describe,
                        .SortFact = slot.Row->Sequence,
                        .ProbGroup = slot.Row->ProbGroup};
    // Everything in Rewards is given together when the slot wins, so each reward has the full
    // chance of the slot.
    for (const RewardsDto& reward : RewardUtil::Read(slot.Row->Rewards))
        Add(group.Items, reward, group.GroupProbability);
    // RewardsOf picks just one of these, so they divide the chance: a slot of 10 % with a pool of
    // 5 shows 2 % for each.
    const std::vector<RewardsDto> pool = RewardUtil::Read(slot.Row->RandomRewards);
    for (const RewardsDto& reward : pool)
        Add(group.Items, reward, group.GroupProbability / static_cast<float>(pool.size()));
    std::ranges::stable_sort(group.Items, std::less());
    const auto isEquip = [](const RewardProbItemVo& item) { return item.Reward.PropCategory == "Equip"; };
    // The group gets a quality only if it holds nothing but equipment, and the first piece after
    // sorting speaks for all. all_of is true for an empty list, so emptiness is tested before
    // front() is called.
    const auto* piece = !group.Items.empty() && std::ranges::all_of(group.Items, isEquip)
                            ? GetData<DataSettingEquipmentQuality>().FindDtoById(group.Items.front().Reward.Id())
                            : nullptr;
    if (!piece) return group;
    rec::SetText(rec::TypeOf<EquipmentQualityEnum>(), &group.EquipQuality.emplace(), piece->EquipmentQuality);
    group.SuperEnum = static_cast<EquipSuperEnum>(piece->SuperLevel);
    return group;
}

}  // namespace

ExtractionMethod WheelFullInfoDto::NextMethod() const {
    if (FreeTime > 0) return ExtractionMethod::Free;
    if (WheelTicket > 0) return ExtractionMethod::Ticket;
    // Diamond is also the answer when the player has too few gems; LuckDraw then names them in
    // Missing.
    return ADTime > 0 ? ExtractionMethod::Ad : ExtractionMethod::Diamond;
}

void WheelController::KeepGalaWheel() {
    const int wheel = FindNowWheelId(GalaEvent);
    // While the kept wheel is still listed, FindNowWheelId returns just that one and nothing is
    // stored. Once it is gone, the new choice replaces it. The id is captured by value because the
    // storing may happen after this returns.
    if (wheel != 0 && wheel != GalaWheel.Get()) StoreNowOrLater([wheel] { GalaWheel.Set(wheel); });
}

WheelFullInfoDto WheelController::Info(int eventId) {
    const DRSettingWheel* wheel = FindNowWheel(eventId);
    // An absent or closed wheel gives the defaults: not enabled, and no spins or tickets left.
    if (!wheel || !IsWheelEnable(*wheel)) return {};
    const MemberWheelRecord today = WheelDataManager::GetMemberWheelRecord(eventId);
    const int tickets = wheel->LotteryVoucher ? MaterialDataManager::GetMaterialCount(wheel->LotteryVoucher) : 0;
    return {.Enabled = true,
            .WheelId = wheel->Id,
            .EndSec = wheel->EndSec,
            .Gem4One = wheel->WheelOneClickDiamond,
            .Gem4Ten = wheel->WheelTenClickDiamond,
            .Ticket = wheel->LotteryVoucher,
            .FreeTime = std::max(wheel->FreeTime - today.FreeTime, 0),
            .ADTime = std::max(wheel->WatchAdTime - today.WatchTime, 0),
            .MostAds = wheel->WatchAdTime,
            .WheelTicket = tickets,
            .WheelItems = GetWheelProbability(wheel->Id),
            .ObtainsAfter = GetWheelGuarantees(eventId, wheel->Id)};
}

// Describes the boxes as a ladder whose steps are spins. The functions outlive this call, so they
// capture eventId by value, and they read the records anew each time, so a claim or a new cycle
// shows at once.
Ladder WheelController::Boxes(int eventId) {
    const auto steps = [eventId] {
        std::vector<LadderStep> boxes;
        for (const auto* box : GetData<DataSettingWheel>().FindWheelBoxes(eventId))
            boxes.push_back({box->Id, box->WheelTime, {box->Rewards}});
        return boxes;
    };
    const auto claimed = [eventId] {
        std::vector<Ladder::Claim> claims;
        for (const int box : BoxesOf(eventId).WheelBoxId) claims.push_back({box});
        return claims;
    };
    const auto record = [eventId](const Ladder::Claim& claim) {
        // BoxesOf has begun a new cycle if one was due, so the box is added to the list of the
        // current cycle and not to that of the last.
        MemberWheelBoxRecord boxes = BoxesOf(eventId);
        boxes.WheelBoxId.push_back(claim.id);
        WheelDataManager::SetMemberWheelBoxRecord(boxes);
    };
    const auto code = [eventId](const Ladder::Claim& claim) {
        // Box 3 of event 1 has the text "whlBox.1.3.2025-01" in January 2025.
        const std::string month = ServerTimeComponent::GetServerDateStr().substr(0, 7);
        return RewardUtil::GetUniqCode(fmt::format("whlBox.{}.{}.{}", eventId, claim.id, month));
    };
    return {.key = fmt::format("wheel.{}.boxes", eventId),
            .source =
                {.Action = "get", .Screen = "home_window", .Source = "Wheel", .ItemId = "WheelBox", .Type = "material"},
            .steps = steps,
            .reached = [eventId]() -> std::int64_t { return BoxesOf(eventId).WheelTime; },
            .claimed = claimed,
            .record = record,
            .code = code};
}

std::int64_t WheelController::BoxesEndAt(int eventId) {
    const DRSettingWheel* wheel = FindNowWheel(eventId);
    // ExpireTime is in seconds, hence the factor. It is read through BoxesOf, so a cycle that has
    // run out gives the end of the next one.
    return wheel && wheel->BoxLoopDays > 0 ? BoxesOf(eventId).ExpireTime * 1000 : 0;
}

bool WheelController::HasFreeReward(int eventId) {
    const WheelFullInfoDto wheel = Info(eventId);
    // Adverts count as well. Info returns zeros for a closed wheel, but Boxes doesn't ask whether
    // the wheel is enabled, so a box that is still to be taken counts even then.
    return wheel.FreeTime > 0 || wheel.ADTime > 0 || wheel.WheelTicket > 0 || Boxes(eventId).HasReward();
}
bool WheelController::HasFreeChanceByAct(int actId) {
    return std::ranges::any_of(GetData<DataSettingWheel>().FindEventsByActId(actId), HasFreeReward);
}
void WheelController::ResetWheelByAct(int actId) {
    // Removes spins, boxes and counters of each event. The kept gala wheel isn't among them, so
    // the player stays with it.
    for (const int event : GetData<DataSettingWheel>().FindEventsByActId(actId))
        WheelDataManager::RemoveEventData(event);
}

RewardProbabilityPageVo WheelController::GetProbabilityPageData(int eventId) {
    RewardProbabilityPageVo page;
    // The chances include the player's luck, and the wheel isn't checked for being open.
    for (const WheelProbabilityDto& slot : GetWheelProbability(FindNowWheelId(eventId))) {
        RewardGroupVo group = ToRewardGroupVo(slot);
        // Slots with the same ProbGroup become one group: 2 % and 3 % are shown as 5 %, under the
        // name and quality of the first. The items of the later ones are appended without another
        // sort. An empty ProbGroup stands alone, otherwise all unnamed slots would merge.
        const auto same = group.ProbGroup.empty()
                              ? page.RewardGroups.end()
                              : std::ranges::find(page.RewardGroups, group.ProbGroup, &RewardGroupVo::ProbGroup);
        if (same == page.RewardGroups.end()) {
            page.RewardGroups.push_back(std::move(group));
            continue;
        }
        same->GroupProbability += group.GroupProbability;
        std::ranges::move(group.Items, std::back_inserter(same->Items));
    }
    return page;
}

}  // namespace kelvrax
