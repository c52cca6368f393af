/*
 * Plays the league through its remote calls, as signed-in players would, on a server whose clock
 * each case sets. The fixture's helpers ask as whoever signed in last, so a case switches players
 * by signing in again and moves through a season by moving the clock. Joining a group comes first,
 * because starting a run and uploading a wave both rest on the group that the season detail then
 * carries. The last cases compare the enemies handed out for the league, duels and guild wars with
 * the game tables.
 */
#include <doctest/doctest.h>

#include "TestServer.h"
#include "battle/records/Grown.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/tables/GameTables.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "data/tables/enemies/DataEnemyPassiveSkillLevel.h"
#include "framework/encoding/EncryptUtility.h"
#include "net/ArenaApi.h"
#include "net/ChampionApi.h"
#include "net/guild/GuildWarApi.h"

using namespace kelvrax;

namespace {

// 2026-05-06 is a Wednesday.
struct League : TestServer {
    // The default moment is one at which a group can be joined; cases that need another part of
    // the week move on from here.
    explicit League(const std::string& time = "2026-05-06 01:00:00") { At(time); }
    void At(const std::string& time) { (*this)->SetTime(DateTimeUtility::Parse(time)); }

    // The answer is dereferenced at once, so this serves only where the call must succeed. Its
    // groupInfoDto stays empty until the player has matched.
    static SeasonTimeDetailInfoResp Detail() {
        return *Ask(ChampionRemoteApi::GetSeasonDetail, {.language = "English"});
    }
    // Asking again within a season gives the same group. Cases that expect a refusal call
    // MathGroup through Ask instead, since here the answer is dereferenced.
    static ChampionGroupDto Match() { return *Ask(ChampionRemoteApi::MathGroup, {.extra = "{}"}); }
    // Gives the bare code, 0 for a run that may begin. The code string identifies the run: the
    // same one sent twice is answered twice but counted once.
    static int Start(ChampionStartModeEnum mode, const std::string& code, const std::string& extra = "{}") {
        return Ask(ChampionRemoteApi::SetStarted, {.championId = Detail().currentSeasonTime->championId,
                                                   .startType = std::string(rec::NameOf(mode)),
                                                   .uniqCode = code,
                                                   .extra = extra})
            .Code();
    }
    // Uploads a wave in the name of `as`, but with the group and token of whoever is signed in.
    // When the two differ the server answers 400. The signed-in player must already be in a group.
    static int Reach(int wave, const std::string& as) {
        const ChampionGroupDto group = *Detail().groupInfoDto;
        const ChampionPlayInfoDto played{.championId = group.championId, .userId = as, .maxWave = wave};
        // The key is the token without its first and last character, so a token of n characters
        // gives n - 2. An empty token would make substr throw.
        const std::string key = group.token.substr(1, group.token.size() - 2);
        return Ask(ChampionRemoteApi::SyncMaxWave,
                   {group.championId, {}, EncryptUtility::Encrypt(rec::ToJson(played), key)})
            .Code();
    }
    // Returns the whole reply, because the cases look at the reward itself as well as at the code
    // of a refusal.
    static Reply<std::string> Claim() {
        return Ask(ChampionRemoteApi::ClaimRewards, {Detail().currentSeasonTime->championId, {}});
    }
};

// Keeps the order of the rows, so comparing two results also compares the places, not just who is
// in the group.
std::vector<std::string> Names(const ChampionGroupDto& group) {
    std::vector<std::string> names;
    for (const ChampionUserInfoDto& row : group.groupPlayers) names.push_back(row.memberId);
    return names;
}

// Rows are keyed by enemy and level: enemy 12 at level 1 is row 12001. The row is dereferenced
// unchecked, so the tables must be loaded and must know the enemy.
float ReachInChapters(int enemy) {
    return static_cast<float>(GetData<DataEnemyLevel>().GetEnemyLevelData(enemy * 1000 + 1)->DrEnemyLevel.AttackRange);
}

}  // namespace

