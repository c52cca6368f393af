// Spins of lucky wheels, and of the chests that are drawn like them. Some prizes are certain after so many spins
// without them.
//   const WheelSpins spins{.WheelId = 12, .EventId = 12, .Count = 10};
//   const LotteryReturnDto drawn = co_await WheelController::LuckDraw(spins);
//   if (drawn) ...                                   paid for and given, in one transaction
#pragma once

#include <vector>

#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct MemberLotteryRecord : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Wheel_Entity_MemberLotteryRecord";
    std::int32_t EventId = 0, GuaranteeId = 0;
    std::int32_t GuaranteeTime = 0;  // spins since its prize came last
    FIELDS_AFTER(StoredRecord, EventId, GuaranteeId, GuaranteeTime)
};

enum class ExtractionMethod { Ticket = 2, Diamond };

struct WheelSpins {
    int WheelId = 0, EventId = 0;
    int Count = 1;  // 1 or 10
    ExtractionMethod Method = ExtractionMethod::Ticket;
};

struct LotteryReturnDto {
    bool Missing = false;                 // tickets or gems didn't suffice
    std::vector<RewardsDto> RewardsDtos;  // to show, in the order drawn; empty: nothing has changed

    explicit operator bool() const { return !RewardsDtos.empty(); }
};

class WheelController {
public:
    static engine::Task<LotteryReturnDto> LuckDraw(WheelSpins spins);
};

}  // namespace kelvrax
