#include "data/tables/wheels/DataSettingWheel.h"

namespace kelvrax {
namespace {

void Set(DataTable& table, int id, std::string_view column, const auto& value) {
    if (!value) return;
    if constexpr (requires { std::string(*value); })
        table.Set(id, column, *value);
    else
        table.Set(id, column, fmt::format("{}", *value));
}

}  // namespace

void DataSettingWheel::LoadRemoteConfig(const std::vector<WheelRemoteDto>& wheels,
                                        const std::vector<WheelProbabilityRemoteDto>& prizes) {
    const auto seconds = [](std::optional<std::int64_t> ms) { return ms ? std::optional(*ms / 1000) : std::nullopt; };
    for (const WheelRemoteDto& wheel : wheels) {
        Set(wheels_, wheel.wheelId, "Status", wheel.status);
        Set(wheels_, wheel.wheelId, "WheelOneClickDiamond", wheel.gemOne);
        Set(wheels_, wheel.wheelId, "WheelTenClickDiamond", wheel.gemTen);
        Set(wheels_, wheel.wheelId, "StartSec", seconds(wheel.startMs));
        Set(wheels_, wheel.wheelId, "EndSec", seconds(wheel.endMs));
    }
    for (const WheelProbabilityRemoteDto& prize : prizes) {
        Set(prizeRows_, prize.id, "Rewards", prize.rewards);
        Set(prizeRows_, prize.id, "Probability", prize.probability);
        Set(prizeRows_, prize.id, "Sequence", prize.sequence);
        Set(prizeRows_, prize.id, "RandomRewards", prize.randomRewards);
        Set(prizeRows_, prize.id, "LuckyMulti", prize.luckyMulti);
    }
}

}  // namespace kelvrax
