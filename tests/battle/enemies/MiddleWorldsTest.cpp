// From the Dragon Egg Valley to the Moonlit Road: each kind through a whole life, and what single kinds do.
#include "LiveThrough.h"
#include "battle/enemies/TimedBoss.h"

using namespace kelvrax;

namespace {

// Ghost is the only one here whose last two digits are above 6. The loop over whole lives skips
// such kinds, so it appears only where a mage dies.
constexpr int Chef = 705, Captain = 706, AbyssMaster = 904, DragonMaster = 1003, Brute = 1005, Slayer = 1006,
              Ward = 1101, Mage = 1103, Guard = 1104, Lord = 1106, Ghost = 1108, SnakeSoldier = 1201,
              SnakeMaster = 1203, SnakeGod = 1206, Wolf = 1306;

// Nobody else comes, and nobody shoots.
struct Calm : EnemyField {
    // World 0 unless a test asks for another. The hero may neither attack nor cast, and the
    // arena's skills are silenced one by one, so hits come only from the test itself.
    explicit Calm(int world = 0) : EnemyField({101}, world) {
        Wave().doNextWave();
        Hero().Combat().AddActionControl("Test", ActionControlType::AttackForbid | ActionControlType::SkillForbid);
        for (const auto& skill : arena->Casts().Casts()) skill->SetSilence(true);
    }
    int Count(int kind) { return static_cast<int>(std::ranges::count(Enemies(), kind, &EntityEnemy::EnemyId)); }
    // Specials are kept apart from Enemies(), so Count doesn't see them. The pointer is good only
    // until time runs on; ask again after each step, as null means that there is none.
    EntityEnemy* Special(int kind) {
        for (EntityEnemy* enemy : Wave().Specials())
            if (enemy->EnemyId() == kind) return enemy;
        return nullptr;
    }
    float WallX() { return arena->Towers().entityPlayer()->GetWallPointX(); }
};

}  // namespace

TEST_CASE("Whoever comes from the dragons' valley to the moonlit road strikes and dies, and leaves nothing behind") {
    LoadGameTables();
    for (const EnemyData& kind : GetData<DataEnemy>().GetAllEnemyData()) {
        // 11006 is judged as 1006 and kept; 1108 is dropped, as 8 is more than 6; 2001 to 2003 are
        // taken in any case.
        const int id = kind.Id > 10000 ? kind.Id - 10000 : kind.Id;
        const bool called = id % 100 > 6;
        if ((id < 1000 || id > 1400 || called) && (id < 2001 || id > 2003)) continue;
        CAPTURE(kind.Type);
        // The Lord is excused from the check that it has come closer to the wall, but not from the
        // others.
        LiveThrough(kind.Id, kind.Id != Lord);
    }
}

TEST_CASE("The dead of the nether world rise again once, and leave their coins only once") {
    LoadGameTables();
    for (const int kind : {Ward, Guard}) {
        CAPTURE(kind);
        Calm field;
        EntityEnemy& first = field.Add(kind, {4, 5});
        // Makes the return certain, which is otherwise a matter of chance.
        first.SetMMResurrectionProbability(100);
        first.DieNow();
        field.Run(1.2f);
        REQUIRE(field.Count(kind) == 1);
        // Whoever has risen is fetched anew, as first stood for the one that died.
        EntityEnemy& risen = field.First();
        CHECK(risen.CanDropItem() == (kind == Guard));
        // Certain again, so if nobody rises now it is because of the rule and not of bad luck.
        risen.SetMMResurrectionProbability(100);
        risen.DieNow();
        field.Run(1.5f);
        CHECK(field.Count(kind) == 0);
    }
}

TEST_CASE("Who has shrunk lies there as small as it was, and comes back from the dead at its usual size") {
    LoadGameTables();
    constexpr const char* Shrunk = "CandyPartyReduceAttack";
    constexpr int Skull = 2101;
    for (const int kind : {Ward, Mage, Skull}) {
        CAPTURE(kind);
        Calm field;
        EntityEnemy& first = field.Add(kind, {4, 5});
        field.Add(kind, {4, 5});  // calls the first one back, where they do so
        first.SetMMResurrectionProbability(100);
        first.Combat().AddBuff({.BuffName = Shrunk, .Value1 = -10});
        // Half as wide and half as high; the depth stays as it is.
        first.Scales().ApplyScaleModifier(Shrunk, {0.5f, 0.5f, 1}, 0, ScaleMode::Multiply);
        first.DieNow();
        field.Run(0.2f);
        // Looked at soon after the death, before anybody has come back. Two seconds later both
        // must be there at a scale of exactly 1.
        CHECK(first.GetNode().Scale().x == 0.5f);
        field.Run(2);
        CHECK(field.Count(kind) == 2);
        for (const EntityEnemy* enemy : field.Enemies()) CHECK(enemy->GetNode().Scale().x == 1);
    }
}

