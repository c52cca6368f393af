// What goes on without its hero: some of whom it has called, until it rises, and what it has given to others. All else
// goes with it.
#include "HeroTrial.h"
#include "battle/buffs/Buff.h"

using namespace kelvrax;

namespace {

constexpr int AllStars = 10;
using Names = std::set<std::string>;

// What one hero is expected to leave behind. A hero may have two rows, one of them with artifacts,
// as 112 and 122 have.
struct Legacy {
    int hero = 0;
    Names called, given = {};  // layouts on the field; buffs on somebody else
    Trial::Numbered artifacts = {};
    // Kept apart from given, because Fight waits for given while the hero still lives, and this
    // one comes with its death.
    std::string byFall = {};  // a last gift
};
const Legacy Legacies[] = {
    {104, {"entity/hero.elf"}},
    {107, {"entity/hero.ghost"}},
    {112, {"entity/Fighter effect.bloom.poison"}, {"DuAttackSpeedAdd"}},
    {112, {"entity/Fighter effect.bloom.poison", "entity/hero.flowerking"}, {}, {{100012, 181}}},
    {114, {}, {"SSFireHitAdd"}},
    {115, {"entity/PumpkinBomb"}},
    {116, {"entity/MysticalBud"}, {"NatureEmissaryAttackSpeedAdd"}},
    {118, {}, {"DoraksReverseScale"}},
    {120, {}, {"SolaxFinalDamageAdd", "SolaxRegeneration"}},
    {122, {"entity/MagicBox"}},
    {122, {"entity/MagicBox", "entity/hero.scarecrow"}, {}, {{100021, 181}}},
    {123, {}, {"SylviaAddAttackSpeed", "SylviaIncreaseATK"}},
    {124, {}, {"AuralisStormCrystal"}},
    {125, {}, {"AgnarosOverload"}},
    {129, {}, {"MoniliaSharedHealBuff"}},
    {130, {}, {"FenicisWanYan"}},
    {131, {}, {"NyxarionSoulEmpowerment", "NyxarionUnderworldBlessing"}, {}, "NyxarionRitualSacrifice"},
};

// A set, so many entities of one layout count as one name, and sorted, as std::ranges::includes
// needs it.
Names OnField() {  // but for the talents' shrooms, and what is only seen
    Names names;
    for (const auto* entity : engine::Stage::Entities().Root().GetAllInChildren<EntityOnField>())
        if (entity->Shown() && !dynamic_cast<const EntityFlameShroom*>(entity) &&
            !dynamic_cast<const EntitySkillBase*>(entity))
            names.insert(entity->Asset());
    return names;
}
Names BuffsOf(CombatBody& whom) {
    const auto names = whom.CombatSide()->Buffs()->GetOwnBuffNames();
    return {names.begin(), names.end()};
}
// Equal sets give equal texts, and a failed CHECK prints the names.
std::string Text(const Names& names) {
    std::string text;
    for (const std::string& name : names) text += name + "; ";
    return text;
}

// Fights until all that is expected can be seen, then compares exactly: once after the hero's
// death, once after its rise.
void Fight(const Legacy& legacy) {
    HeroTrial field(legacy.hero, AllStars, Casts::ByThemselves, std::vector<int>(6, 101), legacy.artifacts);
    // Asks only whether the expected names are among those there; the exact comparison has to wait
    // until the hero is dead.
    const auto isThere = [&] {
        return std::ranges::includes(OnField(), legacy.called) &&
               std::ranges::includes(BuffsOf(field.Arp()), legacy.given);
    };
    // Twelve rounds at least, 200 at most. A row that expects nothing is satisfied at once and so
    // gets just the twelve, 2.4 seconds of running.
    for (int round = 0; round < 12 || (round < 200 && !isThere()); ++round) {
        field.Slay(1);
        // Refilled before each blow, so that the blows don't add up over the rounds.
        field.Arp().Combat().CurrentHealth().Reset();
        field.Strike(field.Arp(), 0.85f);
        field.Run(0.2f);
    }
    CAPTURE(legacy.hero);
    field.Hero().OnDead(true);
    // Nothing runs between the death and this check: what goes with the hero must leave the field
    // at once, while buffs get 0.1 seconds.
    CHECK(Text(OnField()) == Text(legacy.called));
    field.Run(0.1f);
    Names given = legacy.given;
    if (!legacy.byFall.empty()) given.insert(legacy.byFall);
    CHECK(Text(BuffsOf(field.Arp())) == Text(given));
    field.Run(2);  // it goes on in its hero's name
    field.Hero().ReviveTower(1);
    CHECK(Text(OnField()) == "");
    CHECK(field.log == "");
}

}  // namespace

TEST_CASE("What has a life of its own outlasts its hero, and nothing else does") {
    LoadGameTables();
    std::set<int> known;
    for (const Legacy& legacy : Legacies) {
        known.insert(legacy.hero);
        Fight(legacy);
    }
    // Towers without a row must leave nothing, so a new one in the tables is tried here too. 101
    // is Arp, on whom the buffs are read.
    for (const auto& [id, tower] : GetData<DataTower>().GetAllTowerDatas())
        if (id != 101 && !known.contains(id)) Fight({id, {}});
}
