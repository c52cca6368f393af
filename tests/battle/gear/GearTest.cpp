// Sets, artifacts and relics as they are worn in a battle: what they do, and that nothing of it is left after a hero's
// death and revival.
#include <doctest/doctest.h>

#include <ranges>

#include "../enemies/EnemyField.h"
#include "battle/buffs/Buff.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/gear/Gear.h"
#include "battle/perks/EntityOnField.h"
#include "battle/records/Loot.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/zones/EntityTrap.h"
#include "data/tables/equipment/DataSettingEquipmentSet.h"
#include "engine/app/Stage.h"
#include "engine/sound/Sound.h"
#include "framework/events/BattleEvents.h"
#include "ui/SoundExtension.h"

using namespace kelvrax;

namespace {

// Guard and Main are both 101 but don't mix: Guard is an enemy's id, used for foes and Add, while
// Main and Second are ids of heroes in the team.
constexpr int Guard = 101, Main = 101, Second = 104;

// Counts the set perks in this hero's own list, not the sets that are worn. When both heroes wear
// the same set, the tests expect 1 for Main and 0 for Second: one hero bears it for the team.
int SetsOf(const EntityTower& hero) {
    return static_cast<int>(
        std::ranges::count_if(hero.Perks(), [](const auto& perk) { return perk->Row().kind == PerkKind::Set; }));
}
bool Has(const EntityTower& hero, const char* buff) {
    return hero.Combat().QuickHaveBuff(buff);
}

// Two heroes with the same gear, and enemies that don't die of their shots
struct GearField : EnemyField {
    explicit GearField(int set, int pieces = 4) : GearField(Trial::Gear({{set, pieces}}, {})) {}
    explicit GearField(Loadout gear, Trial::Numbered artifacts = {}, std::vector<int> foes = {Guard, Guard, Guard})
        : EnemyField(Trial{.team = {Main, Second},
                           .foes = std::move(foes),
                           .gear = std::move(gear),
                           .artifacts = std::move(artifacts)}) {}

    EntityTower& Hero(int id) { return *arena->Towers().GetEntityTower(id); }
    // Puts one more Guard on the field at each call. Blow and Miss go through here too, so forty
    // blows also leave forty new enemies behind.
    EntityEnemy& Bring(float x = 0, float y = 5) { return Add(Guard, {x, y}); }
    // Writes the health directly, with no damage action. The tests follow it with Blow or
    // OnDead(false) to give the gear something to answer.
    void SetHp(EntityTower& hero, float share) {
        hero.Combat().Attributes()->HealthPoint().SetBase(share * hero.MaxHp());
    }
    // The hit is a thousandth of the hero's full health, so that even many of them hardly matter
    // by themselves, and dodging is ruled out so that none of them turns into a miss.
    void Blow(EntityTower& hero) {
        arena->Towers().EnemyAttackTower(Bring(), &hero, {.value = 0.001 * hero.MaxHp(), .ignoreDodge = true});
    }
    // Hands the hero a damage action that is already marked as a miss, so that no dodge has to be
    // rolled and three calls are three misses.
    void Miss(EntityTower& hero) {
        DamageAction miss(&Bring().Combat(), &hero.Combat());
        miss.HurtType = EnumAttackEnemy::MISS;
        static_cast<CombatBody&>(hero).OnReceiveDamage(miss);
    }
    // Gives a shield of 10 and takes all of it again. The field has to run in between, so that the
    // gear gets a step with the shield up, and once more afterwards for a step in which it is
    // gone.
    void BreakShield(EntityTower& hero) {
        hero.Combat().CurrentShield().SetMaxValue(10);
        hero.Combat().CurrentShield().Reset();
        Run(0.1f);
        hero.Combat().CurrentShield().Minus(10);
        Run(0.1f);
    }
    // The other hero stays on his feet meanwhile, unlike in a fall of the whole team. No time
    // passes in here, so whoever needs the next step has to call Run.
    static void CallBack(EntityTower& hero) {  // alone, as some heroes do it
        hero.OnDead(true);
        hero.ReviveTower(1);
        hero.ResetOnRevive();
    }
    // A main shot without its flight: perks get the bullet, the bullet is stored, damage is made
    // from it and applied, and then perks hear of the hit. With a base damage of 1, what the tests
    // see comes mostly from the gear.
    void Shoot(EntityTower& hero, EntityEnemy& enemy, bool critical = false) {
        auto bullet = std::make_shared<BulletAttribute>();
        bullet->isMainBullet = true;
        bullet->critical = critical;
        bullet->damage = 1;
        // This has to come before the damage is made, since perks may still change the bullet
        // here.
        arena->Towers().Tell(&hero, [&](Perk& perk) { perk.OnBullet(hero, enemy, *bullet); });
        // The key must be the same as the ShotId in the next statement: Create gets no bullet,
        // just the id under which this one is stored.
        hero.Combat().BulletAttributeCompoent.AddBulletAttribute({1, 0}, bullet);
        DamageActionEx hit = DamageActionEx::Create(&hero.Combat(), &enemy.Combat(), ShotId{1, 0});
        hit.ApplyDamage();
        // Told after the damage, so the enemy may already be dead when perks hear of it. The test
        // of Death's harvest relies on that.
        arena->Towers().Tell(&hero, [&](Perk& perk) { perk.OnHit(hero, enemy, hit); });
    }
    // Takes the highest of a hundred rolls. A bonus with a chance of 5% would be missed by all of
    // them in about 0.6% of runs (0.95 to the power of 100). Starting at 0, it never returns less
    // than that.
    float MostRatio() {  // some sets roll it
        float most = 0;
        for (int i = 0; i < 100; ++i) most = std::max(most, Hero(Second).GetSetDamageRatio(Hero(Second).Combat()));
        return most;
    }
};

}  // namespace

