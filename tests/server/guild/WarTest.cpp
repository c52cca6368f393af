/*
 * Plays guild wars by the calendar: members sign up and charge the tree from Monday on, battles
 * follow from Friday to Sunday, and the next Monday brings letters, points and a new round. The
 * fixture puts Ann into a neighbours' guild or at the head of her own; the cases move the clock,
 * send requests and compare the standings before and after. Calls act for whoever signed in last,
 * so a case with several players has to switch between them. Where a case checks a settlement, it
 * must move the clock into the next round before it asks again.
 */
#include <doctest/doctest.h>

#include <thread>

#include "TestServer.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "net/MailApi.h"
#include "net/guild/GuildApi.h"
#include "net/guild/GuildRaidApi.h"
#include "net/guild/GuildWarApi.h"
#include "server/guild/WarRound.h"

using namespace kelvrax;

namespace {

// A member of a neighbours' guild, or the leader of one; Monday, the 4th of May, begins a round.
struct Warrior : TestServer {
    // The clock comes first, so that signing in and entering a guild fall on the first day of the
    // round. A leader receives the 600 of material 1001 before she founds her guild.
    explicit Warrior(bool leads = false) {
        At("2026-05-04 01:00:00");
        SignIn("ann");
        if (leads) {
            Give(1001, 600);
            Ask(GuildApi::CreateGuild, {.Name = "Ann's", .Logo = "1_2_3", .JoinType = "free", .Language = "English"});
        } else {
            Ask(GuildApi::RandomJoinGuild);
        }
    }
    void At(const std::string& time) { (*this)->SetTime(DateTimeUtility::Parse(time)); }
    // Returns a copy, which keeps its old points while the server goes on. Cases rely on that when
    // they compare a season with a later one.
    static GuildWarSchedule Season() { return **Ask(GuildWarApi::GetMyGuildWarInfo); }
    // Only the first half of a battle: it takes one of the day's chances and returns a
    // battleRecordId. Points come when UpdateBattleResult is sent with that id, which may be much
    // later.
    static Reply<GuildWarChallengeResp> Fight(const DefenderPlayerInfo& who) {
        return Ask(GuildWarApi::Challenge, {.defenderMemberId = who.defenderMemberId, .presetAttacker = "{}"});
    }
    static void Give(int material, int count) {
        Ask(MaterialRemoteApi::ChangeMaterials, ToChange(material, count, "gift" + std::to_string(material)));
    }
};

}  // namespace

TEST_CASE("Who signs up in time fights another guild on three days, each of its members twice at most") {
    Warrior member;
    CHECK_FALSE(Warrior::Season().signUpCountInfo->joined);
    CHECK(Warrior::Ask(GuildWarApi::SignUpMember));
    // On Wednesday the list is closed: the member is on it, further sign-ups are refused, and
    // there is no opponent before Friday.
    member.At("2026-05-06 01:00:00");
    CHECK(Warrior::Season().signUpCountInfo->joined);
    CHECK_FALSE(Warrior::Season().challengeInfo);
    CHECK(Warrior::Ask(GuildWarApi::SignUpMember).Code() == GuildWarCode::Locked);

    std::set<std::int64_t> rivals;
    for (const char* day : {"2026-05-08 12:00:00", "2026-05-09 12:00:00", "2026-05-10 12:00:00"}) {
        member.At(day);
        const GuildWarSchedule season = Warrior::Season();
        REQUIRE(season.challengeInfo);
        CHECK(season.signUpCountInfo->deployFlag == 1);
        rivals.insert(season.challengeInfo->defenderArchive->guildId);
        const auto& target = season.challengeInfo->defenderPlayerList.front();
        // Kept from before the battle, because other members of the guild may have won points
        // already.
        const double before = season.guildArchive->warPoints;

        const auto first = Warrior::Fight(target);
        CHECK_FALSE(first->presetDefender->presetSlimeDefender->empty());
        CHECK(first->defenderMember.combatPower == target.combatPower);
        const GuildWarUpdateBattleResultReq won{first->battleRecordId, 1};
        const auto result = Warrior::Ask(GuildWarApi::UpdateBattleResult, won);
        CHECK(result->currentGuildWarPointsAfterUpdate == before + 3);
        // Sending the same result again gives the same reply, so a client that is unsure whether
        // it arrived may repeat it.
        CHECK(Warrior::Ask(GuildWarApi::UpdateBattleResult, won)->currentGuildWarPointsAfterUpdate == before + 3);
        CHECK(Warrior::Season().guildArchive->warPoints == before + 3);  // the same result counts once

        CHECK(Warrior::Fight(target));
        // The third try at one defender is refused without costing a chance, since the fight after
        // it still goes through. That one is the third of the day, so the next fails for want of
        // chances, though its defender was fought only once. The list needs two defenders for
        // this.
        CHECK(Warrior::Fight(target).Code() == GuildWarCode::DefenderDone);
        CHECK(Warrior::Fight(season.challengeInfo->defenderPlayerList.back()));
        CHECK(Warrior::Fight(season.challengeInfo->defenderPlayerList.back()).Code() == GuildWarCode::NoChance);
    }
    // Three days against three different guilds.
    CHECK(rivals.size() == 3);
    member.At("2026-05-10 21:00:00");
    CHECK(Warrior::Season().challengeInfo->attackerLeft == 0);
}

