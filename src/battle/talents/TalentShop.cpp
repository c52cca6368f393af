/*
 * Keeps a list of talents for each hero, with level, value, next value and price, and writes each
 * value back to the team, where combat reads it. InitUnLockTalentsCommon builds the lists; after
 * that, purchases change levels, and a new step changes only what comes next and its price. The
 * order within a refresh matters: Update sets the plain values, RaiseAttack then replaces that of
 * attack, and prices need the discount that the team already holds.
 */
#include "battle/talents/TalentShop.h"

#include <cmath>

#include "battle/developer/TestedNumbers.h"
#include "data/player/equipment/EquipSets.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/heroes/SlimeLevelControl.h"
#include "data/tables/skills/DataSkillConfig.h"
#include "engine/base/Log.h"
#include "framework/text/FlexibleJsonUtil.h"

namespace kelvrax {
namespace {

constexpr int Attack = 1001, Health = 1020, Regeneration = 1021, Discount = 1034;
constexpr int Usual[] = {1001, 1002, 1004, 1005, 1020, 1021, 1029, 1030};  // of who has none at all
constexpr int Always[] = {1004, 1005, 1029, 1030};
constexpr int GoldTalents[] = {1031, 1032, 1033};  // championships pay no gold

// Works on a copy. A hero without talents starts with the usual ones at level 1; one who has some
// only gets the missing ones of Always, since try_emplace leaves known levels alone.
std::map<int, int> LevelsOf(const Loadout& hero) {
    std::map<int, int> levels = hero.talents;
    if (levels.empty()) {
        for (const int id : Usual) levels[id] = 1;
    } else {
        for (const int id : Always) levels.try_emplace(id, 1);
    }
    return levels;
}

struct RaisedTalents {
    double addScaleHp = 0, addScaleRegeneration = 0;  // percent
    FIELDS(addScaleHp, addScaleRegeneration)
};

// Passive skills that raise talents do so before the battle, wherever their hero fights.
std::map<int, TowerTalent> OwnTalents(const Loadout& hero) {
    std::map<int, TowerTalent> own;
    const bool newServer = SlimeLevelControl::IsNewServer();
    for (const SettingSkillData* skill : GetData<DataTower>().GetSettingPassiveSkillData(hero.slimeId)) {
        if (!skill->IsSkillUnlocked(hero.level, hero.stars, true)) continue;
        const int level = SlimeLevelControl::GetSkillLevel(skill->Id, hero.level, hero.stars);
        const auto row = GetData<DataSkillConfig>().GetSkillLevel(skill->SkillId, level, newServer);
        // The raw text is searched first, so skills with other parameters are skipped without
        // being parsed.
        if (!row || row->SkillParams.find("addScale") == std::string::npos) continue;
        const auto raised = FlexibleJsonUtil::Deserialize<RaisedTalents>(row->SkillParams);
        if (raised.addScaleHp > 0) own[Health] = {1, raised.addScaleHp};
        if (raised.addScaleRegeneration > 0) own[Regeneration] = {1, raised.addScaleRegeneration};
    }
    return own;
}

}  // namespace

void TalentShop::InitUnLockTalentsCommon(bool championship) {
    championship_ = championship;
    heroes_.clear();
    for (const Loadout& loadout : team_.Team()) {
        Hero& hero = heroes_.emplace_back(Hero{loadout.slimeId, OwnTalents(loadout), {}});
        AddTalents(hero, loadout);
        // All talents are updated before RaiseAttack, which needs both attack and health; prices
        // wait until every hero's numbers are in the team.
        for (GameTalentDto& talent : hero.talents) Update(hero, talent);
        RaiseAttack(hero);
    }
    PriceAll();
}

void TalentShop::AddTalents(Hero& hero, const Loadout& loadout) const {
    const std::map<int, int> levels = LevelsOf(loadout);
    // The table leads the loop, so a level whose id has no row there is left out.
    for (const DRTalents& row : GetData<DataTalents>().GetAllTalents()) {
        const auto known = levels.find(row.Id);
        if (known == levels.end()) continue;
        if (championship_ && std::ranges::find(GoldTalents, row.Id) != std::end(GoldTalents)) continue;
        GameTalentDto talent;
        talent.Talent = &row;
        // Levels brought along are cut to the limit of this mode: 120 becomes 100 where 100 is the
        // most.
        talent.talentLv = std::min(known->second, MaxLevel(talent));
        hero.talents.push_back(talent);
    }
    // Talents with the same Sequence stay in the order of the table.
    std::ranges::stable_sort(hero.talents, {}, [](const GameTalentDto& talent) { return talent.Talent->Sequence; });
}

void TalentShop::RefreshUnLockTalentsCommon(TalentsIncreaseEnum step) {
    step_ = step;
    for (Hero& hero : heroes_) {
        for (GameTalentDto& talent : hero.talents) Update(hero, talent);
        RaiseAttack(hero);
    }
    PriceAll();
}

const TalentShop::Talents& TalentShop::GetDicGameTalentByTowerId(int towerId) const {
    static const Talents none;
    const auto hero = std::ranges::find(heroes_, towerId, &Hero::towerId);
    return hero == heroes_.end() ? none : hero->talents;
}
// The pointer leads into the hero's list, so it holds only until InitUnLockTalentsCommon builds
// the lists anew.
const GameTalentDto* TalentShop::GetGameTalentDto(int towerId, int talentId) const {
    for (const GameTalentDto& talent : GetDicGameTalentByTowerId(towerId))
        if (talent.Talent->Id == talentId) return &talent;
    return nullptr;
}
GameTalentDto* TalentShop::Find(Hero& hero, int talentId) {
    for (GameTalentDto& talent : hero.talents)
        if (talent.Talent->Id == talentId) return &talent;
    return nullptr;
}
int TalentShop::MaxLevel(const GameTalentDto& talent) const {
    return championship_ ? talent.Talent->ChampionMaxLv() : talent.Talent->MaxLv();
}
int TalentShop::Gain(const GameTalentDto& talent) const {
    // What the chosen step really brings: 10 at level 95 of 100 gives 5, and 0 at the top.
    return std::min(static_cast<int>(step_), MaxLevel(talent) - talent.talentLv);
}

bool TalentShop::UpgradeTalentCommon(int talentId, int levels) {
    bool any = false;
    for (Hero& hero : heroes_) {
        GameTalentDto* talent = Find(hero, talentId);
        // Cut for each hero on its own, since levels may differ: of a step of 10, one hero may
        // gain 10 and another 3. A hero without the talent, or at its limit, is passed over.
        const int gain = talent ? std::min(levels, MaxLevel(*talent) - talent->talentLv) : 0;
        if (gain <= 0) continue;
        talent->talentLv += gain;
        // Counts only levels gained in this battle, which is what Price goes by.
        talent->upgradeCount += gain;
        any = true;
    }
    if (any) RefreshGameTalentCommon(talentId);
    return any;
}

void TalentShop::RefreshGameTalentCommon(int talentId) {
    for (Hero& hero : heroes_) {
        GameTalentDto* talent = Find(hero, talentId);
        if (!talent) continue;
        Update(hero, *talent);
        Price(hero, *talent);
        // Health matters too, as the bonus on attack is worked out from it; after a change of
        // attack itself, Update has just overwritten the value that held the bonus.
        if (talentId == Attack || talentId == Health) RaiseAttack(hero);
    }
    // The discount is part of every price, not just that of its own talent.
    if (talentId == Discount) PriceAll();
}

// The value of a talent at a level as the team combines it. withOwn = false leaves out what the
// hero's passive skills add, which RaiseAttack needs for health. A level without a row is logged
// and worth 0.
double TalentShop::Worth(const Hero& hero, int talentId, int level, bool withOwn) const {
    const DRSettingTalent* row = GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(talentId, level);
    if (!row) {
        engine::Log::Error("未获取到SettingTalentDto,talentId:{},talendLv:{}", talentId, level);
        return 0;
    }
    const auto own = hero.own.find(talentId);
    return team_.CombineAttribute(hero.towerId, talentId, Tested(*row),
                                  withOwn && own != hero.own.end() ? &own->second : nullptr);
}

void TalentShop::Update(Hero& hero, GameTalentDto& talent) {
    const int id = talent.Talent->Id, gain = Gain(talent);
    talent.attribute = Worth(hero, id, talent.talentLv);
    // At the highest level there is no next value, and 0 stands for that.
    talent.nextAttribute = gain > 0 ? Worth(hero, id, talent.talentLv + gain) : 0;
    team_.SetTalent(hero.towerId, id, talent.attribute);
}

// A set of equipment turns a share of the health, without what the hero's own skills add, into attack.
void TalentShop::RaiseAttack(Hero& hero) {
    GameTalentDto *attack = Find(hero, Attack), *health = Find(hero, Health);
    const Loadout* loadout = team_.GetLoadout(hero.towerId);
    if (!attack || !health || !loadout) return;
    const double healthMax = Worth(hero, Health, health->talentLv, false);
    const auto raised = [&](double value) {
        return value + EquipSets::GetExtraAttackRatio(*loadout, healthMax, value);
    };
    // Starts again from Worth rather than from the stored value, which may already hold the bonus;
    // otherwise it would grow with each call.
    attack->attribute = raised(Worth(hero, Attack, attack->talentLv));
    if (const int gain = Gain(*attack); gain > 0)
        attack->nextAttribute = raised(Worth(hero, Attack, attack->talentLv + gain));
    team_.SetTalent(hero.towerId, Attack, attack->attribute);
}

// Levels that are bought one by one cost as much as all of them together: a discount is less than a coin for each.
void TalentShop::Price(const Hero& hero, GameTalentDto& talent) const {
    // A hero without a record pays the full price.
    const MemberFortressDto* fortress = team_.GetMemberFortressDtoByTowerId(hero.towerId);
    const double share = 1 - (fortress ? fortress->discountofCoinPrice : 0);
    const auto upTo = [&](int levels) {
        const std::int64_t full = GetData<DataSettingTalent>().GetTotalSilverByTalent(talent.Talent->Id, 0, levels);
        return std::ceil(share * static_cast<double>(full));
    };
    // The price is the difference of two rounded totals, counted from the levels bought in this
    // battle, so levels brought along don't make it dearer. With 10 silver a level and a share of
    // 0.75, the totals are 8 and 15: the levels cost 8 and 7 one by one, or 15 together. At the
    // highest level the two totals are equal and the price is 0.
    const double price = upTo(talent.upgradeCount + std::max(Gain(talent), 0)) - upTo(talent.upgradeCount);
    // The cap keeps the number within an int, as converting a larger double would be undefined.
    talent.unlockSliver = static_cast<int>(std::clamp(price, 0.0, 2e9));
}
void TalentShop::PriceAll() {
    for (Hero& hero : heroes_)
        for (GameTalentDto& talent : hero.talents) Price(hero, talent);
}

}  // namespace kelvrax