TEST_CASE("Every set is fought with, and its heroes' fall and rise leaves nothing behind") {
    LoadGameTables();
    for (int set = 102; set <= 116; ++set) {
        CAPTURE(set);
        GearField field(set);
        CHECK(SetsOf(field.Hero(Main)) == 1);
        CHECK(SetsOf(field.Hero(Second)) == 0);
        // Taken before any time has passed, so it holds what the battle begins with. After the
        // fall and rise the same names must be there, no more and no fewer.
        const std::set<std::string> before = field.EndlessBuffs();
        field.Run(22);
        for (const int hero : {Main, Second}) field.Hero(hero).OnDead(true);
        // Enemies are killed throughout, so that none of them fights the heroes while they come
        // back. By the end of these 2.2 seconds both must be active again.
        field.Run(2.2f, [&] {
            for (EntityEnemy* enemy : field.Enemies()) enemy->DieNow();
        });
        CHECK(field.arena->Towers().GetActiveTowerCount() == 2);
        CHECK(field.EndlessBuffs() == before);
        CHECK(field.log == "");
    }
}

namespace {

// A battle in which it is noted what somebody has had on him, who came and what was shown
struct Watched : EnemyField {
    explicit Watched(Trial trial) : EnemyField(std::move(trial)) {}

    // Time is split in two equal halves around the reset of the skills, so Fight(24) watches 12
    // seconds, lets all cast again and watches 12 more.
    void Fight(float seconds) {
        Run(seconds / 2, [this] { Watch(); });
        arena->Casts().RestSkillCd();  // all cast again, now that enemies are close
        Run(seconds / 2, [this] { Watch(); });
    }
    void Watch() {
        for (const engine::View* view : engine::Stage::Entities().Shown()) seen.insert(view->Asset());
        for (const EntityTower* hero : arena->Towers().All()) Note(hero->Combat());
        for (EntityEnemy* enemy : Enemies()) {
            seen.insert(std::to_string(enemy->EnemyId()));
            Note(enemy->Combat());
            // Wounding comes after noting, so that what an enemy carries in its last step is still
            // seen.
            Wound(*enemy);
        }
    }
    void Note(CombatEntity& fighter) {
        // A fighter may have no buff holder at all; he is passed over.
        if (!fighter.Buffs()) return;
        for (const std::string& name : fighter.Buffs()->GetOwnBuffNames()) seen.insert(name);
    }
    // The blow is dealt by a hero instead of calling DieNow, so that the kill has a killer. Those
    // already dead are left alone, or they would be struck again at each step.
    void Wound(EntityEnemy& enemy) {  // they fall before the wall, so that heroes earn what kills give
        if (enemy.GetNode().WorldPosition().x < -1 && !enemy.IsDead()) Hero().Hit(enemy, 1e12f);
    }
    // Counts what is shown, since the tree can also hold entities that are hidden. Traps and skill
    // entities are told apart by their type; each remaining one adds 1.
    int OnField() const {  // but for the talents' shrooms, and sparks that fade by themselves
        int count = 0;
        for (const EntityOnField* entity : engine::Stage::Entities().Root().GetAllInChildren<EntityOnField>())
            count += entity->Shown() && !dynamic_cast<const EntityTrap*>(entity) &&
                     !dynamic_cast<const EntitySkillBase*>(entity);
        return count;
    }
    // Grows over all fights and is never emptied, so something short-lived counts if a single
    // watched step caught it. Assets, buff names and enemy ids as text share the one set, which is
    // why a sign can be any of them.
    std::set<std::string> seen;
};

// All heroes fall and rise. Nothing that the gear had brought onto the field is left but for what outlasts its hero,
// nor what artifacts lent to enemies; relics go on.
void FallAndRise(Watched& field, bool lends) {
    for (EntityTower* hero : field.arena->Towers().All()) {
        hero->OnDead(true);
        // What may outlive its hero is ended by hand here. Without this, the count of zero below
        // could not be asked for.
        hero->Lasting().End();
    }
    CHECK(field.OnField() == 0);
    // For relics the list is empty and the loop does nothing, as their buffs on enemies may stay.
    // For artifacts it runs before any time passes, so the fall itself must have cleaned up.
    for (EntityEnemy* enemy : lends ? field.Enemies() : std::vector<EntityEnemy*>())
        for (const std::string& name : enemy->Combat().Buffs()->GetOwnBuffNames()) {
            CAPTURE(name);
            // A buff may still be there if it has expired or will end by itself. One that is alive
            // with a duration of zero or less would stay for good, and fails.
            for (const auto* buff : enemy->Combat().GetBuffsByName(name))
                CHECK((buff->IsExpired() || buff->GetDuration() > 0));
        }
    field.Run(2.4f);
    CHECK(field.arena->Towers().GetActiveTowerCount() == 2);
    CHECK(field.log == "");
}

}  // namespace

