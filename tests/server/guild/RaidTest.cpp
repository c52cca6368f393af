// A guild's raid: one boss for all of its members, who fight whenever they like.
#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "net/MailApi.h"
#include "net/guild/GuildApi.h"
#include "net/guild/GuildRaidApi.h"
#include "net/guild/GuildWarApi.h"

using namespace kelvrax;

namespace {

// Ann enters a random guild and Ben follows her by its id, so both face the same boss. Ben signed
// in last, and cases act as him until they sign in somebody else.
struct Camp : TestServer {
    Camp() {
        At("2026-05-05 12:00:00");  // a Tuesday
        SignIn("ann");
        guild = Ask(GuildApi::RandomJoinGuild)->guildDetail->id;
        SignIn("ben");
        Ask(GuildApi::JoinGuild, {.guildId = guild});
    }
    void At(const std::string& time) { (*this)->SetTime(DateTimeUtility::Parse(time)); }

    static GuildRaidDetailDto Now() { return *Ask(GuildRaidApi::GetMemberGuildRaidDetail); }
    // Despite its name GetCanStart takes one of the day's two attempts. The caller picks the key,
    // and the result or a cancellation must name the same one.
    static Reply<GuildRaidStartInfoDto> Begin(std::int64_t key, const std::string& extra = "{}") {
        return Ask(GuildRaidApi::GetCanStart, {.saveKey = key, .extra = extra});
    }
    static Reply<SaveRaidInfoRespDto> Tell(std::int64_t key, std::int64_t damage) {
        return Ask(GuildRaidApi::SaveRaidInfo, {.saveKey = key, .currentDamage = damage});
    }
    // Needs a day early in the week, while signing up and charging are open. The 60 shards must be
    // there before they are donated, and the attempt must have begun before its damage is told.
    // Members may use the same key 1000, each for their own attempt.
    static void FightForPrizes() {  // of the raid, the war and the tree
        REQUIRE(Ask(GuildWarApi::SignUpMember));
        Ask(MaterialRemoteApi::ChangeMaterials, ToChange(50303, 60, "shards"));
        REQUIRE(Ask(GuildWarApi::DonateChargeEnergy, {.donateEnergy = 60}));
        Begin(1000);
        REQUIRE(Tell(1000, 5000));
    }
    static void CheckPrizes() {
        std::set<std::string> prizes;
        const std::vector<MailItemDto> mails = (*Ask(MailApi::GetMails))->list;
        // The kind of a letter is what stands before the first dot of its id, so "raid.x" gives
        // "raid"; an id without a dot is kept whole.
        for (const MailItemDto& mail : mails) prizes.insert(mail.mailId.substr(0, mail.mailId.find('.')));
        for (const char* prize : {"raid", "war", "charge"}) {
            CAPTURE(prize);
            CHECK(prizes.contains(prize));
        }
    }
    static std::int64_t Coins() { return Ask(MaterialRemoteApi::Gets, {"7", {"mt.3024"}})->at(0).leftCount; }

    std::int64_t guild = 0;
};

}  // namespace

TEST_CASE("Two members at one boss: the second hears that it has fallen, and has the attempt back") {
    Camp camp;
    const auto begun = *Camp::Begin(1000);
    CHECK(begun.bossCurrentHp > 0);
    CHECK(Camp::Now().remainRaidCount == 1);
    Camp::SignIn("ann");
    // Ann begins while Ben's attempt is still open, so both are fighting the same boss when she
    // fells it with exactly the health it had left.
    CHECK(Camp::Begin(2000)->bossIndex == begun.bossIndex);
    CHECK(Camp::Tell(2000, begun.bossCurrentHp)->currentDamage == begun.bossCurrentHp);
    CHECK(Camp::Now().bossConfig->bossIndex > begun.bossIndex);

    Camp::SignIn("ben");
    // Ben's result comes too late and is refused, but his attempt returns: the count goes from 1
    // back to 2, and his next start meets a later boss.
    CHECK(Camp::Tell(1000, 500).Code() == GuildCode::BossFallen);
    CHECK(Camp::Now().remainRaidCount == 2);
    CHECK(Camp::Begin(3000)->bossIndex > begun.bossIndex);
}