TEST_CASE("Who has changed guilds and signs up again fights for the new one alone, and never meets themselves") {
    Warrior member;
    member.At("2026-05-05 12:00:00");
    const std::int64_t ann = Warrior::SignIn("ann").memberId;
    // With a defence of her own Ann could be listed as a defender of the guild she signs up for
    // first.
    REQUIRE(Warrior::Ask(GuildWarApi::UpdatePresetDefender, {.presetDefender = "{}"}));
    REQUIRE(Warrior::Ask(GuildWarApi::SignUpMember));
    // Must be read before she quits: it names the guilds that her old guild is going to meet.
    const std::vector<WarScheduleDayResp> days = *Warrior::Ask(GuildWarApi::GetWarSchedule);
    REQUIRE(Warrior::Ask(GuildApi::QuitGuild));
    // The test joins a guild as a side effect, and any_of stops at the first that accepts her. She
    // thus ends up with an opponent of her old guild, where a sign-up left behind would make her
    // meet herself.
    const bool joined = std::ranges::any_of(days, [](const WarScheduleDayResp& day) {
        return Warrior::Ask(GuildApi::JoinGuild, {.guildId = day.defenderGuild->guildId}).Code() == 0;
    });
    REQUIRE(joined);
    REQUIRE(Warrior::Ask(GuildWarApi::SignUpMember));
    for (const char* day : {"2026-05-08 12:00:00", "2026-05-09 12:00:00", "2026-05-10 12:00:00"}) {
        member.At(day);
        const GuildWarSchedule season = Warrior::Season();
        // The second sign-up has to count for the new guild, although she had already signed up
        // for the same round elsewhere.
        CHECK(season.signUpCountInfo->deployFlag == 1);
        CHECK_FALSE(
            std::ranges::count(season.challengeInfo->defenderPlayerList, ann, &DefenderPlayerInfo::defenderMemberId));
    }
}

TEST_CASE("A battle that was paid for in one round and fought in the next counts there, and takes no chance of it") {
    Warrior member;
    // Signs up on the Monday, as it is too late on the day of battle, then moves on to that day
    // and returns the season as it stands there.
    const auto signUp = [&member](const char* monday, const char* battle) {
        member.At(monday);
        Warrior::Ask(GuildWarApi::SignUpMember);
        member.At(battle);
        return Warrior::Season();
    };
    // The chance is spent on Sunday the 10th, but no result is sent before the round is over.
    const auto paid =
        Warrior::Fight(signUp("2026-05-04 01:00:00", "2026-05-10 12:00:00").challengeInfo->defenderPlayerList.front());
    REQUIRE(paid);
    const GuildWarSchedule next = signUp("2026-05-11 01:00:00", "2026-05-15 12:00:00");
    CHECK(next.challengeInfo->attackerLeft == 3);
    // The old battle adds its 3 points to the new round, while the three chances of that Friday
    // stay untouched before and after.
    const auto result = Warrior::Ask(GuildWarApi::UpdateBattleResult, {paid->battleRecordId, 1});
    REQUIRE(result);
    CHECK(result->currentGuildWarPointsAfterUpdate == next.guildArchive->warPoints + 3);
    CHECK(Warrior::Season().challengeInfo->attackerLeft == 3);
}

