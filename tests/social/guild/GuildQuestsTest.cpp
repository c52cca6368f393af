/*
 * Plays guild quests through a signed-in player against a test server and reads the outcome from
 * the panel that GuildTaskController holds. Joining takes the same road in nearly all cases: the
 * server is asked for a guild, GuildControl enters it, and JoinGuildEventArgs is fired. Progress
 * arrives later, so the cases poll with SignedIn::Comes before they go on. The panel and the clock
 * are shared state, which some cases alter by hand to reach a new week.
 */
#include "social/guild/quests/GuildQuests.h"

#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Launched.h"
#include "data/player/Collection.h"
#include "data/player/Value.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/CrossDayComponent.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "heroes/SignedIn.h"
#include "server/Calendar.h"
#include "social/guild/GuildEntry.h"

using namespace kelvrax;

namespace {

// Builds a condition for SignedIn::Comes to poll. The count is captured by value, because the
// condition outlives this call, and a panel that isn't there yet reads as "not yet".
std::function<bool()> HaveCounted(std::int64_t gifts) {
    return [gifts] {
        constexpr std::int64_t Gifts = 9007;
        const auto& panel = GuildTaskController::Instance().panel;
        return panel && std::ranges::any_of(panel->taskList, [gifts](const MiniGameGuildTaskResp& quest) {
                   return quest.settingTaskId == Gifts && quest.condition == gifts;
               });
    };
}

}  // namespace

TEST_CASE("Guild quests count from the day on which a player joins, and from the first deed of a new week") {
    SignedIn player;
    const auto go = [&player](DateTime time) {
        player.server->SetTime(time);
        // The server and the game keep separate clocks, so both are moved before CrossDayComponent
        // compares days.
        ServerTimeComponent::SetServerTime(time);
        CrossDayComponent::Instance().Update();
    };
    const DateTime monday = server::Calendar::Get().Moment("next week", player.server->Now());
    // Two hours before the week's border, so that the join and the first two gifts belong to the
    // old week.
    go(monday - std::chrono::hours(2));
    RunStartSteps();
    const auto joined = TestServer::Ask(GuildApi::RandomJoinGuild);
    REQUIRE(joined->guildDetail);
    GuildControl::Enter(*joined->guildDetail);
    FireNow(JoinGuildEventArgs{*joined->guildDetail});
    REQUIRE(SignedIn::Comes(HaveCounted(0)));
    Did(Deed::GuildDonation, 2);
    CHECK(SignedIn::Comes(HaveCounted(2)));

    // Crossing the border must bring the count from 2 back to 0. The three gifts that follow then
    // read 3, where a count that ran on would read 5.
    go(monday + std::chrono::seconds(10));
    REQUIRE(SignedIn::Comes(HaveCounted(0)));
    Did(Deed::GuildDonation, 3);
    CHECK(SignedIn::Comes(HaveCounted(3)));
    ServerTimeComponent::Reset();
}

TEST_CASE("Whom a guild has let in meanwhile has its quests on the way into the hall") {
    const SignedIn player;
    MemberDataManager::AddMemberUnlockModelRecord("51");
    // Only the server hears of this join: neither GuildControl::Enter nor the event runs here, so
    // EnterGuild has to find out by itself.
    REQUIRE(TestServer::Ask(GuildApi::RandomJoinGuild));
    EnterGuild();
    CHECK(SignedIn::Comes(HaveCounted(0)));
}