TEST_CASE("Every artifact acts in battle, and nothing of it is left when its hero falls") {
    LoadGameTables();
    struct Sign {
        int artifact, hero;
        std::string sign;  // a buff, an entity or an enemy
    };
    // Up to 100010 the wearer is hero 101; from 100011 on, each artifact has a different hero.
    // 100003 and 100008 are not in this table: the ring and the eye have tests of their own below.
    const Sign signs[] = {{100001, 101, "BottleShield"},
                          {100002, 101, "GraspBinding"},
                          {100004, 101, "entity/EffectFlyingHeart"},
                          {100005, 101, "BeaconZhiMang"},
                          {100006, 101, "Frosted"},
                          {100007, 101, "ThornedMoveSpeed"},
                          {100009, 101, "entity/EffectOrbOfFlame"},
                          {100010, 101, "entity/EffectSunstone"},
                          {100011, 113, "WaterRay"},
                          {100012, 112, "FlowerKingDamage"},
                          {100013, 109, "EnergyCoreEffectMoveSpeed"},
                          {100014, 114, "FlameImpactVertigo"},
                          {100015, 107, "SoulReaping"},
                          {100016, 116, "SanctuaryDamage"},
                          {100017, 117, "HurricaneShurikenMoveSpeed"},
                          {100018, 119, "LucidDreaming"},
                          {100019, 120, "SolarDiscEffect"},
                          {100020, 121, "FlawlessRadianceVertigo"},
                          {100021, 122, "entity/hero.scarecrow"},
                          {100022, 115, "CandyTrickOrTreatIng"},
                          {100023, 123, "110021"},  // a seed of nature
                          {100024, 124, "WindErosionMoveSpeed"},
                          {100025, 125, "HolyFireOfSpiritsMelting"},
                          {100026, 126, "entity/EffectGourd"},
                          {100027, 130, "PhoenixCrestFireGuard"}};
    for (const Sign& sign : signs) {
        CAPTURE(sign.artifact);
        // The pumpkin's prank needs ten who have fallen, and pumpkins hold them up: they must come in one wave.
        Watched field({.team = {sign.hero, 104}, .foes = std::vector(12, Guard), .artifacts = {{sign.artifact, 181}}});
        // Stops as soon as the sign was seen, so most of the time is spent on what needs luck: at
        // most three fights, 72 seconds in all.
        for (int fights = 0; fights < 3 && !field.seen.contains(sign.sign); ++fights)
            field.Fight(24);  // some need luck
        CHECK(field.seen.contains(sign.sign));
        FallAndRise(field, true);
    }
}

// Team, foes and artifact are those of the row for 100020 in the table above, where the same buff
// must appear. What differs is the rules, so its absence here is due to them.
TEST_CASE("Lunax' falling moons hold no giant") {
    Watched field({.team = {121, 104},
                   .foes = std::vector(12, Guard),
                   .rules = GameMode::GuildRaid,
                   .artifacts = {{100020, 181}}});
    field.Fight(24);
    CHECK_FALSE(field.seen.contains("FlawlessRadianceVertigo"));
}

TEST_CASE("Panda's gourd opens at the boss of a raid, which never comes to the wall") {
    // The boss isn't there at the start, so the loop below steps the field until it is. It has no
    // limit: if no enemy came, the test would hang instead of failing.
    EnemyField field({.team = {126}, .foes = {30001}, .rules = GameMode::GuildRaid, .artifacts = {{100026, 181}}});
    while (field.Enemies().empty()) field.Run(0.1f);
    // A place, not the enemy: where the hero's skill would be aimed now. The boss is moved exactly
    // there, so the gourd's distance can be measured from it.
    const engine::Vec3 boss = field.arena->Casts().GetSkillPos(field.Hero());
    field.First().GetNode().SetWorldPosition(boss);
    // Starts far above the limit, so that the check fails as well if no gourd is ever shown.
    float away = 100;
    field.Run(12, [&] {
        for (const engine::View* view : engine::Stage::Entities().Shown())
            if (view->Asset() == "entity/EffectGourd") away = (view->GetNode().WorldPosition() - boss).Flat().Length();
    });
    CHECK(away < 1);
}

TEST_CASE("Every relic acts in battle, and nothing of it is left when its heroes fall") {
    LoadGameTables();
    const std::vector<int> dragons{204001, 204002}, demons{205001, 205002};
    for (const auto& [relics, buffs] :
         {std::pair(dragons, std::vector<std::string>{"DragonHeartShieldInitShield", "DragonHeartShieldAttackBoost",
                                                      "BloodDance"}),
          {demons, {"DemonEyeControl", "DemonTear", "DemonBlessing"}}}) {
        Trial::Numbered worn;
        for (const int relic : relics) worn.emplace_back(relic, 15);
        // Relics go into the second list of Gear; the first, for sets, stays empty, so none of the
        // buffs looked for can come from a set.
        Watched field({.team = {Main, Second}, .foes = std::vector(8, Guard), .gear = Trial::Gear({}, worn)});
        field.Run(1);
        EntityTower& hurt = *field.arena->Towers().GetEntityTower(Second);
        // One hero goes into the fight with 30% of his health, so that what waits for a hero in
        // trouble gets its chance, while the other starts unhurt.
        hurt.Combat().Attributes()->HealthPoint().SetBase(hurt.MaxHp() * 0.3);
        field.Fight(24);
        for (const std::string& buff : buffs) {
            CAPTURE(buff);
            CHECK(field.seen.contains(buff));
        }
        FallAndRise(field, false);
    }
}