TEST_CASE("Players of one server meet in one group of 30, and all see the same rows") {
    League league;
    League::SignIn("ann");
    CHECK(!League::Detail().groupInfoDto);
    // One lowercase vowel is enough to show a readable title, without tying the case to its
    // wording.
    CHECK(League::Detail().currentSeasonTime->titleLanguageText.find_first_of("aeiou") != std::string::npos);
    const ChampionGroupDto opened = League::Match();
    CHECK(opened.groupPlayers.size() == 30);
    CHECK(League::Match().groupId == opened.groupId);  // the first answer was lost
    // Wednesday's free run is already gone here, because joining the group has used it.
    CHECK(League::Detail().staticConfig->freeCount == 0);
    CHECK(League::Reach(20, "ann") == 0);
    const int anns = *League::Detail().groupInfoDto->playerOwnInfo->rank;

    League::SignIn("ben");
    const ChampionGroupDto joined = League::Match();
    CHECK(joined.groupId == opened.groupId);
    CHECK(joined.groupPlayers.size() == 30);
    CHECK(*joined.playerOwnInfo->rank >= anns);  // behind her, but a neighbour before her may have made room
    CHECK(League::Reach(9, "ann") == 400);       // under another name
    CHECK(League::Reach(1000, "ben") == 0);
    // The best wave counts, not the latest: after 1000 a 3 is accepted with code 0, yet ben stays
    // first below.
    CHECK(League::Reach(3, "ben") == 0);  // an older run that comes late
    const auto bens = League::Detail();
    CHECK(*bens.groupInfoDto->playerOwnInfo->rank == 1);
    // The group is read once as each player, and both readings must list the same members in the
    // same order.
    League::SignIn("ann");
    CHECK(Names(*League::Detail().groupInfoDto) == Names(*bens.groupInfoDto));
}

TEST_CASE("A run that a player's file has lost with its end can begin once more") {
    League league;
    League::SignIn("ann");
    // Taken before the match and one millisecond earlier still, so the restore below goes back
    // behind everything the match wrote.
    const std::int64_t before = engine::Clock::UtcMilliseconds() - 1;
    League::Match();
    CHECK(League::Start(ChampionStartModeEnum::Free, "a") != 0);
    League::Ask(MaterialRemoteApi::Restore, {.time = before});
    // No second match is needed: the place in the group outlives the restore, while the free run
    // that the match had used is available again.
    CHECK(League::Start(ChampionStartModeEnum::Free, "a") == 0);
}

TEST_CASE("A free run comes on Wednesday and on Saturday, and each day one for an advert") {
    using enum ChampionStartModeEnum;
    League league;
    League::SignIn("ann");
    CHECK(League::Start(Free, "a") != 0);  // in no group yet
    League::Match();
    // Joining has just used up the free run of this Wednesday.
    CHECK(League::Start(Free, "a") != 0);
    CHECK(League::Start(Ad, "b") == 0);
    CHECK(League::Start(Ad, "b") == 0);  // asked again
    CHECK(League::Start(Ad, "c") != 0);
    CHECK(League::Start(Gem, "d") == 0);
    // One second into Saturday both allowances are new: one free run, and one for an advert
    // although Wednesday's was used.
    league.At("2026-05-09 00:00:01");
    CHECK(League::Detail().staticConfig->freeCount == 1);
    CHECK(League::Start(Free, "e") == 0);
    CHECK(League::Start(Free, "f") != 0);
    CHECK(League::Start(Ad, "g") == 0);
    // Five are the match itself and the runs b, d, e and g. The repeated b and the refused a, c
    // and f add nothing.
    CHECK(League::Detail().groupInfoDto->playerOwnInfo->playCount == 5);
}

