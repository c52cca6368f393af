#include "heroes/talents/TalentController.h"

#include <cmath>

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/equipment/EquipSets.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/FortressSource.h"
#include "data/player/talents/Talents.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/heroes/DataTalents.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/StartStep.h"
#include "framework/events/HeroEvents.h"
#include "net/MemberDataApi.h"

namespace kelvrax {
namespace {

constexpr int Regeneration = 1021, RegenerationCap = 480, WorthAboveCap = 10;

// Times and the like, which don't begin at zero: only what has changed makes stronger.
constexpr int CountedByChange[] = {1002, 1003, 1027, 1037, 1040, 1044, 1053, 1054, 1058, 1059, 1061, 1062};

const DRSettingTalent* Level(int talentId, int level) {
    return GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(talentId, level);
}

double Worth(const DRTalents& talent, double value) {
    if (std::ranges::find(CountedByChange, talent.Id) != std::end(CountedByChange)) {
        const DRSettingTalent* first = Level(talent.Id, 1);
        return value == 0 || !first ? 0 : std::abs(value - first->Attribute) * talent.UnitCombatPower;
    }
    if (talent.Id != Regeneration) return value * talent.UnitCombatPower;
    const DRSettingTalent* cap = Level(talent.Id, RegenerationCap);
    if (!cap) return 0;
    return std::min(value, cap->Attribute) * talent.UnitCombatPower +
           std::max(0.0, value - cap->Attribute) * WorthAboveCap;
}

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

MemberFortressDto TalentController::getMemberFortressDtoEquip(const Loadout& loadout) {
    MemberFortressDto fortress;
    AddFortressSources(fortress, loadout, {FortressLayer::Slime, FortressLayer::Team, FortressLayer::Town});
    return fortress;
}

MemberFortressDto TalentController::GetMemberFortressDto(const Loadout& loadout) {
    const MemberFortressDto others = getMemberFortressDtoEquip(loadout);
    MemberFortressDto fortress;
    for (const auto& [id, owned] : loadout.talents) {
        const DRTalents* talent = GetData<DataTalents>().GetTalentsInfoById(id);
        if (!talent) continue;  // of another version
        const int level = std::min(owned, talent->MaxLv());
        if (const DRSettingTalent* row = Level(talent->Id, level))
            fortress.AddValue(talent->Id, others.CombineAttribute(talent->Id, row->Attribute));
        else
            engine::Log::Error("未获取到SettingTalentDto,talentId:{},talendLv:{}", talent->Id, level);
    }
    fortress.attack += EquipSets::GetExtraAttackRatio(loadout, fortress.health, fortress.attack);
    return fortress;
}

double TalentController::CalculateFightingCapacity(const MemberFortressDto& fortress) {
    double sum = 0;
    for (const DRTalents& talent : GetData<DataTalents>().GetAllTalents())
        sum += Worth(talent, fortress.GetAttrByTalentId(talent.Id));
    return std::max(0.0, sum);
}

void TalentController::InitFightingCapacity() {
    const double now = CalculateFightingCapacity(GetMemberFortressDto());
    if (now == MemberInfo::Get().FightingCapacity) return;
    MemberInfo::Change([now](MemberInfoDto& member) { member.FightingCapacity = now; });
    engine::Fire(PlayerFightingCapacityEventArgs{});
}

}  // namespace kelvrax