TEST_CASE("Whoever dies full of scratches passes some on, but nobody has fewer for it") {
    LoadGameTables();
    GearField field(Trial::Gear({}, {{205002, 14}}));
    EntityTower& hero = field.Hero(Main);
    // The buff holds a negative value, so it is turned around: a larger result means a weaker
    // enemy, and 0 means that there are no scratches.
    const auto weakness = [](EntityEnemy& enemy) {
        const auto buffs = enemy.Combat().GetBuffsByName("DemonTear");
        return buffs.empty() ? 0 : -buffs.front()->GetValue();
    };
    EntityEnemy &dying = field.Bring(1), &torn = field.Bring(2);
    // Both enemies get the same shots at the same pace, so what is then read from one holds for
    // the other too.
    for (int second = 0; second < 6; ++second) {
        field.Shoot(hero, dying);
        field.Shoot(hero, torn);
        field.Run(1.1f);
    }
    const float most = weakness(torn);
    REQUIRE(most > 0);
    // The kill is just told to the perks; the enemy called dying stays on the field. So it can
    // "die" full of scratches as often as needed, and the shot that follows shows what was passed
    // on.
    const auto shootAfterKill = [&](EntityEnemy& next) {
        DamageAction last(&hero.Combat(), &dying.Combat());
        field.arena->Towers().Tell(&hero, [&](Perk& perk) { perk.OnKill(hero, dying, last); });
        field.Shoot(hero, next);
        return weakness(next);
    };
    // This one is already as torn as can be, so what it receives must neither push it over the
    // limit nor replace its scratches by fewer.
    CHECK(shootAfterKill(torn) == doctest::Approx(most));
    torn.Combat().RemoveAllBuffs();  // as when it falls and is called back
    field.Run(0.1f);
    CHECK(shootAfterKill(torn) == doctest::Approx(most));
    // A new enemy has no scratches of its own, so this is what was passed on plus one shot. If the
    // most were 0.10, it would need at least 0.06.
    CHECK(shootAfterKill(field.Bring(3)) >= most * 3 / 5);
}

TEST_CASE("What a cure can't heal any more fills the shield of who has the bottle") {
    LoadGameTables();
    Watched field({.team = {101}, .foes = {Guard}, .artifacts = {{100001, 181}}});
    CombatEntity& hero = field.Hero().Combat();
    field.Run(0.1f);
    // Leaves the shield at 500 of 1000, so that there is room for what the cure brings.
    hero.CurrentShield().SetMaxValue(1000);
    hero.CurrentShield().Reset();
    hero.CurrentShield().Minus(500);
    hero.CurrentHealth().Minus(30);
    // Runs before the value is read, not after, so that nothing but the cure lies between the two
    // readings of the shield.
    field.Run(0.05f);
    const float before = hero.CurrentShield().Value();
    // Of 130, 30 heal what is missing and 100 are too much. The shield gets 28% of that, so about
    // 500 becomes about 528.
    CureAction(&hero, &hero, 130).ApplyCure();
    CHECK(hero.CurrentShield().Value() == doctest::Approx(before + 100 * 0.28).epsilon(0.05));

    hero.Attributes()->FinalCureRate().SetBase(0.5);  // cursed: half of it is lost, but nothing goes beyond
    // With 200 missing, the halved cure of 50 fits in entirely. The lost half must not be taken
    // for surplus, so the shield stays as it is.
    hero.CurrentHealth().Minus(200);
    field.Run(0.05f);
    const float cursed = hero.CurrentShield().Value();
    CureAction(&hero, &hero, 100).ApplyCure();
    CHECK(hero.CurrentShield().Value() == doctest::Approx(cursed));
}

TEST_CASE("The eye shields a hero in trouble, and tears at all enemies when that shield breaks") {
    LoadGameTables();
    GearField field({}, {{100008, 181}});
    EntityTower& hero = field.Hero(Main);
    field.SetHp(hero, 0.4f);
    field.Blow(hero);
    CHECK(hero.Attribute(AttributeType::EyeShieldValue) == 0);  // it has to wait first
    // After this wait the same low health and the same blow bring a shield of 24% of full health,
    // where they brought nothing at the start.
    field.Run(32);
    field.SetHp(hero, 0.4f);
    field.Blow(hero);
    const float shield = hero.Attribute(AttributeType::EyeShieldValue);
    CHECK(shield == doctest::Approx(0.24 * hero.MaxHp()));
    // Brought after the shield was called and measured just before it breaks, so that the loss
    // checked below belongs to the break.
    EntityEnemy& enemy = field.Bring(4);
    const float before = enemy.HP();
    // Emptying the shield is done by hand, and the next blow lets the gear notice it. The blow
    // after that finds the hero still in trouble, but the wait has begun anew, so no second shield
    // comes.
    hero.Combat().CurrentEyeShield().Minus(shield);
    field.Blow(hero);
    CHECK(enemy.HP() < before * 0.95f);
    field.Blow(hero);
    CHECK(hero.Attribute(AttributeType::EyeShieldValue) == 0);
}

TEST_CASE("With the ring, shots of wind slimes go on to who stands behind") {
    LoadGameTables();
    // Fights the same short battle with or without the ring and returns how often the rear enemy
    // was struck by shots that went on. The results are compared, as some such hits could also
    // happen without the ring.
    const auto struck = [](Trial::Numbered artifacts) {
        Watched field({.team = {104}, .foes = {Guard}, .artifacts = std::move(artifacts)});
        field.Run(0.1f);
        int hits = 0;
        field.Add(Guard, {-1, 5});
        // Stands in the same row as the one at -1 but further from the wall, so shots meet the
        // other first.
        field.Add(Guard, {0.5f, 5})
            .Combat()
            .ListenActionPoint(ActionPointType::PostReceiveDamage, [&](ActionPointType, CombatAction* hit) {
                // Not all damage comes from a slime's bullet, so the pointer may be null. Main
                // bullets are left out, since those were aimed at this enemy.
                const BulletAttribute* shot = static_cast<DamageAction&>(*hit).slimeBulletAttribute();
                hits += shot && !shot->isMainBullet;
            });
        field.Run(3);
        return hits;
    };
    CHECK(struck({{100003, 181}}) > struck({}));
}