TEST_CASE("Waves move the dead of the nether world and who is in a bubble, and shots don't") {
    LoadGameTables();
    for (const int kind : {Ward, AbyssMaster}) {
        CAPTURE(kind);
        Calm field;
        EntityEnemy& enemy = field.Add(kind, {2, 5});
        // The immunity isn't set, and yet the shot's push below does nothing: the enemy walks on
        // past 2. Only the wave brings it back beyond that.
        CHECK_FALSE(enemy.Immune(ActionControlType::ImmuneKnockBack));
        enemy.OnKnockBack(1);
        field.Run(0.5f);
        CHECK(enemy.GetNode().WorldPosition().x < 2);
        enemy.OnKnockBackByWaveGround(1);
        field.Run(0.8f);
        CHECK(enemy.GetNode().WorldPosition().x > 2);
    }
}

TEST_CASE("A wave throws a dragon master back in the midst of its breath") {
    LoadGameTables();
    Calm field;
    EntityEnemy& master = field.Add(DragonMaster, {2, 5});
    // Without harm from its attacks the hero lasts until the breath comes, which can take up to a
    // minute.
    master.Combat().Attributes()->Attack().SetBase(0);
    for (int i = 0; i < 600 && !master.StandsStill(); ++i) field.Run(0.1f);
    // Standing still alone could have other reasons; the mark on the hero shows that it is the
    // breath.
    REQUIRE(field.Hero().Combat().HaveBuff("DragonBreathDamage"));
    const float x = master.GetNode().WorldPosition().x;
    master.OnKnockBackByWaveGround(1);
    field.Run(0.9f);
    CHECK(master.GetNode().WorldPosition().x > x + 0.9f);
    // It was thrown back nearly a whole unit and still breathes.
    CHECK(master.StandsStill());
}

TEST_CASE("A mage's ghost shoots on from afar, and goes once its shots have landed") {
    LoadGameTables();
    // Gives the seconds from the mage's death until its ghost is gone, for a mage that died this
    // far from the wall. The ghost is looked up again at each step because it may vanish in any of
    // them, and 20 seconds end the wait if it never does.
    const auto lasts = [](float fromWall) {
        Calm field;
        field.Add(Mage, {field.WallX() + fromWall, 5}).DieNow();
        field.Run(0.1f);
        REQUIRE(field.Special(Ghost));
        CHECK_FALSE(field.Special(Ghost)->CanAttacked());
        float seconds = 0;
        while (field.Special(Ghost) && !field.Special(Ghost)->IsDead() && seconds < 20)
            field.Run(0.1f), seconds += 0.1f;
        return seconds;
    };
    // From afar the shots fly longer, so the ghost stays longer: if the near one takes 2.5
    // seconds, the far one must take more than 4.5, but its own time ends it before 7.5.
    const float near = lasts(1), far = lasts(6.5f);
    CHECK(near > 1.7f);
    CHECK(near < 3.5f);
    CHECK(far > near + 2);
    CHECK(far < 7.5f);  // its time is over
}

TEST_CASE("A snake's copy fights for a while, and nobody sees how it is") {
    LoadGameTables();
    Calm field;
    EntityEnemy& soldier = field.Add(SnakeSoldier, {4, 5});
    field.Add(SnakeMaster, {5, 6});
    field.Run(1);
    REQUIRE(field.Wave().Specials().size() == 1);
    // The copy is destroyed when its time is over, and the Ref tells so by becoming false.
    const engine::Ref<EntityEnemy> copy(field.Wave().Specials().front());
    CHECK_FALSE(copy->CanAttacked());
    CHECK_FALSE(copy->Find<engine::Node>("HealthBar")->Active());
    CHECK(soldier.Find<engine::Node>("HealthBar")->Active());
    field.Run(6);
    CHECK(!copy);
}

TEST_CASE("Skills pass through whom nobody can hurt") {
    LoadGameTables();
    for (const int bringer : {Captain, Mage, SnakeMaster}) {
        CAPTURE(bringer);
        Calm field;
        EntityEnemy& enemy = field.Add(bringer, {4, 5});
        field.Run(0.1f);
        // The bringer itself has to be found by the same lookup, or finding nothing for those
        // beside it would mean little.
        CHECK(CombatContext::GetObject2CombatEntity(enemy.GetNode()));
        // The others bring their companion while they live, the mage only by dying. It must be
        // there at once, as no time runs in between.
        if (bringer == Mage) enemy.DieNow();
        REQUIRE(!field.Wave().Specials().empty());
        for (const EntityEnemy* beside : field.Wave().Specials())
            CHECK_FALSE(CombatContext::GetObject2CombatEntity(beside->GetNode()));
    }
}

TEST_CASE("Bosses curse the heroes as long as they live") {
    LoadGameTables();
    for (const auto& [boss, curse] : {std::pair(Slayer, "DragonSlayerDragon"), std::pair(Lord, "DeathLordReduceAttack"),
                                      std::pair(SnakeGod, "SnakeGodHitRateReduce")}) {
        CAPTURE(boss);
        Calm field;
        EntityEnemy& enemy = field.Add(boss, {5, 6});
        field.Run(0.2f);
        CHECK(field.Hero().Combat().HaveBuff(curse));
        // A curse may lower the most a hero can have; what it has now must follow.
        CHECK(field.Hero().HP() <= field.Hero().MaxHp());
        enemy.DieNow();
        field.Run(0.1f);
        CHECK_FALSE(field.Hero().Combat().HaveBuff(curse));
    }
}

