// What screens tell of a wheel before it is spun.
#include "data/player/KeyValueDataManager.h"
#include "data/player/Worlds.h"
#include "data/player/equipment/UnlockedEquips.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/wheels/WheelController.h"
#include "data/tables/wheels/DataSettingWheel.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

bool Suits(const DRSettingWheelEvent& choice) {
    if (choice.SelectType.empty()) return true;
    if (choice.SelectType == "KeyValue") return Records<&KeyValueDataDo::Key>::Has(choice.Parameter);
    return choice.SelectType == "World" && WorldWaveUtil::IsAfterWorldWave(choice.Parameter) != WorldWaveUtil::NotYet;
}

int FindNowWheelId(int eventId) {
    for (const auto* choice : GetData<DataSettingWheel>().FindEvents(eventId))
        if (Suits(*choice)) return choice->WheelId;
    return 0;
}

bool IsWheelEnable(const DRSettingWheel& wheel) {
    const auto now = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
    return wheel.Status == 1 && now >= wheel.StartSec && (wheel.EndSec < 1 || now < wheel.EndSec);
}

std::map<int, int> GetWheelGuarantees(int eventId, int wheelId) {
    std::map<int, int> left;
    for (const auto* certain : GetData<DataSettingWheel>().FindGuarantees(wheelId)) {
        int since = 0;
        for (const auto& [id, counter] : Collection<MemberLotteryRecord>::All())
            if (counter.EventId == eventId && counter.GuaranteeId == certain->GuaranteeId)
                since = counter.GuaranteeTime;
        if (certain->GuaranteeLotteryTime > 0)
            left[certain->GuaranteeRewardId] = std::max(1, certain->GuaranteeLotteryTime - since);
    }
    return left;
}

// A box of any equipment is shown as all that it may be, and so are artifacts and relics of any kind.
void Add(std::vector<RewardProbItemVo>& items, RewardsDto reward, float percent) {
    const bool isBox = reward.PropCategory == "Material" && RewardUtil::GetEquipmentQualityEnum(reward.Id());
    if (isBox) {
        const auto pieces = UnlockedEquips::FindEquips(
            {*RewardUtil::GetEquipmentQualityEnum(reward.Id()), RewardUtil::GetEquipSuperEnum(reward.Id())});
        for (const auto* piece : pieces)
            items.push_back(RewardProbabilityUtil::ToRewardProb(*piece, percent / static_cast<float>(pieces.size())));
        if (!pieces.empty()) return;
    }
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
    for (const RewardsDto& reward : RewardUtil::coverReward(slot.Row->Rewards))
        Add(group.Items, reward, group.GroupProbability);
    const std::vector<RewardsDto> pool = RewardUtil::coverReward(slot.Row->RandomRewards);
    for (const RewardsDto& reward : pool)
        Add(group.Items, reward, group.GroupProbability / static_cast<float>(pool.size()));
    std::ranges::stable_sort(group.Items, std::less());
    const auto isEquip = [](const RewardProbItemVo& item) { return item.Reward.PropCategory == "Equip"; };
    const auto* piece = !group.Items.empty() && std::ranges::all_of(group.Items, isEquip)
                            ? GetData<DataSettingEquipmentQuality>().FindDtoById(group.Items.front().Reward.Id())
                            : nullptr;
    if (!piece) return group;
    rec::SetText(rec::TypeOf<EquipmentQualityEnum>(), &group.EquipQuality.emplace(), piece->EquipmentQuality);
    group.SuperEnum = static_cast<EquipSuperEnum>(piece->SuperLevel);
    return group;
}

}  // namespace

WheelFullInfoDto WheelController::Info(int eventId) {
    const int wheelId = FindNowWheelId(eventId);
    const DRSettingWheel* wheel = GetData<DataSettingWheel>().FindSettingByWheelId(wheelId);
    if (!wheel || !IsWheelEnable(*wheel)) return {};
    return {.Enabled = true,
            .WheelId = wheelId,
            .EndSec = wheel->EndSec,
            .Gem4One = wheel->WheelOneClickDiamond,
            .Gem4Ten = wheel->WheelTenClickDiamond,
            .Ticket = wheel->LotteryVoucher,
            .WheelItems = GetWheelProbability(wheelId),
            .ObtainsAfter = GetWheelGuarantees(eventId, wheelId)};
}

FreeClaim WheelController::AdvertsOf(int eventId) {
    const DRSettingWheel* wheel = GetData<DataSettingWheel>().FindSettingByWheelId(FindNowWheelId(eventId));
    return {.key = fmt::format("wheel.{}", eventId), .most = wheel ? wheel->WatchAdTime : 0, .advert = "Wheel"};
}

RewardProbabilityPageVo WheelController::GetProbabilityPageData(int eventId) {
    RewardProbabilityPageVo page;
    for (const WheelProbabilityDto& slot : GetWheelProbability(FindNowWheelId(eventId))) {
        RewardGroupVo group = ToRewardGroupVo(slot);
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