TEST_CASE("For twelve weeks each round ends with a letter and new points, then a season begins") {
    Warrior member;
    const std::int64_t season = Warrior::Season().roundTimeInfo->seasonId;
    DateTime monday = DateTimeUtility::Parse("2026-05-04 01:00:00");
    int letters = 0, seasons = 0;
    for (int week = 0; week < 12; ++week, monday += std::chrono::days(7)) {
        member->SetTime(monday);
        const GuildWarSchedule now = Warrior::Season();
        // Counts a week only if it is round 1 of a season other than the first, so the weeks that
        // follow in the new season add nothing.
        seasons += now.roundTimeInfo->seasonId != season && now.roundTimeInfo->roundNum == 1;
        CHECK(now.guildArchive->warPoints == 0);
        CHECK(now.guildArchive->points >= 0);
        // Needed in each round, as the letters counted at the end are for rounds in which the
        // player took part.
        Warrior::Ask(GuildWarApi::SignUpMember);
        member->SetTime(monday + std::chrono::days(6) + std::chrono::hours(22));
        Warrior::Season();
    }
    // The loop has already moved monday on to the thirteenth week, so the twelfth round is over
    // and its letter is due as well.
    member->SetTime(monday);
    const auto mails = *Warrior::Ask(MailApi::GetMails);
    for (const MailItemDto& mail : mails->list) letters += mail.mailTitle.find("Guild War") != std::string::npos;
    CHECK(letters == 12);
    CHECK(seasons == 1);
}

TEST_CASE("A round brings the guild the points of its place, also when its members look only a week later") {
    Warrior member;
    DateTime monday = DateTimeUtility::Parse("2026-05-04 01:00:00");
    // Holds monday by reference, so the hours are counted from the week that the loop has reached.
    const auto go = [&](std::chrono::hours later) { member->SetTime(monday + later); };
    for (int week = 0; week < 5; ++week, monday += std::chrono::days(7)) {
        CAPTURE(week);
        go(std::chrono::hours(0));
        // Points and tier from before the settlement, which may change both. The prize has to be
        // looked up by the tier in which the round was played.
        const GuildArchive before = *Warrior::Season().guildArchive;
        // Sunday at 21:00: places are final, but the new round has not begun, so the points are
        // still the old ones.
        go(std::chrono::hours(6 * 24 + 20));  // the last battles are over
        const int place = *Warrior::Ask(GuildWarApi::getGuildGroupRank)->mineRank;
        const auto prizes = *Warrior::Ask(GuildWarApi::GetGuildWarRankReward);
        const auto prize = std::ranges::find_if(prizes, [&](const GuildWarRankReward& each) {
            return each.Rank == place && each.RankArenaEnum == before.rankGuildWarEnum;
        });
        REQUIRE(prize != prizes.end());
        go(std::chrono::hours(7 * 24));
        // A loss ends at zero points: a guild with 10 points and a prize of -25 loses 10, as
        // max(-25, -10) says. The first week is played but not compared.
        const std::int64_t gained = Warrior::Season().guildArchive->points - before.points;
        // Until its first round is settled, a guild that grows begins higher; first places in a row bring more.
        if (week > 0)
            CHECK(
                (place == 1 ? gained >= prize->Point : gained == std::max<std::int64_t>(prize->Point, -before.points)));
    }
}

TEST_CASE("Profiles name the best tier that the guild has reached, also when it has fallen since") {
    Warrior member;
    const std::int64_t season = Warrior::Season().roundTimeInfo->seasonId;
    const auto guilds = Warrior::Ask(GuildWarApi::GetGuildWarRank)->rankList;
    // The callback gets the database file and writes the standings past the API. Its State is
    // local, so it is closed when the callback returns.
    member.Restart([&](const std::filesystem::path& file) {  // all have just reached it
        server::State state(file, engine::Deployment::Text("DatabasePassword"));
        // Stored under the current season, so that reaching Silver counts as done in it. The
        // battle days below lie in the following week, after a settlement has been able to take
        // guilds down again.
        const server::WarStanding silver{.season = season, .points = 300, .next = 3};
        for (const GuildWarGroupRankItemDto& guild : guilds) state.Store(0, "warStanding", silver, guild.guildId);
    });
    int fallen = 0;
    for (const char* day : {"2026-05-15 12:00:00", "2026-05-16 12:00:00", "2026-05-17 12:00:00"}) {
        member.At(day);
        const std::int64_t rival = Warrior::Season().challengeInfo->defenderPlayerList.front().defenderMemberId;
        const auto profile = Warrior::Ask(GuildWarApi::GetGuildWarMemberInfo, {.memberId = rival});
        CHECK(profile->bestRankEnum == "Silver");
        // Counts rivals who now stand in Bronze while their best is Silver. Without one of them
        // the case would pass even if profiles showed the current tier as the best.
        fallen += profile->currentRankEnum == "Bronze";
    }
    CHECK(fallen > 0);
}

