/*
 * Follows a league season from joining a group to its reward, with a test server, a movable clock
 * and a connection that can be cut or lose answers. ChampionController is asked for the season's
 * details, starts runs, records waves and claims the reward, and Await runs each of its tasks to
 * the end. Most of the cases are about the game and the server disagreeing for a while: a wave, a
 * run, gems or a reward must come out right once both have spoken again.
 */
#include "modes/league/ChampionController.h"

#include <doctest/doctest.h>

#include <set>

#include "FaultyDisk.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/Trade.h"
#include "engine/record/Json.h"
#include "framework/events/FileEvents.h"
#include "heroes/SignedIn.h"
#include "modes/league/ChampionRecords.h"
#include "modes/league/LeagueReports.h"
#include "modes/league/LeagueSeason.h"

using namespace kelvrax;

using league::Await, league::Season;

namespace {

// Sends a change straight to the server and tells only whether it was answered. The game's own
// counts aren't touched here.
engine::Task<bool> Changed(AssetChangeHisDto change) {
    const auto answer = co_await MaterialRemoteApi::ChangeMaterials(change);
    co_return bool(answer);
}

}  // namespace

TEST_CASE("A season goes through its phases by the server's clock") {
    Season season;
    using enum ChampionStatus;
    CHECK(ChampionController::Status() == Playing);
    CHECK(!ChampionController::InGroup());
    // Each phase still holds at the full hour and gives way one second later: 22:00:00 is Playing
    // and 22:00:01 is Frozen.
    const std::pair<const char*, ChampionStatus> phases[] = {{"2026-05-10 22:00:00", Playing},
                                                             {"2026-05-10 22:00:01", Frozen},
                                                             {"2026-05-10 23:00:01", Settlement},
                                                             {"2026-05-11 00:00:01", RewardNone},
                                                             {"2026-05-13 00:00:01", Playing}};
    const std::int64_t first = ChampionController::Current()->championId;
    for (const auto& [time, status] : phases) {
        CAPTURE(time);
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
        CHECK(ChampionController::Status() == status);
    }
    CHECK(ChampionController::Current()->championId != first);  // the next one, without asking
}

TEST_CASE("Each rule has its season, and who has only the first slime joins them all") {
    Season season;
    std::set<std::string> rules;
    // One season a week for 24 weeks. Rules may come back, and the set keeps each only once.
    for (int week = 0; week < 24; ++week) {
        season.At(DateTimeUtility::Format(DateTimeUtility::Parse("2026-05-06 01:00:00") + std::chrono::days(7 * week)));
        REQUIRE(Await(ChampionController::GetDetail()));
        CAPTURE(ChampionController::Current()->titleLanguageText);
        Season::Match();
        CHECK(ChampionController::CheckFightSlimes(false));
        using Rules = std::map<std::string, std::optional<WorldEffectBaseDto>>;
        // The effects are turned into a map by name, so every switch is looked at without a list
        // of them here. A rule that is absent or switched off in a season isn't counted.
        for (const auto& [rule, switched] : rec::FromJson<Rules>(rec::ToJson(*ChampionController::Current()->effects)))
            if (Enabled(switched)) rules.insert(rule);
    }
    CHECK(rules.size() == 14);
}

TEST_CASE("The best wave reaches the server in spite of a lost connection") {
    Season season;
    Season::Join();
    ChampionController::SetStartSuccess(ChampionStartModeEnum::Free, 1);
    Season::Reach(8);
    CHECK(ChampionDataManager::Last()->MaxWaveDetail->wave == 8);
    // The wave can't be sent now, so it has to stay marked as unsent and be made up for later.
    season.way.mood = UnreliableWay::IsCut;
    CHECK(Await(ChampionController::SyncMaxWave()) == Reply<Nothing>::NoAnswer);
    season.way.mood = UnreliableWay::Passes;
    REQUIRE(Await(ChampionController::GetDetail()));  // the server still knows a lower one
    // The details that just came hold a lower wave. They must not overwrite the 8 that the game
    // knows.
    CHECK(ChampionController::GetMaxWave() == 8);
    CHECK(Await(ChampionController::CheckAndSyncMaxWave()) == 0);
    CHECK(!ChampionDataManager::Last()->ToSync);
    REQUIRE(Await(ChampionController::GetDetail()));
    const RankInfoDo& places = *ChampionDataManager::GetRankInfo(ChampionController::Current()->championId);
    // The player's row is found by member id, and its place in the group has to agree with the one
    // kept beside the list.
    const auto own =
        std::ranges::find(places.RankInfo, ChampionController::RefreshedCache()->championUserInfoDto->memberId,
                          &ChampionUserVO::MemberId);
    REQUIRE(own != places.RankInfo.end());
    CHECK(own->MaxWave == 8);
    CHECK(own->RankInGroup == places.MyRankInGroup);
}

