/*
 * Checks how the lit nodes of a guild's tree are turned into numbers, and what those do in a guild
 * war. The first case hands made-up rows straight to GuildTalents and looks at its lists. The
 * second gives talents to the attacker alone and measures them against the defender, who has none.
 * Hurt and Strike take away the hero's shield before each blow, so what they return is about
 * health.
 */
#include <doctest/doctest.h>

#include "DuelFight.h"
#include "net/guild/GuildWarApi.h"

using namespace kelvrax;

namespace {

constexpr int Revival = 10001, Together = 10002, Wobble = 10003, Warming = 10004, Arrows = 10005, FireProof = 10006;

// The row's id is passed as text, as the config has it. Type 1 rows end up as mechanics or as less
// damage from an element, type 0 rows as raised attributes.
GuildConfigTalentInfo Lit(int row, std::string variable, int type = 1) {
    return {.additionalAllAttributeIds = std::to_string(row), .additionalType = type, .variable = std::move(variable)};
}
float Hurt(DuelSide& side, EnumElement element, bool ranged) {
    EntityTower& hero = *side.Towers().MainEntityTower();
    EntityEnemy& enemy = *side.Field().Enemies().front();
    enemy.Combat().ElementType = element;
    enemy.Combat().IsRangedUnit = ranged;
    hero.Combat().Attributes()->ShieldValue().SetBase(0);
    // Full health before each blow, so the difference returned belongs to this blow alone and
    // calls can follow one another.
    hero.Combat().Attributes()->HealthPoint().SetBase(hero.MaxHp());
    side.Towers().EnemyAttackTower(enemy, &hero, {.value = hero.MaxHp() / 10, .ignoreDodge = true});
    return hero.MaxHp() - hero.HP();
}
float Strike(DuelSide& side) {  // what is left of the health
    EntityTower& hero = *side.Towers().MainEntityTower();
    hero.Combat().Attributes()->ShieldValue().SetBase(0);
    // Far more than any health here: above 0 is left only if something saved the hero, and 1 means
    // that it stands with full health.
    side.Towers().EnemyAttackTower(*side.Field().Enemies().front(), &hero, {.value = 1e12, .ignoreDodge = true});
    return hero.HP() / hero.MaxHp();
}

}  // namespace

TEST_CASE("A node of the tree has its number, or numbers, or those of its row; the last of a kind counts") {
    LoadGameTables();
    const auto numbers = [](int row, const std::string& variable) {
        // at() throws if the row has left no mechanic, so a node that was sorted elsewhere doesn't
        // pass as one full of zeros.
        return GuildTalents({Lit(row, variable)}, 3).mechanics.at(row);
    };
    CHECK(numbers(Revival, R"({"Time":3,"Count":2,"TargetType":"All"})").Count == 2);
    // A bare number fills only the one field that its row is about, here Count and for Warming the
    // Increase, and the rest stays 0. A blank text takes the numbers of the table's row instead,
    // and one that can't be parsed gives zeros without throwing.
    CHECK(numbers(Revival, "1").Count == 1);
    CHECK(numbers(Revival, "1").Time == 0);
    CHECK(numbers(Revival, " ").Time == 3);
    CHECK(numbers(Warming, "0.05").Increase == 0.05f);
    CHECK(numbers(Wobble, "{broken").Probability == 0);
    CHECK(GuildTalents({Lit(Revival, "1"), Lit(Revival, "2")}, 3).mechanics.at(Revival).Count == 2);

    // FireProof goes to lessFrom, 1001 with its blank text takes the table's 0.05 as a share, and
    // 1004 adds a plain 0.5. Row 10007, both rows 7 and the row of type 2 leave nothing in these
    // lists.
    const GuildTalents others({Lit(FireProof, "0.2"), Lit(10007, "0"), Lit(1001, "", 0), Lit(1004, "0.5", 0),
                               Lit(7, "", 0), Lit(7, ""), Lit(1001, "", 2)},
                              3);
    CHECK(others.mechanics.empty());
    CHECK(others.lessFrom == std::map<EnumElement, float>{{EnumElement::Fire, 0.2f}});
    REQUIRE(others.raises.size() == 2);
    CHECK(others.raises[0].amount == 0.05);
    CHECK(others.raises[0].isScale);
    CHECK(others.raises[1].amount == 0.5);
    CHECK_FALSE(others.raises[1].isScale);
}

