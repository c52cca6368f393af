// The login rewards of a player's third world, and those of the fifth. Free and paid ones are gift activities, a bag
// for each day.
#include "data/player/events/EventRun.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "engine/app/Registry.h"
#include "events/login/LoginWeek.h"
#include "store/GiftBagController.h"

namespace kelvrax {
namespace {

// Turns two pairs of gift activities, one free and one paid in each, into the ladder of a login
// week. Current picks the pair by its runs, RewardsOf builds steps, ownership and claims from the
// bags, and Take turns claims back into bag ids for the grant. A step's id is the index of its
// bag, so BagDays, the claimed list and Take must go on counting alike.
struct Pair {
    int free, paid;
};

// A default value takes the place of an activity that GetActivity doesn't have, so callers read
// the result without a check.
GiftActivityVo Find(int activity) {
    return GiftBagController::GetActivity(activity).value_or(GiftActivityVo{});
}

constexpr Pair First{22, 23}, Second{24, 25};

// Second is chosen only while its free run is on and that of First is not; with both or neither
// on, it is First.
Pair Current() {
    return Runs::Find("gift.24").IsOn() && !Runs::Find("gift.22").IsOn() ? Second : First;
}

std::vector<LadderStep> BagDays(const GiftActivityVo& free, const GiftActivityVo& paid) {
    std::vector<LadderStep> days;
    // The shorter list sets the number of days: 7 free and 6 paid bags give 6. Index 0 becomes id
    // 0 but day 1.
    for (std::size_t i = 0; i < std::min(free.Bags.size(), paid.Bags.size()); ++i)
        days.push_back(
            {static_cast<int>(i),
             static_cast<std::int64_t>(i) + 1,
             {RewardUtil::ToConfigStr(free.Bags[i].Rewards), RewardUtil::ToConfigStr(paid.Bags[i].Rewards)}});
    return days;
}

engine::Task<Ladder::Rewards> Take(std::vector<Ladder::Claim> claims) {
    const GiftActivityVo free = Find(Current().free), paid = Find(Current().paid);
    std::vector<int> bags;
    std::vector<RewardsDto> rewards;
    for (const Ladder::Claim& claim : claims) {
        // The id is the index from BagDays, not the bag's own Id: a paid claim with id 2 reads
        // paid.Bags[2] and passes on that bag's Id.
        const GiftBagVo& bag = (claim.track == LoginWeek::Free ? free : paid).Bags[static_cast<std::size_t>(claim.id)];
        bags.push_back(bag.Id);
        std::ranges::copy(bag.Rewards, std::back_inserter(rewards));
    }
    // One check covers the rewards of all claims together, and it comes before the grant: a
    // refusal leaves every bag untaken.
    const bool canDraw = co_await GiftBagController::CheckShards(rewards);
    if (!canDraw) co_return Ladder::Rewards();
    co_return GiftBagController::GrantBoughtReward(bags, false);
}

Ladder RewardsOf(Pair week) {
    const GiftActivityVo free = Find(week.free), paid = Find(week.paid);
    const auto sides = std::pair(free, paid);
    // The lambdas hold copies of both activities, so a ladder is a snapshot and must be built
    // again to see a claim or purchase. The day reached is the number of free bags with CanClaim
    // set: three of them make it day 3.
    return {.key = "loginRewards",
            .run = fmt::format("gift.{}", free.Id),
            .steps = [sides] { return BagDays(sides.first, sides.second); },
            .reached = [free] { return std::int64_t{std::ranges::count_if(free.Bags, &GiftBagVo::CanClaim)}; },
            .areDays = true,
            .owns = [isBought = paid.CanClaim](int track) { return track == LoginWeek::Free || isBought; },
            .order = [product = paid.ProductId](int) { return OrderDataManager::IdOfLast(product); },
            .claimed =
                [sides] {
                    std::vector<Ladder::Claim> claims;
                    for (const int track : {LoginWeek::Free, LoginWeek::Paid}) {
                        const auto& bags = (track == LoginWeek::Free ? sides.first : sides.second).Bags;
                        for (std::size_t i = 0; i < bags.size(); ++i)
                            if (bags[i].Left() == 0) claims.push_back({static_cast<int>(i), track});
                    }
                    return claims;
                },
            .trade = Take};
}

Ladder Rewards() {
    return RewardsOf(Current());
}

// Functions are handed over instead of ladders, so the activities are looked up when a ladder is
// asked for and not at start-up.
const bool signInPassKnown = BoughtPass::Add(Rewards, [] { return RewardsOf(Second); });
const bool signInKnown = engine::Registry<LoginWeek>::Add(
    "LoginRewards", {.event = [] { return fmt::format("gift.{}", Current().free); },
                     .rewards = Rewards,
                     .pass =
                         [] {
                             const GiftActivityVo paid = Find(Current().paid);
                             return LoginWeek::Pass{paid.ProductId, static_cast<double>(paid.Multiple)};
                         },
                     .popup = "7DayLoginReward"});

}  // namespace
}  // namespace kelvrax
