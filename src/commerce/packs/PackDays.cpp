/*
 * Fills nodes found by names built from day and slot numbers, both counted from 1, so the layout
 * has to name them alike: day 2, slot 1 has rewardSpin21.
 */
#include "commerce/packs/PackDays.h"

namespace kelvrax {

void PackDays::Show(const std::vector<PackDay>& days) {
    for (int day = 1; day <= std::ssize(days); ++day) ShowDay(day, days[static_cast<std::size_t>(day - 1)]);
}

void PackDays::ShowDay(int day, const PackDay& shown) {
    using enum MemberDataManager::NewbieDay;
    Bind<Node>(fmt::format("day{}", day)).SetActive(shown.Now != Ahead);
    Bind<Node>(fmt::format("day{}Mask", day)).SetActive(shown.Now == Claimed);
    for (int slot = 1; slot <= 2; ++slot) {
        Bind<Node>(fmt::format("rewardSpin{}{}", day, slot)).SetActive(shown.Now == Claimable);
        Bind<Node>(fmt::format("gou{}{}", day, slot)).SetActive(shown.Now == Claimed);
        auto& place = Bind<List<RewardsDto>>(fmt::format("RewardsTransform{}{}", day, slot));
        const auto reward = static_cast<std::size_t>(slot - 1);
        // Cleared first, so that showing again does not add a second reward, and a slot without a
        // reward stays empty.
        place.Clear();
        if (reward < shown.Rewards.size()) place.Add(shown.Rewards[reward]);
    }
}

}  // namespace kelvrax
