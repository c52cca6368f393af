#include "data/player/town/CrystalVein.h"

#include <cmath>

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Value.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Trade.h"
#include "data/player/town/SlimeTownService.h"
#include "framework/events/LoginEvents.h"

namespace kelvrax {
namespace {

// Until when the hearts have grown that the server is asked for: the next ones grow from then on.
const Value<std::int64_t> AskedUntil{"st.vein.until"};

struct Growth {
    int batches = 0;         // hearts, without what makes the vein better
    std::int64_t until = 0;  // Unix seconds in which the last of them was ready
    bool isFull = false;
};

double Bonus() {
    return 1 + PrivilegeControl::GetEffectivePrivilegeValueByType(PrivilegeType::CrystalVeinYield) / 100.0;
}
int WithBonus(int hearts) {
    return static_cast<int>(std::floor(Bonus() * hearts + 1e-6));
}

const SlimeTownMaterials* OutputOf(int level) {
    const SlimeTownLevelData* row = GetData<DataSlimeTown>().GetSlimeTownLevelData(SlimeTownId::CrystalVein, level);
    return row && row->Outputs.interval > 0 && row->Outputs.value > 0 ? &row->Outputs : nullptr;
}

Growth GrownIn(const SlimeTownInfoDto& vein) {
    const SlimeTownMaterials* output = vein.TownStatus == SlimeTownStatusEnum::UNLOCK ? OutputOf(vein.TownLv) : nullptr;
    const std::int64_t elapsed = SlimeTownService::Now() - vein.StartTime;
    if (!output || elapsed <= 0) return {};
    const double forOne = output->interval / output->value;
    const double grown = std::floor(static_cast<double>(elapsed) / forOne);
    if (grown >= output->maxValue) return {output->maxValue, SlimeTownService::Now(), true};
    return {static_cast<int>(grown), vein.StartTime + static_cast<std::int64_t>(grown * forOne), false};
}

// Unless another answer for the same time has come before.
void StartAnew(std::optional<std::int64_t> startTime, std::int64_t from) {
    SlimeTownInfoDto vein = SlimeTownService::GetBuilding(SlimeTownId::CrystalVein);
    if (vein.StartTime != startTime) return;
    vein.StartTime = std::max(from, vein.StartTime);
    MemberDataManager::SetOneSlimeTown(vein);
}

void Collected(const SlimeTownApi::CrystalOutputAsk& ask, const AssetInfoDto& balance, Grant& grant) {
    grant.With([ask, balance] {
        MaterialDataManager::SetMaterialCount(EnumMaterial::HeartofCrystal, balance);
        StartAnew(ask.startTime, AskedUntil.Get());
        DBComponent::AfterCommit([ask] {
            engine::Fire(SyncInventoriesEventArgs{"Add", "heart", ask.addNum});
            engine::Fire(SlimeTownBuildingEventArgs{SlimeTownId::CrystalVein});
        });
    });
}
const Trade collect(SlimeTownApi::GetCrystalOutput, Collected);

}  // namespace

CrystalVein::Output CrystalVein::GetOutput() {
    if (collect.IsOpen()) return {};
    const Growth growth = GrownIn(SlimeTownService::GetBuilding(SlimeTownId::CrystalVein));
    return {WithBonus(growth.batches), growth.isFull};
}

double CrystalVein::GetHourlyRate(int level) {
    const SlimeTownMaterials* output = OutputOf(level);
    return output ? std::round(3600 / output->interval * 100) / 100 * output->value * Bonus() : 0;
}

int CrystalVein::GetCapacity(int level) {
    const SlimeTownMaterials* output = OutputOf(level);
    return output ? WithBonus(output->maxValue) : 0;
}

engine::Task<int> CrystalVein::GetCrystalOutput() {
    const SlimeTownInfoDto vein = SlimeTownService::GetBuilding(SlimeTownId::CrystalVein);
    const Growth growth = GrownIn(vein);
    if (collect.IsOpen() || growth.batches < 1) co_return 0;
    AskedUntil.Set(growth.until);
    SlimeTownApi::CrystalOutputAsk ask{WithBonus(growth.batches), vein.StartTime, {}};
    if (const std::string& channel = CurrentUserInfoManager::Instance().Channel; !channel.empty())
        ask.channel = channel;
    const auto answer = co_await collect(ask);
    if (answer.Code() == SlimeTownApi::StartsTooEarly) StartAnew(ask.startTime, SlimeTownService::Now());
    co_return answer ? ask.addNum : 0;
}

}  // namespace kelvrax
