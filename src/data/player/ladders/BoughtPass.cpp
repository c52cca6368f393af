/*
 * Notes what the bought tracks of each registered pass would still give at the end of its run, and
 * hands that out afterwards. NoteDue works it out every few seconds and on Note, and keeps it in
 * Unclaimed, or in Waiting for a run that queues behind another. Once a note's time has come,
 * GiveUnclaimed gives its rewards and keeps their codes, which Ladder::PartsOf then leaves out.
 */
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
// Of a run whose turn comes once another one is over, or that is on while what an earlier one has left isn't given yet.
const Value<UnclaimedRewards> Waiting{"pass.waiting."};
// GiveUnclaimed goes through them in this order, so the earlier run comes first.
constexpr const Value<UnclaimedRewards>* Notes[] = {&Unclaimed, &Waiting};
const Value<std::vector<std::string>> GivenCodes{"pass.given."};

struct KnownPass {
    // Functions, so that each look gets the ladder as it is now. next may be empty.
    std::function<Ladder()> find, next;
};

std::vector<KnownPass>& Passes() {
    // Inside a function, so that the list exists even when constants in other files call Add
    // before main.
    static std::vector<KnownPass> all;
    return all;
}

// Days also come while the player is away, and so does the turn of a run that waits.
UnclaimedRewards DueAtEnd(const Ladder& pass, const EventRun& run) {
    Ladder atEnd = pass;
    // In a run of 30 days the step for day 30 is noted on day 12 already. Points count as far as
    // they have come.
    if (pass.areDays) atEnd.reached = [&run] { return std::int64_t{run.Days()}; };
    // Due gives nothing for a run that isn't on, but doesn't ask where there is none.
    if (run.Now() == EventRun::Before) atEnd.run.clear();
    std::vector<Ladder::Claim> due = atEnd.Due();
    // Track 0 is free and isn't kept beyond the run.
    std::erase_if(due, [](const Ladder::Claim& claim) { return claim.track == 0; });
    // Taken from pass, not atEnd: the codes contain the run's id, which atEnd may have lost.
    return {run.phases.back().end, pass.PartsOf(due)};
}

// What an earlier run has left is given before anything else takes its place.
bool IsNews(const UnclaimedRewards& now, const UnclaimedRewards& noted) {
    if (noted.AreLeft()) return false;
    // An empty result is news where it clears an older note.
    return now.parts.empty() ? !noted.parts.empty() : rec::ToJson(now) != rec::ToJson(noted);
}

void NoteDue(const KnownPass& known) {
    const Ladder pass = known.find(), next = known.next ? known.next() : pass;
    const EventRun run = Runs::Find(pass.run), nextRun = Runs::Find(next.run);
    if (!run.IsOn()) return;
    const UnclaimedRewards noted = Unclaimed.Get(pass.key), now = DueAtEnd(pass, run);
    // Stays empty if no next run waits and no due note blocks this one. That clears Waiting,
    // unless it is due itself.
    UnclaimedRewards later;
    if (next.run != pass.run && (nextRun.IsOn() || nextRun.Now() == EventRun::Before))
        later = DueAtEnd(next, nextRun);
    else if (noted.AreLeft())
        later = now;
    const bool isNews = IsNews(now, noted), isLaterNews = IsNews(later, Waiting.Get(pass.key));
    if (!isNews && !isLaterNews) return;
    DBComponent::Together([&] {
        if (isNews) Unclaimed.Set(pass.key, now);
        if (isLaterNews) Waiting.Set(pass.key, later);
    });
}

const bool noting = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    constexpr float Pause = 5;  // s
    if ((waited += frame.real) < Pause) return;
    waited = 0;
    for (const KnownPass& known : Passes()) NoteDue(known);
});

void NoteGiven(const std::string& pass, const Ladder::Parts& parts) {
    constexpr std::ptrdiff_t Most = 400;  // more than a run has
    std::vector<std::string> codes = GivenCodes.Get(pass);
    for (const auto& [order, rewards] : parts)
        std::ranges::transform(rewards, std::back_inserter(codes), &RewardsDto::UniqCode);
    // Drops the oldest: of 410 codes the first 10 go, while 30 all stay.
    codes.erase(codes.begin(), codes.end() - std::min(Most, std::ssize(codes)));
    GivenCodes.Set(pass, codes);
}

bool IsRefunded(const std::string& order) {
    const OrderRecord* known = OrderDataManager::GetOrderRecord(order);
    // An order without a record counts as not refunded.
    return known && known->Status == OrderRecord::Cancelled;
}

}  // namespace

bool BoughtPass::Add(std::function<Ladder()> find, std::function<Ladder()> next) {
    Passes().push_back({std::move(find), std::move(next)});
    // Returns a value so that a constant can be initialised with the call.
    return true;
}

void BoughtPass::Note(std::string_view key) {
    for (const KnownPass& known : Passes())
        if (key.empty() || known.find().key == key) NoteDue(known);
}

void BoughtPass::Leave(std::string_view key, const std::string& order, const Ladder::Rewards& rewards) {
    if (rewards.empty()) return;
    UnclaimedRewards left = Unclaimed.Get(key);
    // until isn't set here: in a new note it is 0, so the rewards are due at once.
    std::ranges::copy(rewards, std::back_inserter(left.parts[order]));
    Unclaimed.Set(key, left);
}

void BoughtPass::Postpone(std::string_view key, std::int64_t time) {
    UnclaimedRewards noted = Unclaimed.Get(key);
    // What is due already isn't put off any more.
    if (noted.parts.empty() || noted.AreLeft()) return;
    noted.until += time;
    Waiting.Set(key, noted);
    Unclaimed.Remove(key);
}

bool BoughtPass::HasUnclaimed() {
    return std::ranges::any_of(Passes(), [](const KnownPass& known) {
        const std::string key = known.find().key;
        return std::ranges::any_of(Notes, [&](const auto* note) { return note->Get(key).AreLeft(); });
    });
}

engine::Task<Ladder::Rewards> BoughtPass::GiveUnclaimed() {
    Ladder::Rewards all;
    for (const KnownPass& known : Passes()) {
        const Ladder pass = known.find();
        for (const Value<UnclaimedRewards>* note : Notes) {
            UnclaimedRewards left = note->Get(pass.key);
            if (!left.AreLeft()) continue;
            // If this leaves nothing, the steps below still clear the note.
            std::erase_if(left.parts, [](const auto& part) { return IsRefunded(part.first); });
            // Gets a copy, so left.parts keeps the codes from before the choice, which NoteGiven
            // needs.
            const auto parts = co_await Ladder::Choose(left.parts);
            if (!parts) continue;  // another time
            // All in one transaction: rewards given without clearing the note would come again
            // next time.
            DBComponent::Transaction([&] {
                std::ranges::move(pass.Give(*parts), std::back_inserter(all));
                note->Set(pass.key, {});
                NoteGiven(pass.key, left.parts);
            });
        }
    }
    co_return RewardUtil::MergeRewards(all);
}

std::vector<std::string> BoughtPass::Given(std::string_view key) {
    return GivenCodes.Get(key);
}

}  // namespace kelvrax
