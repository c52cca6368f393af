/*
 * Builds packed enemy worlds byte by byte, reads them back through ChapterMonsterRuntimeProvider,
 * and then checks the enemy modules built on spawns, levels and drops. Wave makes the spawns of
 * one wave, World wraps them with a level record and compresses the whole, and Spawns and ErrorOf
 * turn the provider's answer into text. The later cases use the game's own tables or a few made-up
 * rows. Replaced cells live in a static of TableOverrides, so the case that sets them clears them
 * again.
 */
#include <doctest/doctest.h>

#include "GameTables.h"
#include "data/tables/DataTableMaking.h"
#include "data/tables/enemies/BossDataEnemyLevel.h"
#include "data/tables/enemies/ChapterMonsterRuntimeProvider.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "data/tables/enemies/DataEnemyLibrary.h"
#include "data/tables/enemies/DataEnemySpawnTime.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "framework/encoding/EncodeUtility.h"

using namespace kelvrax;
using namespace std::string_literals;

namespace {

// Copies the value as it lies in memory, so the argument's type decides the width: an int gives 4
// bytes, an int64 or a double 8. A caller that passes a plain 300 where the format has 8 bytes
// would shift all that follows.
template <class T>
std::string Bytes(T value) {
    return {reinterpret_cast<const char*>(&value), sizeof value};
}

// Enemies 5, 6 and 9 of wave 101, of the levels 71, 72 and 71.
std::string Wave() {
    // Each spawn stores its id as the distance from the one before, so 5, 1 and 3 stand for 5,
    // 5+1=6 and 6+3=9. Its level is a position in the list at the front of the wave, where 0 is 71
    // (hex 47) and 1 is 72 (hex 48). The list has its count of 2 before it, and the spawns their
    // count of 3.
    const auto spawn = [](char delta, char place, float time) { return std::string{delta, place, 1} + Bytes(time); };
    return "ES2\x02\x47\x48\x03"s + spawn(5, 0, 100) + spawn(1, 1, 200) + spawn(3, 0, 300);
}

// Packs world 3 with the one wave 101 and the one level 71. The wave is preceded by its length, so
// a changed wave still leaves the level record readable, and end adds bytes behind everything.
DRChapterMonsterRuntime World(const std::string& wave, const std::string& end = "") {
    std::string blob =
        "CMR2" + Bytes(3) + Bytes(1) + Bytes(101) + Bytes(static_cast<int>(wave.size())) + wave + Bytes(1);
    // The four values take 4+4+8+8=24 bytes, and zeros fill the record up to 156. Here 300 is the
    // level and 12.5 its Hp, as the checks read them back.
    blob += Bytes(71) + Bytes(8) + Bytes(std::int64_t{300}) + Bytes(12.5) + std::string(156 - 24, '\0') + end;
    return {.Id = 1,
            .WorldId = 3,
            .LevelIds = "101",
            .AttributeIds = "71",
            .Payload = rec::Bytes(EncodeUtility::CompressGZip(blob))};
}

// One entry for each spawn, as id:level@time with a blank behind it. A wave without spawns gives
// an empty string.
std::string Spawns(ChapterMonsterRuntimeProvider& provider, int wave) {
    std::string out;
    for (const DREnemySpawnTime& spawn : provider.GetSpawnRows(wave))
        out += fmt::format("{}:{}@{} ", spawn.Id, spawn.EnemyLevelId, spawn.SpawnTime);
    return out;
}

// Catches only FormatError, and only around GetSpawnRows. Reset stands outside, so a damaged
// payload has to be noticed when a wave is asked for and not when the rows are handed over.
std::string ErrorOf(const DRChapterMonsterRuntime& world) {
    ChapterMonsterRuntimeProvider provider;
    const std::vector<DRChapterMonsterRuntime> worlds = {world};
    provider.Reset(worlds);
    try {
        provider.GetSpawnRows(101);
    } catch (const rec::FormatError& error) {
        return error.what();
    }
    return "";
}

}  // namespace

