/*
 * Puts stacking debuffs on towers when an enemy's hit qualifies, with one table row for each world
 * of hell. Of turns a world id into its row, or null; Strike tests the hit, the tower, the stack
 * limit and the chance before it builds a buff. Describe reads the same constants and losses, so
 * the panel's numbers follow those of the battle.
 */
#include "battle/worldeffects/HellCurse.h"

#include <algorithm>

#include "battle/combat/DamageAction.h"
#include "battle/towers/EntityTower.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

// Rows count from 1, so world id 201 is row 1 and 220 is row 20.
constexpr int FirstWorld = 200, Stacks = 5;
constexpr float Probability = 0.4f;

// Some attributes are shares of 1, others are lowered by whole percents or by a number.
HellCurse::Loss Share(float share) {
    // The buff's value is negative, but the text has no sign because Percent drops it; Describe
    // puts the minus back.
    return {-share, Percent(share)};
}
HellCurse::Loss Percents(int percents) {
    // Percents(5) gives -5 and "5%", a hundred times what Share(0.05f) gives, so the helper must
    // fit the unit in which the buff counts.
    return {-static_cast<float>(percents), fmt::format("{}%", percents)};
}
HellCurse::Loss Number(int number) {
    return {-static_cast<float>(number), fmt::format("{}", number)};
}

// Of hands out pointers into this vector, so it must stay unchanged once it is built.
const std::vector<HellCurse>& Curses() {
    using enum HellCurse::Rule;
    // A row with one buff puts up to three losses into Value1 to Value3; a row with several needs
    // a loss at the same index for each, as Strike pairs them by position.
    static const std::vector<HellCurse> curses{
        {1, Bosses, 5, {"WorldHellEffectCureReduce"}, {Share(0.05f)}},
        {2, Bosses, 5, {"WorldHellEffectDodgeReduce"}, {Share(0.12f)}},
        {3, Bosses, 5, {"WorldHellEffectAttackSpeedReduce"}, {Percents(5)}},
        {4, Bosses, 5, {"WorldHell4Effect1", "WorldHell4Effect2"}, {Share(0.05f), Number(1)}},
        {5, Bosses, 5, {"WorldHell5Effect1", "WorldHell5Effect2"}, {Share(0.2f), Percents(10)}},
        {6, Bosses, 5, {"WorldHell6Effect1", "WorldHell6Effect2"}, {Share(0.05f), Share(0.05f)}},
        {7, Bosses, 5, {"WorldHell7Effect1", "WorldHell7Effect2"}, {Percents(2), Share(0.4f)}},
        {8,
         Bosses,
         10,
         {"WorldHell8Effect1", "WorldHell8Effect2", "WorldHell8Effect3"},
         {Percents(5), Share(0.05f), Percents(5)}},
        {9,
         Bosses,
         10,
         {"WorldHell9Effect1", "WorldHell9Effect2", "WorldHell9Effect3"},
         {Percents(5), Percents(5), Number(1)}},
        {10, Bosses, 5, {"WorldHell10Effect1"}, {Share(0.05f), Share(0.05f), Percents(5)}},
        {11, Bosses, 5, {"WorldHell11Effect1"}, {Percents(5), Share(0.05f), Percents(5)}},
        {12, Bosses, 5, {"WorldHell12Effect1"}, {Share(0.4f), Share(0.05f), Share(0.05f)}},
        {13, Bosses, 5, {"WorldHell13Effect1"}, {Share(0.2f), Share(1), Percents(5)}},
        {14, Bosses, 10, {"WorldHell14Effect1"}, {Percents(5), Share(0.5f), Percents(5)}},
        {15, Direct, 10, {"WorldHell15Effect1"}, {Percents(5), Share(0.02f), Share(0.05f)}},
        {16, Direct, 10, {"WorldHell16Effect1"}, {Percents(5), Share(0.02f), Share(0.5f)}},
        {17, Prolonged, 10, {"WorldHell17Effect1"}, {Share(0.05f), Share(0.8f), Number(1)}},
        {18, Prolonged, 5, {"WorldHell18Effect1"}, {Percents(5), Percents(5), Share(0.5f)}},
        {19, Prolonged, 5, {"WorldHell19Effect1"}, {Share(0.05f), Share(0.2f), Percents(10)}},
        {20, Direct, 5, {"WorldHell20Effect1"}, {Percents(5), Percents(5), Share(0.05f)}},
    };
    return curses;
}

}  // namespace

const HellCurse* HellCurse::Of(int worldId) {
    // An id outside hell finds no row: 105 becomes -95 and gives null.
    const auto found = std::ranges::find(Curses(), worldId - FirstWorld, &HellCurse::world);
    return found == Curses().end() ? nullptr : &*found;
}

// Splashes don't spread it, unless they are a boss's own.
bool HellCurse::Counts(const DamageAction& hit) const {
    const CombatEntity* enemy = hit.Creator;
    if (!enemy || !enemy->IsMonster() || enemy->IsDead()) return false;
    // Any living monster's hit on its primary target counts under each rule; the exception for
    // bosses holds under Bosses alone and leaves out summoned ones.
    return hit.AttackTargetType == AttackTargetType::PrimaryTarget ||
           (rule == Rule::Bosses && enemy->monsterType == "Boss" && !enemy->IsSummon);
}

void HellCurse::Strike(const DamageAction& hit, EntityTower& tower) const {
    if (!Counts(hit) || !tower.Stands()) return;
    CombatEntity& cursed = tower.Combat();
    // The first buff stands for all of them, since they are added together and for equally long.
    // Prolonged skips this test, so its hits reach AddBuff even at five stacks.
    if (rule != Rule::Prolonged && cursed.GetBuffStackCount(buffs.front()) >= Stacks) return;
    // One roll decides for all buffs of the row, and only hits that could still curse get this
    // far.
    if (!RandomUtils::Chance(Probability)) return;
    StatusConfigDto buff{.Duration = seconds, .CustomStackCount = Stacks};
    if (buffs.size() == 1) {
        float* const values[] = {&buff.Value1, &buff.Value2, &buff.Value3};
        // Row 10 sets Value1 and Value2 to -0.05 and Value3 to -5.
        for (std::size_t i = 0; i < losses.size(); ++i) *values[i] = losses[i].value;
    }
    for (std::size_t i = 0; i < buffs.size(); ++i) {
        buff.BuffName = buffs[i];
        if (buffs.size() > 1) buff.Value1 = losses[i].value;
        cursed.AddBuff(buff, hit.Creator);
    }
}

void HellCurse::Describe(WorldEffectRows& rows) const {
    // The text takes its values by position: chance, stacks, seconds, then the losses in table
    // order.
    std::vector<std::string> values{Percent(Probability), fmt::format("{}", Stacks), fmt::format("{}", seconds)};
    for (const Loss& loss : losses) values.push_back(loss.shown);
    WorldEffectRow row{.icons = {"status.cursed"}, .term = fmt::format("World/HellCurse{}", world), .values = values};
    for (const Loss& loss : losses) row.numbers.push_back({"-" + loss.shown, loss.shown, false});
    rows.Add(std::move(row));
}

}  // namespace kelvrax
