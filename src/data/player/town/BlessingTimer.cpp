// Takes the fountain's blessings away when their time is over, in every scene: who fights then hears of it at once.
#include <algorithm>

#include "data/player/town/SlimeTown.h"
#include "engine/app/Events.h"
#include "framework/PlayerWork.h"
#include "framework/events/BattleEvents.h"

namespace kelvrax {
namespace {

bool IsOver(const SlimeTownBuffDetail& buff) {
    return MemberDataManager::SecondsLeft(buff) < 1;
}

void RemoveExpired() {
    const auto& running = SlimeTownBuffs::Get().DicSlimeTownBuff;
    if (std::ranges::none_of(running, [](const auto& buff) { return IsOver(buff.second); })) return;
    std::vector<SlimeTownBuffDetail> ended;
    SlimeTownBuffs::Change([&](SlimeTownBuffDto& town) {
        std::erase_if(town.DicSlimeTownBuff, [&](const auto& buff) {
            if (!IsOver(buff.second)) return false;
            ended.push_back(buff.second);
            return true;
        });
    });
    for (const SlimeTownBuffDetail& buff : ended)
        if (buff.TalentAddType != "AdditionalDamageReduction") engine::Fire(HolySoringBuffRefreshArgs{buff.TalentId});
}

const bool endingBlessings = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    waited += frame.real;
    if (waited < 1) return;
    waited = 0;
    RemoveExpired();
});

}  // namespace
}  // namespace kelvrax
