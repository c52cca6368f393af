// Tells the server how deep the player has come. Each step down is stored until the server has it; it is told as soon
// as a depth with a chest was passed, else every two minutes.
#pragma once

#include <string>

#include "engine/app/Session.h"
#include "engine/base/Ref.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class MiningDeepController : public engine::Singleton<MiningDeepController>, public engine::Trackable {
public:
    // Part of the transaction that moves the line. False: such a step isn't worth telling, or is told already.
    static bool InsertDeepRecord(const std::string& assetCode, const std::string& uniqueCode, std::int64_t deepBefore,
                                 std::int64_t deepAfter);

    void SyncDeepRequest(float seconds);
    void ReportDeepRetry();  // up to the first chest that was passed

    // All that the server has to know before the chest of that depth can be opened. False: it doesn't.
    engine::Task<bool> ReceiveErrorRankError(std::int64_t claimDeep);

private:
    static constexpr float syncTime = 120;

    engine::Task<> Report();
    engine::Routines routines_;
    float untilReport_ = 30;
};

}  // namespace kelvrax
