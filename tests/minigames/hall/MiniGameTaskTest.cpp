/*
 * Follows golf's quests through its week, for the player and for the guild. A deed is reported
 * with Did and counted when the events are dispatched, so Do does both. Quest reads the progress
 * of one kind, and Claim takes what is ready and tells how many clubs came. Guild quests live at
 * the server instead: they have to be loaded before they are read or claimed, and donations are
 * sent as requests.
 */
#include "data/TaskEnums.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "minigames/hall/GamePlayer.h"
#include "minigames/hall/MiniGameTaskController.h"
#include "net/guild/GuildApi.h"
#include "net/minigames/MiniGameTaskApi.h"
#include "ui/ItemView.h"

using namespace kelvrax;

namespace {

struct Golfer : GamePlayer {
    Golfer() : GamePlayer("2026-04-27 12:00:00") {  // the first day of golf
        // Record 60 opens golf to the player; without it no deed counts for golf's quests, as the
        // second test shows.
        MemberDataManager::AddMemberUnlockModelRecord("60");
        TaskComponent::Instance();
        Do(Deed::Login);
    }
    // Moving the clock alone is no login, so each new day reports one.
    void Day(const std::string& time) {
        At(time);
        Do(Deed::Login);
    }
    static void Do(Deed deed, int count = 1) {
        Did(deed, count);
        engine::Events::Dispatch();
    }
    static QuestDto Quest(std::string_view kind) {
        for (const QuestDto& quest : MiniGameTaskController::GetMiniGameDailyTask(golf))
            if (quest.TaskEnum == kind) return quest;
        // -1 tells a quest that isn't on today's list from one that is there with no progress.
        return {.NowCondition = -1};
    }
    static int Clubs() { return MaterialDataManager::GetMaterialCount(EnumMaterial::GolfClubs); }
    static int Claim() {
        // The gain is measured, so clubs from earlier claims don't matter.
        const int before = Clubs();
        QuestController::ClaimAll(golf.Quests());
        return Clubs() - before;
    }
    static inline const MiniGame& golf = MiniGame::Get("golf");
};

}  // namespace

TEST_CASE("Each day a game has other quests, and days with a login add up to its end") {
    Golfer player;
    CHECK(MiniGameTaskController::GetMiniGameDailyTask(player.golf).front().TaskEnum == "GolfLoginDays");
    Golfer::Do(Deed::BossChallenge, 2);
    // Two finished quests count here, not two bosses: the login is one, both bosses together are
    // the other.
    CHECK(Golfer::Quest("GolfFinishTaskNum").NowCondition == 2);  // the day's login and the bosses
    CHECK(Golfer::Claim() == 6);
    CHECK(Golfer::Claim() == 0);
    CHECK(Golfer::Quest("GolfTotalForge").NowCondition == -1);  // of the third day
    for (int day = 28; day <= 30; ++day) player.Day(fmt::format("2026-04-{} 08:00:00", day));
    // The quests come round every three days: April 30 is the fourth day and shows those of the
    // first, with the count at zero again.
    CHECK(Golfer::Quest("GolfBossChallenge").NowCondition == 0);  // the first day's again
    for (int day = 1; day <= 3; ++day) player.Day(fmt::format("2026-05-0{} 08:00:00", day));
    // April 27 to 30 are four logins and May 1 to 3 three more.
    CHECK(Golfer::Quest("GolfLoginDays").NowCondition == 7);
    player.Day("2026-05-04 06:00:00");  // golf has ended, and what was done can still be taken
    Golfer::Do(Deed::Travel, 3);
    // Golf still closes, but new deeds no longer count, while finished quests can be claimed.
    CHECK(Golfer::Quest("GolfTotalTravelTimes").NowCondition == 0);
    CHECK(Golfer::Claim() == 13);
    player.Day("2026-05-25 12:00:00");  // the next one
    CHECK(Golfer::Quest("GolfLoginDays").NowCondition == 1);
}

