// A battle pass may be paid in time, and the game hears of it only when the next one has begun. Then it brings at once
// what the layers that were reached had for it, and the next one stays on sale. Extra boxes come only for what is
// learned after the delivery.
#pragma once

#include <string>

namespace kelvrax {

struct PaidGoods;

class LatePass {
public:
    static constexpr const char* Key = "battle_pass.late";  // what is noted of the pass that runs changes with it

    static std::string OnSale();  // goes with the order

    static void Keep();  // a pass is over: what there is for those who have paid for it
    static bool Leave(const PaidGoods& goods, int track);  // false: the order pays for the pass that runs
    static bool Has(const std::string& order);             // it has brought that
};

}  // namespace kelvrax
