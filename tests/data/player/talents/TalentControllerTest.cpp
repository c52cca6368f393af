/*
 * Follows a player's strength from its sources to the single number that is stored. The tests
 * store talents, slimes, relics, artifacts, equipment and town buffs, and TalentController sums
 * them into a MemberFortressDto, which CalculateFightingCapacity turns into the fighting capacity.
 * Expected values are mostly read from the game tables, so a changed table row doesn't break a
 * test, while a changed formula does. Events are queued until Events::Dispatch, so counters are
 * checked after it.
 */
#include "data/player/talents/TalentController.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/MemberInfo.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/MemberInscriptionDo.h"
#include "data/player/relics/Relics.h"
#include "data/player/slimes/SlimeStars.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/FightingCapacity.h"
#include "data/player/talents/Talents.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/relics/DataRelicLoader.h"
#include "engine/app/Events.h"
#include "framework/events/HeroEvents.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;
using doctest::Approx;

namespace {

constexpr int Slime = 101, Relic = 201001, Artifact = 100001, Weapon = 1011101;

// The rune is marked as equipped whether or not a piece is worn at that part; leaving out runes
// without a piece is up to the code under test.
void WearRune(int part) {
    MemberInscriptionDo rune;
    rune.InscriptionId = 16;  // a fifth of the attack
    rune.EquipPartId = part;
    rune.IsEquipped = true;
    Collection<MemberInscriptionDo>::Add(rune);
}

double AttackAt(int level) {
    return GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(1001, level)->Attribute;
}

}  // namespace

TEST_CASE("all that a player has raises the talents, the chosen slime's things only while it is chosen") {
    const Player player;
    SetTalent(1001, 3);
    SetTalent(1004, 1);
    // An id that the tables don't know must neither throw nor change the sum checked below.
    SetTalent(999999, 1);  // of a later version
    SetTowerInfoById(Slime, [](TowerDataDto& slime) { slime.CurrentLevel = 8; });
    const int slimeAttack = GetData<DataTower>().GetTowerLevelData(Slime, 8).ATK;
    // At level 8 there are seven further levels: 1 % + 7 * 0.05 % = 1.35 %, hence the factor
    // 1.0135.
    const double bonus = 1 + SlimeBonusController::GetAllSlimeBonus();
    CHECK(bonus == Approx(1.0135));  // 1 % for the slime, and a twentieth of that for each further level
    CHECK(TalentController::GetMemberFortressDto().attack == Approx((AttackAt(3) + slimeAttack) * bonus));

    RelicDataManager::UnlockRelic(Relic);
    const double relicAttack = GetData<DataRelicLoader>().GetBaseAtkAndHp(40, 0).first;
    ArtifactDataManager::AddMemberArtifact(Artifact);
    ArtifactDataManager::Artifacts::Change(Artifact, [](MemberArtifactInfo& bound) { bound.BoundTowerId = Slime; });
    const double artifactAttack = ArtifactDataManager::GetArtifactAttributeInfo(Artifact, 0, 1)->Atk;
    CHECK(relicAttack > 0);
    CHECK(artifactAttack > 0);
    // Kept without the bonus, since flat values are added up first and the scale is applied once
    // to their sum.
    const double sum = AttackAt(3) + slimeAttack + relicAttack + artifactAttack;
    CHECK(TalentController::GetMemberFortressDto().attack == Approx(sum * bonus));

    MemberEquipDataManager::SetMemberWearEquips({{{}, "11", "blade", 10111, 1, Weapon}});
    // The equipment's dto has no talents in it and its attack is not yet scaled, so taking off the
    // slime, relic and artifact leaves the weapon's share.
    const double weaponAttack = TalentController::getMemberFortressDtoEquip().attack - (sum - AttackAt(3));
    CHECK(weaponAttack > 0);
    WearRune(11);
    WearRune(12);  // nothing is worn there
    SetSlimeTownPermanentBuffs({{.BuffId = 3071, .TalentId = 1001, .TalentAddType = "AddScale", .Value = 0.5F},
                                {.BuffId = 3071, .TalentId = 1001, .TalentAddType = "Later", .Value = 0.5F}});
    // Scales are added to each other before they multiply: 0.5 from the town and 0.2 from the rune
    // at part 11 make 0.7. The rune at 12 would make it 0.9, and the buff of the unknown type
    // "Later" would add another 0.5.
    CHECK(TalentController::GetMemberFortressDto().attack == Approx((sum + weaponAttack) * (bonus + 0.7)));
    // The scale is already worked into the attack; were it still set here, a caller could apply it
    // twice.
    CHECK(TalentController::GetMemberFortressDto().attackAddScale == 0);

    ArtifactDataManager::UnBindSlime(Slime);
    // Unbinding takes away the artifact's flat attack alone, and the scales stay as they were.
    CHECK(TalentController::GetMemberFortressDto().attack ==
          Approx((sum + weaponAttack - artifactAttack) * (bonus + 0.7)));
    // Asking for what the table doesn't have gives an empty optional, so callers have to check
    // before they read it.
    CHECK(ArtifactDataManager::GetArtifactAttributeInfo(Artifact, 6, 1) == std::nullopt);
}