TEST_CASE("The page shows the group also while the player's file can't be written, and leaves it at one question") {
    FaultyDisk disk;
    Season season;
    LeagueReports::Begin(RankEnum::Bronze);
    Season::Join();
    season.SignIn("ann");  // the game starts again, and has seen nothing of this season
    // Signing in starts the game anew, so its requests are led through the unreliable way once
    // more.
    Requests::SetBaseUrl(season.way.Url());
    Collection<RankInfoDo>::Replace({{{}, 1, {}, 0}});
    int questions = 0;  // that come at once
    const auto asked = engine::Events::Subscribe<FileTroubleEventArgs>(
        [&](const FileTroubleEventArgs& trouble) { questions += !trouble.isTriedAgain; });
    // The disk is full only from here on: joining and signing in could still write.
    disk.Set(FaultyDisk::Full);
    OpenUIForm(EnumUIForm::League);
    CHECK(SignedIn::Comes([] { return SignedIn::Part(EnumUIForm::League, "haveJoinNode").Active(); }));
    // The group is spread over three lists, and only their sum shows that all 30 members are
    // there.
    std::size_t rows = 0;
    for (const char* list : {"upList", "middleList", "downList"})
        rows += GetUIForm(EnumUIForm::League)->Find<engine::ViewList>(list)->Views().size();
    CHECK(rows == 30);
    // Makes sure that a write did fail, as otherwise the case would show nothing.
    CHECK(disk.Happened());
    CHECK(questions == 0);
    disk.Set(FaultyDisk::None);
    engine::UIForms::CloseAll();
}

TEST_CASE("A battle that was left goes on, until it is settled or the season has ended") {
    Season season;
    Season::Join();
    CHECK(!ChampionController::CheckCrashAndResume());
    ChampionRecordDo run;
    run.SilverCount = 77;
    run.DicUpgradeCount = {{1001, 3}};
    run.SlimeIds = {101};
    // Wave 8 is recorded as reached, so going on means starting at wave 9.
    ChampionController::RecordWave(ChampionStartModeEnum::Free, 8, run, [] { return ChampionSummaryDto(); });
    // After this the battle can only come from what was stored, and the silver and the upgrades
    // must have survived with it.
    season.Reopen();
    const ChampionRecordDo* left = ChampionController::CheckCrashAndResume();
    REQUIRE(left);
    CHECK(left->StartWave == 9);
    CHECK(left->SilverCount == 77);
    CHECK(left->DicUpgradeCount.at(1001) == 3);
    // In the settlement there is nothing to return to, and asking also deletes the record. Turning
    // the clock back below shows that it is gone and not merely hidden.
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-10 23:30:00"));
    CHECK(!ChampionController::CheckCrashAndResume());
    season.At("2026-05-06 02:00:00");
    CHECK(!ChampionController::GetRecordData());  // it was forgotten
    ChampionController::RecordWave(ChampionStartModeEnum::Free, 9, run, [] { return ChampionSummaryDto(); });
    // The other way to end it: the season still runs, but a settled battle isn't offered again.
    ChampionController::SetSettled();
    CHECK(!ChampionController::CheckCrashAndResume());
}

TEST_CASE("Waves count until half an hour after the season, however long a battle goes on") {
    Season season;
    Season::Join();
    // The limit lies between the first two moments. In the third the next season is already
    // playing, and the old battle still must not count for it.
    const std::pair<const char*, bool> moments[] = {
        {"2026-05-10 23:20:00", false}, {"2026-05-10 23:40:00", true}, {"2026-05-13 01:00:00", true}};
    for (const auto& [time, isOver] : moments) {
        CAPTURE(time);
        season.At(time);
        REQUIRE(Await(ChampionController::GetDetail()));
        CHECK(ChampionRecords::IsOver() == isOver);
        // The game's own view and the server's answer have to agree at each moment.
        CHECK(Await(ChampionController::SyncMaxWave()) == (isOver ? ChampionRemoteApi::ErrorUploadFailedSettled : 0));
    }
}

TEST_CASE("The season's reward is paid once, also when its answer is lost") {
    // A lost claim is made good in two ways: by the repeated trade alone, or by another tap before
    // it. Both must end with one payment.
    for (const bool isTappedAgain : {false, true}) {
        CAPTURE(isTappedAgain);
        Season season;
        Season::Join();
        Season::Reach(1000);
        CHECK(Await(ChampionController::SyncMaxWave()) == 0);
        season.At("2026-05-11 00:00:01");
        REQUIRE(Await(ChampionController::GetDetail()));
        // A player without a group has RewardNone at this time. This one joined and reached a
        // wave, so there is something to claim.
        CHECK(ChampionController::Status() == ChampionStatus::Rewarding);
        const int before = MaterialDataManager::GetMaterialCount(EnumMaterial::LeaguePoint);
        season.way.mood = UnreliableWay::LosesAnswers;
        CHECK(!Await(ChampionController::ClaimRewards()));
        // Without an answer the game can't know that it was paid, so the reward stays open to be
        // claimed again.
        CHECK(ChampionController::Status() == ChampionStatus::Rewarding);
        season.way.mood = UnreliableWay::Passes;
        if (isTappedAgain) {  // the page asks for the season first
            REQUIRE(Await(ChampionController::GetDetail()));
            CHECK(Await(ChampionController::ClaimRewards()));
        }
        // In the second round the reward was claimed anew already, and the first trade is still
        // repeated. The points must have grown by 840 in all, not by 1680.
        OpenTrades::SendAgain();
        CHECK(HttpPeer::WaitFor([] { return ChampionController::Status() == ChampionStatus::Rewarded; }));
        CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::LeaguePoint) == before + 840);
        CHECK(!Await(ChampionController::ClaimRewards()));
    }
}

