#include "ui/rewards/Unseen.h"

#include "ui/rewards/Reveal.h"

namespace kelvrax {

Unseen::Unseen(const std::vector<RewardsDto>& rewards) {
    for (const RewardsDto& reward : Countable(rewards)) {
        const auto counter = MaterialCounter::Find(reward.Id());
        if (!counter) continue;
        counter->Expect(reward.GetCount());
        held_.emplace_back(counter, reward.GetCount());
    }
}

Unseen::~Unseen() {
    for (const auto& [counter, amount] : held_)
        if (counter) counter->Expect(-amount);
}

}  // namespace kelvrax