TEST_CASE("What a guild has lit strengthens its own side") {
    const auto war = [](std::vector<int> talents) {
        return std::make_unique<DuelFight>(3, Trial{.team = {101}, .guildTalents = std::move(talents)},
                                           Trial{.team = {101}}, DuelFight::Change{}, GameMode::GuildWar);
    };
    SUBCASE("attributes") {
        const auto fight = war({1001, 1020});
        const auto *own = fight->duel->Attacker().Towers().MainEntityTower(),
                   *rival = fight->duel->Defender().Towers().MainEntityTower();
        CHECK(own->MaxHp() == doctest::Approx(rival->MaxHp() * 1.05f).epsilon(0.05));
        // The tolerance above is so wide that a hero without the talent would pass too, as 1.00
        // and 1.05 are only 0.05 apart. This strict comparison rules that out.
        CHECK(own->MaxHp() > rival->MaxHp());
        CHECK(own->Numbers().attack > rival->Numbers().attack);
    }
    SUBCASE("a slime stands up once, and nothing hurts it for a moment") {
        const auto fight = war({Revival});
        fight->Disarm();
        fight->Run(0.5f);
        DuelSide& own = fight->duel->Attacker();
        CHECK(Strike(own) == 1);
        // The first blow is answered by standing up with full health, and this one falls into the
        // moment in which nothing hurts.
        CHECK(Strike(own) == 1);
        // Outlasts the three seconds that the table gives for this row. The next blow then fells
        // the only hero, which loses the duel.
        fight->Run(3.2f);
        CHECK_FALSE(fight->duel->IsGameOver());
        Strike(own);
        CHECK(fight->duel->Result() == DuelResult::Lost);
    }
    SUBCASE("a solar disc that runs saves its slime first") {
        DuelFight fight(3, {.team = {120}, .artifacts = {{100019, 181}}, .guildTalents = {Revival}}, {.team = {101}},
                        {}, GameMode::GuildWar);
        fight.Disarm();
        fight.Run(0.5f);
        DuelSide& own = fight.duel->Attacker();
        // Silence and cooldown are lifted first, so that Release really sets the disc going before
        // the blow falls.
        for (const auto& cast : own.Casts().Casts()) {
            cast->SetSilence(false);
            cast->ResetSkillTimerToCdEnd();
            cast->Release();
        }
        // The talent would have left full health, as in the subcase before; so little health shows
        // that the disc acted first.
        CHECK(Strike(own) < 0.1f);
    }
    SUBCASE("damage grows with the members, and with time") {
        const auto fight = war({Together, Warming});
        fight->Disarm();
        DuelSide& own = fight->duel->Attacker();
        const auto rate = [](DuelSide& side) {
            CombatEntity& hero = side.Towers().MainEntityTower()->Combat();
            // Keeps the hero alive through twenty seconds of fighting, as the rate of a fallen one
            // would say nothing.
            hero.AddActionControl("lives", ActionControlType::HurtForbid);
            return hero.AttributeValue(AttributeType::ExtraDamageRate);
        };
        const auto more = [&] { return rate(own) - rate(own.Rival()); };  // the weather is over both
        // Called only to protect both heroes before time passes; its result isn't needed.
        more();
        fight->Run(9.5f);
        CHECK(more() == doctest::Approx(0.15));
        fight->Run(11);
        // After 9.5 seconds only the members' 0.15 counted. At 20.5 seconds two steps of 0.03 have
        // been added, which makes 0.21.
        CHECK(more() == doctest::Approx(0.15 + 2 * 0.03));
    }
    SUBCASE("arrows and fire hurt less") {
        const auto fight = war({Arrows, FireProof});
        fight->Disarm();
        fight->Run(0.5f);
        DuelSide& own = fight->duel->Attacker();
        const float usual = Hurt(own, EnumElement::None, false);
        CHECK(usual > 0);
        CHECK(Hurt(own, EnumElement::None, true) == doctest::Approx(usual * 0.9f));
        // The element may change the damage by itself, so fire is compared with the rival's hero
        // and not with the usual blow.
        CHECK(Hurt(own, EnumElement::Fire, false) < Hurt(own.Rival(), EnumElement::Fire, false));
        // The rival lit nothing, so whether the blow comes from afar must make no difference
        // there.
        CHECK(Hurt(own.Rival(), EnumElement::None, true) ==
              doctest::Approx(Hurt(own.Rival(), EnumElement::None, false)));
    }
}
