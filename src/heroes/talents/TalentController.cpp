/*
 * Puts each owned talent's level together with what slimes, team and town add, and turns the
 * result into one figure for the player's strength. GetMemberTalentDtos gathers the other sources
 * first, reads each talent's row for its level, sorts, and then lets health add to attack.
 * GetMemberFortressDto reduces that list to values by talent id, which CalculateFightingCapacity
 * weighs and sums. InitFightingCapacity stores the sum in MemberInfo and fires an event when it
 * differs; a start step runs it, subscribes it to the events that call for a new sum, and reports
 * the figure.
 */
#include "heroes/talents/TalentController.h"

#include <cmath>

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/developer/TestValues.h"
#include "data/player/equipment/EquipSets.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/FortressSource.h"
#include "data/player/talents/Talents.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/heroes/DataTalents.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/AppMetricaUtility.h"
#include "framework/StartStep.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/StringUtility.h"
#include "net/MemberDataApi.h"

namespace kelvrax {
namespace {

// RegenerationCap is a level, not an amount: Worth() takes the Attribute in that level's row as
// the threshold, and a unit beyond it counts WorthAboveCap instead of the talent's
// UnitCombatPower.
constexpr int Regeneration = 1021, RegenerationCap = 480, WorthAboveCap = 10;

// Times and the like, which don't begin at zero: only what has changed makes stronger.
constexpr int CountedByChange[] = {1002, 1003, 1027, 1037, 1040, 1044, 1053, 1054, 1058, 1059, 1061, 1062};

const DRSettingTalent* Level(int talentId, int level) {
    return GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(talentId, level);
}

// A level without a row is logged, and the result then carries just the talent and its level. At
// the top level, or when the next row is missing, nextAttribute keeps its default.
MemberTalentDto AtLevel(const DRTalents& talent, int level, const MemberFortressDto& others) {
    MemberTalentDto values;
    values.Talent = &talent;
    values.talentLv = level;
    const DRSettingTalent* row = Level(talent.Id, level);
    if (!row) {
        engine::Log::Error("未获取到SettingTalentDto,talentId:{},talendLv:{}", talent.Id, level);
        return values;
    }
    values.unlockCoin = row->Coins;
    values.attribute = others.CombineAttribute(talent.Id, Tested(*row));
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
    // The next level's attack is reckoned with today's health, since buying it raises attack
    // alone. Where there is no next level, the bonus mustn't make one appear.
    if (attack->nextAttribute > 0)
        attack->nextAttribute += EquipSets::GetExtraAttackRatio(loadout, health->attribute, attack->nextAttribute);
}

double Worth(const DRTalents& talent, double value) {
    if (std::ranges::find(CountedByChange, talent.Id) != std::end(CountedByChange)) {
        const DRSettingTalent* first = Level(talent.Id, 1);
        return value == 0 || !first ? 0 : std::abs(value - first->Attribute) * talent.UnitCombatPower;
    }
    if (talent.Id != Regeneration) return value * talent.UnitCombatPower;
    // If this row says 50, a value of 60 at 4 a unit is worth 50 * 4 + 10 * 10 = 300. Up to 50 the
    // second part is 0.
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
    // Static, so that the subscriptions are made once and outlive this step.
    static const auto following = FollowAll<MemberTalentsEventArgs, TowerChangedEventArgs,
                                            SlimeTownPermanentBuffsChangedEventArgs, TalentUpdateEventArgs>();
    TalentController::InitFightingCapacity();
    const auto& user = CurrentUserInfoManager::Instance();
    // Sends what InitFightingCapacity() has just stored, so it has to come after it.
    MemberDataApi::ReportFightingCapacity.Send({MemberInfo::Get().FightingCapacity, user.UserId, user.Channel});
});

}  // namespace

MemberFortressDto TalentController::getMemberFortressDtoEquip(const Loadout& loadout) {
    MemberFortressDto fortress;
    AddFortressSources(fortress, loadout, {FortressLayer::Slime, FortressLayer::Team, FortressLayer::Town});
    return fortress;
}

MemberFortressDto TalentController::GetMemberFortressDto(const Loadout& loadout) {
    MemberFortressDto fortress;
    for (const MemberTalentDto& talent : GetMemberTalentDtos(loadout))
        fortress.AddValue(talent.Talent->Id, talent.attribute);
    return fortress;
}

std::vector<MemberTalentDto> TalentController::GetMemberTalentDtos(const Loadout& loadout) {
    const MemberFortressDto others = getMemberFortressDtoEquip(loadout);
    std::vector<MemberTalentDto> talents;
    // Talents that the loadout lacks are left out. A stored level above the maximum is read as the
    // maximum: 120 with a top of 100 counts as 100.
    for (const DRTalents& talent : GetData<DataTalents>().GetAllTalents())
        if (const auto owned = loadout.talents.find(talent.Id); owned != loadout.talents.end())
            talents.push_back(AtLevel(talent, std::min(owned->second, talent.MaxLv()), others));
    // Stable, so talents with the same Sequence keep the order of the table.
    std::ranges::stable_sort(talents, {}, [](const MemberTalentDto& talent) { return talent.Talent->Sequence; });
    AddExtraAttack(talents, loadout);
    return talents;
}

double TalentController::CalculateFightingCapacity(const MemberFortressDto& fortress) {
    double sum = 0;
    for (const DRTalents& talent : GetData<DataTalents>().GetAllTalents())
        sum += Worth(talent, fortress.GetAttrByTalentId(talent.Id));
    return std::max(0.0, sum);
}

void TalentController::InitFightingCapacity() {
    const double now = CalculateFightingCapacity(GetMemberFortressDto());
    // An unchanged figure ends here, which spares the listeners an event. Otherwise it is stored
    // before the event fires, so they can read the new one.
    if (now == MemberInfo::Get().FightingCapacity) return;
    MemberInfo::Change([now](MemberInfoDto& member) { member.FightingCapacity = now; });
    engine::Fire(PlayerFightingCapacityEventArgs{});
}

void TalentController::talent_action(const char* action, const MemberTalentDto& talent, std::int64_t value,
                                     int levelBefore) {
    // A level that stayed the same counts as "up". A talent of category "3" that went from 5 to 1
    // is reported as "perc_down".
    const bool isLess = talent.talentLv < levelBefore, isShare = talent.Talent->AttributeCategory == "3";
    ReportEvent("talent_action",
                {{"action", action},
                 {"talent_type", getTalent_type(talent.Talent->TalentCategory, talent.Talent->TalentName)},
                 {"talent_id", StringUtility::CamelCaseSpaceToSnakeCase(talent.Talent->TalentName)},
                 {"value", value},
                 {"cnt", 1},
                 {"talent_lvl_before", levelBefore},
                 {"talent_lvl", talent.talentLv},
                 {"lvl_type", std::string(isShare ? "perc_" : "numeric_") + (isLess ? "down" : "up")}});
}

std::string TalentController::getTalent_type(const std::string& category, const std::string& talentName) {
    if (category == "FIGHT") return "battle";
    if (category == "SUBSIST") return "slime";
    if (category == "ALLIANCE") return "aid";
    if (category == "INCOME") return talentName.find("Gold") == std::string::npos ? "currency" : "gold";
    return category;
}

}  // namespace kelvrax
