/*
 * Drives the reward and refund code through its text form, "id&count&category" joined by "#", and
 * then reads the player's stores to see what really changed. Give grants a text and returns what
 * the player would be shown, Refund takes a text back, and Count looks up a held material. Each
 * case builds its own Player first, because the checks compare whole totals and would break on
 * anything left over.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/MemberCoins.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/relics/Relics.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/store/LifetimeSupplyCard.h"
#include "data/tables/GameTables.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/heroes/DataTower.h"

using namespace kelvrax;
using namespace kelvrax::EnumMaterial;
using Artifacts = ArtifactDataManager::Artifacts;
using Runes = Collection<MemberInscriptionDo>;

namespace {

std::string Give(std::string_view rewards) {
    return RewardUtil::ToConfigStr(RewardUtil::ReviceReward(rewards, {}, "box"));
}
// What can't be taken back is returned by ReduceReward and dropped here, so the cases have to look
// at the stores instead.
void Refund(std::string_view rewards) {
    RewardUtil::ReduceReward(RewardUtil::Read(rewards), {});
}
int Count(int material) {
    return MaterialDataManager::GetMaterialCount(material);
}

constexpr int Bottle = 100001, BottleFragment = 20001, FrozenHeart = 201001, HeartFragment = 24101;

}  // namespace

TEST_CASE("artifacts and relics come once, and their copies as fragments") {
    const Player player;
    // The first bottle arrives whole and the second as 50 fragments, so one reward with a count of
    // 2 is shown as two.
    CHECK(Give(fmt::format("{}&2&Artifact", Bottle)) ==
          fmt::format("{}&1&Artifact#{}&50&Material", Bottle, BottleFragment));
    CHECK(Give(fmt::format("{}&1&Relic", FrozenHeart)) == fmt::format("{}&1&Relic", FrozenHeart));
    CHECK(Give(fmt::format("{}&1&Relic", FrozenHeart)) == fmt::format("{}&50&Material", HeartFragment));
    CHECK(Artifacts::Find(Bottle).ArtifactLevel == 1);
    CHECK(MemberRelics::Has(FrozenHeart));
    CHECK(Count(BottleFragment) == 50);
    CHECK(Count(HeartFragment) == 50);
    CHECK_THROWS(Give("1&1&Artifact"));
    CHECK_THROWS(Give("1&1&Relic"));
}

TEST_CASE("random collectibles turn into ones of their quality, and random fragments add up") {
    const Player player;
    Give("20091&3#23105&3");
    // Which artifacts are drawn is left to chance, so both outcomes are counted: a new one adds 1
    // to the collection, a copy adds 50 to one of these fragments. Two new ones and a copy make 2
    // + 50 / 50 = 3.
    CHECK(Artifacts::All().size() + Count(20006) / 50 + Count(20007) / 50 + Count(20008) / 50 + Count(20009) / 50 +
              Count(20010) / 50 ==
          3);
    for (const auto& [id, artifact] : Artifacts::All())
        CHECK(GetData<DataArtifactLoader>().GetArtifactBaseInfoById(artifact.ArtifactId)->ArtifactQuality == 50);
    CHECK_FALSE(MemberRelics::All().empty());

    const auto shown = RewardUtil::ReviceReward("5007&40", {});
    CHECK(shown.size() > 1);
    std::int64_t sum = 0;
    for (const RewardsDto& fragments : shown) {
        // This holds only if each kind of fragment is shown once; a kind split over two entries
        // would show less than is held.
        CHECK(Count(fragments.Id()) == fragments.GetCount());
        sum += fragments.GetCount();
    }
    CHECK(sum == 40);
    CHECK(RewardUtil::ReviceReward(RewardUtil::Read("23101&5", true, true), {}).size() == 1);
}

TEST_CASE("a refunded artifact goes as fragments, then by its stars, and itself only when that isn't enough") {
    const Player player;
    const std::string bottle = fmt::format("{}&1&Artifact", Bottle);
    Give(bottle);
    Artifacts::Change(Bottle, [](MemberArtifactInfo& artifact) {
        artifact.ArtifactStarLevel = 2;
        artifact.ArtifactLevel = 3;
        artifact.BoundTowerId = 101;
    });
    CHECK(ArtifactDataManager::GetBoundArtifactInfoByTowerId(101).ArtifactId == Bottle);
    MaterialDataManager::AddMaterialCount(BottleFragment, 60);
    // Loose fragments pay first: 60 - 50 = 10, and the artifact keeps both stars.
    Refund(bottle);
    CHECK(Count(BottleFragment) == 10);
    Refund(bottle);  // the second star was worth 40 of them
    CHECK(Count(BottleFragment) == 0);
    CHECK(Artifacts::Find(Bottle).ArtifactStarLevel == 1);
    CHECK(MemberDataManager::GetMemberCoin() == 40000);
    // No loose fragments are left, so the artifact itself is given up. More comes out of it than
    // is owed, and the rest stays with the player as fragments, star essence and coins.
    Refund(bottle);
    CHECK_FALSE(Artifacts::Has(Bottle));
    CHECK(Count(BottleFragment) == 20);
    CHECK(Count(StarEssence) > 0);
    CHECK(MemberDataManager::GetMemberCoin() > 60000);
}

TEST_CASE("each rune is one of its own, and a refund takes loose ones first") {
    const Player player;
    const auto shown = RewardUtil::ReviceReward("11012&2&Inscription#13306&2", {});
    REQUIRE(shown.size() == 4);
    CHECK(Runes::All().size() == 4);
    CHECK(shown[0].DataId != shown[1].DataId);
    int myths = 0;
    for (const auto& [id, rune] : Runes::All())
        myths +=
            InscriptionDataManager::ToMemberInscriptionDto(rune)->InscriptionQuality == InscriptionQualityEnum::Myth;
    CHECK(myths == 2);
    // DataId is the key the rune is stored under, so it picks out exactly this one among runes of
    // the same code.
    const auto worn = std::ranges::find(shown, "11012", &RewardsDto::PropCode)->DataId;
    Runes::Change(worn, [](MemberInscriptionDo& rune) { rune.IsEquipped = true; });
    // The refund names only the code, which fits the worn rune as well as a loose one.
    Refund("11012&1&Inscription");
    CHECK(Runes::All().size() == 3);
    CHECK(Runes::All().contains(worn));
    CHECK_THROWS(Give("99012&1&Inscription"));
}

TEST_CASE("random shards belong to slimes of their rarity, unless they were settled before") {
    const Player player;
    int sum = 0;
    // The 5 of 22030 bring nothing here: the sum stays at the 30 that came from 22022.
    for (const RewardsDto& shards : RewardUtil::ReviceReward("22022&30#22030&5", {}, "box")) {
        CHECK(GetData<DataTower>().GetTowerDataByMaterialId(shards.Id())->RarityLevel == "B");
        sum += Count(shards.Id());
    }
    CHECK(sum == 30);
    const auto rewards = RewardUtil::Read("22022&1#22030&5#1002&1");
    const auto settled = RewardUtil::ConvertRandomOrChooseSlimeFragmentAll(rewards, 108, "pack.7");
    CHECK(RewardUtil::ConvertRandomOrChooseSlimeFragment(rewards, 108, "pack.8").size() == settled.size() - 1);
    Grant grant(AppMetricaDataDto{});
    grant.Add(rewards);
    // From here on the grant takes its random shards as dealt with, so both shard rewards drop out
    // of Commit and only the coin is given.
    grant.SettleShards();
    CHECK(RewardUtil::ToConfigStr(grant.Commit()) == "1002&1&Material");
}

TEST_CASE("the lifetime card brings its gems along, and a refund takes both") {
    const Player player;
    // The card's gems are shown as an entry of their own and not merged with the 10 asked for; the
    // stock gets 10 + 5400 = 5410.
    CHECK(Give("9009&1#1001&10") == "1001&10&Material#1001&5400&Material#9009&1&Material");
    CHECK(Count(gem) == 5410);
    CHECK(LifetimeSupplyCardController::IsCardValid());
    Refund("9009&1");
    // The card is already gone, so this one must not take the 5400 gems a second time.
    Refund("9009&1");
    CHECK(Count(gem) == 10);
    CHECK_FALSE(LifetimeSupplyCardController::IsCardValid());
}
