/*
 * Works out which steps of a ladder can be claimed, turns them into rewards with codes and gives
 * them. Due compares what is reached and owned with what ClaimsOf says was taken. ClaimAll sends
 * that through PartsOf, Choose and Give and records it, or leaves it to trade where that is set.
 * What was taken comes from the ladder's own functions or from a note under its key, which counts
 * for one run.
 */
#include "data/player/ladders/Ladder.h"

#include <algorithm>

#include "data/player/Value.h"
#include "data/player/events/EventRun.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/Receipt.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"

namespace kelvrax {
namespace {

struct TakenSteps {
    std::string run;                       // the id of the run in which they were taken
    // The index is the track: tracks[1] holds what was taken of track 1.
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
    // A note of another run counts as empty and stays stored until Record writes over it.
    return taken.run == run ? taken : TakenSteps{run, {}};
}

// What PartsOf leaves out, a trade would give once more.
void AddGiven(const Ladder& ladder, std::vector<Ladder::Claim>& claims) {
    if (BoughtPass::Given(ladder.key).empty()) return;
    // Starts at track 1, as DueAtEnd in BoughtPass notes no free ones. PartsOf makes one entry for
    // a single claim, so begin() is valid; if that is empty, the claim counts as taken.
    for (const LadderStep& step : ladder.steps())
        for (int track = 1; track < std::ssize(step.rewards); ++track)
            if (ladder.PartsOf({{step.id, track}}).begin()->second.empty()) claims.push_back({step.id, track});
}

std::vector<Ladder::Claim> ClaimsOf(const Ladder& ladder) {
    std::vector<Ladder::Claim> claims;
    if (ladder.claimed) {
        claims = ladder.claimed();
        if (ladder.trade) AddGiven(ladder, claims);
        return claims;
    }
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
        // Grows as needed and never shrinks: a first claim on track 2 makes three lists, two of
        // them empty.
        taken.tracks.resize(std::max(taken.tracks.size(), index + 1));
        taken.tracks[index].push_back(id);
    }
    Taken.Set(ladder.key, taken);
}

}  // namespace

bool Ladder::IsClaimed(const Claim& claim) const {
    const std::vector<Claim> taken = ClaimsOf(*this);
    return std::ranges::find(taken, claim) != taken.end();
}

std::vector<Ladder::Claim> Ladder::Due() const {
    // A ladder without a run is always open.
    if (!run.empty() && !Runs::Find(run).IsOn()) return {};
    const std::vector<Claim> taken = ClaimsOf(*this);
    const std::int64_t now = reached();
    std::vector<Claim> due;
    // The order is by step, then by track. ClaimAll compares two such lists, so it has to stay the
    // same.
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

// Each with a code of its own, in which run and order stand: the server gives everything once for each code. So does
// the game, where a clock that was ahead has ended a bought pass too early.
Ladder::Parts Ladder::PartsOf(const std::vector<Claim>& claims) const {
    Parts parts;
    const std::vector<std::string> given = BoughtPass::Given(key);
    const std::vector<LadderStep> all = steps();
    for (const Claim& claim : claims) {
        // order isn't asked for the free track, whose rewards stand under the empty key.
        const std::string paid = order && claim.track > 0 ? order(claim.track) : "";
        // Claims have to name steps that steps() gives, as those from Due do; the result is used
        // without a check.
        const auto step = std::ranges::find(all, claim.id, &LadderStep::id);
        Rewards rewards = RewardUtil::Read(step->rewards[static_cast<std::size_t>(claim.track)]);
        // Key pass, run r7, step 3, track 1 and order A9 make pass.r7.3.1.A9; without an order it
        // ends after the track.
        const std::string known =
            code ? code(claim) : fmt::format("{}.{}.{}.{}", key, RunOf(*this), claim.id, claim.track);
        RewardUtil::AssignUniqCode(rewards, paid.empty() ? known : known + "." + paid);
        std::erase_if(rewards, [&](const auto& reward) { return std::ranges::count(given, reward.UniqCode) > 0; });
        // Adds the entry even if no reward is left, which AddGiven relies on.
        std::ranges::move(rewards, std::back_inserter(parts[paid]));
    }
    return parts;
}

engine::Task<std::optional<Ladder::Parts>> Ladder::Choose(Parts parts) {
    if (!choose) co_return std::move(parts);
    for (auto& [order, rewards] : parts) {
        auto chosen = co_await choose(rewards);
        // One change of mind ends it for all parts; nothing has been given yet.
        if (!chosen) co_return std::nullopt;
        rewards = std::move(*chosen);
    }
    co_return std::move(parts);
}

Ladder::Rewards Ladder::Give(const Parts& parts) const {
    Rewards given;
    for (const auto& [order, rewards] : parts) {
        // A receipt and a grant for each order, so that what it brought is noted under that order
        // alone.
        const Receipt receipt;
        Grant grant(source.Source.empty() ? AppMetricaDataDto{.Action = "get", .Source = key, .Type = "material"}
                                          : source);
        grant.Add(rewards);
        std::ranges::move(grant.Commit(), std::back_inserter(given));
        OrderDataManager::AddGiven(order, receipt.Given());
    }
    return given;
}

engine::Task<Ladder::Rewards> Ladder::ClaimAll() const {
    const Ladder ladder = *this;  // whoever asked may be gone before the player has chosen
    const std::vector<Claim> due = ladder.Due();
    if (due.empty()) co_return Rewards();
    if (ladder.trade) {
        auto traded = co_await ladder.trade(due);
        // Record isn't called on this path, as trade does the taking too.
        BoughtPass::Note(ladder.key);
        co_return RewardUtil::MergeRewards(traded);
    }
    const auto parts = co_await Choose(ladder.PartsOf(due));
    // Meanwhile the run may have ended, or a step may have been claimed or newly reached. If Due
    // differs, nothing is given and the player has to claim again.
    if (!parts || ladder.Due() != due) co_return Rewards();
    Rewards given;
    DBComponent::Transaction([&] {
        given = ladder.Give(*parts);
        Record(ladder, due);
        // Has to follow Record, or the steps just claimed would be noted as still due.
        BoughtPass::Note(ladder.key);
    });
    co_return RewardUtil::MergeRewards(given);
}

float Ladder::Filled() const {
    const std::vector<LadderStep> all = steps();
    const std::int64_t now = reached();
    std::int64_t before = 0;
    for (std::size_t i = 0; i < all.size(); before = all[i++].need) {
        if (now >= all[i].need) continue;
        // With needs of 10, 20 and 40 and 25 reached, two steps are full and the third is at 5 /
        // 20 = 0.25, so the bar is at 2.25 / 3 = 0.75.
        const auto part = static_cast<float>(now - before) / static_cast<float>(all[i].need - before);
        return (static_cast<float>(i) + part) / static_cast<float>(all.size());
    }
    // All steps are reached, or there are none.
    return 1;
}

}  // namespace kelvrax
