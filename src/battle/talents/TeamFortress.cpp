/*
 * Works out what each hero's talents are worth and keeps two sets of numbers by hero id: what its
 * loadout and the layers give, and what it fights with. The first must be filled before the
 * second, since the value of a talent's level is combined with it and then passed through the
 * filter. Single talents can be set anew later through CombineAttribute and SetTalent.
 */
#include "battle/talents/TeamFortress.h"

#include "battle/developer/TestedNumbers.h"
#include "data/player/equipment/EquipSets.h"
#include "data/tables/heroes/DataTalents.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

using Fortress = MemberFortressDto;
// What no talent gives: all of it comes from the hero's element tree.
constexpr double Fortress::*OfElements[] = {&Fortress::criticalTenacityReductionRate,
                                            &Fortress::slowTenacityReductionRate,
                                            &Fortress::knockBackTenacityReductionRate,
                                            &Fortress::stunTenacityReductionRate,
                                            &Fortress::knockBackNumAddate,
                                            &Fortress::elementsStunTime,
                                            &Fortress::elementsHPLos,
                                            &Fortress::elementsTriggerRate,
                                            &Fortress::elementsReductionRate};

}  // namespace

TeamFortress::Layers TeamFortress::LayersIn(GameMode gameMode) {
    using enum FortressLayer;
    Layers layers{Slime, Team, Town, TownForAWhile, Battle};
    if (gameMode == GameMode::Normal || gameMode == GameMode::Hard || gameMode == GameMode::Hell)
        layers.push_back(Chapters);
    return layers;
}

TeamFortress::TeamFortress(std::vector<Loadout> team, Layers layers, TalentFilter filter)
    : layers_(std::move(layers)), filter_(std::move(filter)) {
    ReadAgain(std::move(team));
    for (const Loadout& hero : team_) SetTalents(hero);
}

void TeamFortress::ReadAgain(std::vector<Loadout> team) {
    team_ = std::move(team);
    // The old entry is emptied in the same step, so sources that no longer count leave nothing
    // behind.
    for (const Loadout& hero : team_) AddFortressSources(others_[hero.slimeId] = {}, hero, layers_);
}

void TeamFortress::SetTalents(const Loadout& hero) {
    MemberFortressDto& fortress = fortresses_[hero.slimeId] = {};
    for (const auto number : OfElements) fortress.*number = others_[hero.slimeId].*number;
    for (const auto& [id, level] : hero.talents) {
        const DRTalents* talent = GetData<DataTalents>().GetTalentsInfoById(id);
        // A level beyond the table counts as the highest: with a MaxLv of 100, level 120 reads row
        // 100. Talents without a row are passed over.
        const auto* row =
            talent ? GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(id, std::min(level, talent->MaxLv()))
                   : nullptr;
        if (row) SetTalent(hero.slimeId, id, CombineAttribute(hero.slimeId, id, Tested(*row)));
    }
    // Fixed values come after the levels, so they win over them, and they also count for talents
    // that the hero doesn't have.
    for (const auto& [id, value] : filter_.Fixed()) SetTalent(hero.slimeId, id, value);
    // Has to be last: the extra attack is worked out from the health and attack that the lines
    // above have set.
    fortress.attack += EquipSets::GetExtraAttackRatio(hero, fortress.health, fortress.attack);
}

double TeamFortress::CombineAttribute(int towerId, int talentId, double attribute, const TowerTalent* own) const {
    const auto others = others_.find(towerId);
    const double value =
        others == others_.end() ? attribute : others->second.CombineAttributeInGame(talentId, attribute, own);
    return filter_.FilterValue(talentId, value);
}

void TeamFortress::SetTalent(int towerId, int talentId, double value) {
    const auto fortress = fortresses_.find(towerId);
    // A value from CombineAttribute goes through the filter twice, there and here. A hero without
    // a fortress is passed over.
    if (fortress != fortresses_.end()) fortress->second.SetValue(talentId, filter_.FilterValue(talentId, value));
}

const Loadout* TeamFortress::GetLoadout(int towerId) const {
    const auto hero = std::ranges::find(team_, towerId, &Loadout::slimeId);
    return hero == team_.end() ? nullptr : &*hero;
}

const MemberFortressDto* TeamFortress::GetMemberFortressDtoByTowerId(int towerId) const {
    const auto fortress = fortresses_.find(towerId);
    return fortress == fortresses_.end() ? nullptr : &fortress->second;
}

}  // namespace kelvrax
