/*
 * Combines the talent levels of a loadout with what else raises them, and weighs the result as
 * fighting capacity. GetMemberTalentDtos() gathers the other sources in one fortress and runs each
 * talent's table value through it; GetMemberFortressDto() turns that list into a fortress again,
 * which InitFightingCapacity() has weighed. The attributes are worked out anew at each call, and
 * only the capacity is stored.
 */
#include "data/player/talents/TalentController.h"

#include "data/player/MemberInfo.h"
#include "data/player/developer/TestValues.h"
#include "data/player/equipment/EquipSets.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/FightingCapacity.h"
#include "data/player/talents/FortressSource.h"
#include "data/player/talents/Talents.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/heroes/DataTalents.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/events/HeroEvents.h"

namespace kelvrax {
namespace {

const DRSettingTalent* Level(int talentId, int level) {
    return GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(talentId, level);
}

MemberTalentDto AtLevel(const DRTalents& talent, int level, const MemberFortressDto& others) {
    MemberTalentDto values;
    values.Talent = &talent;
    values.talentLv = level;
    const DRSettingTalent* row = Level(talent.Id, level);
    // The talent stays in the list with attribute 0, so one missing row doesn't stop the others.
    if (!row) {
        engine::Log::Error("未获取到SettingTalentDto,talentId:{},talendLv:{}", talent.Id, level);
        return values;
    }
    values.unlockCoin = row->Coins;
    values.attribute = others.CombineAttribute(talent.Id, Tested(*row));
    // At the top level there is no next row and nextAttribute stays 0, which tells
    // AddExtraAttack() to leave it alone.
    if (const DRSettingTalent* next = level < talent.MaxLv() ? Level(talent.Id, level + 1) : nullptr)
        values.nextAttribute = others.CombineAttribute(talent.Id, Tested(*next));
    return values;
}

// Out of the finished health, so it comes last.
void AddExtraAttack(std::vector<MemberTalentDto>& talents, const Loadout& loadout) {
    constexpr int Attack = 1001, Health = 1020;
    const auto find = [&](int id) {
        return std::ranges::find(talents, id, [](const MemberTalentDto& talent) { return talent.Talent->Id; });
    };
    const auto attack = find(Attack), health = find(Health);
    if (attack == talents.end() || health == talents.end()) return;
    attack->attribute += EquipSets::GetExtraAttackRatio(loadout, health->attribute, attack->attribute);
    // Uses today's health as well, because only attack is a level higher in this preview.
    if (attack->nextAttribute > 0)
        attack->nextAttribute += EquipSets::GetExtraAttackRatio(loadout, health->attribute, attack->nextAttribute);
}

}  // namespace

MemberFortressDto TalentController::getMemberFortressDtoEquip(const Loadout& loadout) {
    MemberFortressDto fortress;
    // TownForAWhile is left out along with the battle layers, so the result doesn't drop when a
    // passing buff runs out.
    AddFortressSources(fortress, loadout, {FortressLayer::Slime, FortressLayer::Team, FortressLayer::Town});
    return fortress;
}

MemberFortressDto TalentController::GetMemberFortressDto(const Loadout& loadout) {
    MemberFortressDto fortress;
    // These attributes already contain the values and scales of the other sources, so they go into
    // an empty fortress; starting from getMemberFortressDtoEquip() would count those twice. A
    // raise for a talent that the loadout lacks doesn't show up here.
    for (const MemberTalentDto& talent : GetMemberTalentDtos(loadout))
        fortress.AddValue(talent.Talent->Id, talent.attribute);
    return fortress;
}

std::vector<MemberTalentDto> TalentController::GetMemberTalentDtos(const Loadout& loadout) {
    const MemberFortressDto others = getMemberFortressDtoEquip(loadout);
    std::vector<MemberTalentDto> talents;
    // Going through the table drops talents that it no longer has. A level above its top is cut
    // down: 510 counts as 500 where MaxLv() is 500.
    for (const DRTalents& talent : GetData<DataTalents>().GetAllTalents())
        if (const auto owned = loadout.talents.find(talent.Id); owned != loadout.talents.end())
            talents.push_back(AtLevel(talent, std::min(owned->second, talent.MaxLv()), others));
    std::ranges::stable_sort(talents, {}, [](const MemberTalentDto& talent) { return talent.Talent->Sequence; });
    AddExtraAttack(talents, loadout);
    return talents;
}

void TalentController::InitFightingCapacity() {
    const double now = CalculateFightingCapacity(GetMemberFortressDto());
    // Without this test, each recalculation would store and announce a number that is still the
    // same.
    if (now == MemberInfo::Get().FightingCapacity) return;
    MemberInfo::Change([now](MemberInfoDto& member) { member.FightingCapacity = now; });
    engine::Fire(PlayerFightingCapacityEventArgs{});
}

}  // namespace kelvrax
