// The vein below the slime town: hearts of crystal grow in it while the player is away, up to what it can hold. The
// server gives them; each stretch of time is paid once, whatever happens to its answer.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "engine/motion/Task.h"
#include "net/Endpoint.h"

namespace kelvrax {

namespace SlimeTownApi {

struct CrystalOutputAsk {
    std::int32_t addNum = 0;
    std::optional<std::int64_t> startTime;  // of the time in which they have grown; Unix seconds
    std::optional<std::string> channel;
    FIELDS(addNum, startTime, channel)
};
inline constexpr int StartsTooEarly = 633;  // that time was paid for already
inline constexpr Endpoint<CrystalOutputAsk, AssetInfoDto> GetCrystalOutput{"/crystalStore/getCrystalOutput"};

}  // namespace SlimeTownApi

class CrystalVein {
public:
    struct Output {
        int Hearts = 0;  // that can be taken now
        bool IsFull = false;
    };
    static Output GetOutput();  // nothing while it is being built, or while the server is asked for what it held

    static double GetHourlyRate(int level);  // both with what makes the player's vein better
    static int GetCapacity(int level);

    static engine::Task<int> GetCrystalOutput();  // takes them; how many came
};

}  // namespace kelvrax