TEST_CASE("A set counts its pieces from EPIC on") {
    LoadGameTables();
    // Of four pieces one is lowered to RARE, so three count. That still gives the set to its
    // bearer, whereas a single piece does not.
    Loadout gear = Trial::Gear({{108, 4}}, {});
    gear.worn[0].qualityId = 1081103;  // RARE
    CHECK(gear.PiecesOf(108) == 3);
    CHECK(SetsOf(GearField(gear).Hero(Main)) == 1);
    CHECK(SetsOf(GearField(108, 1).Hero(Main)) == 0);
    // Blanks and upper or lower case don't matter, and the order of the text is kept.
    CHECK(DataSettingEquipmentSet::ConvertToGameModes(" Pvp, guildwar") ==
          std::vector{GameMode::Pvp, GameMode::GuildWar});
    // One empty entry, here after the last comma, voids the whole list: not even Pvp is left.
    CHECK(DataSettingEquipmentSet::ConvertToGameModes("Pvp,").empty());
}

TEST_CASE("Who is missed or hit often enough gains from Assassin, Barbarian and Revenge") {
    LoadGameTables();
    {
        GearField field(103);
        for (int i = 0; i < 3; ++i) {
            // Checked before each miss, so that after none, one and two there is nothing yet and
            // it takes the third. Just the hero who was missed gains, though Main bears the set.
            CHECK(!Has(field.Hero(Second), "AssassinAdrenaline"));
            field.Miss(field.Hero(Second));
        }
        CHECK(Has(field.Hero(Second), "AssassinAdrenaline"));
        CHECK(!Has(field.Hero(Main), "AssassinAdrenaline"));
    }
    {
        GearField field(105);
        // Far more blows than there are stacks, so 5 is the most, and reaching it brings the
        // second buff.
        for (int i = 0; i < 40; ++i) field.Blow(field.Hero(Second));
        CHECK(field.Hero(Second).Combat().GetBuffStackCount("BarbarianEndure") == 5);
        CHECK(Has(field.Hero(Second), "BarbarianEndureFullStack"));
    }
    GearField field(114);
    for (int i = 0; i < 10; ++i) field.Blow(field.Hero(Second));
    CHECK(field.Hero(Second).Combat().GetBuffStackCount("RevengeHitDamage") == 2);
    CHECK(field.Hero(Second).Attribute(AttributeType::ExtraDamageRate) == 0);  // only the swords are stronger
}

TEST_CASE("Revenge's swords pierce all in their way, however fast the battle is") {
    LoadGameTables();
    GearField field(114);
    // No hero may shoot and no skill is cast, so that any wound below comes from the swords.
    for (EntityTower* hero : field.arena->Towers().All())
        hero->Combat().AddActionControl("test", ActionControlType::AttackForbid);
    for (const auto& skill : field.arena->Casts().Casts()) skill->SetSilence(true);
    field.Run(0.1f);
    EntityTower& hero = field.Hero(Main);
    const engine::Vec3 from = hero.Muzzle(), way = engine::Vec3{4, 5} - from;
    std::vector<EntityEnemy*> row;
    for (const float share : {0.4f, 0.5f, 0.6f, 0.7f, 0.8f, 1.f}) {
        EntityEnemy& enemy = *row.emplace_back(&field.Bring());
        // They must not walk, or they would leave the line before the swords arrive.
        enemy.Combat().Attributes()->MoveSpeed().SetBase(0);
        // The point where an enemy is struck lies off its own position. Taking that offset away
        // puts this point on the line from the muzzle, at 40% to 100% of the way.
        const engine::Vec3 harm = enemy.HarmPoint().WorldPosition() - enemy.GetNode().WorldPosition();
        enemy.GetNode().SetWorldPosition(from + way * share - harm.Flat());
    }
    Volley volley;
    // The target is the last of the row, so the way to it leads through the other five.
    field.arena->Towers().Tell(&hero, [&](Perk& perk) { perk.OnAttack(hero, *row.back(), volley); });
    engine::Clock::SetSpeed(5);
    field.Run(0.4f);
    // The clock is shared by all tests, so its speed has to go back to 1, or those that follow
    // would run five times as fast.
    engine::Clock::SetSpeed(1);
    for (const EntityEnemy* enemy : row) CHECK(enemy->HP() < enemy->MaxHP());
}

TEST_CASE("The energy core hums as long as it is there, and no longer than the battle") {
    LoadGameTables();
    constexpr int Wynne = 109, Core = 5015;
    for (const bool over : {false, true}) {
        CAPTURE(over);
        EnemyField field(Trial{.team = {Wynne}, .foes = {Guard}, .artifacts = {{100013, 181}}});
        SoundExtension::AddGroups();
        // The core is released first and then silenced with all the others, so that no other skill
        // can add a sound of its own.
        for (const auto& cast : field.arena->Casts().Casts()) {
            if (cast->SkillId == Core) CHECK(cast->Release());
            cast->SetSilence(true);
        }
        // Asks for any of the sounds numbered 1 to 99, not for the hum in particular. That works
        // because nothing else is meant to play here.
        const auto hums = [] {
            return std::ranges::any_of(std::views::iota(1, 100),
                                       [](int sound) { return engine::Sound::IsPlaying(sound); });
        };
        CHECK(hums());
        // No time runs after this, so the hum must stop at the news itself and not at some later
        // step.
        if (over) field.arena->Tell(GameStateUpdateEventArgs{"Defeat"});
        CHECK(hums() == !over);
        // Sounds outlive the field, so they are closed here; otherwise the second round could hear
        // the first one's hum.
        engine::Sound::Close();
    }
}

