/*
 * Covers how talents are stored, how a player's set of them is completed, and how values and
 * scales reach the fields of MemberFortressDto. Levels are written with SetTalent or raised from
 * the stored level with UpgradeTalent, and both must survive reopening the player file.
 * CompleteTalents is run on new and on older states alike and must be repeatable.
 */
#include "data/player/talents/Talents.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/talents/MemberFortressDto.h"
#include "engine/app/Events.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

TEST_CASE("talents rise from what is stored, and tiers open once") {
    PlayerFile player;
    engine::Events::Dispatch();
    int changes = 0;
    const auto following = engine::Events::Subscribe<MemberTalentsEventArgs>([&](const auto&) { ++changes; });
    // There is no stored level to rise from yet, so upgrading throws instead of beginning at 1.
    CHECK_THROWS(UpgradeTalent(1001));
    DBComponent::Transaction([] {
        SetTalent(1001, 1);
        SetTalent(1020, 4);
        UpgradeTalent(1001);
    });
    UnlockTalentTier("FIGHT", 2);
    UnlockTalentTier("FIGHT", 2);
    engine::Events::Dispatch();
    CHECK(changes == 1);

    // Level 2 now has to come from the file: 1 was set, one upgrade made it 2, and the next one
    // makes it 3.
    player.Reopen();
    UpgradeTalent(1001);
    DeleteTalent(1020);
    CHECK(Talents::All().size() == 1);
    CHECK(Talents::Find(1001).TalentLevel == 3);
    CHECK(IsTalentTierUnlocked("FIGHT", 2));
    CHECK_FALSE(IsTalentTierUnlocked("SUBSIST", 2));
    // Opening the same tier twice leaves one record.
    CHECK(Collection<MemberUnlockTalentDto>::All().size() == 1);
}

TEST_CASE("new players have their first talents, and old ones get what has changed since") {
    const Player player;
    CompleteTalents();
    CHECK(Talents::All().size() == 12);
    CHECK(Talents::Find(1001).TalentLevel == 1);

    SetTalent(1001, 5);
    SetTalent(1072, 4);
    SetTalent(1073, 2);
    SetTalent(1023, 6);
    UnlockTalentTier("ALLIANCE", 2);
    SetTalent(1038, 3);
    // The second run meets what the first one has already changed and must leave it alone.
    for (int start = 0; start < 2; ++start) CompleteTalents();
    // The 4 of 1072 is found at 1044 afterwards, and 1072 reads as 0. 1023 keeps its 6 although
    // 1073, which had 2, is gone. 1048 was not set here and stands at 1.
    const std::pair<int, int> levels[] = {{1001, 5}, {1044, 4}, {1072, 0}, {1023, 6}, {1073, 0}, {1038, 3}, {1048, 1}};
    for (const auto& [talent, level] : levels) {
        CAPTURE(talent);
        CHECK(Talents::Find(talent).TalentLevel == level);
    }
    CHECK(PlayerFile::VersionsRaisedBy(CompleteTalents) == 0);
}

TEST_CASE("whatever strengthens a slime adds to what its talent stands for") {
    MemberFortressDto fortress;
    fortress.AddValue(1001, 20);
    fortress.AddValue(1001, 5);
    fortress.AddScale(1001, 0.1);
    fortress.AddValue(1028, 1);
    // For 1028 a scale goes into the same field as a value, 1 + 2 = 3, whereas the scale of 1001
    // has a field of its own.
    fortress.AddScale(1028, 2);
    fortress.AddScale(1004, 7);
    fortress.AddValue(1019, 7);
    CHECK(fortress.attack == 25);
    CHECK(fortress.attackAddScale == 0.1);
    CHECK(fortress.lifeSteal == 3);
    CHECK(fortress.criticalChance == 0);
}
