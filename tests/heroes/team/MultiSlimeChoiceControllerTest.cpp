/*
 * Works out one slime's strength in three ways, for home, for the team screen and for a battle,
 * and expects the same numbers. Talents, level, artifact and equipment are set first, so that a
 * source left out by one of the three would show as a difference.
 */
#include "heroes/team/MultiSlimeChoiceController.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "battle/talents/TeamFortress.h"
#include "data/player/equipment/Equips.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/TalentController.h"
#include "data/player/talents/Talents.h"

using namespace kelvrax;
using doctest::Approx;

TEST_CASE("home, team screens and battles say the same of a slime") {
    const Player player;
    MemberDataManager::CompleteTalents();
    // The level must match the 30 given to the team screen's calculation below.
    MemberDataManager::SetTowerInfoById(101, [](TowerDataDto& slime) { slime.CurrentLevel = 30; });
    MemberDataManager::SetTowerInfoById(108, [](TowerDataDto& slime) { slime.Unlock = true; });
    ArtifactDataManager::AddMemberArtifact(100001);
    // Bound to slime 101, the one compared.
    ArtifactDataManager::Artifacts::Change(100001, [](MemberArtifactInfo& bound) { bound.BoundTowerId = 101; });
    MemberEquipDataManager::SetMemberWearEquips(
        {{{}, "11", "trident", 11111, 1, 1111104}, {{}, "12", "scales", 11112, 1, 1111204}});

    const MemberFortressDto home = TalentController::GetMemberFortressDto();
    const MemberFortressDto team = MultiSlimeChoiceController::GetMemberFortressDtoByTowerId(101, 30);
    const TeamFortress battle({Loadout::OfPlayer(101)}, TeamFortress::LayersIn(GameMode::Normal));
    CHECK(team.attack == home.attack);
    CHECK(team.attackSpeed == home.attackSpeed);
    CHECK(team.health == home.health);
    // The battle's numbers are compared with a tolerance, while home and team must agree exactly.
    CHECK(battle.GetMemberFortressDtoByTowerId(101)->attack == Approx(home.attack));
    CHECK(battle.GetMemberFortressDtoByTowerId(101)->health == Approx(home.health));

    const MemberFortressDto other = MultiSlimeChoiceController::GetMemberFortressDtoByTowerId(108, 1);
    // A slime at level 1 without the bound artifact must be weaker, but not worth nothing.
    CHECK(other.attack < team.attack);
    CHECK(other.attack > 0);
}