TEST_CASE("The same key counts once, also after a restart, and no result can be more than the boss had") {
    Camp camp;
    // The guild may have damage before the player does anything, so only the difference is
    // checked.
    const std::int64_t before = Camp::Ask(GuildRaidApi::GetGuildRaidTaskInfo)->totalDamage;
    const std::int64_t hp = Camp::Begin(1000)->bossCurrentHp;
    CHECK(Camp::Tell(1000, 700)->memberTotalDamage == 700);
    camp.Restart();
    // Back to the same moment after the restart, so that the repeated result falls on the same day
    // as the first.
    camp.At("2026-05-05 12:00:00");
    // Still 700 and not 1400: the key must be remembered beyond the restart. The guild's total and
    // the day's record below must not count it twice either.
    CHECK(Camp::Tell(1000, 700)->memberTotalDamage == 700);
    CHECK(Camp::Ask(GuildRaidApi::GetGuildRaidTaskInfo)->totalDamage == before + 700);
    const auto told = *Camp::Ask(GuildRaidApi::GetTodayGuildRaidRecord);
    CHECK(told.myTodayRaidDamageInfo->raidDamage == 700);
    CHECK(told.myTodayRaidDamageInfo->raidCount == 1);

    CHECK(Camp::Tell(4000, 9).Code() == GuildCode::Tomorrow);  // it has never begun
    Camp::Begin(2000);
    // The damage told is cut to the health left. The first attempt took 700, so of a boss with
    // 10000 this one can take 9300 at most.
    CHECK(Camp::Tell(2000, INT64_MAX)->currentDamage == hp - 700);
}

TEST_CASE("Two attempts a day: cancelled and lost ones come back, and there is a time for each") {
    Camp camp;
    Camp::Begin(1000);
    Camp::Ask(GuildRaidApi::CancelStartRaid, {.saveKey = 1000});
    // Nobody has begun 9999, so this must give nothing back. Only the cancelled 1000 returns, 2000
    // and 3000 use up both attempts, and 4000 is refused; a wrongly returned attempt would let it
    // through.
    Camp::Ask(GuildRaidApi::CancelStartRaid, {.saveKey = 9999});
    Camp::Begin(2000);
    Camp::Begin(3000);
    CHECK(Camp::Begin(4000).Code() == GuildCode::Tomorrow);
    CHECK(Camp::Tell(2000, 10));
    // Attempt 3000 is now 65 minutes old and its result is refused. It comes back, while 2000,
    // reported in time, stays spent: one is left.
    camp.At("2026-05-05 13:05:00");
    CHECK(Camp::Tell(3000, 10).Code() == GuildCode::RaidLocked);
    CHECK(Camp::Now().remainRaidCount == 1);
    camp.At("2026-05-05 23:59:30");
    // Begun half a minute before midnight and reported half a minute after it. The result still
    // counts, but it belongs to the day of the start, so both attempts of the new day remain.
    Camp::Begin(4000);
    camp.At("2026-05-06 00:00:30");
    CHECK(Camp::Now().remainRaidCount == 2);
    CHECK(Camp::Tell(4000, 10));
    CHECK(Camp::Now().remainRaidCount == 2);

    struct Moment {
        const char* time;
        int code;
    };
    // The 10th is a Sunday. A start at 20:50 is still taken, at 21:00 the raid is ending, at 22:00
    // it is being settled, and Monday opens the next one. Code 0 stands for success.
    const Moment moments[] = {{"2026-05-06 00:00:00", 0},
                              {"2026-05-10 20:50:00", 0},
                              {"2026-05-10 21:00:00", GuildCode::RaidEnding},
                              {"2026-05-10 22:00:00", GuildCode::RaidSettling},
                              {"2026-05-11 00:00:00", 0}};
    std::int64_t key = 5000;
    for (const Moment& moment : moments) {
        CAPTURE(moment.time);
        camp.At(moment.time);
        // The guild's page must show attempts exactly when a start would be taken. It is read
        // before Begin, which takes one away.
        const auto calls = Camp::Ask(GuildApi::GetMemberGuildDetail)->guildDetail->remainRaidCount;  // with a red dot
        CHECK((*calls > 0) == (moment.code == 0));
        // A new key each time, 5001 to 5005, so that no start is mistaken for an earlier attempt.
        CHECK(Camp::Begin(++key).Code() == moment.code);
    }
    CHECK(Camp::Ask(GuildApi::QuitGuild));
    CHECK(Camp::Begin(7000).Code() == GuildCode::NotInGuild);
    CHECK(Camp::Ask(GuildApi::RandomJoinGuild));
    // A player's first guild lets them fight at once, as the other cases do, but after leaving one
    // the raid of the next guild stays shut for the day.
    CHECK(Camp::Begin(7000).Code() == GuildCode::RaidTomorrow);
}

TEST_CASE("A blessing helps in one week only") {
    Camp camp;
    const std::string blessed = R"({"tempBuffs":[{"buffId":"spring-7","buffDesc":"","expireTime":1}]})";
    // The blessing may be used for several attempts of the week in which it first appears. On the
    // 12th, in the next week, the same buffId gets status 1.
    CHECK(Camp::Begin(1000, blessed)->buffStatus == 0);
    CHECK(Camp::Begin(2000, blessed)->buffStatus == 0);
    camp.At("2026-05-12 12:00:00");
    CHECK(Camp::Begin(3000, blessed)->buffStatus == 1);
    // The start with the spent blessing took no attempt, so both of the day are left. A null list
    // then counts as no blessing at all.
    CHECK(Camp::Now().remainRaidCount == 2);
    CHECK(Camp::Begin(4000, R"({"tempBuffs":null})")->buffStatus == 0);
}

