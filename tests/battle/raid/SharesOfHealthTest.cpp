// What takes a share of an enemy's full health must not shorten a guild raid: its boss has health for a week of
// battles, and guilds are ranked by the damage.
#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"
#include "battle/talents/GameTalentControl.h"
#include "data/player/DragonGuideRecord.h"

using namespace kelvrax;

namespace {

constexpr int RaidBoss = 30001, Seconds = 60;
constexpr double BossHealth = 9e9, Trace = 0.002;

// Heroes without any attack and in trouble, who use all that they have
struct Unarmed : EnemyField {
    Unarmed(Trial trial, int dragon) : EnemyField(std::move(trial)) {
        DragonGuide::Change([=](DragonGuideRecord& guide) { guide.SelectDragon = dragon; });
        arena->Casts().OnEnter();
        for (EntityTower* hero : arena->Towers().All()) {
            MemberFortressDto numbers = arena->Talents().Fortress(hero->towerId);
            numbers.attack = 0;
            arena->Talents().Team().SetFortress(hero->towerId, numbers);
        }
        arena->Towers().ChangeMemberFortress();
        while (Enemies().empty()) Run(0.1f);
        AttributeComponent& boss = *First().Combat().Attributes();
        boss.HealthPointMax().SetBase(BossHealth);
        boss.HealthPoint().SetBase(BossHealth);
        First().GetNode().SetWorldPosition(Hero().Road());
        First().ResetDamageBefore();
    }
    double ShareTaken() {
        EntityEnemy& boss = First();
        for (int second = 0; second < Seconds; ++second) {
            for (const auto& cast : arena->Casts().Casts()) cast->Release();
            for (EntityTower* hero : arena->Towers().All())
                if (hero->Stands()) hero->Combat().Attributes()->HealthPoint().SetBase(0.45 * hero->MaxHp());
            Run(1, [this] {  // some take attack from others, or draw on what they are usually worth
                for (EntityTower* hero : arena->Towers().All())
                    hero->Combat().Attributes()->Attack().SetValueForceZero();
            });
        }
        return 1 - boss.HP() / BossHealth;
    }
};

}  // namespace

TEST_CASE("Whatever a team has, without attack it takes no more than a trace of a raid boss's health") {
    LoadGameTables();
    Trial::Numbered relics;
    for (const int relic : {201001, 201002, 201003, 201004, 201005, 204001, 204002, 205001, 205002})
        relics.emplace_back(relic, 15);
    constexpr int FirstSet = 102, Sets = 15, FirstArtifact = 100001, ForAnybody = 10, Best = 181, Dragons = 3;
    int turn = 0;
    for (const auto& [hero, tower] : GetData<DataTower>().GetAllTowerDatas()) {
        const int set = FirstSet + turn % Sets, artifact = FirstArtifact + turn % ForAnybody;
        const int dragon = 1 + turn++ % Dragons;
        CAPTURE(hero);
        CAPTURE(set);
        CAPTURE(artifact);
        CAPTURE(dragon);
        Trial::Numbered artifacts;  // the hero's own, and one for the other
        for (const SettingArtifactDto& own : GetData<DataArtifactLoader>().GetAllArtifactBaseInfo())
            if (own.TowerId == hero) artifacts.emplace_back(own.ArtifactId, Best);
        artifacts.emplace_back(artifact, Best);
        for (const int stars : {0, 10}) {
            CAPTURE(stars);
            Unarmed field({.team = {hero, hero == 101 ? 104 : 101},
                           .foes = {RaidBoss},
                           .rules = GameMode::GuildRaid,
                           .stars = stars,
                           .gear = Trial::Gear({{set, 4}}, relics),
                           .elements = 90,
                           .artifacts = artifacts},
                          dragon);
            CHECK(field.ShareTaken() <= Trace);
        }
    }
}
