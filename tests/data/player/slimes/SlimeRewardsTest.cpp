/*
 * Checks how granted rewards become slimes or shards, and how a refund undoes that. Each case
 * grants slimes to a new Player, or builds a single slime record, and then compares what the
 * getters or LevelCosts return. Shard ids, evolution levels and costs come from the DataTower
 * tables, so those expectations follow the tables, while amounts such as 50 and 100 shards are
 * written out.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/SlimeRefund.h"
#include "data/player/slimes/SlimeTeams.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

TEST_CASE("the player gets each slime once, and shards for every further copy") {
    const Player player;
    const int shard = GetData<DataTower>().GetTowerData(102)->ShardMaterialId;
    // The grants run in this order on one player. Of three copies of 102 the first brings the
    // slime and the other two 50 shards each. By the second grant the slime is owned, so one copy
    // gives 50 and two give 100, shown as separate entries.
    const std::pair<const char*, std::string> grants[] = {
        {"102&3&Slime", fmt::format("102&1&Slime#{}&100&Material", shard)},
        {"102&1&Slime#102&2&Slime", fmt::format("{0}&50&Material#{0}&100&Material", shard)},
    };
    for (const auto& [text, shown] : grants) {
        // The preview must leave the player as it was: if it unlocked the slime, the grant below
        // would show only shards.
        CHECK(RewardUtil::ToConfigStr(RewardUtil::CoverRewardCheckSlime(text)) == shown);  // told before
        CHECK(RewardUtil::ToConfigStr(RewardUtil::ReviceReward(text, {}, "box")) == shown);
    }
    CHECK(GetTowerInfoById(102)->Unlock);
    // 100 + 50 + 100 from the two grants, so the previews added nothing.
    CHECK(MaterialDataManager::GetMaterialCount(shard) == 250);
    CHECK_THROWS(RewardUtil::ReviceReward("999&1&Slime", {}));
}

TEST_CASE("a material that is a slime brings it, and shards to who has it") {
    const Player player;
    // Each pair is the id of the gift material and the id of the slime that it brings.
    const std::pair<int, int> gifts[] = {{10037, 119}, {10038, 122}, {10039, 121}, {11023, 123},
                                         {11024, 124}, {11026, 125}, {11027, 127}, {11028, 128},
                                         {11030, 131}, {15503, 115}, {11025, 126}};
    for (const auto& [gift, slime] : gifts) {
        CAPTURE(gift);
        const int shard = GetData<DataTower>().GetTowerData(slime)->ShardMaterialId;
        const std::string text = fmt::format("{}&1", gift);
        CHECK(RewardUtil::ToConfigStr(RewardUtil::ReviceReward(text, {})) == fmt::format("{}&1&Slime", slime));
        CHECK(GetTowerInfoById(slime)->Unlock);
        // The same gift again finds the slime unlocked and turns into 50 of its shards. The gift
        // itself never stays in the stock, as the count of 0 below shows.
        CHECK(RewardUtil::ToConfigStr(RewardUtil::ReviceReward(text, {})) == fmt::format("{}&50&Material", shard));
        CHECK(MaterialDataManager::GetMaterialCount(shard) == 50);
        CHECK(MaterialDataManager::GetMaterialCount(gift) == 0);
    }
}

TEST_CASE(
    "a refunded slime gives back what its levels cost, and leaves its "
    "place to the first one") {
    Player player;
    const int id = 102;
    const auto& levels = GetData<DataTower>().GetAllTowerLevelByTowerId(id);
    const int evolution = GetData<DataTower>().GetTowerById(id)->GetNextLevelCap(0);
    std::int64_t crystals = 0;
    // Level 1 is where a slime starts, so the sum begins with the row of level 2. With an
    // evolution at level 10, say, it would take rows 2 to 11.
    for (int level = 2; level <= evolution + 1; ++level) crystals += levels.at(level).ResumeCrystal;

    RewardUtil::ReviceReward("102&1&Slime", {});
    // With all others taken off, the refunded slime is the one equipped, so Arp can only return to
    // its place through the refund.
    UnEquipAllTowers();
    SetTowerInfoById(id, [=](TowerDataDto& slime) {
        slime.Equip = true;
        slime.CurrentLevel = evolution + 1;
        slime.StarLevel = 3;
    });
    SetMultiTowerSelectData({{}, id, 0, "Hard"});
    RefundtSlimeNew(id, {.Source = "refund"});
    // The second refund finds the slime locked and must not pay the crystals again; the sum
    // checked below is for one refund.
    RefundtSlimeNew(id, {.Source = "refund"});
    player.Reopen();

    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::UpgradeCrystal) == crystals);
    const TowerDataDto& slime = *GetTowerInfoById(id);
    CHECK_FALSE(slime.Unlock);
    CHECK(slime.CurrentLevel == 1);
    // Levels go back to 1, but stars outlast the refund.
    CHECK(slime.StarLevel == 3);
    CHECK(GetEquipSlime()->TowerId == SlimeIdEnum::Arp);
    CHECK(GetMultiTowerSelectData(GameMode::Hard).empty());
}

TEST_CASE("the pack for stars goes with the last slime that it is for") {
    const Player player;
    AddMemberUnlockModelRecord(
        std::to_string(GetData<DataSettingUnlockModel>().GetUnlockModelIdByName("SlimeStarUpPack")));
    // Sylvia and Panda are SS as well and are still owned at the end, yet the pack goes once Wynne
    // and Neprus are refunded. Owning some SS slime is therefore not enough to keep it.
    for (const int id : {SlimeIdEnum::Wynne, SlimeIdEnum::Neprus, SlimeIdEnum::Sylvia, SlimeIdEnum::Panda}) {
        BoughtSlime(id);
        REQUIRE(GetData<DataTower>().GetTowerData(id)->RarityLevel == "SS");
    }
    RefundtSlimeNew(SlimeIdEnum::Wynne, {});
    CHECK(IsUnlocked("SlimeStarUpPack"));
    RefundtSlimeNew(SlimeIdEnum::Neprus, {});
    CHECK_FALSE(IsUnlocked("SlimeStarUpPack"));
}

TEST_CASE("evolutions are given back up to the last one") {
    const Player player;
    const auto& levels = GetData<DataTower>().GetAllTowerLevelByTowerId(102);
    const int evolution = GetData<DataTower>().GetTowerById(102)->GetNextLevelCap(0);
    const std::string& materials = levels.at(evolution).EvolutionMaterials;  // "1002#5000&4006#30"
    // stoi stops at the first character that is no digit, so the text in the example yields id
    // 1002 and count 5000.
    const int firstId = std::stoi(materials), firstCount = std::stoi(materials.substr(materials.find('#') + 1));
    TowerDataDto slime;
    slime.TowerId = 102;
    CHECK(LevelCosts(slime).empty());
    slime.LastEvolutionLevel = evolution - 1;
    CHECK(LevelCosts(slime).empty());
    slime.LastEvolutionLevel = evolution;
    const auto costs = LevelCosts(slime);
    // Entries are joined by '&', so there is one more of them than there are separators: two in
    // the example above.
    CHECK(costs.size() == 1 + std::ranges::count(materials, '&'));
    const auto first = std::ranges::find(costs, firstId, &RewardsDto::Id);
    REQUIRE(first != costs.end());
    CHECK(first->GetCount() == firstCount);
}
