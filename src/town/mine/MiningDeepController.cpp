/*
 * Stores each move of the line as a step and deletes steps once the server accepts them. A
 * countdown or a newly passed chest starts a report, which goes no further than the first chest
 * passed; steps that lead to no chest yet stay stored. A claim can send for the steps it needs
 * through ReceiveErrorRankError.
 */
#include "town/mine/MiningDeepController.h"

#include "data/player/mine/MineRecords.h"
#include "data/player/mine/MiningClickerControl.h"
#include "engine/base/Log.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "net/MiningApi.h"

namespace kelvrax {
namespace {

using Steps = Collection<MiningDeepRecord>;

// The variable exists for its initialiser, which hooks the countdown into the frames.
const bool ticking =
    PlayerWork::Add([](engine::FrameTime frame) { MiningDeepController::Instance().SyncDeepRequest(frame.real); });

// Whole division counts the chests above a depth. With steps of 100, 95 to 105 passes one (0 < 1),
// 100 to 105 none (1 < 1).
bool PassesChest(std::int64_t before, std::int64_t after) {
    return before / MiningClickerControl::DeepBoxAddLayer < after / MiningClickerControl::DeepBoxAddLayer;
}

// Those that are told, in their order; the first `wanted` of them decides how far.
template <class P>
std::vector<MiningDeepRecord> StepsOf(P wanted) {
    std::vector<MiningDeepRecord> steps;
    for (const auto& [id, step] : Steps::All())
        if (wanted(step)) steps.push_back(step);
    // Report takes the front as the first chest, and Tell takes the back as the deepest point.
    std::ranges::sort(steps, {}, &MiningDeepRecord::DeepAfter);
    return steps;
}

// Once the server has them they go. False: it hasn't.
engine::Task<bool> Tell(std::vector<MiningDeepRecord> steps) {
    // The list must not be empty; both callers see to that.
    DeepReqDto ask{steps.back().DeepAfter, std::vector<DeepRewardChangeDto>()};
    for (const MiningDeepRecord& step : steps)
        ask.list->push_back({step.AssetCode, step.UniqueCode, step.DeepBefore, step.DeepAfter, step.CreateTime});
    const auto answer = co_await ReportDeep(ask);
    if (!answer || answer->result != DeepRespDto::Accepted) co_return false;
    // DeepAfter serves as the key, since InsertDeepRecord refuses duplicates. Steps stored while
    // the request was under way stay.
    Steps::RemoveIf([&](const MiningDeepRecord& step) {
        return std::ranges::count(steps, step.DeepAfter, &MiningDeepRecord::DeepAfter) > 0;
    });
    co_return true;
}

}  // namespace

bool MiningDeepController::InsertDeepRecord(const std::string& assetCode, const std::string& uniqueCode,
                                            std::int64_t deepBefore, std::int64_t deepAfter) {
    if (assetCode.empty() || uniqueCode.empty() || deepBefore < 0 || deepAfter < 0) return false;
    for (const auto& [id, step] : Steps::All())
        if (step.DeepAfter == deepAfter) return false;
    MiningDeepRecord step;
    step.AssetCode = assetCode;
    step.UniqueCode = uniqueCode;
    step.DeepBefore = deepBefore;
    step.DeepAfter = deepAfter;
    step.CreateTime = ServerTimeComponent::GetMillisecondTimestamp();
    Steps::Add(std::move(step));
    // Waits for the commit, so a step that is rolled back is never told.
    if (PassesChest(deepBefore, deepAfter)) DBComponent::AfterCommit([] { Instance().ReportDeepRetry(); }, "depth");
    return true;
}

void MiningDeepController::SyncDeepRequest(float seconds) {
    untilReport_ -= seconds;
    if (untilReport_ <= 0) ReportDeepRetry();
}

void MiningDeepController::ReportDeepRetry() {
    untilReport_ = syncTime;
    routines_.Start(Report());
}

// Of steps 90 to 95, 95 to 102 and 190 to 201, the first two are sent; 201 waits for a later
// report.
engine::Task<> MiningDeepController::Report() {
    const auto passing =
        StepsOf([](const MiningDeepRecord& step) { return PassesChest(step.DeepBefore, step.DeepAfter); });
    if (passing.empty()) co_return;
    const std::int64_t deep = passing.front().DeepAfter;
    auto steps = StepsOf([deep](const MiningDeepRecord& step) { return step.DeepAfter <= deep; });
    co_await Tell(std::move(steps));
}

engine::Task<bool> MiningDeepController::ReceiveErrorRankError(std::int64_t claimDeep) {
    // Tests DeepBefore, so the step that crosses the claimed depth is included: for 100, a step
    // from 95 to 102 goes along.
    auto steps = StepsOf([claimDeep](const MiningDeepRecord& step) { return step.DeepBefore < claimDeep; });
    if (steps.empty()) {
        engine::Log::Warning("ReceiveErrorRankError 无未上报的深度记录 code=2");
        co_return false;
    }
    untilReport_ = syncTime;
    const bool told = co_await Tell(std::move(steps));
    if (!told) engine::Log::Warning("ReceiveErrorRankError1 主动上报深度同步资产失败");
    co_return told;
}

}  // namespace kelvrax
