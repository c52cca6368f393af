/*
 * Follows equipment from a reward text into the pack, and checks the table rules behind it.
 * Rewards name either one quality id or a random box, and both end as single pieces in the
 * player's pack. The later cases look at what a box may tell beforehand, which kinds may be drawn,
 * and how level and quality rows are linked.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/UnlockedEquips.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "data/tables/equipment/DataSettingEquipLv.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"

using namespace kelvrax;
using MemberDataManager::Equips;

namespace {

const DRSettingEquipmentQuality& PieceOf(int id) {
    // The id must have a row, because the result of the search is dereferenced unchecked.
    return *GetData<DataSettingEquipmentQuality>().FindDtoById(id);
}

}  // namespace

TEST_CASE("equipment comes piece by piece; the best kind comes locked") {
    Player player;
    // Entries are id, count and type, parted by '#'. The reward returns them unmerged and in the
    // same order.
    const std::string text = "1011103&2&Equip#1161104&1&Equip";
    CHECK(RewardUtil::ToConfigStr(RewardUtil::ReviceReward(text, {.Source = "box"})) == text);
    // Reading the file again shows that the pieces and their locks were stored, not just held in
    // memory.
    player.Reopen();
    std::map<int, std::vector<int>> locks;
    for (const auto& [id, equip] : Equips::All()) locks[equip.EquipmentQualityId].push_back(equip.Lockin);
    // A count of 2 makes two pieces with a lock of their own, not one stack.
    CHECK(locks == std::map<int, std::vector<int>>{{1011103, {0, 0}}, {1161104, {1}}});
    CHECK(Equips::All().begin()->second.EquipId == 10111);
    CHECK_THROWS(RewardUtil::ReviceReward("1011199&1&Equip", {}));
}

TEST_CASE("random equipment is of its quality, and what the player may draw") {
    const Player player;
    std::size_t reports = 0;
    const auto hears = engine::Events::Subscribe<EquipGainedEventArgs>([&](const auto&) { ++reports; });
    const std::tuple<const char*, const char*, int> draws[] = {
        {"6004&5", "EPIC", 0}, {"6015&5", "LEGEND", 1}, {"6025&5", "EPIC", 2}, {"6027&5", "LEGEND", 2}};
    for (const auto& [text, quality, superLevel] : draws) {
        CAPTURE(std::string(text));
        const auto shown = RewardUtil::ReviceReward(text, {}, "box");
        CHECK(shown.size() == 5);
        // Gains are reported by kind: five pieces of which two are alike make four kinds and so
        // four reports.
        std::set<int> kinds;
        for (const RewardsDto& reward : shown) {
            const DRSettingEquipmentQuality& piece = PieceOf(reward.Id());
            CHECK(piece.EquipmentQuality == quality);
            CHECK(piece.SuperLevel == superLevel);
            kinds.insert(piece.EquipmentId);
        }
        // Reports wait in a queue until they are dispatched. The exchange then sets the counter
        // back for the next box.
        engine::Events::Dispatch();
        CHECK(std::exchange(reports, 0) == kinds.size());
    }
    // Four boxes of five pieces each, all kept as separate entries.
    CHECK(Equips::All().size() == 20);
}

TEST_CASE("a box of random equipment tells what it can hold; one of a set is no such box") {
    CHECK(RewardUtil::GetEquipmentQualityEnum(6015) == EquipmentQualityEnum::LEGEND);
    CHECK(RewardUtil::GetEquipSuperEnum(6015) == EquipSuperEnum::S);
    // Without a value, although its draws above are all EPIC: callers must be ready for a box that
    // doesn't tell its quality.
    CHECK_FALSE(RewardUtil::GetEquipmentQualityEnum(6025));
    CHECK(RewardUtil::GetEquipSuperEnum(6025) == EquipSuperEnum::None);
}

TEST_CASE("some kinds can be drawn once the player has had one") {
    const Player player;
    // Built by hand, so that the state can vary while the kind stays the same.
    DRSettingEquipmentQuality piece;
    piece.EquipmentId = 10111;
    const auto unlocked = [&](int state) {
        piece.ExtractState = state;
        return UnlockedEquips::isUnlocked(piece);
    };
    CHECK_FALSE(unlocked(0));
    // The same kind twice in one list does no harm. State 0 now opens, while state 2 stays closed
    // even for a kind the player has had.
    UnlockedEquips::RecordUnlockEquip({10111, 10111});
    CHECK(unlocked(0));
    CHECK(unlocked(1));
    CHECK_FALSE(unlocked(2));
}

TEST_CASE("levels end with the quality, which merging raises row by row") {
    LoadGameTables();
    const DataSettingEquipLv& levels = GetData<DataSettingEquipLv>();
    const auto rest = levels.FindEquipmentLvDtos(10, 1011101);
    REQUIRE(rest.size() == 11);
    CHECK(rest.back()->EquipmentLv == DataSettingEquipLv::FindMaxLevel(1011101));
    // Both ids are part 11 at quality 1 and differ only in their set, so they share one level row.
    CHECK(levels.FindSettingEquipmentLvDto(5, 1011101) == levels.FindSettingEquipmentLvDto(5, 1161101));
    CHECK(levels.FindSettingEquipmentLvDtoLowLevel(1, 1011101).empty());
    // 1011113 lies beyond the last quality, and an unknown quality gives an empty list rather than
    // an error.
    CHECK(levels.FindEquipmentLvDtos(1, 1011113).empty());
    const DataSettingEquipmentQuality& pieces = GetData<DataSettingEquipmentQuality>();
    // Climbs until a quality has no successor, so a chain of rows that led back to itself would
    // never end.
    int best = 1011101;
    while (const DRSettingEquipmentQuality* next = pieces.FindNextLevelQuality(best)) best = next->Id;
    CHECK(best == 1011112);
}