TEST_CASE("a packed world gives its waves and levels, with the cells that the server replaces") {
    const std::vector<DRChapterMonsterRuntime> worlds = {World(Wave())};
    ChapterMonsterRuntimeProvider provider;
    provider.Reset(worlds);
    CHECK(Spawns(provider, 101) == "5:71@100 6:72@200 9:71@300 ");
    CHECK(Spawns(provider, 102) == "");
    CHECK(provider.GetEnemyLevelData(71)->Hp == 12.5);
    CHECK(provider.GetEnemyLevelData(71)->Level == 300);
    // A spawn names level 72, but the world carries a record for 71 only, and the answer is null.
    CHECK(provider.GetEnemyLevelData(72) == nullptr);

    // One cell moves spawn 5 to another time, one moves spawn 6 into wave 102, and one changes the
    // Hp of level 71. The cell for the Id has no effect: the level is still found under 71.
    TableOverrides::Values = {
        {"EnemySpawnTime", {{"EnemySpawnTime", "SpawnTime", 5, "150"}, {"EnemySpawnTime", "LevelId", 6, "102"}}},
        {"EnemyLevel", {{"EnemyLevel", "Hp", 71, "1.5"}, {"EnemyLevel", "Id", 71, "9"}}}};
    provider.Reset(worlds);
    // The payload has only wave 101, yet 102 now has spawn 6 with its own level and time, and 101
    // no longer has it.
    CHECK(Spawns(provider, 102) == "6:72@200 ");
    CHECK(Spawns(provider, 101) == "5:71@150 9:71@300 ");
    CHECK(provider.GetEnemyLevelData(71)->Hp == 1.5);
    TableOverrides::Values.clear();
}

TEST_CASE("a damaged world is refused, whatever is wrong with it") {
    std::string place = Wave();
    // Byte 8 follows three letters, the count, two levels, the number of spawns and the first
    // delta. The list has positions 0 and 1, so 2 is the first one out of range.
    place[8] = 2;  // of three spawns the first, whose level the list doesn't have
    DRChapterMonsterRuntime other = World(Wave());
    // The row now says 4 while its payload still says 3.
    other.WorldId = 4;
    // An extra byte is told apart by where it stands: inside the wave's stated length it is
    // trailing spawn data, behind the level record it is trailing data of the world. The s suffix
    // keeps the zero bytes in the first text.
    const std::pair<DRChapterMonsterRuntime, std::string> cases[] = {
        {World("ES1\0\0"s), "Level 101 has invalid spawn data."},
        {World(Wave() + "x"), "Level 101 has trailing spawn data."},
        {World(place), "Level 101 has invalid attribute reference index 2."},
        {World(Wave(), "x"), "Chapter monster world 3 has trailing data."},
        {World("ES2\xff\xff\xff\xff\x0f"s), "Invalid reference count '-1'."},
        {other, "Chapter monster world mismatch: 3 != 4."},
    };
    for (const auto& [world, error] : cases) CHECK(ErrorOf(world) == error);
}

TEST_CASE("the waves of the game name enemies, and a boss comes early for its entrance") {
    LoadGameTables();
    for (const DRWorldLevel* wave : GetData<DataWorldLevel>().getWorldLevelByWorldId(1)) {
        CAPTURE(wave->Id);
        const auto spawns = GetData<DataEnemySpawnTime>().getEnemySpawnTimeDataByLevelId(wave->Id);
        // Stops the case on an empty wave, since the next check reads the first spawn.
        REQUIRE(!spawns.empty());
        CHECK(spawns[0].Level.Hp() > 0);
    }

    // A boss is shown 2200 before its spawn time, so 5000 becomes 2800. For 2000 that would be
    // below zero, and 100 is used instead. Others are shown at the time itself.
    const std::pair<float, float> times[] = {{2000, 100}, {5000, 2800}};
    for (const auto& [time, shown] : times) {
        CHECK(EnemySpawnTimeData({.SpawnTime = time}, {}, true).ShowSpawnTime == shown);
        CHECK(EnemySpawnTimeData({.SpawnTime = time}, {}, false).ShowSpawnTime == time);
    }
    // 1001 times 1.5 is 1501.5, and the fraction is dropped. Without a rate the Hp stays as it is
    // in the row.
    CHECK(EnemyLevelData{.DrEnemyLevel = {.Hp = 1001, .HpRate = 1.5}}.Hp() == 1501);
    CHECK(EnemyLevelData{.DrEnemyLevel = {.Hp = 1001}}.Hp() == 1001);
}