TEST_CASE("Below half its health the snake god calls a hydra, which goes with it") {
    LoadGameTables();
    Calm field;
    EntityEnemy& god = field.Add(SnakeGod, {5, 6});
    field.Run(2);
    CHECK(field.Wave().Specials().empty());
    god.Combat().Attributes()->HealthPoint().SetBase(god.MaxHP() * 0.4f);
    // Changing the base alone calls nobody. The hit lets the god notice its 40%, and the hydra has
    // to be there before any time runs.
    field.Hero().Hit(god, 1);
    REQUIRE(field.Wave().Specials().size() == 1);
    CHECK_FALSE(god.CanAttacked());
    // Time enough to show that it doesn't call a second one.
    field.Run(4);
    CHECK(field.Wave().Specials().size() == 1);
    god.DieNow();
    field.Run(2);
    CHECK(field.Wave().Specials().empty());
}

TEST_CASE("Bosses can be fought for thirty seconds; for some time runs as soon as they are there") {
    LoadGameTables();
    // The second number is how long the clock waits after the boss has come. For the Slayer it is
    // 0, so its clock runs at once.
    for (const auto& [boss, entrance] :
         {std::pair(Lord, 1.333f), std::pair(SnakeGod, 1.733f), std::pair(Wolf, 2.f), std::pair(Slayer, 0.f)}) {
        CAPTURE(boss);
        Calm field;
        EntityEnemy& enemy = field.Add(boss, {5, 6});
        enemy.Combat().AddActionControl("Test", ActionControlType::AttackForbid);
        const auto& clock = dynamic_cast<const TimedBoss&>(enemy);
        // With 0.2 seconds left the clock still shows 1, because it rounds up; 0.4 seconds later
        // it is at 0.
        field.Run(entrance + 29.8f);
        CHECK(clock.CountdownTimer() == 1);
        field.Run(0.4f);
        CHECK(clock.CountdownTimer() == 0);
    }
}

TEST_CASE("The wolf blows up the team unless it is killed in time") {
    LoadGameTables();
    Calm field;
    EntityEnemy& wolf = field.Add(Wolf, {5, 6});
    // Its bites do no harm, so if the hero falls it is by the blast.
    wolf.Combat().Attributes()->Attack().SetBase(0);
    const engine::Ref<EntityTower> hero(field.Hero());
    bool fell = false;
    const auto look = [&] { fell = fell || !hero->Stands(); };
    // Two seconds of entrance and thirty on the clock: until then the hero must stand.
    field.Run(32, look);
    CHECK_FALSE(fell);
    for (int i = 0; i < 20 && !wolf.StandsStill(); ++i) field.Run(0.1f, look);
    // By now the wolf stands still and the blast is under way, so even a deadly hit can't stop it.
    hero->Hit(wolf, 1e13f);  // too late
    field.Run(1.5f, look);
    CHECK(fell);
}

TEST_CASE("The wolf heals by its critical bites") {
    LoadGameTables();
    Calm field;
    EntityEnemy& wolf = field.Add(Wolf, {-1, 6});
    // Healing needs room: at full health the last check could not succeed.
    wolf.Combat().Attributes()->HealthPoint().SetBase(wolf.MaxHP() * 0.8f);
    wolf.Combat().EnemyAttackTowerDto->BaseCriticalRate = 1;  // else every other time it has none in 25 seconds
    const float wounded = wolf.HP();
    field.Run(25);
    CHECK(wolf.HP() > wounded);
}

TEST_CASE("Whom the devils' chef feeds is larger for a while, and has no more health than it can have after that") {
    LoadGameTables();
    Calm field;
    EntityEnemy& chef = field.Add(Chef, {5, 6});
    // Both are read before any time runs, so before it is fed.
    const float health = chef.MaxHP(), size = chef.GetNode().Scale().x;
    for (int i = 0; i < 100 && !chef.Combat().HaveBuff("DevilChefHPMax"); ++i) field.Run(0.1f);
    // Gives it time to grow, as the buff may have come in the very last step.
    field.Run(1);
    CHECK(chef.MaxHP() > health);
    CHECK(chef.GetNode().Scale().x > size);
    for (int i = 0; i < 60 && chef.Combat().HaveBuff("DevilChefHPMax"); ++i) field.Run(0.1f);
    // The feast raised its health along with the maximum; when the maximum falls back, the health
    // must not stay above it.
    CHECK(chef.HP() <= chef.MaxHP());
}

TEST_CASE("A dragon brute hurries the more it is hurt, whatever hurts it") {
    Calm field;
    EntityEnemy& brute = field.Add(Brute, {4, 5});
    const float calm = brute.MoveSpeed();
    // The harm comes as a share of somebody else's hit and not as a blow of its own, and half its
    // health lost this way must count just the same.
    brute.ReceiveShare(brute.MaxHP() / 2, false);
    CHECK(brute.MoveSpeed() > calm);
}
