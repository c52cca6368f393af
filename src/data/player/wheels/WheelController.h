// Spins of lucky wheels, and of the chests that are drawn like them. Some prizes are certain after so many spins
// without them.
//   const WheelSpins spins{.WheelId = 12, .EventId = 12, .Count = 10};
//   const LotteryReturnDto drawn = co_await WheelController::LuckDraw(spins);
//   if (drawn) ...                                   paid for and given, in one transaction
#pragma once

#include <map>
#include <vector>

#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardProbability.h"
#include "data/player/rewards/RewardsDto.h"
#include "data/player/store/FreeClaim.h"
#include "data/tables/rows/WheelRows.h"

namespace kelvrax {

struct MemberLotteryRecord : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Wheel_Entity_MemberLotteryRecord";
    std::int32_t EventId = 0, GuaranteeId = 0;
    std::int32_t GuaranteeTime = 0;  // spins since its prize came last
    FIELDS_AFTER(StoredRecord, EventId, GuaranteeId, GuaranteeTime)
};

enum class ExtractionMethod { Ad = 1, Ticket, Diamond };  // Ad: one of the day's, which count towards nothing

struct WheelSpins {
    int WheelId = 0, EventId = 0;
    int Count = 1;  // 1 or 10
    ExtractionMethod Method = ExtractionMethod::Ticket;
};

struct LotteryReturnDto {
    bool Missing = false;                 // tickets, gems or the day's adverts didn't suffice
    std::vector<RewardsDto> RewardsDtos;  // to show, in the order drawn; empty: nothing has changed

    explicit operator bool() const { return !RewardsDtos.empty(); }
};

struct WheelProbabilityDto {
    const DRSettingWheelProbability* Row = nullptr;
    double Probability = 0;  // 0 to 1, with the player's luck
};

struct WheelFullInfoDto {
    bool Enabled = false;  // it can be spun now
    int WheelId = 0;       // of several the one that is meant for this player
    std::int64_t EndSec = 0;
    int Gem4One = 0, Gem4Ten = 0;
    int Ticket = 0;                               // the material
    std::vector<WheelProbabilityDto> WheelItems;  // the rarest first
    std::map<int, int> ObtainsAfter;              // spins until a prize is certain, by its RewardId
};

class WheelController {
public:
    static WheelFullInfoDto Info(int eventId);
    static RewardProbabilityPageVo GetProbabilityPageData(int eventId);  // for ShowOdds
    static std::vector<WheelProbabilityDto> GetWheelProbability(int wheelId);
    static FreeClaim AdvertsOf(int eventId);  // how often an advert still pays for a spin; LuckDraw takes it
    static engine::Task<LotteryReturnDto> LuckDraw(WheelSpins spins);
};

}  // namespace kelvrax
