/*
 * Checks the stored pack and the worn set: what a change writes, what it refuses and which events
 * it sends. Events are queued, so cases dispatch before they subscribe to get rid of what the
 * setup caused, and again before they count. Reopening the file then shows what was really saved.
 */
#include "data/player/equipment/Equips.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/equipment/EquipController.h"
#include "engine/app/Events.h"
#include "framework/events/HeroEvents.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

namespace {

// The base opens the file before this constructor stores three equal pieces in it. Their ids are
// fixed so that the cases can name them.
struct Player : PlayerFile {
    Player() {
        for (const char* id : {"a", "b", "c"}) {
            MemberOwnEquip equip = NewEquip(100311, 10031101);
            equip.BackEquipId = id;
            pieces.push_back(equip);
        }
        SetBatchMemberOwnEquips(pieces, {.Source = "chest"});
    }
    std::vector<MemberOwnEquip> pieces;
};

}  // namespace

TEST_CASE("merging takes the used-up pieces, or changes nothing when one of them isn't there") {
    Player player;
    // One list names a missing piece, the other the main piece itself. Both begin with the valid
    // b, which must not be taken before the whole list has been checked.
    const std::vector<std::string> wrong[] = {{"b", "x"}, {"b", "a"}};
    for (const auto& consumed : wrong) CHECK_FALSE(Update321Equips("a", consumed, 7, 10031102));
    CHECK_FALSE(Update321Equips("x", {"b", "c"}, 7, 10031102));
    CHECK(Equips::All().size() == 3);
    CHECK(Equips::Find("a").EquipLv == 1);

    int looks = 0;
    // Drops the events of the setup, which the subscription would otherwise count as well.
    engine::Events::Dispatch();
    const auto looking = engine::Events::Subscribe<EquipRedPointEventArgs>([&](const auto&) { ++looks; });
    CHECK(Update321Equips("a", {"b", "c"}, 7, 10031102));
    engine::Events::Dispatch();
    // One look for the whole merge, though it changes one piece and removes two.
    CHECK(looks == 1);
    player.Reopen();
    CHECK(Equips::All().size() == 1);
    CHECK(Equips::Find("a").EquipLv == 7);
    CHECK(Equips::Find("a").EquipmentQualityId == 10031102);
}

TEST_CASE("new pieces are told to the analytics by kind, and single ones can be changed and sold") {
    Player player;
    std::map<int, int> gained;
    engine::Events::Dispatch();
    const auto flow = engine::Events::Subscribe<EquipGainedEventArgs>([&](const EquipGainedEventArgs& gain) {
        // Assigned, not added up: if kind 7 were reported once for each piece, its entry would end
        // at 1 and not 2.
        gained[gain.EquipId] = gain.Count;
        CHECK(gain.Metrica.Type == "equip");
    });
    SetBatchMemberOwnEquips({NewEquip(7, 701), NewEquip(3, 301), NewEquip(7, 702, true)}, {.Source = "chest"});
    engine::Events::Dispatch();
    CHECK(gained == std::map<int, int>{{3, 1}, {7, 2}});

    CHECK(UpdateEquip("b", [](MemberOwnEquip& equip) { equip.Lockin = 1; }));
    CHECK_FALSE(UpdateEquip("x", [](MemberOwnEquip& equip) { equip.Lockin = 1; }));
    // The result counts the pieces really removed, and an unknown id doesn't stop the others.
    CHECK(DeleteMemberOwnEquip({"a", "x"}) == 1);
    player.Reopen();
    // Three from the setup and three new ones, less the one sold.
    CHECK(Equips::All().size() == 5);
    CHECK(Equips::Find("b").Lockin == 1);
    int replaced = 0;
    const auto pack = engine::Events::Subscribe<RefreshPackEventArgs>(
        [&](const RefreshPackEventArgs& change) { replaced += change.UserData == 1; });
    // Setting replaces the pack, so everything but c is gone, and that is told by a single refresh
    // with UserData 1.
    SetMemberOwnEquips({player.pieces[2]});
    engine::Events::Dispatch();
    CHECK(replaced == 1);
    CHECK(Equips::All().size() == 1);
    CHECK(Equips::Has("c"));
}

TEST_CASE("parts that aren't in the new worn set are bare") {
    using Worn = MemberEquipDataManager;
    Player player;
    EquipController::SaveEquipPartLevel(12, 2);
    Worn::SetMemberWearEquips({{{}, "11", "a", 100311, 4, 10031101}, {{}, "12", "b", 100312, 2, 10031201}});
    // This is the whole new set: part 11 isn't in it and becomes bare, and c takes the place of b
    // on part 12.
    Worn::SetMemberWearEquips({{{}, "12", "c", 100312, 9, 10031201}});
    CHECK_FALSE(Worn::HasWearEquip("a"));
    CHECK_FALSE(Worn::TryUpdateWearEquip("b", 5));
    CHECK(Worn::TryUpdateWearEquip("c", 10031205));
    player.Reopen();
    CHECK(Worn::Worn::All().size() == 1);
    CHECK(Worn::Worn::Find("12").EquipmentQualityId == 10031205);
    // The level belongs to the part: 2 was saved for part 12, and the 9 handed in with the piece
    // is ignored.
    CHECK(Worn::Worn::Find("12").EquipLv == 2);
}

TEST_CASE("what is worn takes the quality that its piece has in the pack") {
    const Player player;
    // Both start with a stale quality of 1. The first takes 10031101 from its piece in the pack;
    // the second has no piece there and keeps what it has.
    MemberEquipDataManager::SetMemberWearEquips({{{}, "11", "a", 100311, 4, 1}, {{}, "12", "gone", 100312, 2, 1}});
    MemberEquipDataManager::UpMemberWearEquip();
    CHECK(MemberEquipDataManager::Worn::Find("11").EquipmentQualityId == 10031101);
    CHECK(MemberEquipDataManager::Worn::Find("12").EquipmentQualityId == 1);
}
