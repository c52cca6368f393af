// The raid bosses 10 to 19: each through a whole life, and what they answer to what heroes do.
#include "../enemies/LiveThrough.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"
#include "battle/talents/GameTalentControl.h"

using namespace kelvrax;

namespace {

// Only the boss acts. It comes with this share of its health.
struct Duel : EnemyField {
    // Below 2^24, up to which a float holds every whole number, so the loss of a single point of
    // health still shows.
    static constexpr float Plenty = 1e7f;
    // The heroes' skills are silenced, their attacks forbidden and their health raised before the
    // boss is added, so it meets a team that only stands there. Its health is set last, as a share
    // of the maximum that it came with: 0.25 is a quarter.
    explicit Duel(int kind, float health = 1, std::vector<int> team = {101})
        : EnemyField(Trial{.team = std::move(team), .foes = {101}}) {
        for (const auto& skill : arena->Casts().Casts()) skill->SetSilence(true);
        Wave().doNextWave();
        for (EntityTower* tower : arena->Towers().All()) {
            tower->Combat().AddActionControl("Test", ActionControlType::AttackForbid);
            Harden(*tower);
        }
        Unshield();
        boss = Add(kind, {5, 5});
        boss->Combat().Attributes()->HealthPoint().SetBase(boss->MaxHP() * health);
    }
    static void Harden(EntityTower& tower) {
        tower.Combat().Attributes()->HealthPointMax().SetBase(Plenty);
        tower.Combat().Attributes()->HealthPoint().SetBase(Plenty);
    }
    // Hands a finished hit of 1 straight to the boss, so neither aim nor chance decides whether it
    // is critical.
    void Shoot(bool critical) {
        DamageActionEx hit(&Hero().Combat(), &boss->Combat());
        hit.DamageValue = 1;
        hit.IsCritical = critical;
        static_cast<CombatBody&>(*boss).OnReceiveDamage(hit);
    }
    bool BossHas(const char* buff) { return boss->Combat().HaveBuff(buff); }
    engine::Ref<EntityEnemy> boss;
};

}  // namespace

TEST_CASE("Each later raid boss comes, strikes and dies, and leaves nothing behind") {
    for (int kind = 30010; kind <= 30019; ++kind) {
        CAPTURE(kind);
        LiveThrough(kind, false);
    }
}

TEST_CASE("Badly hurt raid bosses go through all their skills without a fault") {
    for (int kind = 30010; kind <= 30019; ++kind) {
        CAPTURE(kind);
        // At a quarter of its health the boss may also use what it keeps for when it is badly
        // hurt, and three heroes give it more than one target.
        Duel duel(kind, 0.25f, {101, 104, 108});
        duel.Run(45);
        CHECK(duel.boss);
        // Shows that the boss did strike in the 45 seconds; otherwise a clean log would prove
        // little.
        CHECK(duel.Hero().HP() < Duel::Plenty);
        duel.boss->DieNow();
        // Three more seconds, so that what is still under way when the boss dies is run to its end
        // as well.
        duel.Run(3);
        CHECK(duel.log == "");
    }
}

TEST_CASE("The prism throws shots back, and critical ones make it faster") {
    Duel duel(30010);
    duel.Run(1);
    const float before = duel.Hero().HP();
    duel.Shoot(false);
    CHECK(duel.Hero().HP() < before);
    CHECK(!duel.BossHas("RaidBoss10LZYYAttackSpeed"));
    // Nine critical hits, but the stack ends at five.
    for (int i = 0; i < 9; ++i) duel.Shoot(true);
    CHECK(duel.boss->Combat().GetBuffStackCount("RaidBoss10LZYYAttackSpeed") == 5);
}

TEST_CASE("Who has been turned to stone is free again after the next hit") {
    Duel duel(30012);
    int changes = 0;
    bool stone = false;
    duel.Run(60, [&] {
        const bool now = duel.Hero().Combat().HaveBuff("RaidBoss12Shihua");
        // Adds one for each change, either way. Four changes are two whole rounds of turning to
        // stone and coming free.
        changes += now != stone;
        stone = now;
    });
    CHECK(changes >= 4);
}

TEST_CASE("The wolf bites through thick shields only, also through those that the bite breaks") {
    struct Bite {
        float shield = 0, health = 0;  // lost with the first one
    };
    // Gives the hero a shield of this health and thickness, and returns what the wolf's first bite
    // takes from shield and health.
    const auto bite = [](double thickness, double health) {
        Duel duel(30013);
        GameTalentControl& talents = duel.arena->Talents();
        MemberFortressDto hero = talents.Fortress(101);
        hero.shieldHP = health;
        hero.shieldDamageResistance = thickness;
        talents.Team().SetFortress(101, hero);
        // The new numbers are stored with the talents first; this call brings them to the heroes
        // already in the field.
        duel.arena->Towers().ChangeMemberFortress();
        // Stays tied to the hero's shield, so Value() read later shows what is left of it then.
        CappedValue shield = duel.Hero().Combat().CurrentShield();
        shield.Reset();
        const float before = shield.Value(), hp = duel.Hero().HP();
        Bite lost;
        duel.Run(10, [&] {
            // Only until the first loss: after that lost.shield is above zero, and later bites
            // change nothing.
            if (lost.shield <= 0) lost = {before - shield.Value(), hp - duel.Hero().HP()};
        });
        return lost;
    };
    // A millionth of thickness hardly softens the blow but makes the shield count as thick, so the
    // difference comes from the bite's bonus.
    CHECK(bite(1e-6, Duel::Plenty).shield / bite(0, Duel::Plenty).shield > 1.1f);
    CHECK(bite(0, 1).health == 0);
    // A shield of 1 breaks in both cases. Without thickness it still takes the whole bite; with it
    // the rest goes through to the health.
    CHECK(bite(1e-6, 1).health > 0);
}