TEST_CASE("A box opens once, and only when its boss has fallen") {
    Camp camp;
    // The code names the week and the boss, and the coins asked for are part of the request, so
    // that the server can compare them with what the box holds.
    const auto take = [](int boss, std::int64_t coins) {
        const std::string code = fmt::format("GuildRaidKillBoss.{}.{}", Camp::Now().yearWeekNum, boss);
        return Camp::Ask(GuildRaidApi::ReceiveKillBossRewards, {{code, coins, "mt.3024"}});
    };
    for (int boss = Camp::Now().bossConfig->bossIndex; boss <= 3; ++boss) {  // the third one's box holds coins
        CHECK(take(boss, 40).Code() != 0);
        // A member can fell only two bosses a day. If the loop starts at the first boss, Ben fells
        // two and Ann the third, and the claims below are then hers.
        if (Camp::Now().remainRaidCount == 0) Camp::SignIn("ann");
        Camp::Tell(1000 + boss, Camp::Begin(1000 + boss)->bossCurrentHp);
    }
    // The wrong amount is tried first: its refusal must not use up the box, which still gives its
    // 40 afterwards.
    CHECK(take(3, 4000).Code() == GuildCode::NotAllowed);
    CHECK(take(3, 40)->at(0).leftCount == 40);
    CHECK(take(3, 40).Code() == GuildCode::Claimed);
    CHECK(Camp::Coins() == 40);
    const auto claim = [](int task, int coins) {
        const std::string code = fmt::format("Task_GuildCoin_{}_{}", task, Camp::Now().yearWeekNum);
        return Camp::Ask(GuildApi::AddGuildMaterials, {{code, coins, "GuildCoin"}});
    };
    CHECK(claim(2001, 6000).Code() == GuildCode::NotAllowed);
    CHECK(claim(2010, 60).Code() == GuildCode::NotAllowed);
    // 40 coins from the box and 60 from the task make 100. The refused claims for 6000 and for
    // task 2010 have added nothing.
    CHECK(claim(2001, 60)->guildCoins == 100);
    CHECK(claim(2001, 60).Code() == GuildCode::Claimed);
}

TEST_CASE("After years there is still a boss to fight, and every guild's damage is a number") {
    Camp camp;
    for (const int days : {1, 30, 365, 1000, 4000}) {
        CAPTURE(days);
        // Days are rounded up to whole weeks, 1 to 7 and 30 to 35, so each look falls on a Sunday
        // evening, when the week's bosses have taken the most damage.
        camp->SetTime(DateTimeUtility::Parse("2026-05-10 20:00:00") + std::chrono::days((days + 6) / 7 * 7));
        const GuildRaidDetailDto now = Camp::Now();
        CHECK(now.bossConfig->bossIndex > 3);
        CHECK(now.bossConfig->bossIndex < 18);
        const auto rank = Camp::Ask(GuildRaidApi::GetGuildRaidRank);
        for (const GuildRaidRankItemDto& guild : rank->guildRaidRankList)
            CHECK(guild.totalDamage > 0);
    }
}

TEST_CASE("Who comes back after years finds a boss that still stands on Monday evening") {
    Camp camp;
    // All three are Mondays, when a raid has only just begun, so few bosses may have fallen
    // however long nobody looked.
    for (const char* monday : {"2026-05-11 20:00:00", "2027-02-15 20:00:00", "2029-02-19 20:00:00"}) {
        CAPTURE(monday);
        camp.At(monday);
        CHECK(Camp::Now().bossConfig->bossIndex < 10);
    }
}

TEST_CASE("After a start by a clock that was ahead bosses are as strong as before") {
    Camp camp;
    const auto league = Camp::Now().raidLevel;
    camp.At("2028-05-08 12:00:00");
    // This look makes the server bring the league forward to 2028. Once the clock is back, nothing
    // of that may remain.
    CHECK(Camp::Now().raidLevel > league);
    camp.At("2026-05-05 12:00:00");
    CHECK(Camp::Now().raidLevel == league);
}

