/*
 * Lays out the slots of a reel, picks where it stops and stores the blessing won. Take Slots()
 * once and hand the same vector to Today and Spin: a stop is a place in that vector, and a
 * shuffled reel is laid out differently with each call. The blessing itself is kept by Blessings;
 * the reel stores just the day of its free spin and the slot it stopped on.
 */
#include "data/player/boosts/BlessReel.h"

#include <array>

#include "data/player/Dots.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/events/EventRun.h"
#include "data/player/materials/Wallet.h"
#include "data/player/slimes/SlimeStarUpEntryController.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using engine::Random;

// A row without a type is open to everybody; an unknown type is logged and keeps the row locked.
bool IsUnlocked(const DRSettingPrivilege& row) {
    const std::string& type = row.EffectiveType;
    if (type.empty()) return true;
    if (type == "AnySlimeHasStar") return SlimeStarUpEntryController::IsAnySlimeHasStar();
    if (type == "KeyValue") return KeyValueDataManager::IsSet(row.EffectiveCondition);
    engine::Log::Error("The blessing {} knows no condition {}", row.Id, type);
    return false;
}

// The first number that a subtractive generator gives for a seed, as a place among so many.
int FirstOf(int seed, int count) {
    constexpr int Most = INT32_MAX, Lag = 21;
    // Keeps differences from 0 to Most - 1 by wrapping below zero: 3 minus 5 gives Most - 2.
    const auto minus = [](int from, int number) { return from < number ? from - number + Most : from - number; };
    std::array<int, 56> table{};
    int last = 161803398 - seed, next = 1;
    table[55] = last;
    for (std::size_t i = 1; i < 55; ++i) {
        // 21 and 55 share no divisor, so the places 1 to 54 are each hit once. Place 55 was set
        // before the loop, and place 0 stays unused.
        int& entry = table[21 * i % 55];
        entry = next;
        next = minus(last, next);
        last = entry;
    }
    // The table changes in place: from i = 25 on, the partner is an entry that this round has
    // already changed. Another order of steps would give other numbers.
    for (int round = 0; round < 4; ++round)
        for (std::size_t i = 1; i <= 55; ++i) table[i] = minus(table[i], table[1 + (i + 30) % 55]);
    // The quotient stays below 1, so the cast gives a place from 0 to count - 1: 0.37 of 10 slots
    // is place 3.
    return static_cast<int>(minus(table[1], table[1 + Lag]) / static_cast<double>(Most) * count);
}

// The same for everybody all day long.
int SlotOfTheDay(int count) {
    const int today = DateTimeUtility::GetUtcYearMonthDay(ServerTimeComponent::GetServerDate());
    // 20261216 becomes 16 + 31 * 12 + 365 * 2026 = 739878 as the seed.
    return FirstOf(today % 100 + 31 * (today / 100 % 100) + 365 * (today / 10000), count);
}

std::string StopOn(int blessing) {
    // The closing bar keeps blessing 20 from matching a stop stored for 203.
    return fmt::format("{}|{}|", ServerTimeComponent::GetServerDateStr(), blessing);
}

Dot DotOf(const BlessReel& reel) {
    const std::string activity = fmt::format("gift.{}", reel.activity);
    // Holds the reel by reference, so the reel must live as long as its dot.
    return Dot(activity + ".blessing", [&reel, activity] { return Runs::Find(activity).IsOn() && reel.IsFree(); });
}

}  // namespace

const BlessReel BlessReel::Gala{.source = "AnniversaryBlessWheel",
                                .freeSpinOn = Value<std::string>{"gala.bless.wheel.free.spin.date"},
                                .stoppedAt = Value<std::string>{"gala.bless.wheel.active.slot"},
                                .activity = 52,
                                .price = 50};
const BlessReel BlessReel::Christmas{.source = "ChristmasBlessWheel",
                                     .freeSpinOn = Value<std::string>{"christmas.bless.wheel.free.spin.date"},
                                     .stoppedAt = Value<std::string>{"christmas.bless.wheel.active.slot"},
                                     .activity = 51,
                                     .shuffled = true};

namespace {
// Must stay below the two reels: objects of one file are built in the order of their definitions,
// and DotOf reads the reel.
const Dot gala = DotOf(BlessReel::Gala), christmas = DotOf(BlessReel::Christmas);
}