TEST_CASE("Reports know what fighters have won on all days of the round, as their profiles do") {
    Warrior member;
    // The last day of battles, when records of earlier days exist and a sum over all days differs
    // from that of a single day.
    member.At("2026-05-10 12:00:00");
    const std::int64_t rival = Warrior::Season().challengeInfo->defenderArchive->guildId;
    const auto records = Warrior::Ask(GuildWarApi::GetWarBattleRecords, {.rows = 100});
    std::set<std::int64_t> fighters;  // the latest battle of each comes first
    for (const GuildWarBattleRecordResp& record : *records) {
        const GuildWarBattlePlayerInfoResp& who = record.otherGuild;
        // insert().second is false for a fighter already seen, so only the latest record of each
        // is compared, and only for members of the guild met on this day.
        if (who.guildId != rival || !fighters.insert(who.memberId).second) continue;
        const auto profile = Warrior::Ask(GuildWarApi::GetGuildWarMemberInfo, {.memberId = who.memberId});
        CHECK(who.warPoint == static_cast<double>(profile->currentPoints));
    }
    // Without a single matching record the loop would have checked nothing.
    CHECK_FALSE(fighters.empty());
}

TEST_CASE("Players of two guilds both get their letters, also when the next round of one begins with the other") {
    Warrior member;
    // Signs in a guest, so whoever acts next must sign in again; both uses below are followed by
    // that.
    const auto guilds = [] {  // the strongest first
        Warrior::SignIn("guest");
        return Warrior::Ask(GuildApi::GetGuilds)->list;
    };
    const auto signUp = [](const char* user) {
        Warrior::SignIn(user);
        REQUIRE(Warrior::Ask(GuildWarApi::SignUpMember));
        return Warrior::Ask(GuildApi::GetMemberGuildDetail)->guildDetail->id;
    };
    const std::int64_t strong = signUp("ann");
    std::vector<GuildDetailDto> open = guilds();
    // Leaves guilds that take anybody and have at least five members. The order is kept, so the
    // last one is the weakest of them, and Ben joins that.
    std::erase_if(open, [](const auto& guild) { return guild.joinType != "free" || guild.currentMembers < 5; });
    Warrior::SignIn("ben");
    REQUIRE(Warrior::Ask(GuildApi::JoinGuild, {.guildId = open.back().id}));
    const std::int64_t weak = signUp("ben");

    member.At("2026-05-11 01:00:00");
    double lead = 0;  // which Ben makes up for
    // Adds the capacity of Ann's guild and subtracts that of Ben's, while others count 0: with 900
    // against 400 the lead is 500. Ben then reports that much himself, which brings the two guilds
    // level.
    for (const GuildDetailDto& guild : guilds())
        lead += static_cast<double>(*guild.fightingCapacity) * ((guild.id == strong) - (guild.id == weak));
    Warrior::SignIn("ben");
    Warrior::Tell({.MemberInfoDtos = {.FightingCapacity = lead}});
    // Ann looks first. Whatever her guild's new round settles on the way must not cost Ben the
    // letter of his own guild.
    for (const char* user : {"ann", "ben"}) {
        CAPTURE(user);
        Warrior::SignIn(user);
        const std::vector<MailItemDto> mails = (*Warrior::Ask(MailApi::GetMails))->list;
        CHECK(std::ranges::any_of(mails, [](const MailItemDto& mail) { return mail.mailId.starts_with("war."); }));
    }
}