TEST_CASE("A shield against far shots takes those of each raid boss that shoots") {
    for (const int kind : {30006, 30008, 30009, 30014, 30018}) {
        CAPTURE(kind);
        Duel duel(kind);
        CappedValue shield = duel.Hero().Combat().CurrentEyeShield();
        // The maximum has to be raised before Reset(), which fills the shield up to it.
        shield.SetMaxValue(Duel::Plenty);
        shield.Reset();
        duel.Run(8);
        CHECK(shield.Value() < Duel::Plenty);
    }
}

TEST_CASE("The raised shield parries three hits, whoever strikes it is struck back") {
    Duel duel(30015, 0.4f);
    duel.Run(17);
    // The shield has to be up just now, or the three hits below would test nothing.
    REQUIRE(duel.boss->Combat().forceDamageZeroRate == 1);
    const float before = duel.boss->HP();
    // All in one moment, with no frame between them, so only the count of hits can bring the
    // shield down, not time.
    for (int i = 0; i < 3; ++i) duel.Hero().Hit(*duel.boss, 1000);
    CHECK(duel.boss->HP() == before);
    CHECK(duel.Hero().Combat().HaveBuff("ValkyrieKanpooReduceAtk"));
    CHECK(duel.boss->Combat().forceDamageZeroRate < 1);
}

TEST_CASE("Three blows at once are harder by a share of how hard its critical ones are") {
    // If a usual blow is u and the hardest is u + k * multiplier, the difference is k *
    // multiplier. So with 4 it has to be four times that with 1, whatever u is.
    const auto extra = [](double multiplier) {  // of the hardest blow over a usual one
        Duel duel(30015, 0.4f);
        duel.boss->Combat().EnemyAttackTowerDto->BaseCriticalMultiplier = multiplier;
        float before = duel.Hero().HP(), most = 0, least = Duel::Plenty;
        duel.Run(10, [&] {
            const float lost = before - duel.Hero().HP();
            // Moves along with each step, so a loss is that of one step and not the sum so far.
            before = duel.Hero().HP();
            most = std::max(most, lost);
            // Steps without a blow, or with only slight damage, would otherwise pass for the
            // weakest blow.
            if (lost > duel.boss->Attack() / 2) least = std::min(least, lost);
        });
        return most - least;
    };
    CHECK(extra(4) == doctest::Approx(extra(1) * 4).epsilon(0.03));
}

TEST_CASE("Shields crack before the knight of frost") {
    Duel duel(30016);
    CombatEntity& hero = duel.Hero().Combat();
    SlimAttribute numbers = duel.Hero().Numbers();
    numbers.shieldHP = 1000;
    // After two seconds; the run of 2.1 below goes just past that.
    numbers.shieldSpawnTime = 2;
    duel.Hero().ApplyNumbers(numbers);
    CureAction(&hero, &hero, 50).ApplyCure();
    // Curing health alone must not set the knight off, only a shield that comes back.
    CHECK(!duel.BossHas("RaidBoss16FirstAttackSpeed"));
    duel.Run(2.1f);  // its shield comes back
    CHECK(duel.BossHas("RaidBoss16FirstAttackSpeed"));
    CHECK(hero.CurrentShield().Value() < 1000);
}

TEST_CASE("The rune knight's critical blows light runes, and enough of them protect it") {
    Duel duel(30017);
    duel.Run(10);
    // Five runes within ten seconds, and with them the protection checked next.
    CHECK(duel.boss->Combat().GetBuffStackCount("RaidBoss17FirstAttack") == 5);
    CHECK(duel.BossHas("RaidBoss17FirstDamageReduce"));
}

TEST_CASE("The archer's strikes that stun never follow each other at once") {
    Duel duel(30018, 0.25f);
    int strikes = 0;
    // The time since the last stun begins at 100, so the first one doesn't count as following
    // another.
    float stunned = 0, since = 100, least = 100;
    duel.Run(200, [&] {
        const float left = duel.Hero().Combat().GetBuffRemainDuration("AltarBossHyps");
        since += 1 / 30.f;
        // The time left only shrinks until a new stun lifts it, so a rise marks a strike. The
        // exchange keeps the new value for the next step while the old one is compared.
        if (left > std::exchange(stunned, left)) {
            ++strikes;
            // Takes the time since the strike before and starts it again at zero in one step.
            least = std::min(least, std::exchange(since, 0.f));
        }
    });
    CHECK(strikes > 5);
    // More than one and a half usual attack intervals, so there is room for an ordinary strike
    // between two that stun.
    CHECK(least > 1.5f / duel.boss->AttackSpeed());
}

TEST_CASE("The lord of thunder strikes the whole team, and lightning stays on who stands before it badly hurt") {
    Duel duel(30019, 0.4f, {101, 104, 108});
    duel.Run(12);
    // Every hero has to be hurt and marked, not only the one in front.
    for (EntityTower* tower : duel.arena->Towers().All()) {
        CHECK(tower->HP() < tower->MaxHp());
        CHECK(tower->Combat().HaveBuff("FirmamentSkyOverlordDamage"));
    }
    duel.boss->Combat().AddBuff({.BuffName = "DianAttackReduce", .Value1 = -10, .Duration = 5});
    CHECK(!duel.BossHas("DianAttackReduce"));  // nothing weakens it
}