TEST_CASE("Express tickets are as many as the server counts") {
    Season season;
    const auto tickets = [] { return MaterialDataManager::GetMaterialCount(EnumMaterial::ExpressTicket); };
    const AssetChangeHisDto elsewhere = ToChange(EnumMaterial::ExpressTicket, 3, "on another device");
    // The three tickets are added on the server behind the game's back, so the game shows 0 until
    // it asks for the season's details.
    REQUIRE(Await(Changed(elsewhere)));
    CHECK(tickets() == 0);
    REQUIRE(Await(ChampionController::GetDetail()));
    CHECK(tickets() == 3);
}

TEST_CASE("A free run whose start got no answer is not lost, nor one whose battle the game never reached") {
    Season season;
    Season::Join();
    season.At("2026-05-09 01:00:00");  // Saturday brings another one
    // Asks the server anew each time, so the number is what remains after both sides have been
    // compared.
    const auto left = [] {
        REQUIRE(Await(ChampionController::GetDetail()));
        return ChampionController::Config().freeCount;
    };
    const int before = left();
    REQUIRE(before > 0);
    season.way.mood = UnreliableWay::LosesAnswers;
    CHECK(!Await(ChampionController::TryStart(ChampionStartModeEnum::Free)));
    season.way.mood = UnreliableWay::Passes;
    CHECK(left() == before);  // the server has counted it, but it never began
    // Twice a start is granted and the game is reopened before a battle stands. Neither time may
    // cost a run.
    for (int start = 0; start < 2; ++start) {
        REQUIRE(Await(ChampionController::TryStart(ChampionStartModeEnum::Free)));
        CHECK(left() == before);
        season.Reopen();
    }
    // Three starts were asked for by now, one without an answer and two that were abandoned, but
    // only one battle began. So exactly one run is gone.
    ChampionController::SetStartSuccess(ChampionStartModeEnum::Free, 1);
    CHECK(left() == before - 1);
}

TEST_CASE("The run that comes with a group waits until its battle stands, also while others begin") {
    Season season;
    // Matching alone, without the rest of joining, brings the group and its one free run.
    Season::Match();
    season.Reopen();
    REQUIRE(Await(ChampionController::GetDetail()));
    REQUIRE(ChampionController::InGroup());
    CHECK(ChampionController::Config().freeCount == 1);
    MaterialDataManager::AddMaterialCount(EnumMaterial::gem, 50);
    // A run for gems begins and stands in between. It must not use up the free one, which is spent
    // only by its own SetStartSuccess.
    REQUIRE(Await(ChampionController::TryStart(ChampionStartModeEnum::Gem)));
    ChampionController::SetStartSuccess(ChampionStartModeEnum::Gem, 0);
    CHECK(ChampionController::Config().freeCount == 1);
    CHECK(Await(ChampionController::TryStart(ChampionStartModeEnum::Free)));
    ChampionController::SetStartSuccess(ChampionStartModeEnum::Free, 0);
    CHECK(ChampionController::Config().freeCount == 0);
}

TEST_CASE("A run for gems costs nothing until its battle stands") {
    Season season;
    Season::Join();
    MaterialDataManager::AddMaterialCount(EnumMaterial::gem, 60);
    const auto gems = [] { return MaterialDataManager::GetMaterialCount(EnumMaterial::gem); };
    season.way.mood = UnreliableWay::IsCut;
    CHECK(!Await(ChampionController::TryStart(ChampionStartModeEnum::Gem)));
    season.way.mood = UnreliableWay::Passes;
    // The start failed, so the gems have to be back at 60. The tick is repeated in the wait
    // because the game learns this only when it asks again.
    CHECK(HttpPeer::WaitFor([&] {
        MaterialSync::Instance().OnTick();  // which asks again every 30 s
        return gems() == 60;
    }));
    REQUIRE(Await(ChampionController::TryStart(ChampionStartModeEnum::Gem)));
    ChampionController::SetStartSuccess(ChampionStartModeEnum::Gem, 1);
    // The run costs 50 gems, which are taken once its battle stands: 60 become 10, too few for the
    // next one.
    CHECK(HttpPeer::WaitFor([&] { return gems() == 10; }));
    CHECK(!Await(ChampionController::TryStart(ChampionStartModeEnum::Gem)));
}