TEST_CASE("A leader sends all who can fight, also when somebody has signed up and left") {
    Warrior leader(true);
    const std::int64_t guild = Warrior::Ask(GuildApi::GetMemberGuildDetail)->guildDetail->id;
    leader.At("2026-05-18 01:00:00");
    Warrior::SignIn("ben");
    REQUIRE(Warrior::Ask(GuildApi::JoinGuild, {.guildId = guild}));
    REQUIRE(Warrior::Ask(GuildWarApi::SignUpMember));
    // Ben leaves after signing up, so his name is on the list while he can no longer fight.
    REQUIRE(Warrior::Ask(GuildApi::QuitGuild));
    Warrior::SignIn("ann");
    // Wednesday, when signing up is closed and the leader chooses who fights.
    leader.At("2026-05-20 12:00:00");
    const DeploySignUpMemberListResp page = *Warrior::Ask(GuildWarApi::GetSignUpMemberList);
    SaveDeployReq chosen;
    for (const DeployMemberInfoResp& who : page.members)
        if (who.memberFlag == DeployMemberInfoResp::MayFight) chosen.selectedMemberIds.push_back(who.memberId);
    // Exactly one on the page may not be chosen, and that is Ben: of 11 listed members 10 would be
    // sent.
    REQUIRE(chosen.selectedMemberIds.size() + 1 == page.members.size());
    // The number required must leave Ben out as well. If it counted him, the leader could never
    // fill the list and SaveDeploy would refuse it.
    CHECK(page.membersSelected.requiredCount == static_cast<int>(chosen.selectedMemberIds.size()));
    const auto saved = Warrior::Ask(GuildWarApi::SaveDeploy, chosen);
    REQUIRE(saved);
    CHECK(saved->deployCode == 0);
}

TEST_CASE("A guild's new name and emblem show in its war and its raid at once") {
    Warrior leader(true);
    // Both lambdas ask the server anew each time, which is the point here: the new name must
    // appear without a new round or a move of the clock.
    const auto war = [] { return *Warrior::Ask(GuildWarApi::getGuildGroupRank)->mineRankInfo; };
    const auto raid = [] { return *Warrior::Ask(GuildRaidApi::GetGuildRaidRank)->myGuildRaidRank; };
    // Asked once before the change, so that a name remembered from then would show up in the
    // checks below.
    REQUIRE(war().guildName == "Ann's");
    REQUIRE(raid().name == "Ann's");
    REQUIRE(Warrior::Ask(GuildApi::UpdateGuild, {.Name = "Night Watch", .Logo = "3_2_1", .JoinType = "free"}));
    CHECK(std::pair(war().guildName, war().guildLogo) == std::pair<std::string, std::string>("Night Watch", "3_2_1"));
    CHECK(std::pair(raid().name, raid().logo) == std::pair<std::string, std::string>("Night Watch", "3_2_1"));
}

TEST_CASE("Shards charge the tree once, and its boxes give their coins once") {
    Warrior member(true);
    Warrior::Give(50303, 60);
    const auto before = *Warrior::Ask(GuildWarApi::GetGuildTalentTree);
    CHECK(before.memberEnergyShardBalance == 60);
    // One shard too many is refused as a whole: all 60 are still there for the donation that
    // follows.
    CHECK(Warrior::Ask(GuildWarApi::DonateChargeEnergy, {.donateEnergy = 61}).Code() == GuildWarCode::NotEnough);
    const auto charged = *Warrior::Ask(GuildWarApi::DonateChargeEnergy, {.donateEnergy = 60});
    CHECK(charged.memberEnergyShardBalance == 0);
    CHECK(charged.warehouseEnergy == before.warehouseEnergy + 60);
    const auto light = [](std::int64_t energy) {
        return Warrior::Ask(GuildWarApi::ChargeTalentTreeFromWarehouse, {.talentId = 10010, .consumeEnergy = energy});
    };
    // One more than the warehouse holds fails and takes nothing, so spending 60 afterwards leads
    // exactly back to the amount before the donation.
    CHECK(light(charged.warehouseEnergy + 1).Code() == GuildWarCode::NotEnough);
    CHECK(light(60)->warehouseEnergy == before.warehouseEnergy);

    const auto claim = [](std::int64_t energy) {
        return Warrior::Ask(GuildWarApi::ClaimChargeChests, {.memberReceiveEnergy = energy});
    };
    // Only 60 have been donated, so a box at 120 is out of reach.
    CHECK(claim(120).Code() == GuildWarCode::NotEnough);
    // Taken after the donation and before the first claim: the copy restored below has given its
    // shards but does not have the coins yet.
    const std::int64_t closed = engine::Clock::UtcMilliseconds();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));  // the moment counts
    const std::int64_t coins = *claim(20)->guildCoin;
    CHECK(coins >= 60);
    // Neither a claim for 60 nor a repeated one for 20 raises the coins after the first.
    CHECK(claim(60)->guildCoin == coins);
    CHECK(Warrior::Ask(MaterialRemoteApi::Restore, {.time = closed}));  // the player goes on from an older copy
    // After the return to the older copy the claim brings the coins back to the same amount,
    // neither lost nor doubled.
    CHECK(claim(20)->guildCoin == coins);
    member.At("2026-05-08 12:00:00");
    // On Friday charging is over. No shards are left either, so the code also shows that the phase
    // is checked before the balance.
    CHECK(Warrior::Ask(GuildWarApi::DonateChargeEnergy, {.donateEnergy = 1}).Code() == GuildWarCode::NotPreparing);
}

