/*
 * Checks how a loadout is put together from the stored player and what its layers then add to the
 * fortress. Some loadouts come from Loadout::OfPlayer, which reads the state a test has just
 * stored; others are filled by hand to single out one field. Both kinds go through Layer, so a
 * check sees the share of one layer at a time. The tests store first and take the loadout
 * afterwards, because its fields are filled at that moment.
 */
#include "data/player/talents/Loadout.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/GearPresets.h"
#include "data/player/equipment/MemberInscriptionDo.h"
#include "data/player/relics/NatureGrimoire.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/FortressSource.h"
#include "data/player/town/SlimeTown.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;
using doctest::Approx;

namespace {

// Names a single layer, so a difference between two results can't be hidden or caused by the other
// layers.
MemberFortressDto Layer(const Loadout& loadout, FortressLayer layer) {
    MemberFortressDto fortress;
    AddFortressSources(fortress, loadout, {layer});
    return fortress;
}

}  // namespace

TEST_CASE("each slime has its own artifact, and all of them share what the player wears") {
    const Player player;
    MemberDataManager::SetTowerInfoById(108, [](TowerDataDto& slime) { slime.CurrentLevel = 12; });
    ArtifactDataManager::AddMemberArtifact(100001);
    ArtifactDataManager::Artifacts::Change(100001, [](MemberArtifactInfo& bound) { bound.BoundTowerId = 108; });
    MemberEquipDataManager::SetMemberWearEquips({{{}, "11", "blade", 10111, 1, 1011104}});
    EquipController::SaveEquipPartLevel(11, 5);

    // Without an id the chosen slime, 101, is taken. 107 has nothing stored for it and still gives
    // a usable loadout, at level 1.
    const Loadout chosen = Loadout::OfPlayer(), other = Loadout::OfPlayer(108), nobody = Loadout::OfPlayer(107);
    CHECK(chosen.slimeId == 101);
    CHECK(chosen.artifact.ArtifactId == 0);
    CHECK(other.level == 12);
    CHECK(other.artifact.ArtifactId == 100001);
    CHECK(nobody.level == 1);
    CHECK(other.worn.at(0).level == 5);
    // The worn blade belongs to the team's layer and is equal for both slimes, while level 12 and
    // the artifact bound to 108 raise its own layer alone.
    CHECK(Layer(other, FortressLayer::Team).attack == Layer(chosen, FortressLayer::Team).attack);
    CHECK(Layer(other, FortressLayer::Slime).attack > Layer(chosen, FortressLayer::Slime).attack);
}

TEST_CASE("plans take the place of what is worn; for a piece that is gone stands what is worn there, if anything is") {
    const Player player;
    MemberDataManager::SetMemberOwnEquips({{{}, "a", 10211, 1, 1021104}});
    MemberInscriptionDo rune;
    rune.InscriptionId = 16;
    rune.EquipPartId = 11;
    const int runeId = Collection<MemberInscriptionDo>::Add(rune)._id;
    MemberGearPlanPresets equipment, runes;
    // "a" is owned and takes part 11. "sold" is owned by nobody and nothing is worn at 12, so that
    // entry leaves no piece behind.
    equipment.Presets = {{11, 0, "a"}, {12, 0, "sold"}};
    // Of three entries one rune remains: 999 is no stored rune, and part 12 has no piece to hold
    // one. The socket, 2, comes from the plan.
    runes.Presets = {{11, 2, "", runeId}, {11, 1, "", 999}, {12, 0, "", runeId}};

    Loadout loadout = Loadout::OfPlayer();
    loadout.Wear(equipment, runes);
    REQUIRE(loadout.worn.size() == 1);
    CHECK(loadout.worn[0].qualityId == 1021104);
    REQUIRE(loadout.worn[0].runes.size() == 1);
    CHECK(loadout.worn[0].runes[0].id == 16);
    CHECK(loadout.worn[0].runes[0].socket == 2);
    CHECK(Layer(loadout, FortressLayer::Team).attackAddScale > Loadout::OfPlayer().slimeBonus);

    // With a piece worn at part 12, the same plan entry "sold" now falls back to it, so two pieces
    // are expected instead of one.
    MemberEquipDataManager::SetMemberWearEquips({{{}, "12", "newer", 10112, 1, 1011204}});
    loadout = Loadout::OfPlayer();
    loadout.Wear(equipment, runes);
    REQUIRE(loadout.worn.size() == 2);
    CHECK(loadout.worn[1].qualityId == 1011204);
}

TEST_CASE("a slime's last breakthrough and passing buffs of the town count only in battles") {
    const Player player;
    // The two differ in level alone, so the slowing power must come from reaching 150.
    const Loadout before{.slimeId = 102, .level = 149}, after{.slimeId = 102, .level = 150};
    CHECK(Layer(before, FortressLayer::Battle).slowPower == 0);
    CHECK(Layer(after, FortressLayer::Battle).slowPower > 0);

    const auto begun = [](int minutesAgo) {
        return DateTimeUtility::Format(ServerTimeComponent::GetServerTime() - std::chrono::minutes(minutesAgo));
    };
    SlimeTownBuffs::Change([&](SlimeTownBuffDto& town) {
        // Both buffs last 60 and are worth 0.5. The one begun 59 minutes ago still counts and the
        // one begun 61 minutes ago doesn't, so the sum must be 0.5 and not 1.
        SlimeTownBuffDetail buff{.TalentId = 1001, .TalentAddType = "AddScale", .Value = 0.5F, .BuffDuration = 60};
        buff.SummonDate = begun(59);
        town.DicSlimeTownBuff[1] = buff;
        buff.SummonDate = begun(61);
        town.DicSlimeTownBuff[2] = buff;
    });
    CHECK(Layer(Loadout::OfPlayer(), FortressLayer::TownForAWhile).attackAddScale == Approx(0.5));
    CHECK(Layer(Loadout::OfPlayer(), FortressLayer::Town).attackAddScale == 0);
}

TEST_CASE("the grimoire's relics grow with battles of chapters, once all of them are there") {
    const Player player;
    CHECK_FALSE(NatureGrimoire::TryIncreaseBattleCount(Loadout::OfPlayer()));
    Loadout loadout;
    for (int relic = 201001; relic <= 201004; ++relic) loadout.relics.push_back({relic, 7});
    loadout.grimoireBattles = 29;
    // Four relics of five give nothing, whatever their stars and battles.
    CHECK(Layer(loadout, FortressLayer::Chapters).attack == 0);
    loadout.relics.push_back({201005, 5});  // the lowest star counts
    CHECK(Layer(loadout, FortressLayer::Chapters).attack == 40);
    CHECK(Layer(loadout, FortressLayer::Chapters).health == 160);
    loadout.grimoireBattles = 1000;
    // About 34 times the battles bring five times the attack, 200 instead of 40, so growth is not
    // in proportion to the count.
    CHECK(Layer(loadout, FortressLayer::Chapters).attack == 200);
    CHECK(NatureGrimoire::TryIncreaseBattleCount(loadout));
    // The stored count goes from 0 to 1; the 1000 written into the loadout by hand is not carried
    // over.
    CHECK(Loadout::OfPlayer().grimoireBattles == 1);
}
