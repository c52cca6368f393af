// A shot at golf as it counts: what it costs is paid and what it brings is stored before the ball is seen to fly.
//   const GolfShot shot = GolfShot::Of(flight, 5);
//   const auto started = co_await GolfShots::Start(shot, {EnumMaterial::GolfSpeedPotion});
//   if (started) …                                         started.Rewards: the potions of a hole
#pragma once

#include "data/player/rewards/Trade.h"
#include "engine/app/Session.h"
#include "minigames/golf/GolfFlight.h"
#include "minigames/hall/MiniGame.h"
#include "net/minigames/GolfApi.h"

namespace kelvrax {

inline const MiniGame& GolfGame() {
    return MiniGame::Get("golf");
}

struct GolfShot {
    std::int32_t distance = 0;               // yards
    std::int32_t holeId = 0, holeScore = 0;  // 0: in none
    std::int32_t multiple = 1;               // clubs
    FIELDS(distance, holeId, holeScore, multiple)

    std::int64_t SumScore() const { return (std::int64_t{distance} + holeScore) * multiple; }
    static GolfShot Of(const GolfFlight& flight, int multiple);
};

// What the player has chosen for the next shots.
struct GolfControl : engine::Singleton<GolfControl> {
    int ChooseMultipleNum = 1;
    bool PropStrengthStatus = false, PropSpeedStatus = false, PropBounceStatus = false;
};

namespace GolfShots {

using Started = Trade<std::vector<StartGolfGameReq>, StartGolfGameResp>::Result;

Started Start(const GolfShot& shot, const std::vector<int>& potions);
engine::Task<bool> Settle();  // waits for answers to earlier shots; false: some have none yet

// The server has taken what a shot or a spin costs, and says what is left.
void Paid(int material, int count, const std::vector<AssetInfoDto>& left, const std::string& forWhat);

}  // namespace GolfShots
}  // namespace kelvrax