TEST_CASE("Week after week places are settled once, with a letter, and the league follows them") {
    Camp camp;
    Camp::Begin(1000);
    Camp::Tell(1000, 5000);
    // Sunday at 23:00, when starts are over and places are final. Twenty hours later it is Monday
    // evening of the next week.
    DateTime now = DateTimeUtility::Parse("2026-05-10 23:00:00");
    for (int week = 0; week < 12; ++week, now += std::chrono::days(7)) {
        CAPTURE(week);
        camp->SetTime(now);
        const auto last = *Camp::Ask(GuildRaidApi::GetGuildRaidRank);
        REQUIRE(last.guildRaidRankList.size() == 10);
        CHECK(last.guildRaidRankList[0].totalDamage >= last.guildRaidRankList[9].totalDamage);
        const int place = last.myGuildRaidRank->rank;
        // With 3 going up and 2 going down, places 1 to 3 give 1, places 9 and 10 give -1, and the
        // rest stay where they are.
        const int moves = place <= *last.upgradeCount ? 1 : place > 10 - *last.downgradeCount ? -1 : 0;
        camp->SetTime(now + std::chrono::hours(20));
        const GuildRaidDetailDto next = Camp::Now();
        CHECK(next.yearWeekNum == last.yearWeekNum + 1);
        CHECK(next.lastPromotionStatus == moves);
        CHECK(next.raidLevel == last.raidLevel + moves);
    }
    // A page of 100, so that letters of all twelve weeks fit and a second prize could not hide on
    // a later page.
    const auto mails = *Camp::Ask(MailApi::GetMails, {.page = 1, .rows = 100});
    std::vector<MailItemDto> prizes = mails->list;
    std::erase_if(prizes, [](const MailItemDto& mail) { return !mail.mailId.starts_with("raid."); });
    REQUIRE(prizes.size() == 1);  // for the one week in which the player has fought
    std::int64_t coins = 0;
    for (const MailItemPropDto& gift : prizes[0].mailAttachmentDtoList)
        coins += gift.propCode == "3024" ? gift.count : 0;
    CHECK(coins > 0);
    CHECK(Camp::Ask(MailApi::ReceiveMail, {prizes[0].mailId}));
    CHECK(Camp::Ask(MailApi::ReceiveMail, {prizes[0].mailId}).Code() != 0);
    // Ben has earned no coins elsewhere, so the balance equals the sum in the letter, and the
    // second attempt to take it has added nothing.
    CHECK(Camp::Coins() == coins);
}

TEST_CASE("The same place brings more in a higher league, where bosses are tougher") {
    Camp camp;
    // Reads the number behind the first '&' in the rewards of the first entry: "a&25|b&3" gives
    // 25, as atoi stops at the first character that is no digit.
    const auto first = [](GuildRaidRankDto ranking) {
        const std::string& rewards = ranking.guildRaidRewards.at(0).rewards;
        return std::atoi(rewards.substr(rewards.find('&') + 1).c_str());
    };
    const auto low = *Camp::Ask(GuildRaidApi::GetGuildRaidRank);
    camp.At("2028-05-08 12:00:00");
    const auto high = *Camp::Ask(GuildRaidApi::GetGuildRaidRank);
    REQUIRE(high.raidLevel > low.raidLevel);
    CHECK(first(high) > first(low));
}

TEST_CASE("Who leaves the guild gets what they fought for all the same, in a young guild or in none") {
    Camp camp;
    for (const char* user : {"ann", "ben"}) {
        Camp::SignIn(user);
        Camp::FightForPrizes();
        REQUIRE(Camp::Ask(GuildApi::QuitGuild));
    }
    // Ben is still signed in. He passes through another guild and then founds his own, while Ann
    // stays without any, so the check a week later covers both situations.
    REQUIRE(Camp::Ask(GuildApi::RandomJoinGuild)->guildDetail);
    REQUIRE(Camp::Ask(GuildApi::QuitGuild));
    Camp::Ask(MaterialRemoteApi::ChangeMaterials, ToChange(1001, 600, "gems"));
    REQUIRE(Camp::Ask(GuildApi::CreateGuild, {.Name = "Night Watch", .JoinType = "apply"}));
    camp.At("2026-05-12 12:00:00");
    for (const char* user : {"ann", "ben"}) {
        Camp::SignIn(user);
        CAPTURE(user);
        Camp::CheckPrizes();
    }
}

TEST_CASE("Who disbands a guild gets what they fought for all the same") {
    Camp camp;
    Camp::SignIn("cleo");
    Camp::Ask(MaterialRemoteApi::ChangeMaterials, ToChange(1001, 600, "gems"));
    REQUIRE(Camp::Ask(GuildApi::CreateGuild, {.Name = "Night Watch", .JoinType = "free"}));
    // A Monday, so signing up and charging are open again for the guild founded on the 5th.
    camp.At("2026-05-18 12:00:00");
    Camp::FightForPrizes();
    REQUIRE(Camp::Ask(GuildApi::DisbandGuild));
    // The week has ended without the guild. Cleo has been signed in all along, so the letters
    // checked are hers.
    camp.At("2026-05-25 12:00:00");
    Camp::CheckPrizes();
}
