/*
 * Draws prizes from a wheel, and pays for, counts and grants them together. LuckDraw works out the
 * chances and the price, checks what the day has left and awaits the payment; inside Payment::Use
 * it then counts the spins, draws each prize and grants it. Quests and reports are told
 * afterwards. Guarantee counters and box progress live in WheelDataManager and are read anew for
 * each use, so the later spins of ten see what the earlier ones changed.
 */
#include "data/player/wheels/WheelController.h"

#include <ranges>

#include "data/TaskEnums.h"
#include "data/player/FixedRandom.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/wheels/WheelDataManager.h"
#include "data/tables/wheels/DataSettingWheel.h"
#include "engine/app/Events.h"
#include "engine/base/Random.h"
#include "engine/record/Json.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/TaskRenewEventArgs.h"

namespace kelvrax {
namespace {

constexpr int RelicWheel = 12;                                      // the only one whose outcome isn't fixed in advance
constexpr int CountsTowardsBoxes = 1, CountsTowardsGuarantees = 2;  // an ExtraBonusType

using Slot = WheelProbabilityDto;

// Takes a number and subtracts chance after chance until nothing is left of it. With chances 0.2,
// 0.3 and 0.5, a 0.4 leaves 0.2 after the first slot and -0.1 after the second, which wins. If the
// chances add up to less than the number, the last slot wins. The slots must not be empty;
// LuckDraw sees to that.
const DRSettingWheelProbability& Roll(int wheelId, const std::vector<Slot>& slots) {
    double rest = wheelId == RelicWheel ? static_cast<double>(engine::Random::Value())
                                        : FixedRandom::Take(fmt::format("wheel.id.{}", wheelId)).NextDouble();
    for (const Slot& slot : slots) {
        rest -= slot.Probability;
        if (rest <= 0) return *slot.Row;
    }
    return *slots.back().Row;
}

// The ids are matched with their bars, so that prize 5 isn't found within "|15|25|". The list
// therefore needs a bar at both ends too.
bool Fulfils(const DRSettingWheelProbability& prize, const DRSettingWheelGuarantee& guarantee) {
    return prize.RewardId == guarantee.GuaranteeRewardId ||
           guarantee.ResetRewardIds.find(fmt::format("|{}|", prize.RewardId)) != std::string::npos;
}

// The most important guarantee goes first; one prize fulfils one of them.
const DRSettingWheelProbability& Draw(const WheelSpins& spins, const std::vector<Slot>& slots) {
    const auto& wheels = GetData<DataSettingWheel>();
    if (wheels.FindSettingByWheelId(spins.WheelId)->ExtraBonusType != CountsTowardsGuarantees)
        return Roll(spins.WheelId, slots);
    auto guarantees = wheels.FindGuarantees(spins.WheelId) | std::views::reverse;
    const DRSettingWheelProbability* prize = nullptr;
    const DRSettingWheelGuarantee* fulfilled = nullptr;
    for (const auto* guarantee : guarantees) {
        const int spun = WheelDataManager::GetGuaranteeTime(spins.EventId, guarantee->GuaranteeId);
        // The spin about to happen counts as well: a guarantee of 10 is due when 9 spins have gone
        // by without its prize.
        if (spun + 1 < guarantee->GuaranteeLotteryTime) continue;
        const auto certain =
            std::ranges::find(slots, guarantee->GuaranteeRewardId, [](const Slot& slot) { return slot.Row->RewardId; });
        // A guarantee whose prize isn't on the wheel is passed over and its counter goes on
        // rising; the next one gets its chance.
        if (certain == slots.end()) continue;
        prize = certain->Row;
        fulfilled = guarantee;
        break;
    }
    if (!prize) {
        // Roll runs only when no guarantee is due, so a certain prize takes no number from the
        // wheel's FixedRandom. A rolled prize can fulfil a guarantee early, and the first match in
        // this order is the one that is reset.
        prize = &Roll(spins.WheelId, slots);
        for (const auto* guarantee : guarantees)
            if (!fulfilled && Fulfils(*prize, *guarantee)) fulfilled = guarantee;
    }
    // Each spin moves all counters of the wheel: the fulfilled one to 0, the others up by one,
    // even if the prize would have suited them too.
    for (const auto* guarantee : guarantees) {
        const int spun = WheelDataManager::GetGuaranteeTime(spins.EventId, guarantee->GuaranteeId);
        WheelDataManager::SetGuaranteeTime(spins.EventId, guarantee->GuaranteeId,
                                           guarantee == fulfilled ? 0 : spun + 1);
    }
    return *prize;
}

std::vector<RewardsDto> RewardsOf(const DRSettingWheelProbability& prize) {
    std::vector<RewardsDto> rewards = RewardUtil::Read(prize.Rewards, true, true);
    const std::vector<RewardsDto> pool = RewardUtil::Read(prize.RandomRewards, false, true);
    if (!pool.empty()) {
        // The sequence is named after the prize's row, not the wheel, so it is separate from the
        // one that Roll uses.
        FixedRandom random = FixedRandom::Take(fmt::format("Wheel.RandomReward.{}", prize.Id));
        rewards.push_back(pool[static_cast<std::size_t>(random.Next(static_cast<int>(pool.size())))]);
    }
    const std::string month = ServerTimeComponent::GetServerDateStr().substr(0, 7);  // "2025-01"
    for (RewardsDto& reward : rewards) {
        // All rewards of a wheel share one code for a month, made for wheel 5 from "wh.5.2025-01".
        reward.UniqCode = RewardUtil::GetUniqCode(fmt::format("wh.{}.{}", prize.WheelId, month));
        reward.IsNeedFixedRandom = prize.WheelId != RelicWheel;
    }
    return rewards;
}

// Those that the day brings: for nothing, or for an advert.
bool IsGiven(const WheelSpins& spins) {
    return spins.Method == ExtractionMethod::Free || spins.Method == ExtractionMethod::Ad;
}

struct Cost {
    int material = 0, count = 0;
};

Cost CostOf(const DRSettingWheel& wheel, const WheelSpins& spins) {
    // Given spins still name a material, because LuckDraw takes material 0 for a spin that can't
    // be paid for, and returns this one as Missing when the day's spins are used up.
    if (IsGiven(spins)) return {EnumMaterial::gem, 0};
    if (spins.Method == ExtractionMethod::Ticket) return {wheel.LotteryVoucher, spins.Count};
    // Any count above 1 costs the price of ten, so Count has to be 1 or 10.
    return {EnumMaterial::gem, spins.Count > 1 ? wheel.WheelTenClickDiamond : wheel.WheelOneClickDiamond};
}

bool IsLeft(const DRSettingWheel& wheel, const WheelSpins& spins) {
    const MemberWheelRecord today = WheelDataManager::GetMemberWheelRecord(spins.EventId);
    // The whole request has to fit: with 2 free spins a day and 1 used, a Count of 1 passes and a
    // Count of 2 doesn't.
    if (spins.Method == ExtractionMethod::Free) return today.FreeTime + spins.Count <= wheel.FreeTime;
    return spins.Method != ExtractionMethod::Ad || today.WatchTime + spins.Count <= wheel.WatchAdTime;
}

void CountSpins(const DRSettingWheel& wheel, const WheelSpins& spins) {
    if (IsGiven(spins)) {
        // LuckDraw checked this before it awaited the payment, and another draw may have used the
        // spin since. This throws before anything is counted or drawn.
        if (!IsLeft(wheel, spins)) throw std::runtime_error("It was spun already");
        MemberWheelRecord today = WheelDataManager::GetMemberWheelRecord(spins.EventId);
        (spins.Method == ExtractionMethod::Free ? today.FreeTime : today.WatchTime) += spins.Count;
        WheelDataManager::SetMemberWheelRecord(today);
    }
    if (wheel.ExtraBonusType != CountsTowardsBoxes) return;
    // Given spins count towards the boxes too. The getter has already begun a new cycle if one is
    // due, so the spins land in the current one.
    auto boxes = WheelDataManager::GetMemberWheelBoxRecord(spins.EventId, wheel.BoxLoopDays);
    boxes.WheelTime += spins.Count;
    WheelDataManager::SetMemberWheelBoxRecord(boxes);
}

void CountForQuests(const WheelSpins& spins) {
    const auto& choices = GetData<DataSettingWheel>().FindEvents(spins.EventId);
    const auto event = std::ranges::find(choices, spins.WheelId, &DRSettingWheelEvent::WheelId);
    if (event == choices.end() || (*event)->TaskEnums.empty()) return;
    TaskRenewEventArgs spun;
    // The column holds a JSON array, and each quest in it advances by the full number of spins, 10
    // for a draw of ten.
    for (const TaskEnums quest : rec::FromJson<std::vector<TaskEnums>>((*event)->TaskEnums))
        spun.FireTaskConditionDtos.push_back({spins.Count, quest});
    engine::Events::Fire(std::move(spun));
}

void ReportSpins(const WheelSpins& spins, const std::vector<RewardsDto>& prizes, std::int64_t price) {
    static const std::map<int, const char*> pools{{3, "artifact_pool"},
                                                  {5, "limitd_pool"},  // so receivers know it
                                                  {6, "limitd_artifact_pool"},
                                                  {12, "relic_pool"}};
    const auto pool = pools.find(spins.EventId);
    // Events without a pool name and given spins go unreported. The price is that of the whole
    // draw, not of one spin.
    if (pool == pools.end() || IsGiven(spins)) return;
    const bool forGems = spins.Method == ExtractionMethod::Diamond;
    SystemReports::Draw(pool->second, spins.Count,
                        SystemReports::Paid(forGems ? "diamond" : "ticket", forGems ? price : spins.Count), prizes);
}

}  // namespace

// Luck moves some prizes forward; what no longer fits into 100 % is lost from the end.
std::vector<WheelProbabilityDto> WheelController::GetWheelProbability(int wheelId) {
    std::vector<Slot> slots;
    const int luck = MemberDataManager::GetLuckCount();
    double total = 0;
    auto rows = GetData<DataSettingWheel>().FindAllSettingByWheelId(wheelId);
    std::ranges::stable_sort(rows, {}, &DRSettingWheelProbability::Sequence);  // the server may have changed them
    for (const auto* row : rows) {
        double chance = row->Probability;
        if (luck > 0) {
            // Luck adds LuckyMulti * luck / 10000, and the cap keeps the sum at 1. With luck 50, a
            // first chance of 0.1 with LuckyMulti 10 becomes 0.15, and a second of 0.9 without any
            // is cut to 0.85. The order of the rows thus decides who loses. Without luck the
            // table's chances stay as they are, with no cap.
            chance = std::max(0.0, chance + std::max(row->LuckyMulti, 0.0f) * static_cast<float>(luck) / 10000);
            chance = std::min(chance, 1 - total);
        }
        total += chance;
        slots.push_back({row, chance});
    }
    return slots;
}

engine::Task<LotteryReturnDto> WheelController::LuckDraw(WheelSpins spins) {
    LotteryReturnDto drawn;
    const DRSettingWheel* wheel = GetData<DataSettingWheel>().FindSettingByWheelId(spins.WheelId);
    const std::vector<Slot> slots = GetWheelProbability(spins.WheelId);
    const Cost cost = wheel ? CostOf(*wheel, spins) : Cost();
    // Material 0 means an unknown wheel, or a ticket spin on a wheel that takes no tickets. Only
    // given spins may have a price of 0.
    if (cost.material == 0 || (cost.count <= 0 && !IsGiven(spins)) || slots.empty())
        throw std::invalid_argument(fmt::format("Wheel {} can't be paid for like this", spins.WheelId));
    drawn.Missing = IsLeft(*wheel, spins) ? 0 : cost.material;  // the next one costs that
    if (drawn.Missing) co_return drawn;
    const AppMetricaDataDto from{"get", "home_window", "Wheel", "wheel", "material"};
    Payment paid = co_await Wallet::Pay(cost.material, cost.count, from);
    drawn.Missing = paid.Missing();
    if (!paid) co_return drawn;
    std::vector<RewardsDto> shown;
    int first = 0;
    paid.Use([&] {
        CountSpins(*wheel, spins);
        // The chances are the same for all spins of a draw, but Draw reads and writes the
        // guarantee counters each time, so the spins have to run one after another.
        for (int i = 0; i < spins.Count; ++i) {
            const DRSettingWheelProbability& prize = Draw(spins, slots);
            if (i == 0) first = prize.Id;
            Grant grant(from);
            grant.Add(RewardsOf(prize));
            std::ranges::move(grant.Commit(), std::back_inserter(shown));
        }
    });
    CountForQuests(spins);
    // This needs the prizes, so they are moved into the result only afterwards.
    ReportSpins(spins, shown, cost.count);
    drawn.RewardsDtos = std::move(shown);
    drawn.WheelProbabilityId = first;
    co_return drawn;
}

}  // namespace kelvrax