TEST_CASE("Archers who have yet to learn how to shoot further lose nothing by their set") {
    LoadGameTables();
    constexpr int AttackRange = 1003;
    GearField field(102);
    GameTalentControl& talents = field.arena->Talents();
    std::vector<Loadout> team;
    // These are copies: taking the talent out of them changes nothing until SetTeam hands them
    // back and ChangeMemberFortress puts them to use.
    for (const int hero : {Main, Second}) team.push_back(*talents.Team().GetLoadout(hero));
    for (Loadout& hero : team) hero.talents.erase(AttackRange);
    const float further = field.Hero(Second).GetSetDamageRatio(field.Hero(Second).Combat());
    talents.SetTeam(team);
    field.arena->Towers().ChangeMemberFortress();
    const float usual = field.Hero(Second).GetSetDamageRatio(field.Hero(Second).Combat());
    CHECK(usual >= 0);
    CHECK(usual < further);
}

TEST_CASE("Death takes attack from one enemy at a time, and keeps it when that one dies") {
    LoadGameTables();
    GearField field(108);
    EntityTower& hero = field.Hero(Second);
    EntityEnemy &first = field.Bring(), &second = field.Bring(1);
    const float attack = first.Attack(), own = hero.Attack();
    field.Shoot(hero, first);
    // With an attack of 100, the enemy falls to 95 and the hero gains 5.
    CHECK(first.Attack() == doctest::Approx(attack * 0.95));  // a tenth, shared by two
    CHECK(hero.Attack() == doctest::Approx(own + attack * 0.05));
    field.Shoot(hero, second);
    // The first enemy gets its attack back as soon as another is struck, so what is taken doesn't
    // add up over targets.
    CHECK(first.Attack() == doctest::Approx(attack));
    CHECK(second.Attack() < attack);
    second.DieNow();
    CHECK(hero.Attack() == doctest::Approx(own + attack * 0.05));
    CHECK(Has(hero, "DeathHarvest"));

    EntityTower& other = field.Hero(Main);
    // Makes sure that the buff found at the end was won by the shot below. That shot kills, since
    // the enemy has a hundredth of a point of health left, and a kill must still give the harvest.
    other.RemoveBuff("DeathHarvest");
    EntityEnemy& weak = field.Bring();
    weak.Combat().Attributes()->HealthPoint().SetBase(0.01);
    field.Shoot(other, weak);
    CHECK(weak.IsDead());
    CHECK(other.Combat().GetBuffRemainDuration("DeathHarvest") > 0);
}

TEST_CASE("Each bar of a giant brings more attack to take") {
    LoadGameTables();
    constexpr int Terraxus = 1000001;
    GearField field(Trial::Gear({{108, 4}}, {}), {}, {Terraxus});
    while (field.Enemies().empty()) field.Run(0.1f);
    EntityEnemy& giant = field.First();
    EntityTower &hero = field.Hero(Second), &other = field.Hero(Main);
    const float own = hero.Attack(), others = other.Attack();
    // Returns the whole gain since before the first shot, not that of the latest one. So the
    // second call giving the same number shows that the harvest is renewed and not added up.
    const auto shoot = [&] {
        field.Shoot(other, giant);
        field.Shoot(hero, giant);
        CHECK(other.Attack() - others == doctest::Approx(hero.Attack() - own).epsilon(0.01));
        return hero.Attack() - own;
    };
    const float first = shoot();
    CHECK(first > 0);
    CHECK(shoot() == first);
    // Half of the health goes at once, which takes bars from the giant; the same shot must then
    // bring more than one and a half times as much.
    hero.Hit(giant, giant.MaxHP() / 2);
    CHECK(shoot() > 1.5f * first);
    CHECK(field.log == "");
}

TEST_CASE("Whoever hits a hero loses health to Dragonslayer, and to Guardianship when no shield is left") {
    LoadGameTables();
    for (const int set : {107, 115}) {
        CAPTURE(set);
        GearField field(set);
        EntityTower& hero = field.Hero(Second);
        // Guardianship strikes back when there is no shield, so it is broken for both sets. The
        // enemy comes afterwards and has lost nothing yet when it attacks.
        field.BreakShield(hero);
        EntityEnemy& enemy = field.Bring();
        // Not by Blow, which brings an attacker of its own: here the attacker is the one whose
        // health is looked at, and it must lose 3%.
        field.arena->Towers().EnemyAttackTower(enemy, &hero, {.value = 1, .ignoreDodge = true});
        CHECK(enemy.HP() == doctest::Approx(0.97 * enemy.MaxHP()));
    }
}

