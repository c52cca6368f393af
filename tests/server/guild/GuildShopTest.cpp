/*
 * Checks what a guild member can buy, donate and earn, by sending requests and comparing the
 * balances before and after. A member is a server of its own with a fixed clock and a player who
 * is already in a guild, so each test starts with the same state. The helpers are static because
 * requests go to the running server for the signed-in player. Moving the clock to another day or
 * week is how the tests see limits begin again.
 */
#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "net/guild/GuildApi.h"
#include "net/guild/GuildTaskApi.h"

using namespace kelvrax;

namespace {

// The order in the constructor matters: the clock is set before the player signs in, and joining
// needs somebody who is signed in.
struct Member : TestServer {
    Member() {
        (*this)->SetTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
        SignIn("ann");
        Ask(GuildApi::RandomJoinGuild);
    }
    static void Give(int material, int count) {
        Ask(MaterialRemoteApi::ChangeMaterials, ToChange(material, count, "gift"));
    }
    // The balance is read from the server anew, so it can confirm what another answer claims.
    static std::int64_t Has(int material) {
        return Ask(MaterialRemoteApi::Gets, {"7", {"mt." + std::to_string(material)}})->at(0).leftCount;
    }
};

}  // namespace

TEST_CASE("The guild's shop takes its own price, whatever the buyer says, and gives no more than its limit") {
    Member member;
    Member::Give(3024, 1000);
    const auto buy = [](int count) {
        // The request carries a discount of the buyer's own, which the server has to ignore.
        return Member::Ask(GuildApi::PurchaseShopItem, {.ShopId = 1, .PurchaseCount = count, .Discount = 0.001});
    };
    const auto bought = buy(2);
    CHECK(bought->purchaseCount == 2);
    // Two pieces cost at least 216 coins. With the discount that was sent they would cost about
    // 0.2.
    CHECK(1000 - bought->guildCoins >= 2 * 108);
    CHECK(Member::Has(3024) == bought->guildCoins);
    CHECK(buy(2).Code() != 0);
    // A negative count times a price would pay coins out instead of taking them.
    CHECK(buy(-5).Code() != 0);
    CHECK(Member::Ask(GuildApi::PurchaseShopItem, {.ShopId = 13, .PurchaseCount = 1}).Code() == GuildCode::NotAllowed);
    // This is the Monday of the next week. Two were bought and two more refused, so three at once
    // show that the count has begun again.
    member->SetTime(DateTimeUtility::Parse("2026-05-11 12:00:00"));
    CHECK(buy(3)->purchaseCount == 3);
}

