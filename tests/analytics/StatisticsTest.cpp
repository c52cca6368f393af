/*
 * Checks what Statistics passes on: first directly, with accounts that change between calls, then
 * through a game that is started and given rewards. Told collects the lines, and the tests look
 * them up by event name. The last part leaves Told aside and reads a line back from the file in
 * the save folder.
 */
#include "framework/Statistics.h"

#include <doctest/doctest.h>

#include <fstream>

#include "Launched.h"
#include "Told.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/device/Device.h"

using namespace kelvrax;

TEST_CASE("The statistics hear nothing before somebody has signed in, and then of the account that plays") {
    Told told;
    Statistics::AfterSignIn("first", "");
    Statistics::Track("a", {});
    // An empty account replaces nobody: b, tracked after this, still belongs to first.
    Statistics::AfterSignIn("", "Nobody");
    Statistics::Track("b", {});
    Statistics::AfterSignIn("second", "Ann");
    Statistics::Paid(19.99, "7", "gems");
    CHECK(told.Last("b").account == "first");
    // Signed in without a name, so the account stands in for it.
    CHECK(told.All("$register")[0].Text("name") == "first");
    CHECK(told.Last("$PayEvent").account == "second");
    // The amount is told in hundredths: 19.99 becomes 1999.
    CHECK(told.Last("$PayEvent").Number("pay_amount") == 1999);
}

TEST_CASE("Who signs in, what they gain and what they own reaches the statistics, also as lines of a file") {
    Told told;
    Launched game;
    REQUIRE(game.ComesHome());
    CHECK(told.All("$AppLogin").size() == 1);
    CHECK(told.All("$user_set")[0].Text("stage_normal_max") == "1-0");

    const auto give = [&](const char* rewards, const AppMetricaDataDto& from) {
        // Cleared before each reward, so that Last and All speak of this one and an empty result
        // proves that it wasn't told.
        told.lines.clear();
        RewardUtil::ReviceReward(rewards, from);
        engine::Events::Dispatch();
    };
    give("1001&50", {.Source = "daily_task", .ItemId = "QuestBox"});
    CHECK(told.Last("hard_currency").Text("item_id") == "quest_box");
    CHECK(told.Last("hard_currency").Number("gem_earned") >= 50);
    CHECK(told.Last("item_get").Text("source_type") == "quest");
    // The item names two goods with their counts; for soft currency the name soft is left, without
    // its 4.
    give("1002&500", {.Source = "gem_shop", .ItemId = "hard:3/soft:4"});
    CHECK(told.Last("soft_currency").Text("item_id") == "soft");
    CHECK(told.Last("soft_currency").Number("soft_earned") >= 500);
    CHECK(told.Last("item_get").Text("source_type") == "buy");
    give("1002&500", {.Source = "reset_talent"});  // what talents had cost was earned before
    CHECK(told.All("soft_currency").empty());
    give("4010&3", {.Source = "slime_town", .ItemId = "slime_town"});
    CHECK(told.Last("village_currency").Text("item_id") == "magic_crystal");
    give("4005&2", {.Source = "shop", .ItemId = "name:2", .Type = "valor_coin"});  // coins go by what they paid for
    CHECK(told.Last("item_flow").Text("item_id") == "name:2");
    // A refund still counts as items got, 3 of them, but not as a flow of coins.
    give("4005&3", {.Action = "refund"});
    CHECK(told.All("item_flow").empty());
    CHECK(told.Last("item_get").Number("count") == 3);

    // The build counts as a development one just while StartFromDeployment runs. The line tracked
    // afterwards still lands in the file, so the choice is made at that call.
    engine::Device::SetDevelopmentBuild(true);
    Statistics::StartFromDeployment();
    engine::Device::SetDevelopmentBuild(false);
    Statistics::Track("line", {{"text", "a \"b\""}, {"share", 0.5}, {"flag", true}});
    std::ifstream file(engine::SaveFolder::Get() / "statistics.jsonl");
    std::string line;
    std::getline(file, line);
    CHECK(line.ends_with(R"("values":{"text":"a \"b\"","share":0.5,"flag":true}})"));
}