TEST_CASE("A broken shield paralyses everybody, once for the whole team, or calls an aegis") {
    LoadGameTables();
    {
        GearField field(112);
        CombatEntity& enemy = field.Bring().Combat();
        // A short paralysis is already running, and the long one of the broken shield must win
        // over it instead of being refused.
        enemy.AddBuff({.BuffName = "ThunderGodParalysis", .Duration = 0.5f}, nullptr);  // a shot has just struck it
        field.BreakShield(field.Hero(Second));
        CHECK(enemy.GetBuffRemainDuration("ThunderGodParalysis") > 1);
        // Taken away so that the second hero's broken shield starts from nothing. The set has
        // already answered once for the team, so no long paralysis may follow.
        enemy.RemoveBuff("ThunderGodParalysis");
        field.BreakShield(field.Hero(Main));
        CHECK(enemy.GetBuffRemainDuration("ThunderGodParalysis") < 1);  // that of a shot at most
    }
    GearField field(115, 2);
    CHECK(!Has(field.Hero(Second), "GuardianshipHolyAegis"));
    field.BreakShield(field.Hero(Second));
    CHECK(Has(field.Hero(Second), "GuardianshipHolyAegis"));
    // The aegis takes 30% off: of 100 damage, 70 are left.
    CHECK(field.Hero(Second).GetActive2Damage(100) == doctest::Approx(70));
}

TEST_CASE("Heroes in trouble are saved by Nyx for a while, and by Astral for their stars") {
    LoadGameTables();
    for (const bool besieged : {true, false}) {  // when it is over
        CAPTURE(besieged);
        GearField field(110);
        EntityTower& hero = field.Hero(Second);
        field.SetHp(hero, 0);
        // Unlike OnDead(true), which the tests use for a certain fall, this leaves room for the
        // gear to step in, and false means that the hero has not died.
        CHECK(!hero.OnDead(false));
        CHECK(Has(hero, "NyxMoonIllusion"));
        // Enemies are put back at each step, either close by at 0 or far off at 30, so that the
        // siege lasts or is lifted for the whole time.
        field.Run(5.5f, [&] {
            for (EntityEnemy* enemy : field.Enemies()) enemy->GetNode().SetWorldPosition({besieged ? 0.f : 30.f, 5});
        });
        CHECK(hero.IsDead() == besieged);
        CHECK(hero.HP() == (besieged ? 0 : hero.MaxHp()));
        if (besieged) continue;
        // Main bears the set, and it is his return that renews the escape for all; Second, who
        // uses it, has not fallen.
        field.CallBack(field.Hero(Main));  // now everybody may escape anew
        field.SetHp(hero, 0);
        CHECK(!hero.OnDead(false));
    }
    GearField field(116);
    EntityTower& hero = field.Hero(Second);
    EntityEnemy& enemy = field.Bring();
    CHECK(hero.Combat().GetBuffStackCount("Starlight") == 2);
    // Many more critical shots than stars can be held, so that the count surely reaches its limit.
    for (int i = 0; i < 100; ++i) field.Shoot(hero, enemy, true);
    CHECK(hero.Combat().GetBuffStackCount("Starlight") == 12);  // the most with pieces of this quality
    field.CallBack(field.Hero(Main));                           // who bears the set for all
    field.Run(0.1f);
    CHECK(hero.Combat().GetBuffStackCount("Starlight") == 12);
    CHECK(field.Hero(Main).Combat().GetBuffStackCount("Starlight") >= 2);
    field.SetHp(hero, 0);
    CHECK(!hero.OnDead(false));
    CHECK(hero.HP() == doctest::Approx(0.3 * hero.MaxHp()));
}

TEST_CASE("Heroes in trouble call a gold shield or a wave, and blows go on hurting") {
    LoadGameTables();
    {
        GearField field(113);
        EntityTower& hero = field.Hero(Second);
        field.SetHp(hero, 0.3f);
        field.Blow(hero);
        // The second blow finds the gold shield already up and must not enlarge it: its most stays
        // at 15% of full health.
        field.Blow(hero);
        CHECK(hero.Attribute(AttributeType::GoldShieldValueMax) == doctest::Approx(0.15 * hero.MaxHp()));
        // Takes away more than the shield can hold, so it is surely gone before the next blow.
        hero.Combat().CurrentGoldShield().Minus(hero.MaxHp());
        field.Blow(hero);
        CHECK(hero.Attribute(AttributeType::GoldShieldValueMax) == 0);  // there is no second one at once
        CHECK(hero.Combat().GetStatusNum("PermanentImmortalAvatar") == 3);
        // Counts just the damage that comes from buffs, which is what earlier blows still do.
        // Three blows were dealt, and three late hits must follow.
        int later = 0;
        hero.Combat().ListenActionPoint(ActionPointType::PostReceiveDamage, [&](ActionPointType, CombatAction* hit) {
            later += static_cast<DamageAction&>(*hit).DamageSource == DamageSource::Buff;
        });
        field.Run(1.3f);
        CHECK(later == 3);
    }
    GearField field(111);
    // The wave isn't ready at the start of a battle, so some time has to pass first.
    field.Run(21);
    EntityEnemy& enemy = field.Bring(2);
    const float x = enemy.GetNode().WorldPosition().x;
    field.SetHp(field.Hero(Second), 0.3f);
    field.Blow(field.Hero(Second));
    field.Run(0.3f);
    // Enemies walk towards smaller x, so a larger one after 0.3 seconds means that it was pushed
    // back.
    CHECK(enemy.GetNode().WorldPosition().x > x);
}

TEST_CASE("Enemies are drawn over the ground that a set lays before the wall") {
    LoadGameTables();
    GearField field(109);
    const engine::Node& enemy = field.Bring().GetNode();
    field.Run(0.1f);
    const auto& shown = engine::Stage::Entities().Shown();
    const auto ground = std::ranges::find(shown, std::string("entity/EffectFireGround"), &engine::View::Asset);
    // Has to stop the test here, since the next line reads through the iterator.
    REQUIRE(ground != shown.end());
    // A lower order is drawn earlier and so lies beneath.
    CHECK((*ground)->GetNode().Order() < enemy.Order());
}

