#include "../enemies/LiveThrough.h"
#include "battle/combat/DamageAction.h"

using namespace kelvrax;

namespace {

struct Duel : EnemyField {
    explicit Duel(int kind) : EnemyField(std::vector<int>{kind}) {
        for (const auto& skill : arena->Casts().Casts()) skill->SetSilence(true);
        while (Enemies().empty()) Run(0.1f);
        boss = Harden(First());
    }
    void Hurt(float left) {
        boss->Combat().Attributes()->HealthPoint().SetBase(boss->MaxHP() * left);
        Run(3);
    }
    engine::Ref<EntityEnemy> boss;
};

}  // namespace

TEST_CASE("Each raid boss comes, strikes and dies, and leaves nothing behind") {
    for (const int kind : {30001, 30002, 30003, 30004, 30005, 30006, 30007, 30008, 30009, 30020}) {
        CAPTURE(kind);
        LiveThrough(kind, false);
    }
}

TEST_CASE("A raid boss that has only just come when time stops is seen") {
    EnemyField field(std::vector<int>{30004});
    while (field.Enemies().empty()) field.Run(0.04f);
    const auto* figure = field.First().Find<engine::Puppet>("imgIcon");
    const auto width = [&] { return std::abs(figure->PlaceOf(engine::Clip::Body).a); };
    field.arena->DoSkillTimeSpacePause();
    field.Run(1);
    const float held = width();
    field.arena->DoSkillTimeSpaceResume();
    field.Run(1);
    CHECK(held / width() > 0.8f);
}

TEST_CASE("Strikes that break the armour let a hero dodge less, and suffer more") {
    Duel duel(30007);
    const float dodge = duel.Hero().Attribute(AttributeType::DodgeRate);
    while (!duel.Hero().Combat().HaveBuff("AbyssFeudalLordVital")) duel.Run(0.1f);
    CHECK(duel.Hero().Attribute(AttributeType::DodgeRate) < dodge);
    CHECK(duel.Hero().Attribute(AttributeType::AvoRate) < 0);
}

TEST_CASE("The tide lord strikes harder with each wound, up to a limit") {
    Duel duel(30009);
    const auto more = [&] { return duel.boss->FinalDamage(&duel.Hero()) / duel.boss->Attack() - 1; };
    duel.Hurt(0.75f);
    const float some = more();
    CHECK(some > 0);
    duel.Hurt(0.3f);
    CHECK(more() == doctest::Approx(some * 0.7 / 0.25).epsilon(0.01));
    duel.Hurt(0.1f);
    CHECK(more() == doctest::Approx(some * 0.7 / 0.25).epsilon(0.01));
}

TEST_CASE("Badly hurt, the poisoner stands in a circle that slows the heroes down as long as it lasts") {
    Duel duel(30008);
    const float speed = duel.Hero().AttackSpeed();
    duel.Hurt(0.3f);
    CHECK(duel.Hero().AttackSpeed() == speed);
    duel.Run(9);
    CHECK(duel.Hero().AttackSpeed() < speed);
    duel.Run(5);
    CHECK(duel.Hero().AttackSpeed() == speed);
}

TEST_CASE("Before the last raid boss nobody strikes critically, and the hits that it parries make it furious") {
    Duel duel(30020);
    duel.Run(0.1f);
    CHECK(duel.Hero().Combat().CriticalChance() < 0);
    CHECK(duel.boss->Combat().forceDamageZeroRate == 0);

    duel.Hurt(0.75f);
    CHECK(duel.boss->Combat().forceDamageZeroRate > 0);
    duel.boss->Combat().forceDamageZeroRate = 1;
    const float health = duel.boss->HP(), attack = duel.boss->Attack();
    duel.Run(4);
    CHECK(duel.boss->HP() == health);
    CHECK(duel.boss->Attack() > attack);

    duel.boss->DieNow();
    CHECK(duel.Hero().Combat().CriticalChance() >= 0);
}
