/*
 * Follows rewards from their text through reading, merging and granting to what is stored, shown
 * and recorded. A Grant collects rewards together with the caller's own changes and applies them
 * in Commit. SurpriseRewards is a kind of reward made for these tests, with which they can break a
 * grant at a chosen moment. OpenCodes lists the recorded changes, whose codes tell a repeat from
 * something new.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/Collection.h"
#include "data/player/MemberCoins.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/tables/GameTables.h"

using namespace kelvrax;
using namespace kelvrax::EnumMaterial;

namespace {

// Turns into two keys. Number 13 breaks while it is given.
class SurpriseRewards final : public RewardKind {
public:
    bool Takes(const RewardsDto& reward) const override { return reward.PropCategory == "TestSurprise"; }
    void Complete(RewardsDto& reward) const override {
        // This already fails while a text is read, before there is a grant.
        if (reward.Id() == 404) throw std::invalid_argument("no such surprise");
    }
    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope& scope) const override {
        scope.AddMaterial(GoldKey, 2 * reward.GetCount(), reward.UniqCode);
        // Thrown only after the keys were added, so that a failing grant has something to undo.
        if (reward.Id() == 13) throw std::runtime_error("broken");
        // The keys are returned as what is shown, so the surprise itself doesn't appear among the
        // rewards.
        return {RewardUtil::GetMaterialReward(GoldKey, 2 * reward.GetCount())};
    }
};
// Makes the category known to the reward code. An unknown one, such as "Nobody" below, is read as
// a material.
REGISTER_INSTANCE(RewardKind, SurpriseRewards);

std::string Text(const std::vector<RewardsDto>& rewards) {
    return RewardUtil::ToConfigStr(rewards);
}

// Gives "asset code" pairs in the order of the records' ids, which the cases compare as a whole
// list, so order matters too.
std::vector<std::string> OpenCodes() {
    std::vector<std::string> codes;
    for (const auto& [id, change] : Collection<AssetChangeHisDto>::All())
        codes.push_back(change.assetCode + " " + change.uniqueCode);
    return codes;
}

}  // namespace

TEST_CASE("reward texts are read with all their forms, and what can't be read is an error") {
    LoadGameTables();
    // Each pair holds a text and how it is written after reading. Without a category 4012 turns
    // into 84012, while any stated one, even an unknown one, keeps the number. A fourth field of 0
    // drops the reward. Blanks, a plus sign and an "&" at the end do no harm.
    const std::pair<const char*, const char*> texts[] = {
        {"", ""},
        {"  ", ""},
        {"1002&500", "1002&500&Material"},
        {"0042&1&TestSurprise#1002&1", "0042&1&TestSurprise#1002&1&Material"},
        {"4012&3", "84012&3&Material"},
        {"4012&3&TestSurprise", "4012&3&TestSurprise"},
        {"1002&5&TestSurprise&100", "1002&5&Material"},
        {"1002&5&Material&0", ""},
        {"1002&5&", "1002&5&Material"},
        {"4012&5&Nobody", "4012&5&Material"},
        {" 1002 & +5 ", "1002&5&Material"},
        {"999999999&1#7&1&Artifact#1002&1", "999999999&1&Material#7&1&Artifact#1002&1&Material"},
    };
    for (const auto& [text, read] : texts) {
        CAPTURE(std::string(text));
        CHECK(Text(RewardUtil::Read(text, false)) == read);
    }
    // A count that is absent or empty, an id that is no number, a "#" with nothing behind it, and
    // ids that their category refuses.
    for (const char* text : {"1002", "x&1", "1002&", "1002&1#", "7&1&Slime", "404&1&TestSurprise"}) {
        CAPTURE(std::string(text));
        CHECK_THROWS(RewardUtil::Read(text));
    }
    // ParseRewards is more lenient than Read: it skips "x&1" and the empty entry instead of
    // throwing, and ignores the category.
    CHECK(RewardUtil::ParseRewards("7&2#x&1##8&3&Slime") == std::vector<std::pair<int, int>>{{7, 2}, {8, 3}});
}

TEST_CASE("rewards of the same thing are put together, counts beyond 32 bits too") {
    LoadGameTables();
    std::vector<RewardsDto> rewards = RewardUtil::Read("1002&2000000000#4002&1#1002&2000000000");
    rewards = RewardUtil::MergeRewards(rewards);
    REQUIRE(rewards.size() == 2);
    // The order after merging isn't promised, so the coins are looked up by their code.
    const RewardsDto& coins = rewards[0].PropCode == "1002" ? rewards[0] : rewards[1];
    CHECK(coins.GetCount() == 4000000000);
    // Num stops at the largest 32-bit number, so the full 4,000,000,000 can only be had from
    // GetCount.
    CHECK(coins.Num == INT32_MAX);
}

TEST_CASE("a grant gives all of its rewards together with the caller's record, or nothing") {
    const Player player;
    const Value<bool> claimed{"test.claimed"};
    const auto claim = [&](const char* rewards) {
        Grant grant({.Source = "test"}, "claim.1");
        grant.Add(RewardUtil::Read(rewards));
        // Runs as part of the commit, so the flag is undone together with the rewards when one of
        // them fails.
        grant.With([&] { claimed.Set(true); });
        return Text(grant.Commit());
    };
    // Number 13 fails when the 500 coins and two keys are already on their way; none of it may
    // remain.
    CHECK_THROWS(claim("1002&500#13&1&TestSurprise"));
    CHECK_THROWS(claim("1002&500#999999999&1"));
    CHECK(MemberDataManager::GetMemberCoin() == 0);
    CHECK(MaterialDataManager::GetMaterialCount(GoldKey) == 0);
    CHECK_FALSE(claimed.Get());

    const std::string shown = claim("1002&500#1&3&TestSurprise#1001&20");
    CHECK(shown.find("4002&6&Material") != std::string::npos);
    CHECK(shown.find("TestSurprise") == std::string::npos);
    CHECK(MemberDataManager::GetMemberCoin() == 500);
    CHECK(MaterialDataManager::GetMaterialCount(GoldKey) == 6);
    CHECK(MaterialDataManager::GetMaterialCount(gem) == 20);
    CHECK(claimed.Get());
    // Only the gems are recorded; the coins and the keys of the same grant leave nothing here.
    CHECK(OpenCodes() == std::vector<std::string>{"mt.1001 claim.1"});
}

TEST_CASE("whoever has as much as can be counted keeps it") {
    const Player player;
    // The second round adds the largest counts to stocks that are already full, which must stay as
    // they are instead of overflowing into negative numbers.
    for (int i = 0; i < 2; ++i) {
        RewardUtil::ReviceReward("1002&9223372036854775807#4002&2147483647#1001&2147483647", {});
        CHECK(MemberDataManager::GetMemberCoin() == INT64_MAX);
        CHECK(MaterialDataManager::GetMaterialCount(GoldKey) == INT32_MAX);
        CHECK(MaterialDataManager::GetMaterialCount(gem) == INT32_MAX);
    }
}

TEST_CASE("the server can tell every change of one grant from a repeat") {
    const Player player;
    RewardUtil::ReviceReward("1001&1#1001&2#3027&1", {}, "daily.7");
    // Repeats are numbered for each asset separately: the second change of mt.1001 gets ".2",
    // while mt.3027 can keep the plain code.
    CHECK(OpenCodes() == std::vector<std::string>{"mt.1001 daily.7", "mt.1001 daily.7.2", "mt.3027 daily.7"});
    RewardUtil::ReviceReward("3027&0", {}, "none");  // stands for one
    CHECK(Collection<AssetChangeHisDto>::All().rbegin()->second.changedCount == 1);
    GrantScope scope({});
    scope.AddMaterial(gem, 1, "x");
    scope.AddMaterial(gem, 1, "x");
    CHECK(OpenCodes().back() == "mt.1001 x.2");
    CHECK(RewardUtil::GetUniqCode("box") == "box.1");
    CHECK(RewardUtil::GetUniqCode("box") == "box.2");
}

TEST_CASE("two grants of one transaction don't pass for a repeat, and later ones do") {
    const Player player;
    Grant outer(AppMetricaDataDto{}, "claim.1");
    outer.Add(gem, 10);
    // The inner grant runs inside the commit of the outer one and uses the same code, so one of
    // the two gem changes has to be numbered.
    outer.With([] { RewardUtil::ReviceReward("1001&5", {}, "claim.1"); });
    outer.Commit();
    // Outside that transaction the plain code comes back, so this grant can be recognised as a
    // repeat of the first.
    RewardUtil::ReviceReward("1001&10", {}, "claim.1");
    CHECK(OpenCodes() == std::vector<std::string>{"mt.1001 claim.1", "mt.1001 claim.1.2", "mt.1001 claim.1"});
}

TEST_CASE("an exchange is stored once, and the server gets it with what it keeps of the goods") {
    const Player player;
    ExchangeRecordDto exchange;
    exchange.exchangeId = "bag.7";
    exchange.sourceItem = "1001";
    // Both rounds use the same exchangeId, which is why only one exchange record remains.
    for (int i = 0; i < 2; ++i) {
        Grant grant(AppMetricaDataDto{}, "bag");
        grant.Add(gem, 10);
        grant.Add(GoldKey, 1);
        grant.Exchange(exchange);
        grant.Commit();
    }
    CHECK(Collection<ExchangeRecordDto>::All().size() == 1);
    const auto& changes = Collection<AssetChangeHisDto>::All();
    REQUIRE_FALSE(changes.empty());
    CHECK(changes.begin()->second.exchangeId == "bag.7");
    CHECK(changes.begin()->second.exchangeDto->sourceItem == "1001");
}

TEST_CASE("the analytics name rewards in one line, and count each once") {
    LoadGameTables();
    // The two gem entries add up to 60 + 5 = 65, although another reward stands between them.
    CHECK(MaterialDataManager::GetRewardStr(RewardUtil::Read("1001&60#1007&2#1001&5#108&1&Slime", false)) ==
          "hard:65/soft_1h:2/slime_108:1");
    const Player player;
    MaterialDataManager::AddMaterialCount(UpgradeCrystal, 7);
    // A count of 0 is left out of the backpack text altogether.
    MaterialDataManager::AddMaterialCount(GoldKey, 0);
    MaterialDataManager::AddMaterialCount(SlimeSkinShard, 2);  // the server hasn't heard of them
    CHECK(MaterialDataManager::getBackPack() == "shard_currency:7/skin_shard:2");
}

TEST_CASE("relics are shown behind their blessings, also where a summoning brought fewer of these") {
    LoadGameTables();
    const auto relics = RewardUtil::Read("1002&1#1001&2", false);
    // There is one blessing for two relics, and the second relic must not get lost for want of a
    // partner.
    const auto shown = RewardUtil::BuildRelicSummonRewardsWithBless({5}, relics);
    CHECK(RewardUtil::ToConfigStr(shown) == "0&5&Material#1002&1&Material#1001&2&Material");
    CHECK_FALSE(TowerSkinApi::SkinIn(shown.front()));  // it has a picture of its own
}