TEST_CASE(
    "Whoever has no golf yet counts nothing for it; the day's login counts once it opens, donations on coming in") {
    Golfer player;
    MemberDataManager::delUnlockRecord("60");
    player.Day("2026-04-30 12:00:00");
    GamePlayer::Own(EnumMaterial::gem, 1000);
    REQUIRE(Golfer::Ask(GuildApi::CreateGuild, {.Name = "Night Watch", .Logo = "1_2_3", .JoinType = "free"}));
    // The server learns of the donation from this request, the game from the deed below. That is
    // why entering golf can make up for it later.
    REQUIRE(Golfer::Ask(GuildApi::DonateToGuild, {.donateNum = 1}));
    Golfer::Do(Deed::GuildDonation);
    CHECK(Golfer::Quest("GolfGuildDonate").NowCondition == 0);
    CHECK(Golfer::Quest("GolfDailyLogin").NowCondition == 0);
    MemberDataManager::AddMemberUnlockModelRecord("60");
    for (int frame = 0; frame < 2; ++frame) engine::Events::Dispatch();
    CHECK(Golfer::Quest("GolfDailyLogin").NowCondition == 1);
    // Opening golf brought the login alone. The donation counts only now, after the game has been
    // entered.
    GamePlayer::Enter("golf");
    engine::Events::Dispatch();
    CHECK(Golfer::Quest("GolfGuildDonate").NowCondition == 1);
}

TEST_CASE("A guild's donations of golf's week bring clubs to each member, once") {
    Golfer player;
    const auto load = [] {
        int code = -1;
        // The address of the result is a parameter, because a coroutine's frame keeps parameters
        // but not what a lambda captures.
        const auto ask = [](int* to) -> engine::Task<> {
            *to = co_await MiniGameTaskController::RefreshGuildTaskInfo(Golfer::golf);
        };
        GamePlayer::Run(ask(&code));
        CHECK(code == 0);
        // A copy is returned, so a list that was loaded earlier keeps its old state when the next
        // load comes.
        return *MiniGameTaskController::Instance().GuildTasks;
    };
    const auto claim = [](const MiniGameGuildTaskResp& task) {
        const int before = Golfer::Clubs();
        const auto take = [](MiniGameGuildTaskResp which) -> engine::Task<> {
            co_await MiniGameTaskController::ReceiveGuildRewards(Golfer::golf, which);
        };
        GamePlayer::Run(take(task));
        return Golfer::Clubs() - before;
    };
    CHECK(load().guildStatus == 1);
    GamePlayer::Own(EnumMaterial::gem, 5000);
    REQUIRE(Golfer::Ask(GuildApi::CreateGuild, {.Name = "Night Watch", .Logo = "1_2_3", .JoinType = "free"}));
    for (const char* day : {"04-28", "04-29", "04-30", "05-01", "05-02", "05-03"}) {
        player.At(fmt::format("2026-{} 23:00:00", day));
        // Six days with five donations each make the 30 that the last check finds.
        CHECK(Golfer::Ask(GuildApi::DonateToGuild, {.donateNum = 5}));
    }
    const std::vector<MiniGameGuildTaskResp> tasks = load().guildTasks;
    REQUIRE(tasks.size() == 3);
    REQUIRE(tasks.front().status == QuestStatus::Reached);
    CHECK(MiniGameTaskController::CanReceiveRewardsTaskByGuild());
    CHECK(claim(tasks.front()) == 2);
    // The copy still says that the quest is reached, yet claiming it a second time brings nothing.
    CHECK(claim(tasks.front()) == 0);
    const auto leadsOn = [] {
        const EnumUIForm page = MiniGame::Id("GolfTask");
        REQUIRE(OpenUIForm(page));
        const auto rows = GetUIForm(page)->Find<List<MiniGameGuildTaskResp>>("guildTaskParent")->Views();
        // The second row is looked at, a quest that nobody has claimed. The page is closed again,
        // so that the next call builds it from new data.
        const bool leads = rows.at(1)->Find<engine::Node>("goNowBtn")->Active();
        GetUIForm(page)->Close();
        return leads;
    };
    CHECK(leadsOn());
    player.At("2026-05-04 06:00:00");  // another week, but this one still counts
    CHECK(load().guildTasks.back().status == QuestStatus::Claimed);
    CHECK(load().guildTasks.back().condition == 30);
    CHECK_FALSE(leadsOn());  // further donations don't
}

TEST_CASE("The server refuses a game that it doesn't know") {
    const GamePlayer player;
    CHECK(GamePlayer::Ask(MiniGameApi::GetGolfGameTaskInfo, {"Golf"}).Code() == 0);
    CHECK(GamePlayer::Ask(MiniGameApi::GetGolfGameTaskInfo, {"Tennis"}).Code() == 404);
}
