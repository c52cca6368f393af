/*
 * Checks the rules of the duel itself: enemies that are defeated cross to the other side and back,
 * while a pause, a guild, a skill or a remembered choice stays with the side it belongs to. Both
 * sides get the same team, so a difference between Attacker and Defender comes from the rule at
 * hand. Most cases step through a few seconds and probe one side, and the last plays whole duels
 * to compare seeds and count wins. The guild's details and Haku's form live outside the fight, so
 * the order in which they are set and read matters.
 */
#include <doctest/doctest.h>

#include "DuelFight.h"
#include "battle/abilities/SkillAbility.h"
#include "battle/combat/BattleHash.h"
#include "battle/records/Loot.h"
#include "data/player/slimes/HakuForm.h"
#include "guild/GuildControl.h"

using namespace kelvrax;

TEST_CASE("Whom one side defeats gets up on the other, a level stronger, and back again") {
    DuelFight fight(5, {.team = {101}}, {.team = {101}});
    DuelSide &own = fight.duel->Attacker(), &rival = fight.duel->Defender();
    fight.Disarm();
    fight.Run(0.5f);
    // Without an enemy the front() below would have nothing to return, so the case stops here
    // instead of going on.
    REQUIRE(own.EnemiesAlive() == 1);
    CHECK(rival.EnemiesAlive() == 1);
    EntityEnemy* enemy = own.Field().Enemies().front();
    // A copy, because enemy is pointed at somebody else after each crossing and these first
    // numbers are compared to the end.
    const DREnemyLevel before = enemy->Element().Spawn.Level.DrEnemyLevel;
    CHECK(before.DisplayLevel == 1);
    CHECK(enemy->GetNode().WorldPosition().y < 0);  // each has a field of its own

    // The first pass sends the enemy from the attacker to the rival and the second brings it back,
    // so the shown level goes 1, 2, 3.
    for (int crossings = 1; crossings <= 2; ++crossings) {
        DuelSide &from = crossings == 1 ? own : rival, &to = from.Rival();
        // Counted before the kill; the newcomer has got up once the receiving side has more alive
        // than this. It gets 40 * 0.1 = 4 seconds for that.
        const int there = to.EnemiesAlive();
        fight.Slay(from, *enemy);
        for (int i = 0; i < 40 && to.EnemiesAlive() <= there; ++i) fight.Run(0.1f);
        enemy = to.Field().Enemies().back();
        const DREnemyLevel& now = enemy->Element().Spawn.Level.DrEnemyLevel;
        CHECK(now.DisplayLevel == 1 + crossings);
        // The shown level rises by one for each crossing, but the level behind it by
        // killMonsterLevel, so the two drift apart when that isn't 1.
        CHECK(now.Level == before.Level + crossings * fight.duel->Config().killMonsterLevel);
        CHECK(now.Hp > before.Hp);
        CHECK_FALSE(enemy->CanAttacked());  // for a moment
        const float health = enemy->HP(), x = enemy->GetNode().WorldPosition().x;
        to.Towers().MainEntityTower()->Hit(*enemy, 1);
        CHECK(enemy->HP() == health);
        // A newcomer neither takes damage nor moves at first: 0.4 seconds on it is still on its
        // spot, and at 0.8 it walks and can be hit.
        fight.Run(0.4f);
        CHECK(enemy->GetNode().WorldPosition().x == x);
        fight.Run(0.4f);
        CHECK(enemy->CanAttacked());
        CHECK(enemy->GetNode().WorldPosition().x < x);
        // The attacker's field lies below zero and the rival's doesn't, so this one comparison
        // covers both directions.
        CHECK((enemy->GetNode().WorldPosition().y < 0) == (&to == &own));
        CHECK(fight.duel->HasGoneOver(*enemy));
    }
    // Has to be said before the kill. After two crossings the enemy is on the attacker's field
    // again, and from there nobody may reach the rival within four seconds.
    fight.duel->KeepDown(*enemy);  // as some heroes do
    fight.Slay(own, *enemy);
    for (int i = 0; i < 40; ++i) {
        fight.Run(0.1f);
        for (const EntityEnemy* one : rival.Field().Enemies()) CHECK_FALSE(fight.duel->HasGoneOver(*one));
    }
    CHECK(fight.log == "");
}

TEST_CASE("One side's pause leaves the other in motion") {
    DuelFight fight(5, {.team = {101}}, {.team = {101}});
    DuelSide &own = fight.duel->Attacker(), &rival = fight.duel->Defender();
    fight.Run(0.2f);
    own.Pause();
    const auto burn = [](DuelSide& side) {
        // The buff serves as a timer here: its 0.3 seconds are long over after the one second
        // below, unless time stands still on that side.
        side.Field().Enemies().front()->Combat().AddBuff({.BuffName = "RiderMoveSpeed", .Value1 = 1, .Duration = 0.3f});
    };
    burn(own);
    burn(rival);
    fight.Run(1);
    CHECK(own.Field().Enemies().front()->Combat().HaveBuff("RiderMoveSpeed"));
    CHECK_FALSE(rival.Field().Enemies().front()->Combat().HaveBuff("RiderMoveSpeed"));
}