TEST_CASE("what a talent is worth alone is raised in its own way") {
    MemberFortressDto others;
    others.AddValue(1001, 50);
    others.AddScale(1001, 0.5);
    others.AddValue(1053, 2);
    others.AddScale(1053, 0.5);
    others.AddScale(1028, 0.05);
    others.AddScale(1036, 7);
    others.dryadHPAddScale = 1;
    // With a base of 10: 1001 takes value and scale, (10 + 50) * 1.5 = 90. 1053 takes the value
    // alone, 10 + 2. 1028 adds its scale as a plain number, 10.05. 1036 ignores its scale. 1038 is
    // doubled by dryadHPAddScale, 10 * (1 + 1). The unknown 7 stays at 10.
    const std::pair<int, double> combined[] = {{1001, 90}, {1053, 12}, {1028, 10.05}, {1036, 10}, {1038, 20}, {7, 10}};
    for (const auto& [talent, expected] : combined) {
        CAPTURE(talent);
        CHECK(others.CombineAttribute(talent, 10) == Approx(expected));
    }
}

TEST_CASE("the fighting capacity counts changes of times, and little above the cap of regeneration") {
    LoadGameTables();
    const auto capacity = CalculateFightingCapacity;
    const auto at = [](int talent, int level) {
        return GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(talent, level)->Attribute;
    };
    MemberFortressDto fortress;
    CHECK(capacity(fortress) == 0);
    // The spawn time of level 1 is the starting point, so having just that is worth nothing;
    // shorter times are what counts.
    fortress.shieldSpawnTime = at(1027, 1);
    CHECK(capacity(fortress) == 0);
    fortress.shieldSpawnTime -= 2;  // 10 for each second
    fortress.attack = 3;            // 4 each
    // 2 seconds * 10 + 3 attack * 4 = 32.
    CHECK(capacity(fortress) == Approx(32));
    // The loss of health outweighs the 32 by far, and the result stops at 0 instead of turning
    // negative.
    fortress.health = -1000;
    CHECK(capacity(fortress) == 0);

    MemberFortressDto healing;
    healing.regeneration = at(1021, 480);
    const double cap = capacity(healing);
    healing.regeneration += 5;
    // Beyond the cap each further point of regeneration is worth 10, so 5 of them add 50.
    CHECK(capacity(healing) == Approx(cap + 50));
}

TEST_CASE("the player's fighting capacity is stored and told once for each change") {
    const Player player;
    engine::Events::Dispatch();  // what earlier players left
    int told = 0;
    const auto following = engine::Events::Subscribe<PlayerFightingCapacityEventArgs>([&](const auto&) { ++told; });
    SetTalent(1001, 1);
    TalentController::InitFightingCapacity();
    // The second call finds the capacity unchanged, so it must not raise another event.
    TalentController::InitFightingCapacity();
    engine::Events::Dispatch();
    CHECK(told == 1);
    int changes = 0;
    // Subscribed after the dispatch above, so the event of the first SetTalent isn't counted here.
    const auto changing = engine::Events::Subscribe<TalentUpdateEventArgs>([&](const auto&) { ++changes; });
    // Three changes from three different managers are told as one update, because they share a
    // transaction.
    DBComponent::Transaction([] {
        EquipController::SaveEquipPartLevel(11, 5);
        RelicDataManager::UnlockRelic(Relic);
        ArtifactDataManager::UnBindSlime(Slime);
    });
    engine::Events::Dispatch();
    CHECK(changes == 1);
    TalentController::InitFightingCapacity();
    CHECK(MemberInfo::Get().FightingCapacity == CalculateFightingCapacity(TalentController::GetMemberFortressDto()));
}