TEST_CASE("A blessing of the fountain helps in one season only") {
    // Both the match and the start of a run take this JSON as their extra, so one blessing, b1,
    // can be offered at either door.
    const std::string blessed = R"({"tempBuffs":[{"buffId":"b1","buffDesc":""}]})";
    League league;
    League::SignIn("ann");
    League::Match();
    CHECK(League::Start(ChampionStartModeEnum::Gem, "a", blessed) == 0);
    // Within one season the same blessing may come with several runs, here a and then b.
    CHECK(League::Start(ChampionStartModeEnum::Gem, "b", blessed) == 0);
    // A week later a new season runs, and b1 is refused both when matching and when starting. The
    // plain match between the two checks puts ann in a group, so that the second refusal is about
    // the blessing.
    league.At("2026-05-13 01:00:00");
    CHECK(TestServer::Ask(ChampionRemoteApi::MathGroup, {.extra = blessed}).Code() == ChampionRemoteApi::DuplicateBuff);
    League::Match();
    CHECK(League::Start(ChampionStartModeEnum::Gem, "c", blessed) == ChampionRemoteApi::DuplicateBuff);
}

TEST_CASE("Monday settles a season once: places, level, reward and history") {
    League league;
    // Ben joins first and shares ann's group, so that her visit on Monday can settle him too.
    League::SignIn("ben");
    League::Match();
    League::SignIn("ann");
    League::Match();
    CHECK(League::Reach(1000, "ann") == 0);
    CHECK(League::Claim().Code() != 0);

    league.At("2026-05-10 22:30:00");  // Sunday: the season has frozen
    League::SignIn("cid");
    CHECK(TestServer::Ask(ChampionRemoteApi::MathGroup, {}).Code() != 0);
    League::SignIn("ann");
    // The freeze shuts out newcomers only; ann, who has a group, can still begin a run at 22:30.
    CHECK(League::Start(ChampionStartModeEnum::Gem, "a") == 0);
    league.At("2026-05-10 23:29:00");
    // By 23:29 no run may begin, but one under way can still upload. Two minutes later uploads are
    // refused as well, so 1001 counts and 1002 does not.
    CHECK(League::Start(ChampionStartModeEnum::Gem, "b") != 0);
    CHECK(League::Reach(1001, "ann") == 0);  // a run that was on
    league.At("2026-05-10 23:31:00");
    CHECK(League::Reach(1002, "ann") == ChampionRemoteApi::ErrorUploadFailedSettled);

    league.At("2026-05-11 00:00:00");
    const auto detail = League::Detail();
    // Refers into `detail`, which therefore has to stay a named local for as long as `own` is
    // used.
    const ChampionUserInfoDto& own = *detail.championUserInfoDto;
    CHECK(own.rank == 1);
    CHECK(own.upgradeResult == UpgradeResultEnum::Upgrade);
    CHECK(own.Level() == RankEnum::Silver);
    // The group keeps the level it was played on, Bronze, while the player already carries the new
    // one, Silver.
    CHECK(detail.groupInfoDto->Level() == RankEnum::Bronze);
    const auto reward = League::Claim();
    CHECK(*reward == detail.currentRewards.front().rewards);
    // A reward is paid once; the second claim is refused and the state stays Claimed.
    CHECK(League::Claim().Code() != 0);
    CHECK(League::Detail().championUserInfoDto->claimReward == ChampionUserInfoDto::Claimed);

    league.At("2026-05-13 01:00:00");  // the next one, on the new level
    CHECK(League::Match().Level() == RankEnum::Silver);
    const auto past = *TestServer::Ask(ChampionRemoteApi::GetHistory);
    // Stops the case here if the history is empty, since the next checks index its first entry.
    REQUIRE(past.size() == 1);
    CHECK(past[0].level == RankEnum::Bronze);
    CHECK(past[0].rank == 1);
    CHECK(past[0].maxWave == 1001);
    League::SignIn("ben");  // settled by ann
    // Ben did not rise with ann, and his own history has the season although he was not signed in
    // when it was settled.
    CHECK(League::Detail().championUserInfoDto->Level() == RankEnum::Bronze);
    CHECK(TestServer::Ask(ChampionRemoteApi::GetHistory)->size() == 1);
}