TEST_CASE("Each shot is for one enemy, also after a blessing of the player's town has run out") {
    DuelFight fight(5, {.team = {101}}, {.team = {101}});
    // Sent once the heroes of both sides exist, so that they are there to hear it. The bonus must
    // still be exactly 0, neither raised nor pushed below by taking away what was never added.
    engine::FireNow(HolySoringBuffRefreshArgs{1001});
    for (DuelSide* side : {&fight.duel->Attacker(), &fight.duel->Defender()})
        CHECK(side->Towers().MainEntityTower()->Attribute(AttributeType::MultiAttackTargetNumber) == 0);
}

TEST_CASE("Who attacks has his guild behind him, and a rival none") {
    // Set before the fight is built, as its sides take their owners from then on, and reset at the
    // end so that later cases have no guild.
    GuildControl::Instance().GuildDetail = GuildDetailDto{.level = 8};
    DuelFight fight(5, {.team = {122}}, {.team = {122}});
    CHECK(fight.duel->Attacker().Owner().GuildLevel() == 8);
    CHECK(fight.duel->Defender().Owner().GuildLevel() == 0);
    GuildControl::Instance().GuildDetail.reset();
}

TEST_CASE("Haku remembers the school that he took last in a duel; a rival's changes nothing") {
    DuelFight fight(5, {.team = {117}}, {.team = {117}});
    fight.Disarm();
    // The rival goes first, while the remembered form is still 0, so a change that leaked from its
    // side would be seen.
    fight.duel->Defender().Towers().MainEntityTower()->doSkill({});
    CHECK(HakuForm.Get() == 0);
    fight.duel->Attacker().Towers().MainEntityTower()->doSkill({});
    CHECK(HakuForm.Get() == 1);
}

TEST_CASE("Willer finds no coins in a duel, where nobody could keep them") {
    for (const GameMode mode : {GameMode::Pvp, GameMode::GuildWar}) {
        CAPTURE(static_cast<int>(mode));
        DuelFight fight(5, {.team = {103}}, {.team = {103}}, {}, mode);
        fight.Run(0.5f);
        DuelSide& own = fight.duel->Attacker();
        own.Towers().MainEntityTower()->Combat().AddStatus({.Name = "GodDefend", .Seconds = 6});  // his guard
        Loot loot;
        // Finds may depend on luck, so a hundred tries are made; a single one could come up empty
        // by chance.
        for (int i = 0; i < 100; ++i)
            own.Towers().Tell(nullptr, [&](Perk& perk) { perk.OnLoot(own.Field().Enemies().front(), loot); });
        CHECK(loot.gold == 0);
        CHECK(loot.silver == 0);
    }
}

TEST_CASE("A skill that lands beyond the fence harms nobody there") {
    DuelFight fight(5, {.team = {101}}, {.team = {101}});
    fight.Disarm();
    fight.Run(1);
    DuelSide& own = fight.duel->Attacker();
    CombatEntity& hero = own.Towers().MainEntityTower()->Combat();
    hero.Attributes()->FlameShroomDamage().SetBase(1000);
    // The caster is the attacker's hero both times, and only the place changes: the skill lands
    // where the first enemy of the given side stands, and a second later its health is compared.
    const auto harmed = [&](DuelSide& side) {
        constexpr int ShroomSkill = 2001;
        EntityEnemy& enemy = *side.Field().Enemies().front();
        const float before = enemy.HP();
        hero.AttachSkill(*GetData<DataSkillConfig>().GetData(ShroomSkill))
            .SpellWithPoint(enemy.GetNode().WorldPosition());
        fight.Run(1);
        return enemy.HP() < before;
    };
    CHECK(harmed(own));
    CHECK_FALSE(harmed(own.Rival()));
}

TEST_CASE("The same team on both sides wins about as often, and the same seed is the same duel") {
    constexpr int Duels = 40;
    int won = 0, ties = 0;
    std::map<int, std::uint32_t> hashes;
    // Runs 41 times at most: i = 40 gives seed 40 % 40 = 0, the first duel once more.
    for (int i = 0; i <= Duels; ++i) {  // the last one is the first again
        const int seed = i % Duels;
        DuelFight fight(seed, {.team = {101, 108}}, {.team = {101, 108}});
        fight.Run(130, 0.1f);
        CHECK(fight.log == "");
        // emplace keeps the old entry if the seed is known already, so known->second is then the
        // hash of the earlier run. The repeat leaves the loop before it can be counted as another
        // win or tie.
        const auto [known, isNew] = hashes.emplace(seed, BattleHash());
        if (!isNew) CHECK(known->second == BattleHash());
        if (!isNew) break;
        const bool inTime = fight.duel->Clock().Left() > 0;
        // Only a duel that has run out of time with equally many enemies alive on both sides is a
        // tie.
        const bool tie = !inTime && fight.duel->Attacker().EnemiesAlive() == fight.duel->Defender().EnemiesAlive();
        ties += tie;
        won += fight.duel->Result() == DuelResult::Won;
    }
    MESSAGE(won, " won, ", ties, " ties");
    // The difference is wins minus losses. With 4 ties and 23 wins, 36 duels are decided and 13
    // lost: 2 * 23 - 36 = 10 = 23 - 13.
    CHECK(std::abs(2 * won - (Duels - ties)) <= 20);  // chance alone goes that far once in 600 times
}