TEST_CASE("What is done for the guild while the player's file can't be written counts later, also in a new week") {
    FaultyDisk disk;
    const SignedIn player;
    RunStartSteps();
    Value<std::int64_t>{"guild.quest.cycle"}.Set(1);
    // Progress left under cycle 1, so that the join below has an old cycle to replace. The new
    // count must still start at 0.
    Collection<RemoteTaskRecord>::Add({{}, 1, "GuildQuest", "GuildQuestGuildDonate", 5, 1});
    const auto joined = TestServer::Ask(GuildApi::RandomJoinGuild);
    GuildControl::Enter(*joined->guildDetail);
    // The disk fills up after the guild is entered and before the event, so the start of the new
    // cycle already meets failing writes.
    disk.Set(FaultyDisk::Full);
    FireNow(JoinGuildEventArgs{*joined->guildDetail});
    REQUIRE(SignedIn::Comes(HaveCounted(0)));
    GuildTaskController::ReportDeepRetry();
    GuildTaskController::ReportGuildQuestProgress("GuildQuestGuildDonate", 1);
    disk.Set(FaultyDisk::None);
    // The first report came while nothing could be written, this one after. A result of 2 shows
    // that the earlier one was kept.
    GuildTaskController::ReportGuildQuestProgress("GuildQuestGuildDonate", 1);
    CHECK(SignedIn::Comes(HaveCounted(2)));
}

TEST_CASE("What several of the guild's quests bring is shown together, each good once") {
    const SignedIn player;
    RunStartSteps();
    const auto joined = TestServer::Ask(GuildApi::RandomJoinGuild);
    GuildControl::Enter(*joined->guildDetail);
    FireNow(JoinGuildEventArgs{*joined->guildDetail});
    REQUIRE(SignedIn::Comes(HaveCounted(0)));
    // These amounts bring exactly two quests to Reached, so the single claim below has two rewards
    // to merge.
    Did(Deed::GuildDonation, 10);
    Did(Deed::BossChallenge, 8);
    REQUIRE(SignedIn::Comes([] {
        return std::ranges::count(GuildTaskController::Instance().panel->taskList, QuestStatus::Reached,
                                  &MiniGameGuildTaskResp::status) == 2;
    }));
    OpenUIForm(EnumUIForm::GuildQuest);
    Tap(SignedIn::Part(EnumUIForm::GuildQuest, "listView").Child(0), "btnClaim");
    REQUIRE(SignedIn::Comes([] { return HasUIForm(EnumUIForm::CongratulateCommon); }));
    // Gives the list time to fill, since goods shown twice might only appear after the form
    // itself.
    SignedIn::Frames(20);
    CHECK(SignedIn::Part(EnumUIForm::CongratulateCommon, "objList").ChildCount() == 2);  // coins and shards
}

TEST_CASE("Who opens a chest of the guild's quests when their week is over reads so, and sees those of the new one") {
    const SignedIn player;
    RunStartSteps();
    const auto joined = TestServer::Ask(GuildApi::RandomJoinGuild);
    GuildControl::Enter(*joined->guildDetail);
    FireNow(JoinGuildEventArgs{*joined->guildDetail});
    REQUIRE(SignedIn::Comes(HaveCounted(0)));
    // Looks the chest up anew at every call, because the panel may be replaced when the new week
    // is loaded and a kept reference would then dangle. Returning a reference also lets the line
    // below write into the panel.
    const auto chest = []() -> auto& {
        return GuildTaskController::Instance().panel->extraRewardDtoList.front();
    };
    chest().status = QuestStatus::Reached;
    // Only the game's copy is set one cycle back, so it offers a chest of a week that the server
    // no longer runs.
    --*GuildTaskController::Instance().panel->weekCycleId;
    OpenUIForm(EnumUIForm::GuildQuest);
    SignedIn::Part(EnumUIForm::GuildQuest, "extraBoxes").Child(0).Get<Button>()->Click();
    REQUIRE(SignedIn::Comes([] { return HasUIForm(EnumUIForm::UITip); }));
    CHECK(SignedIn::Text(EnumUIForm::UITip, "_textTip") ==
          engine::Texts::Get("Tip/The task status is outdated, please recheck it."));
    // The status was set to Reached by hand above, so Going can only come from a renewed panel.
    CHECK(SignedIn::Comes([&] { return chest().status == QuestStatus::Going; }));
}