TEST_CASE("A group fights enemies of its level, as strong as those who opened it can take") {
    League league;
    League::SignIn("ann");
    const ChampionGroupDto group = League::Match();
    const ChampionGameConfig config = *TestServer::Ask(ChampionRemoteApi::GetGameConfig, {group.arrayId, {}});
    CHECK(config.ArrayId == group.arrayId);
    CHECK(config.rankName == "Bronze");
    // front() on an empty vector is undefined, so the case must end here if there are no enemies.
    REQUIRE(!config.enemyBaseConfig.empty());
    CHECK(config.enemyBaseConfig.front().RankEnum == "Bronze");
    CHECK(config.enemyAdjustment.front().MonsterAttirbute.GetAttributeGroupValues(AttributeGroup::Hp).initial == 4);
    CHECK(config.enemyConfig.contains("Boss"));
}

TEST_CASE("Enemies of each league have their specials by the numbers of the tables, and stand as near as in chapters") {
    LoadGameTables();
    League league;
    const auto& numbers = GetData<DataEnemyPassiveSkillLevel>();
    std::set<int> bosses;
    // Steps of seven days stay on Wednesday at 01:00, from 6 May to 22 July, one season each time.
    for (int week = 0; week < 12; ++week) {
        league->SetTime(DateTimeUtility::Parse("2026-05-06 01:00:00") + std::chrono::days(7 * week));
        League::SignIn("ann");
        const ChampionGameConfig config = *TestServer::Ask(ChampionRemoteApi::GetGameConfig, {.arrayId = 1});
        bosses.insert(config.enemyConfig.at("Boss"));
        for (const MonsterBaseAttributeConfigurationDto& kind : config.enemyBaseConfig) {
            const int enemy = config.enemyConfig.at(std::string(rec::NameOf(kind.MonsterCategory)));
            CAPTURE(enemy);
            // Only enemies with a passive skill row for level 1 are held to this; for those, the
            // id worked out from the league's attributes must also exist in the table.
            if (numbers.GetData(enemy * 1000 + 1))
                CHECK(numbers.GetData(Growth{.base = kind.MonsterAttirbute}.GetPassiveSkillLevelId(enemy)));
            const float reach = kind.MonsterAttirbute.GetAttributeGroupValues(AttributeGroup::AttackRange).initial;
            // A reach may differ by 2 either way: against 5 in the chapters, 3 to 7 pass.
            CHECK(std::abs(reach - ReachInChapters(enemy)) <= 2);
        }
    }
    // A set drops repeats, so 12 means that no boss came twice in the twelve weeks.
    CHECK(bosses.size() == 12);
}

TEST_CASE("Enemies of duels strike by hand or from afar, and critically, as in chapters") {
    LoadGameTables();
    League league;
    std::set<int> bosses;
    const auto fight = [&](const std::vector<MonsterCategoryAttributeDto>& kinds) {
        for (const MonsterCategoryAttributeDto& kind : kinds) {
            CAPTURE(kind.monsterId);
            const MonsterAttributeDto& numbers = *kind.monsterAttributeDto;
            const DREnemyLevel own =
                GetData<DataEnemyLevel>().GetEnemyLevelData(kind.monsterId * 1000 + 1)->DrEnemyLevel;
            CHECK(std::abs(numbers.AttackRange->CalculateValue(100) - own.AttackRange) <= 2);
            // Rate and multiplier are compared as one product, so 0.2 times 2 equals 0.4 times 1.
            // Without a rate the product is 0, and the table must then give 0 too.
            const float criticals = numbers.CritRate ? numbers.CritRate->CalculateValue(100) *
                                                           numbers.CritDamageMultiplier->CalculateValue(100)
                                                     : 0;
            CHECK(criticals == doctest::Approx(own.CriticalRate * own.CriticalMultiplier));
        }
        // The last enemy of a list counts as its boss, so a list must not be empty.
        bosses.insert(kinds.back().monsterId);
    };
    // Duels and guild wars feed the same set over 77 days, and together they must bring exactly 19
    // different bosses.
    for (int day = 0; day < 77; ++day) {
        league->SetTime(DateTimeUtility::Parse("2026-05-06 01:00:00") + std::chrono::days(day));
        League::SignIn("ann");
        fight(*TestServer::Ask(PvpGameApi::GetCurrentDayMonster));
        fight(*TestServer::Ask(GuildWarApi::GetCurrentRoundMonster));
    }
    CHECK(bosses.size() == 19);
}
