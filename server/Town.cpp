// Gives what has grown in the crystal vein of the slime town. The game says how much and since when; no more comes than
// the best vein makes in that time, and each time counts once.
#include <algorithm>

#include "data/EnumMaterial.h"
#include "data/player/town/CrystalVein.h"
#include "server/Assets.h"
#include "server/Restored.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

constexpr const char* LastStart = "veinStart";  // Unix seconds
const Restored veins(LastStart);

struct BestVein {  // at its top level
    double interval = 0;
    int value = 0, maxValue = 0;
    double bonus = 0;  // percents that wheels and cards can add
    FIELDS(interval, value, maxValue, bonus)
};

int MostSince(const Caller& caller, std::int64_t start) {
    const auto best = caller.Configured<BestVein>("crystalStore.bestVein");
    constexpr int ClocksDiffer = 60;  // seconds
    const double seconds = static_cast<double>(caller.Milliseconds() / 1000 - start + ClocksDiffer);
    const double grown = std::clamp(seconds / best.interval * best.value, 0.0, double{1} * best.maxValue);
    return static_cast<int>(grown * (1 + best.bonus / 100));
}

AssetInfoDto GiveHearts(Caller& caller, const SlimeTownApi::CrystalOutputAsk& ask) {
    if (!ask.startTime || ask.addNum < 1) throw Refusal(400, "Nothing has grown");
    const std::string code = fmt::format("vein.{}", *ask.startTime);
    const std::string hearts = fmt::format("mt.{}", +EnumMaterial::HeartofCrystal);
    if (Assets::Knows(caller, hearts, code)) return Assets::Get(caller, hearts);
    const auto last = caller.Load<std::int64_t>(LastStart);
    const bool wasAhead = last > caller.Milliseconds() / 1000;  // the clock; else nothing would come until then
    if (*ask.startTime < last && !wasAhead)
        throw Refusal(SlimeTownApi::StartsTooEarly, "These were given already");
    const int count = std::min(ask.addNum, MostSince(caller, *ask.startTime));
    caller.Store(LastStart, *ask.startTime);
    return Assets::Grant(caller, EnumMaterial::HeartofCrystal, count, code);
}

const Serve giveHearts(SlimeTownApi::GetCrystalOutput, GiveHearts);

}  // namespace
}  // namespace kelvrax::server