TEST_CASE("A slime of the guild's shop is sold again and again, one at a time, and paid each time") {
    constexpr int Jack = 14, Coins = 3024;
    Member member;
    member->SetTime(DateTimeUtility::Parse("2026-11-04 12:00:00"));  // by now the guild is large enough
    Member::Give(Coins, 100'000);
    // The item's number is a constant expression, so the lambda can use it without a capture.
    const auto buy = [](int count) {
        return Member::Ask(GuildApi::PurchaseShopItem, {.ShopId = Jack, .PurchaseCount = count});
    };
    // The second visit is an hour after the first purchase and the third one a week later, so
    // neither a purchase just made nor a new week may change what is on offer.
    for (const char* day : {"2026-11-04 12:00:00", "2026-11-04 13:00:00", "2026-11-11 12:00:00"}) {
        CAPTURE(day);
        member->SetTime(DateTimeUtility::Parse(day));
        const auto shop = Member::Ask(GuildApi::GetShopConfigsWithPurchaseCount);
        const auto goods = std::ranges::find(shop->shopList, Jack, &GuildShopInfoDto::id);
        // One piece is left on each visit, also right after one was bought.
        CHECK(goods->limitNum - goods->purchaseCount == 1);
        CHECK(buy(2).Code() != 0);
        const std::int64_t before = Member::Has(Coins);
        REQUIRE(buy(1));
        // More than half of the listed price must be gone, which leaves room for a discount but
        // not for a free piece.
        CHECK(before - Member::Has(Coins) > goods->price / 2);
    }
}

TEST_CASE("Members give once for nothing, then for gems, and five times a day at most") {
    Member member;
    Member::Give(1001, 160);
    const auto give = [](int count) { return Member::Ask(GuildApi::DonateToGuild, {.donateNum = count}); };
    CHECK(give(1)->donationsCount == 1);
    // The first donation of the day is free, so the gems are untouched.
    CHECK(Member::Has(1001) == 160);
    const auto paid = give(3);
    // The next three cost 150 gems together, and four donations at 100 coins make 400.
    CHECK(Member::Has(1001) == 10);
    CHECK(paid->memberGuildCoins == 400);
    CHECK(paid->memberContribution == 400);
    CHECK(give(1).Code() != 0);  // too dear
    // Four are done, so two more would make six. The daily limit is tested before the price, as 10
    // gems wouldn't pay for these either.
    CHECK(give(2).Code() == GuildCode::DonationsDone);
    std::int64_t coins = 400;
    // The days are 7, 6 and 7 May. With 10 gems left each donation must be a free one, so a change
    // of date in either direction starts a new day.
    for (const int day : {1, -1, 1}) {  // the clock was ahead once
        member->SetTime(member->Now() + std::chrono::days(day));
        CHECK(give(1)->memberGuildCoins == (coins += 100));
    }
}

TEST_CASE("A step towards a guild's quest counts once, and its reward and its chest come once") {
    const Member member;
    const auto panel = *Member::Ask(GuildTaskApi::GetGuildQuestPanel, {.taskCategory = "GuildQuest"});
    const std::int64_t week = *panel.weekCycleId;
    // Sends a batch of one entry and returns the panel after it. The entry takes progress before
    // step, the other way round than the parameters here.
    const auto count = [week](const char* kind, int step, int progress) {
        const AddQuestProgressReqDto ask{week, "GuildQuest", {{progress, step, kind}}};
        return *Member::Ask(GuildTaskApi::ReportGuildQuestProgressBatch, ask);
    };
    // Returns a copy, because the panel passed in is often a temporary that ends with the
    // statement. The quest must be in the list.
    const auto quest = [](const GuildQuestPanelResp& now, std::int64_t id) {
        return *std::ranges::find(now.taskList, id, &MiniGameGuildTaskResp::settingTaskId);
    };
    // The same step is reported twice: the condition stays at 40 instead of 80. Step 2 is new, and
    // its 40 complete the quest.
    count("GuildQuestTotalKillBosses", 1, 40);
    CHECK(quest(count("GuildQuestTotalKillBosses", 1, 40), 9001).condition == 40);
    CHECK(quest(count("GuildQuestTotalKillBosses", 2, 40), 9001).status == QuestStatus::Reached);

    const auto claim = [week](std::vector<std::int64_t> quests) {
        return Member::Ask(GuildTaskApi::ClaimGuildQuestTaskReward, {week, "GuildQuest", std::move(quests), {}});
    };
    // One quest that isn't reached refuses the whole claim. Nothing is taken for 9001, which is
    // claimed on its own next.
    CHECK(claim({9001, 9002}).Code() != 0);
    const auto claimed = claim({9001});
    CHECK(quest(*claimed, 9001).status == QuestStatus::Claimed);
    CHECK(*claimed->extraReward == 10);
    CHECK(claim({9001}).Code() != 0);
    const std::int64_t chest = *panel.extraRewardDtoList.front().chestId;
    CHECK(Member::Ask(GuildTaskApi::ClaimGuildQuestChestReward, {"GuildQuest", week, {chest}, {}}).Code() != 0);
    // Step 1 was used for another kind before and still counts here, so steps are told apart by
    // kind.
    count("GuildQuestTotalBossChallenge", 1, 8);
    count("GuildQuestTotalUseGem", 1, 1000);
    CHECK(claim({9002, 9005}));
    // The coins are read before the chest is opened, so these 50 come from the three quests.
    CHECK(Member::Has(3024) == 50);
    CHECK(Member::Ask(GuildTaskApi::ClaimGuildQuestChestReward, {"GuildQuest", week, {chest}, {}}));
    CHECK(Member::Ask(GuildTaskApi::ClaimGuildQuestChestReward, {"GuildQuest", week, {chest}, {}}).Code() != 0);
}
