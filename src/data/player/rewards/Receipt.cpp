/*
 * Writes what grants give into the receipts that are alive at that moment. They form a chain
 * through one shared pointer, from the innermost outwards, so they must end in the reverse order
 * of their making, as local objects do.
 */
#include "data/player/rewards/Receipt.h"

#include <algorithm>

#include "data/player/rewards/HourCoinController.h"

namespace kelvrax {
namespace {

Receipt* open = nullptr;

RewardsDto AsPaidOut(const RewardsDto& reward) {
    return HourCoinController::IsPaidOut(reward) ? HourCoinController::GetHourCoin(reward) : reward;
}

}  // namespace

Receipt::Receipt() : outer_(std::exchange(open, this)) {}
Receipt::~Receipt() {
    open = outer_;
}

// What stands for itself also takes itself back, with all that came along.
void Receipt::Note(const RewardsDto& reward, const std::vector<RewardsDto>& shown) {
    const bool standsForItself = std::ranges::any_of(shown, [&](const RewardsDto& other) {
        return other.PropCategory == reward.PropCategory && other.PropCode == reward.PropCode;
    });
    for (Receipt* receipt = open; receipt; receipt = receipt->outer_) {
        if (standsForItself) {
            receipt->given_.push_back(AsPaidOut(reward));
            continue;
        }
        for (RewardsDto given : shown) {
            // Drawn goods carry no code of their own then, and a refund builds its code from the
            // one noted here.
            if (given.UniqCode.empty()) given.UniqCode = reward.UniqCode;
            receipt->given_.push_back(AsPaidOut(given));
        }
    }
}

}  // namespace kelvrax