TEST_CASE("an enemy that crosses to the other battlefield stays itself and drops nothing") {
    EnemyLevelData level({.Id = 9, .EnemyId = 4, .Hp = 300, .DropItems = 5});
    level.SilverNum = 20;
    level.ElementType = EnumElement::Water;
    // The level keeps only a pointer to this, so it has to live as long as the level is used.
    const EnemyDataDropItem drops;
    level.Drops = &drops;
    EnemyElement enemy = EnemyElement::Create4Pvp({{.Id = 1, .SpawnTime = 5000}, level, true}, nullptr, 0, 3);
    CHECK(enemy.EnemyIndex == 1);
    enemy.IsClone = true;

    // Hp, element and size are carried over, while each of the three places that drops come from
    // is emptied: the drop list, the silver and the row's DropItems. The original has all three
    // set, so a clone that merely copied would fail here.
    const EnemyElement crossed = EnemyElement::Clone4Pvp(enemy);
    CHECK(crossed.Spawn.Level.Hp() == 300);
    CHECK(crossed.Spawn.Level.ElementType == EnumElement::Water);
    CHECK(crossed.Spawn.Level.Drops == nullptr);
    CHECK(crossed.Spawn.Level.SilverNum == 0);
    CHECK(crossed.Spawn.Level.DrEnemyLevel.DropItems == 0);
    CHECK(crossed.Spawn.ShowSpawnTime == 5000);  // a boss has had its entrance
    CHECK(crossed.EnemySize == 3);
    CHECK(crossed.IsClone);
}

TEST_CASE("drops come from an entry's own cells or from those that entries share") {
    DataEnemyDropItem data;
    // Row 1 has its own cells, with a # at the end that must not make a third entry. Row 2 names a
    // group, whose cells count in place of its own 9,9,9,9. Row 3 has only a blank as its key,
    // which counts as no group, and a blank cell gives an empty list.
    LoadWith(
        data,
        {{"EnemyDropItems", TableFile<DREnemyDropItems>({{.Id = 1, .FallingCoins = "1003,50,1,1#1001,2,30,100#"},
                                                         {.Id = 2, .GroupKey = "wolf", .FallingMaterials = "9,9,9,9"},
                                                         {.Id = 3, .GroupKey = " ", .FallingMaterials = " "}})},
         {"EnemyDropItemGroups", TableFile<DREnemyDropItemGroups>(
                                     {{.Id = 1, .GroupKey = "wolf", .FallingMaterials = "7,1,5000,10000#8,1,5,5000"}})},
         {"EnemyDropEquipSet",
          TableFile<DREnemyDropEquipSet>({{.Id = 1, .EquipIds = "[42]"}, {.Id = 2, .EquipIds = "[]"}})}});
    CHECK(data.GetEnemyDataDropItem(1)->CoinList.size() == 2);
    // The third of an entry's four numbers is its probability: 30 in 1001,2,30,100.
    CHECK(data.GetEnemyDataDropItem(1)->CoinList[1].Probability == 30);
    CHECK(data.GetEnemyDataDropItem(2)->MaterialsList[0].Id == 7);
    CHECK(data.GetEnemyDataDropItem(3)->MaterialsList.empty());
    // With a single id in the set the random pick has only one outcome. An empty set gives -1.
    CHECK(data.GetRandomEquipQualityIdBySetId(1) == 42);
    CHECK(data.GetRandomEquipQualityIdBySetId(2) == -1);
    // An entry with two numbers in place of four is an error and isn't filled up.
    CHECK_THROWS(DataEnemyDropItem::ParseDropItems("1003,50"));

    // Each part is a drop item of its own with its own lists, so entry 8 is the first of the
    // second part although it came second in the group.
    const auto [certain, extra] = EnemyDataDropItem::SplitBossChallengeDropItem(data.GetEnemyDataDropItem(2));
    CHECK(certain.MaterialsList[0].Id == 7);
    CHECK(extra.MaterialsList[0].Id == 8);
}
