// Notes what all grants give while it lives, as it turned out: random goods by what was drawn, hours of income as the
// coins that they were. A refund can then take back exactly that.
//     const Receipt receipt;
//     give(order);
//     keep(receipt.Given());
#pragma once

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

class Receipt {
public:
    Receipt();
    ~Receipt();
    Receipt(const Receipt&) = delete;
    Receipt& operator=(const Receipt&) = delete;

    const std::vector<RewardsDto>& Given() const { return given_; }

    // `shown` is what the player got in its place.
    static void Note(const RewardsDto& reward, const std::vector<RewardsDto>& shown);

private:
    std::vector<RewardsDto> given_;
    Receipt* const outer_;
};

}  // namespace kelvrax
