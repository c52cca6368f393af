// The player's fighting capacity follows all that raises it, and the server hears of it at each start.
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/TalentController.h"
#include "data/player/talents/Talents.h"
#include "data/player/town/SlimeTown.h"
#include "engine/app/Events.h"
#include "framework/StartStep.h"
#include "framework/events/HeroEvents.h"
#include "net/MemberDataApi.h"

namespace kelvrax {
namespace {

template <class... Changes>
auto FollowAll() {
    return std::tuple(
        engine::Events::Subscribe<Changes>([](const Changes&) { TalentController::InitFightingCapacity(); })...);
}

const StartStep capacity(StartTurn::Settling, "the fighting capacity", [] {
    static const auto following = FollowAll<MemberTalentsEventArgs, TowerChangedEventArgs,
                                            SlimeTownPermanentBuffsChangedEventArgs, TalentUpdateEventArgs>();
    TalentController::InitFightingCapacity();
    const auto& user = CurrentUserInfoManager::Instance();
    MemberDataApi::ReportFightingCapacity.Send({MemberInfo::Get().FightingCapacity, user.UserId, user.Channel});
});

}  // namespace
}  // namespace kelvrax