TEST_CASE("Shards that a member gives light the tree, also where neighbours lead") {
    const Warrior member;
    Warrior::Give(50303, 60);
    // Sums over the whole tree, because the neighbours who lead the guild decide which nodes get
    // the energy.
    const auto energy = [](const GetGuildTalentTreeResp& tree) {
        std::int64_t sum = 0;
        for (const GuildWarTalentTreeNodeData& node : tree.talentTreeNodes) sum += node.currentEnergy;
        return sum;
    };
    const auto before = *Warrior::Ask(GuildWarApi::GetGuildTalentTree);
    // The reply still shows the 60 in the warehouse. By the next look the neighbours have spent
    // them on the tree: the warehouse is empty, the nodes hold 60 more, and the guild's total has
    // grown by 60 once.
    CHECK(Warrior::Ask(GuildWarApi::DonateChargeEnergy, {.donateEnergy = 60})->warehouseEnergy == 60);
    const auto after = *Warrior::Ask(GuildWarApi::GetGuildTalentTree);
    CHECK(after.warehouseEnergy == 0);
    CHECK(energy(after) == energy(before) + 60);
    CHECK(after.guildTotalEnergy == before.guildTotalEnergy + 60);
}

TEST_CASE("The place at charging stays as it was when that ended, whoever joins or leaves then") {
    Warrior leader(true);
    leader.At("2026-05-18 01:00:00");
    Warrior::Give(50303, 60);
    REQUIRE(Warrior::Ask(GuildWarApi::DonateChargeEnergy, {.donateEnergy = 60}));
    // One second into Friday, just after charging has ended, so this place is the final one.
    leader.At("2026-05-22 00:00:01");
    const std::int32_t place = *Warrior::Ask(GuildWarApi::GetChargeRank)->mineRank;
    leader.At("2026-05-24 23:00:00");
    CHECK(Warrior::Ask(GuildWarApi::GetChargeRank)->mineRank == place);
    // Ann leaves her guild before the letters are written, and must still get the one for the
    // place it held.
    REQUIRE(Warrior::Ask(GuildApi::QuitGuild));
    leader.At("2026-05-25 01:00:00");
    const std::vector<MailItemDto> mails = (*Warrior::Ask(MailApi::GetMails))->list;
    const auto prize =
        std::ranges::find_if(mails, [](const MailItemDto& mail) { return mail.mailId.starts_with("charge."); });
    REQUIRE(prize != mails.end());
    // The letter has to name the place read on Friday, "Place 4 at" for the fourth, and not one
    // worked out again after she left.
    CHECK(prize->mailContent.find(fmt::format("Place {} at", place)) != std::string::npos);
}

TEST_CASE("Who has deleted their account takes nobody's place among those who charge the tree") {
    const Warrior member;
    const std::int64_t guild = Warrior::Ask(GuildApi::GetMemberGuildDetail)->guildDetail->id;
    // Kept as text because the ranking lists member ids as strings, and read now because the
    // account is gone by the time it is needed.
    const std::string gone = std::to_string(Warrior::SignIn("ben").memberId);
    REQUIRE(Warrior::Ask(GuildApi::JoinGuild, {.guildId = guild}));
    Warrior::Give(50303, 60);
    REQUIRE(Warrior::Ask(GuildWarApi::DonateChargeEnergy, {.donateEnergy = 60}));
    REQUIRE(Warrior::Ask(MemberDataApi::DeleteAccount, {.googleId = "ben"}));
    // Ben's account no longer exists, so Ann asks for the ranking, as a member of the same guild.
    Warrior::SignIn("ann");
    const auto places = Warrior::Ask(GuildWarApi::GetChargeRank);
    CHECK_FALSE(std::ranges::count(places->rankList, gone, &GuildWarTalentRankItemDto::memberId));
}