std::vector<BlessReel::Slot> BlessReel::Slots() const {
    std::vector<Slot> rows = GetData<DataPrivilege>().GetAllConfigDatasBySource(source);
    // Kept whole, so that the blessing in force can still be found below if its row has been
    // locked since.
    const std::vector<Slot> all = rows;
    std::erase_if(rows, [](Slot row) { return !IsUnlocked(*row); });
    if (rows.empty()) {
        engine::Log::Error("DataPrivilege 中未找到权益配置：{0}", source);
        return rows;
    }
    // Each place swaps with itself or a later one, so places already dealt stay as they are.
    for (std::size_t i = 0; shuffled && i < rows.size(); ++i)
        std::swap(rows[i],
                  rows[static_cast<std::size_t>(Random::Range(static_cast<int>(i), static_cast<int>(rows.size())))]);
    const std::size_t different = rows.size();
    // Four different blessings fill slots 4 to 9 as 0, 1, 2, 3, 0, 1. If there are more than ten,
    // the resize drops the rest.
    for (std::size_t i = different; i < Count; ++i) rows.push_back(rows[i % different]);
    rows.resize(Count);
    // What holds stays in sight, also when its condition doesn't.
    const PrivilegeDto* today = Blessings::Today(source);
    const auto held = std::ranges::find_if(all, [&](Slot row) { return today && row->Id == today->PrivilegeId; });
    if (held != all.end() && std::ranges::find(rows, *held) == rows.end()) rows.back() = *held;
    return rows;
}

int BlessReel::Today(const std::vector<Slot>& slots) const {
    const PrivilegeDto* today = Blessings::Today(source);
    if (!today) return -1;
    const std::string stop = stoppedAt.Get(), known = StopOn(today->PrivilegeId);
    // "2026-12-16|203|7" gives 7 if 203 is today's blessing; slots.size() stands for no usable
    // stop.
    const std::size_t stopped = stop.starts_with(known) ? std::strtoul(&stop[known.size()], nullptr, 10) : slots.size();
    // A reel shuffled again may have another blessing on that slot. Then the first slot with
    // today's blessing is taken.
    if (stopped < slots.size() && slots[stopped]->Id == today->PrivilegeId) return static_cast<int>(stopped);
    const auto slot = std::ranges::find(slots, today->PrivilegeId, &DRSettingPrivilege::Id);
    return slot == slots.end() ? -1 : static_cast<int>(slot - slots.begin());
}

bool BlessReel::IsFree() const {
    return freeSpinOn.Get() != ServerTimeComponent::GetServerDateStr();
}

// The slots are taken by value, so they survive the wait for the payment.
engine::Task<BlessReel::Stop> BlessReel::Spin(std::vector<Slot> slots) const {
    const int count = static_cast<int>(slots.size());
    if (count == 0) co_return Stop();
    Stop stop{SlotOfTheDay(count)};
    const bool isFree = IsFree();  // what is paid for now may come on a new day, whose own free spin is still there
    // Reads stop by reference, so a paid spin can change the slot before this runs.
    const auto bless = [&] {
        const Slot won = slots[static_cast<std::size_t>(stop.slot)];
        Blessings::Set(*won);
        stoppedAt.Set(StopOn(won->Id) + std::to_string(stop.slot));
        if (isFree) freeSpinOn.Set(ServerTimeComponent::GetServerDateStr());
        // The dots look at freeSpinOn, so they are told once the new day is stored.
        DBComponent::AfterCommit([] { engine::Fire(DotsChanged{}); });
    };
    if (isFree) {
        DBComponent::Together(bless);
        co_return stop;
    }
    if (price == 0) co_return Stop();
    const AppMetricaDataDto from{"buy", "home_window", "pack", "gala_bless_wheel_pay_spin", "material"};
    auto paid = co_await Wallet::Pay(EnumMaterial::gem, price, from);
    // isMissing tells a lack of gems from other reasons why the payment failed.
    if (!paid) co_return Stop{-1, paid.Missing() != 0};
    // A paid spin draws its own slot; staying on the slot of the day would sell the same blessing
    // again. It must be drawn before bless runs.
    stop.slot = Random::Range(0, count);
    paid.Use(bless);
    co_return stop;
}

}  // namespace kelvrax
