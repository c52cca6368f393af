#include "data/player/ladders/Ladder.h"

#include <algorithm>

#include "data/player/Value.h"
#include "data/player/events/EventRun.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/Receipt.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"

namespace kelvrax {
namespace {

struct TakenSteps {
    std::string run;                       // the id of the run in which they were taken
    std::vector<std::vector<int>> tracks;  // ids of the steps
    FIELDS(run, tracks)
};
const Value<TakenSteps> Taken{"ladder."};

std::string RunOf(const Ladder& ladder) {
    return ladder.run.empty() ? "" : Runs::Find(ladder.run).id;
}

TakenSteps TakenOf(const Ladder& ladder) {
    TakenSteps taken = Taken.Get(ladder.key);
    const std::string run = RunOf(ladder);
    return taken.run == run ? taken : TakenSteps{run, {}};
}

std::vector<Ladder::Claim> ClaimsOf(const Ladder& ladder) {
    if (ladder.claimed) return ladder.claimed();
    std::vector<Ladder::Claim> claims;
    const TakenSteps taken = TakenOf(ladder);
    for (std::size_t track = 0; track < taken.tracks.size(); ++track)
        for (const int id : taken.tracks[track]) claims.push_back({id, static_cast<int>(track)});
    return claims;
}

void Record(const Ladder& ladder, const std::vector<Ladder::Claim>& claims) {
    if (ladder.record) {
        for (const Ladder::Claim& claim : claims) ladder.record(claim);
        return;
    }
    TakenSteps taken = TakenOf(ladder);
    for (const auto& [id, track] : claims) {
        const auto index = static_cast<std::size_t>(track);
        taken.tracks.resize(std::max(taken.tracks.size(), index + 1));
        taken.tracks[index].push_back(id);
    }
    Taken.Set(ladder.key, taken);
}

// By the orders that paid for them.
std::map<std::string, std::vector<Ladder::Claim>> ByOrder(const Ladder& ladder,
                                                          const std::vector<Ladder::Claim>& claims) {
    std::map<std::string, std::vector<Ladder::Claim>> parts;
    for (const Ladder::Claim& claim : claims)
        parts[ladder.order && claim.track > 0 ? ladder.order(claim.track) : ""].push_back(claim);
    return parts;
}

// Each with a code of its own, in which run and order stand: the server gives everything once for each code.
Ladder::Rewards RewardsOf(const Ladder& ladder, const std::string& order, const std::vector<Ladder::Claim>& claims) {
    Ladder::Rewards all;
    const std::string run = RunOf(ladder);
    const std::vector<LadderStep> steps = ladder.steps();
    for (const Ladder::Claim& claim : claims) {
        const auto step = std::ranges::find(steps, claim.id, &LadderStep::id);
        Ladder::Rewards rewards = RewardUtil::Read(step->rewards[static_cast<std::size_t>(claim.track)]);
        std::string code =
            ladder.code ? ladder.code(claim) : fmt::format("{}.{}.{}.{}", ladder.key, run, claim.id, claim.track);
        RewardUtil::AssignUniqCode(rewards, order.empty() ? code : code + "." + order);
        std::ranges::move(rewards, std::back_inserter(all));
    }
    return all;
}

Ladder::Rewards Give(const Ladder& ladder, const std::vector<Ladder::Claim>& claims,
                     const std::map<std::string, Ladder::Rewards>& parts) {
    const AppMetricaDataDto source = ladder.source.Source.empty()
                                         ? AppMetricaDataDto{.Action = "get", .Source = ladder.key, .Type = "material"}
                                         : ladder.source;
    Ladder::Rewards given;
    DBComponent::Transaction([&] {
        for (const auto& [order, rewards] : parts) {
            const Receipt receipt;
            Grant grant(source);
            grant.Add(rewards);
            std::ranges::move(grant.Commit(), std::back_inserter(given));
            OrderDataManager::AddGiven(order, receipt.Given());
        }
        Record(ladder, claims);
    });
    return given;
}

}  // namespace

bool Ladder::IsClaimed(const Claim& claim) const {
    const std::vector<Claim> taken = ClaimsOf(*this);
    return std::ranges::find(taken, claim) != taken.end();
}

std::vector<Ladder::Claim> Ladder::Due() const {
    if (!run.empty() && !Runs::Find(run).IsOn()) return {};
    const std::vector<Claim> taken = ClaimsOf(*this);
    const std::int64_t now = reached();
    std::vector<Claim> due;
    for (const LadderStep& step : steps()) {
        if (step.need > now) continue;
        for (int track = 0; track < std::ssize(step.rewards); ++track) {
            const Claim claim{step.id, track};
            const bool hasRewards = !step.rewards[static_cast<std::size_t>(track)].empty();
            if (hasRewards && (!owns || owns(track)) && std::ranges::find(taken, claim) == taken.end())
                due.push_back(claim);
        }
    }
    return due;
}

engine::Task<Ladder::Rewards> Ladder::ClaimAll() const {
    const Ladder ladder = *this;  // whoever asked may be gone before the player has chosen
    std::vector<Claim> due = ladder.Due();
    if (due.empty()) co_return Rewards();
    if (ladder.trade) {
        auto traded = co_await ladder.trade(due);
        co_return RewardUtil::MergeRewards(traded);
    }
    std::map<std::string, Rewards> parts;
    for (const auto& [order, claims] : ByOrder(ladder, due)) {
        Rewards rewards = RewardsOf(ladder, order, claims);
        if (choose) {
            auto chosen = co_await choose(rewards);
            if (!chosen || ladder.Due() != due) co_return Rewards();
            rewards = std::move(*chosen);
        }
        parts.emplace(order, std::move(rewards));
    }
    co_return RewardUtil::MergeRewards(Give(ladder, due, parts));
}

float Ladder::Filled() const {
    const std::vector<LadderStep> all = steps();
    const std::int64_t now = reached();
    std::int64_t before = 0;
    for (std::size_t i = 0; i < all.size(); before = all[i++].need) {
        if (now >= all[i].need) continue;
        const auto part = static_cast<float>(now - before) / static_cast<float>(all[i].need - before);
        return (static_cast<float>(i) + part) / static_cast<float>(all.size());
    }
    return 1;
}

}  // namespace kelvrax