TEST_CASE("The Caster set raises what a skill deals, once, and how long it holds") {
    struct Shock {
        float damage = 0, seconds = 0;
    };
    // By Wynne's field, out of reach of her shots: nearly all of it is a share of health, whatever else gear gives
    const auto shock = [](Loadout gear) {
        LoadGameTables();
        EnemyField field(Trial{.team = {109}, .foes = {Guard}, .stars = 10, .gear = std::move(gear)});
        // The field is cast by hand below, just once; no cast of its own may come on top of it.
        for (const auto& cast : field.arena->Casts().Casts()) cast->SetSilence(true);
        field.Run(0.5f);
        EntityEnemy& enemy = field.Add(Guard, {8, 5});
        const float health = enemy.HP();
        field.Hero().doSkill({8, 5});
        Shock seen;
        field.Run(6, [&] {
            const bool held = enemy.Combat().HaveBuff("CiChangVertigo");
            // Read in the first step in which the enemy is held, while no time has been counted
            // yet. Later damage is left out.
            if (held && seen.seconds == 0) seen.damage = health - enemy.HP();
            // Each step with the hold counts as a thirtieth of a second, so 60 steps make 2
            // seconds. This is coarser than the damage, hence the wider tolerance below.
            seen.seconds += held ? 1 / 30.0f : 0;
        });
        return seen;
    };
    const Shock usual = shock({}), raised = shock(Trial::Gear({{106, 4}}, {}));
    REQUIRE(usual.damage > 0);
    // Applied twice, the raise would give 1.15 * 1.15, about 1.32, and fail.
    CHECK(raised.damage / usual.damage == doctest::Approx(1.15).epsilon(0.01));
    CHECK(raised.seconds / usual.seconds == doctest::Approx(1.15).epsilon(0.05));
}

TEST_CASE("How soon a skill is ready doesn't depend on who stands first") {
    LoadGameTables();
    constexpr int Crowned = 114, Yana = 104;  // an artifact takes seconds off, and Yana and the set a share
    // Order matters when seconds and shares are mixed: 20 seconds less 2 and then less a tenth are
    // 16.2, but less a tenth and then less 2 are 16. Both line-ups must come to the same result.
    const auto cooldown = [](std::vector<int> team) {
        EnemyField field(
            Trial{.team = std::move(team), .gear = Trial::Gear({{106, 4}}, {}), .artifacts = {{100014, 181}}});
        field.Run(0.1f);
        return field.arena->Towers().GetEntityTower(Crowned)->SkillCooldown();
    };
    CHECK(cooldown({Crowned, Yana}) == doctest::Approx(cooldown({Yana, Crowned})));
}

TEST_CASE("Sets raise what the whole team does") {
    LoadGameTables();
    float cooldown = 0, usual = 0;  // Arp raises it as well
    {
        // Set 108 serves as the yardstick here: its ratio and cooldown are what the other sets are
        // compared with.
        GearField field(108);
        usual = field.MostRatio();
        cooldown = field.Hero(Second).SkillCooldown();
    }
    {
        GearField field(106);
        CHECK(field.Hero(Second).SkillCooldown() < cooldown);
        CHECK(field.Hero(Second).ByCaster(100) == doctest::Approx(115));
    }
    CHECK(GearField(102).MostRatio() > usual);
    CHECK(GearField(107).MostRatio() == doctest::Approx(usual + 0.3));
    {
        GearField field(109);
        const EntityEnemy& enemy = field.Bring(-1);
        field.Bring(-1);
        field.Run(0.3f);
        CHECK(field.MostRatio() >= usual + 0.029f);
        CHECK(enemy.Combat().HaveBuff("SolarField"));
    }
    GearField field(104);
    Loot wave{.gold = 100};
    // Told without a hero and without a fallen enemy, as loot of the wave as a whole. The perk
    // changes the loot in place, from 100 gold to 108.
    field.arena->Towers().Tell(nullptr, [&](Perk& perk) { perk.OnLoot(nullptr, wave); });
    CHECK(wave.gold == 108);
}

TEST_CASE("An artifact goes to its hero, acts by itself, and adds to the hero's skills") {
    LoadGameTables();
    const Trial trial{.team = {101, 126}, .artifacts = {{100004, 21}, {100026, 181}}};
    CHECK(trial.ArtifactOf(101).ArtifactId == 100004);
    CHECK(trial.ArtifactOf(126).ArtifactId == 100026);

    const auto attack = [](Trial::Numbered artifacts) {
        EnemyField field(Trial{.team = {126}, .foes = {Guard}, .artifacts = std::move(artifacts)});
        // Reads the number from the row as the hero has it now, with whatever his artifact adds.
        // If the row or the entry is missing, the result is 0.
        for (const PerkRow& row : Perks::RowsOf(field.Hero()))
            if (row.id == 12601) return rec::FromJson<std::map<std::string, double>>(row.variable)["attack"];
        return 0.0;
    };
    CHECK(attack({{100026, 181}}) > attack({}));

    GearField field({}, {{100004, 181}});
    int bursts = 0;
    field.Bring(-1).Combat().ListenActionPoint(
        ActionPointType::PostReceiveDamage, [&](ActionPointType, CombatAction* hit) {
            // Other damage reaches this enemy too, so the source tells the artifact's bursts from
            // the heroes' shots.
            bursts += static_cast<DamageAction&>(*hit).DamageSource == DamageSource::CustomSkillCriticalStrike;
        });
    field.Run(9.5f);
    CHECK(bursts > 0);
    CHECK(field.log == "");
}
