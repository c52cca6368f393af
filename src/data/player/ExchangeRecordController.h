// What was bought with gems or gold. The records of the last days travel with the player's data, so that the server
// knows of the spending also when an older copy of the file takes its place.
//   grant.Exchange(ExchangeRecordController::GetReqDto("bag.2.201", EnumMaterial::gem, 120, goods));
#pragma once

#include <optional>

#include "data/player/ExchangeRecordDto.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

class ExchangeRecordController {
public:
    using Goods = std::vector<RewardsDto>;

    static ExchangeRecordDto GetReqDto(const std::string& prefix, int material, std::int64_t price, const Goods& goods);
    // By the currency of a shop's row, "ZS" or "GOLD"; none: nobody records what was paid with others.
    static std::optional<ExchangeRecordDto> GetExchangeRecordReqDtoByCurrencyType(const std::string& prefix,
                                                                                  const std::string& currency,
                                                                                  std::int64_t price,
                                                                                  const Goods& goods);

    static std::vector<ExchangeRecordDto> GetAll();  // of the three days before the last one
};

}  // namespace kelvrax
