// Gifts for what members have paid in some span of time, as the orders know it: tiers, each of which is taken once.
//   panel.totalCharge = TopUps::Paid(caller);   panel.itemList = newcomers.Tiers(caller, panel.itemList);
#pragma once

#include "data/CommonConfig.h"
#include "server/Caller.h"

namespace kelvrax::server {

class TopUps {
public:
    // The run's claims are kept by its name; its time in ms, all of it where none is given.
    explicit TopUps(std::string run, std::int64_t from = 0, std::int64_t to = INT64_MAX)
        : run_(std::move(run)), from_(from), to_(to) {}

    double Paid(Caller& caller) const;  // yuan, without what went back
    void FillIn(Caller& caller, std::vector<RechargeActivityItemDto>& tiers) const;
    // True: all of them were reached, and are taken now.
    bool Take(Caller& caller, const std::vector<RechargeActivityItemDto>& tiers,
              const std::vector<std::int64_t>& ids) const;

private:
    std::string run_;
    std::int64_t from_, to_;
};

}  // namespace kelvrax::server
