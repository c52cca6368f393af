#include "data/player/ladders/BoughtPass.h"

#include <algorithm>

#include "data/player/Value.h"
#include "data/player/events/EventRun.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "engine/record/Json.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

struct UnclaimedRewards {
    std::int64_t until = 0;  // ms; the player can claim them
    Ladder::Parts parts;
    FIELDS(until, parts)

    bool AreLeft() const { return !parts.empty() && until <= ServerTimeComponent::GetMillisecondTimestamp(); }
};
const Value<UnclaimedRewards> Unclaimed{"pass.unclaimed."};
const Value<UnclaimedRewards> Waiting{"pass.waiting."};  // of a run that goes on once another one is over
constexpr const Value<UnclaimedRewards>* Notes[] = {&Unclaimed, &Waiting};

std::vector<std::function<Ladder()>>& Passes() {
    static std::vector<std::function<Ladder()>> all;
    return all;
}

// Days also come while the player is away.
std::vector<Ladder::Claim> DueAtEnd(Ladder pass, const EventRun& run) {
    if (pass.areDays) pass.reached = [&run] { return std::int64_t{run.Days()}; };
    std::vector<Ladder::Claim> due = pass.Due();
    std::erase_if(due, [](const Ladder::Claim& claim) { return claim.track == 0; });
    return due;
}

// What an earlier run has left is given before anything else is noted.
void NoteDue(const Ladder& pass) {
    const EventRun run = Runs::Find(pass.run);
    const UnclaimedRewards noted = Unclaimed.Get(pass.key);
    if (!run.IsOn() || noted.AreLeft()) return;
    const UnclaimedRewards now{run.phases.back().end, pass.PartsOf(DueAtEnd(pass, run))};
    const bool isNews = now.parts.empty() ? !noted.parts.empty() : rec::ToJson(now) != rec::ToJson(noted);
    const bool goesOn = Waiting.Get(pass.key).until == now.until;
    if (!isNews && !goesOn) return;
    DBComponent::Together([&] {
        Unclaimed.Set(pass.key, now);
        if (goesOn) Waiting.Remove(pass.key);
    });
}

const bool noting = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    constexpr float Pause = 5;  // s
    if ((waited += frame.real) < Pause) return;
    waited = 0;
    for (const auto& find : Passes()) NoteDue(find());
});

bool IsRefunded(const std::string& order) {
    const OrderRecord* known = OrderDataManager::GetOrderRecord(order);
    return known && known->Status == OrderRecord::Cancelled;
}

}  // namespace

bool BoughtPass::Add(std::function<Ladder()> find) {
    Passes().push_back(std::move(find));
    return true;
}

void BoughtPass::Note(std::string_view key) {
    for (const auto& find : Passes())
        if (const Ladder pass = find(); key.empty() || pass.key == key) NoteDue(pass);
}

void BoughtPass::Leave(std::string_view key, const std::string& order, const Ladder::Rewards& rewards) {
    if (rewards.empty()) return;
    UnclaimedRewards left = Unclaimed.Get(key);
    std::ranges::copy(rewards, std::back_inserter(left.parts[order]));
    Unclaimed.Set(key, left);
}

void BoughtPass::Postpone(std::string_view key, std::int64_t time) {
    UnclaimedRewards noted = Unclaimed.Get(key);
    if (noted.parts.empty() || noted.AreLeft()) return;
    noted.until += time;
    Waiting.Set(key, noted);
    Unclaimed.Remove(key);
}

bool BoughtPass::HasUnclaimed() {
    return std::ranges::any_of(Passes(), [](const auto& find) {
        const std::string key = find().key;
        return std::ranges::any_of(Notes, [&](const auto* note) { return note->Get(key).AreLeft(); });
    });
}

engine::Task<Ladder::Rewards> BoughtPass::GiveUnclaimed() {
    Ladder::Rewards all;
    for (const auto& find : Passes()) {
        const Ladder pass = find();
        for (const Value<UnclaimedRewards>* note : Notes) {
            UnclaimedRewards left = note->Get(pass.key);
            if (!left.AreLeft()) continue;
            std::erase_if(left.parts, [](const auto& part) { return IsRefunded(part.first); });
            const auto parts = co_await Ladder::Choose(left.parts);
            if (!parts) continue;  // another time
            DBComponent::Transaction([&] {
                std::ranges::move(pass.Give(*parts), std::back_inserter(all));
                note->Set(pass.key, {});
            });
        }
    }
    co_return RewardUtil::MergeRewards(all);
}

}  // namespace kelvrax
