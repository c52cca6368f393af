// Spins of lucky wheels, and of the chests that are drawn like them. Some prizes are certain after so many spins
// without them.
//   const WheelFullInfoDto wheel = WheelController::Info(12);          what it costs and holds, and what is free
//   const WheelSpins spins{.WheelId = wheel.WheelId, .EventId = 12, .Count = 10};
//   const LotteryReturnDto drawn = co_await WheelController::LuckDraw(spins);
//   if (drawn) ...                                   paid for and given, in one transaction
//   boxes.Show(WheelController::Boxes(1));           a LadderList of what so many spins bring on top
#pragma once

#include <map>
#include <vector>

#include "data/player/ladders/Ladder.h"
#include "data/player/rewards/RewardProbability.h"
#include "data/tables/rows/WheelRows.h"

namespace kelvrax {

enum class ExtractionMethod { Free, Ad, Ticket, Diamond };  // Ad: seen before

struct WheelSpins {
    int WheelId = 0, EventId = 0;
    int Count = 1;  // 1 or 10
    ExtractionMethod Method = ExtractionMethod::Ticket;
};

struct LotteryReturnDto {
    int Missing = 0;                      // the material that didn't suffice
    int WheelProbabilityId = 0;           // the Id of the first prize drawn: there the wheel stops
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
    int Ticket = 0;                               // the material; 0: it takes none
    int FreeTime = 0, ADTime = 0;                 // spins that are left for nothing, and for an advert each
    int MostAds = 0;                              // that a day brings
    int WheelTicket = 0;                          // that the player has
    std::vector<WheelProbabilityDto> WheelItems;  // the rarest first
    std::map<int, int> ObtainsAfter;              // spins until a prize is certain, by its RewardId

    ExtractionMethod NextMethod() const;  // the cheapest for one spin
};

class WheelController {
public:
    static WheelFullInfoDto Info(int eventId);
    static RewardProbabilityPageVo GetProbabilityPageData(int eventId);  // for ShowOdds
    static std::vector<WheelProbabilityDto> GetWheelProbability(int wheelId);
    static engine::Task<LotteryReturnDto> LuckDraw(WheelSpins spins);

    static Ladder Boxes(int eventId);
    static std::int64_t BoxesEndAt(int eventId);  // ms; then they begin anew. 0: they don't
    static bool HasFreeReward(int eventId);       // a spin for nothing or a ticket, or a box
    static bool HasFreeChanceByAct(int actId);    // the same of the wheels of a gift activity
    static void ResetWheelByAct(int actId);       // it begins once more
    static void KeepGalaWheel();                  // whoever has seen one stays with it, as long as there is one
};

}  // namespace kelvrax
