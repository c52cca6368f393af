/*
 * Follows guilds through founding, joining, leading and leaving, with players who sign in by turns
 * and neighbours whom the server adds as days pass. Requests act for whoever signed in last, so
 * the order of sign-ins decides whose rights are tested. Time moves when a test sets the clock,
 * and the next look at a guild shows what the days have brought. Where no request leads to a
 * state, a test restarts the server and edits the stored guild record in between. Several tests
 * also turn the clock back, to see that notes from a later date do no harm.
 */
#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/store/HomeShopController.h"
#include "net/MemberDataApi.h"
#include "net/RankApi.h"
#include "net/chat/ChatApi.h"
#include "net/guild/GuildApi.h"
#include "server/guild/Guilds.h"

using namespace kelvrax;

namespace {

// A server with a fixed starting day, from which the tests count the neighbours who have come.
// Nobody is signed in yet.
struct Hall : TestServer {
    Hall() { At("2026-05-06 12:00:00"); }
    void At(const std::string& time) { (*this)->SetTime(DateTimeUtility::Parse(time)); }

    // Empty when the signed-in player is in no guild. The answer is a copy, so it doesn't change
    // with later requests.
    static std::optional<GuildDetailDto> Mine() { return Ask(GuildApi::GetMemberGuildDetail)->guildDetail; }
    // Signs the user in to learn their number, and they stay signed in: requests after this call
    // are theirs.
    static std::int64_t Id(const std::string& user) { return SignIn(user).memberId; }
    // The signed-in player pays 600 gems for this, so tests give them first.
    static auto Found(const std::string& name, const std::string& type = "free") {
        return Ask(GuildApi::CreateGuild, {.Name = name, .Logo = "1_2_3", .JoinType = type, .Language = "English"});
    }
    static void GiveGems(int count) { Ask(MaterialRemoteApi::ChangeMaterials, ToChange(1001, count, "gems")); }
    static std::int64_t Gems() { return Ask(MaterialRemoteApi::Gets, {"7", {"mt.1001"}})->at(0).leftCount; }
    // A guild reports the experience within its present level, so the cost of the levels below is
    // added. If the first level cost 100 and growth were 1.5, level 3 with 20 would make 100 + 150
    // + 20 = 270.
    static std::int64_t Experience(const GuildDetailDto& guild) {  // in all levels
        const server::GuildRules::Levels& levels = server::GuildRules::Get().levels;
        std::int64_t experience = *guild.experience;
        double level = levels.first;
        // Runs once for each level already passed, so not at all on level 1. The cost stays a
        // fraction between rounds and is cut to a whole number just for the sum.
        for (int i = 1; i < guild.level; ++i, level *= levels.growth) experience += static_cast<std::int64_t>(level);
        return experience;
    }
    // Edits a stored guild during a restart, for states that no request leads to, such as a
    // newcomer who leads. The record is stored under the key it was loaded from, and the state is
    // closed at the end of the inner function.
    void ChangeRecord(std::int64_t guild, const std::function<void(server::GuildRecord&)>& change) {
        Restart([&](const std::filesystem::path& file) {
            server::State state(file, engine::Deployment::Text("DatabasePassword"));
            auto record = state.Load<server::GuildRecord>(0, "guild", std::to_string(guild));
            change(record);
            state.Store(0, "guild", record, std::to_string(guild));
        });
    }
    void CountAsBefore(std::int64_t guild) {  // a record of an older version
        ChangeRecord(guild, [](server::GuildRecord& record) { record.countsStays = false; });
    }
    // An empty text means that the member isn't in the guild, which the tests use to check for
    // absence.
    static std::string RoleOf(const GuildDetailDto& guild, std::int64_t member) {
        const auto found = std::ranges::find(guild.guildMembers, member, &GuildMemberInfoDto::memberId);
        return found == guild.guildMembers.end() ? "" : found->role;
    }
};

}  // namespace

TEST_CASE("A player finds a lively guild, and comes back only after a day") {
    Hall hall;
    Hall::SignIn("ann");
    const GetAllGuildsRespDto found = *Hall::Ask(GuildApi::GetGuilds);
    REQUIRE(found.list.size() > 20);
    CHECK(*found.list.front().fightingCapacity >= *found.list.back().fightingCapacity);
    // The rank is missing exactly on the levels below 3.
    for (const GuildDetailDto& guild : found.list) CHECK(guild.rankGuildWarEnum.empty() == (guild.level < 3));
    const auto joined = Hall::Ask(GuildApi::RandomJoinGuild);
    REQUIRE(joined->guildDetail);
    const GuildDetailDto guild = *joined->guildDetail;
    CHECK(guild.role != "leader");  // who gives most leads
    CHECK(guild.currentMembers == static_cast<int>(guild.guildMembers.size()));
    CHECK(guild.guildMembers.front().role == "leader");
    CHECK(guild.level >= 1);
    CHECK(Hall::Ask(GuildApi::JoinGuild, {.guildId = guild.id}).Code() == GuildCode::InGuild);

    // Membership has to come from the stored state after this, not from memory.
    hall.Restart();
    hall.At("2026-05-06 13:00:00");
    CHECK(Hall::Mine()->id == guild.id);
    CHECK(Hall::Ask(GuildApi::QuitGuild));
    CHECK(!Hall::Mine());
    const auto again = Hall::Ask(GuildApi::JoinGuild, {.guildId = guild.id});
    // Having to wait is no error: the answer is a good one with status 1 and the remaining time in
    // milliseconds, here more than 23 hours of them.
    CHECK(again->joinStatus == 1);
    CHECK(*again->remainTime > 23 * 3'600'000);
    // A day and one second after leaving.
    hall.At("2026-05-07 13:00:01");
    CHECK(Hall::Ask(GuildApi::JoinGuild, {.guildId = guild.id})->joinStatus == 0);
}

TEST_CASE("Who leaves a guild is in none, also when another one hasn't answered them before") {
    Hall hall;
    Hall::SignIn("ann");
    Hall::GiveGems(600);
    const std::vector<GuildDetailDto> guilds = Hall::Ask(GuildApi::GetGuilds)->list;
    const auto shut = std::ranges::find(guilds, "apply", &GuildDetailDto::joinType);
    // The first round joins and quits a guild, the second one founds and disbands it.
    for (const bool founds : {false, true}) {
        CAPTURE(founds);
        CHECK(Hall::Ask(GuildApi::ApplyToJoinGuild, {.guildId = shut->id})->joinStatus == 0);
        // Both ways are reduced to their codes, since the two answers have different types and
        // couldn't share one conditional expression.
        REQUIRE((founds ? Hall::Found("Night Watch").Code() : Hall::Ask(GuildApi::RandomJoinGuild).Code()) == 0);
        const std::int64_t joined = Hall::Mine()->id;
        Hall::SignIn("ben");
        CHECK(Hall::Ask(GuildApi::ApplyToJoinGuild, {.guildId = shut->id})->joinStatus == 0);
        REQUIRE(Hall::Ask(GuildApi::JoinGuild, {.guildId = joined}));
        if (!founds) REQUIRE(Hall::Ask(GuildApi::QuitGuild));  // a guild that is disbanded loses all
        Hall::SignIn("ann");
        hall.At(founds ? "2026-05-07 11:00:00" : "2026-05-06 13:00:00");
        REQUIRE((founds ? Hall::Ask(GuildApi::DisbandGuild).Code() : Hall::Ask(GuildApi::QuitGuild).Code()) == 0);
        // Both had asked the shut guild before they joined another one. That open request must not
        // make them look like members now.
        for (const char* user : {"ben", "ann"}) {
            CAPTURE(user);
            Hall::SignIn(user);
            CHECK(!Hall::Mine());
        }
    }
}

TEST_CASE("Two players: one founds a guild, the other applies, rises and leads it in the end") {
    Hall hall;
    Hall::SignIn("ann");
    CHECK(Hall::Found("Night Watch").Code() != 0);  // without the price
    // The refused attempt has left no guild behind.
    CHECK(!Hall::Mine());
    Hall::GiveGems(700);
    const GuildDetailDto guild = *Hall::Found("Night Watch", "apply");
    CHECK(guild.role == "leader");
    // Founding took 600 of the 700 gems.
    CHECK(Hall::Gems() == 100);

    const std::int64_t ben = Hall::Id("ben");
    CHECK(Hall::Ask(GuildApi::JoinGuild, {.guildId = guild.id}).Code() == GuildCode::NotAllowed);
    // Status 0 says that the request was taken, not that the player is in: the list of
    // applications is still closed to ben below.
    CHECK(Hall::Ask(GuildApi::ApplyToJoinGuild, {.guildId = guild.id})->joinStatus == 0);
    CHECK(Hall::Ask(GuildApi::ApplyToJoinGuild, {.guildId = guild.id}).Code() == GuildCode::Applied);
    CHECK(Hall::Ask(GuildApi::GetApplicationList).Code() == GuildCode::NotInGuild);

    const std::int64_t ann = Hall::Id("ann");
    const auto asking = *Hall::Ask(GuildApi::GetApplicationList);
    REQUIRE(asking.size() == 1);
    const GuildAsk::Application yes{.applicationId = asking[0].id, .approve = true};
    CHECK(Hall::RoleOf(*Hall::Ask(GuildApi::ProcessApplication, yes), ben) == "member");
    // An application is decided once, and a repeated answer is told so.
    CHECK(Hall::Ask(GuildApi::ProcessApplication, yes).Code() == GuildCode::Processed);

    Hall::SignIn("ben");
    struct Try {
        const char* what;
        int code;
        int expected;
    };
    // All requests are sent here, in this order and as ben, before the loop looks at their codes.
    // None of them may succeed, or the later ones would meet another state.
    const Try tries[] = {
        {"edit", Hall::Ask(GuildApi::UpdateGuild, {.Id = guild.id, .Name = "Bens"}).Code(), GuildCode::NotAllowed},
        {"kick", Hall::Ask(GuildApi::KickMember, {.kickedMemberId = ann}).Code(), GuildCode::NotAllowed},
        {"role", Hall::Ask(GuildApi::SetMemberRole, {.memberId = ben, .role = "leader"}).Code(), GuildCode::NotAllowed},
        {"disband", Hall::Ask(GuildApi::DisbandGuild).Code(), GuildCode::NotAllowed},
        {"found", Hall::Found("Other").Code(), GuildCode::InGuild},
    };
    for (const Try& one : tries) {
        CAPTURE(one.what);
        CHECK(one.code == one.expected);
    }

    Hall::SignIn("ann");
    CHECK(Hall::RoleOf(*Hall::Ask(GuildApi::SetMemberRole, {.memberId = ben, .role = "vice_leader"}), ben) ==
          "vice_leader");
    // The lead passes to the vice leader when the leader goes.
    CHECK(Hall::Ask(GuildApi::QuitGuild));
    Hall::SignIn("ben");
    CHECK(Hall::Mine()->role == "leader");
    // No guild number is given: the change goes to the leader's own guild.
    CHECK(Hall::Ask(GuildApi::UpdateGuild, {.Name = "Bens Watch", .JoinType = "free"})->name == "Bens Watch");
}

TEST_CASE("A neighbours' guild that a player leads and renames is called so on its members' pages, too") {
    Hall hall;
    // The order counts: the first part signs ann in, and the second joins a guild as her.
    const std::int64_t ann = Hall::Id("ann"), guild = Hall::Ask(GuildApi::RandomJoinGuild)->guildDetail->id;
    // Who joins at random isn't the leader, so the role is written into the record.
    hall.ChangeRecord(guild, [ann](server::GuildRecord& record) { record.roles[ann] = "leader"; });
    REQUIRE(Hall::Ask(GuildApi::UpdateGuild, {.Name = "Night Watch", .Logo = "3_2_1", .JoinType = "free"}));
    // The leader stands first in the list, so the last member is somebody other than ann.
    const auto page = *Hall::Ask(GetPlayerRankInfo, {.memberId = Hall::Mine()->guildMembers.back().memberId});
    REQUIRE(page);
    CHECK(page->guildName == "Night Watch");
    CHECK(page->guildLogo == "3_2_1");
}

TEST_CASE("Whom a player sends away from a guild of the neighbours is in none, and comes back when invited") {
    Hall hall;
    const std::int64_t ann = Hall::Id("ann"), guild = Hall::Ask(GuildApi::RandomJoinGuild)->guildDetail->id;
    hall.ChangeRecord(guild, [ann](server::GuildRecord& record) { record.roles[ann] = "leader"; });
    hall.At("2026-05-06 13:00:00");
    const std::int64_t neighbour = Hall::Mine()->guildMembers.back().memberId;
    REQUIRE(Hall::Ask(GuildApi::KickMember, {.kickedMemberId = neighbour}));
    const auto page = *Hall::Ask(GetPlayerRankInfo, {.memberId = neighbour});
    REQUIRE(page);
    CHECK(page->guildName.empty());

    REQUIRE(Hall::Ask(GuildApi::InviteToGuild, {.invitedMemberId = neighbour}));
    // An invited neighbour doesn't come at once.
    CHECK(Hall::RoleOf(*Hall::Mine(), neighbour).empty());
    hall.At("2026-05-07 14:00:00");
    // The second look must not add the neighbour again.
    for (int visit = 0; visit < 2; ++visit) {
        const std::vector<GuildMemberInfoDto> members = Hall::Mine()->guildMembers;
        CHECK(std::ranges::count(members, neighbour, &GuildMemberInfoDto::memberId) == 1);
    }
}

TEST_CASE("Whom a player has invited by a clock that was ahead doesn't come before they are there") {
    // The number of a neighbour. Theirs begin a little above a million.
    constexpr std::int64_t Later = 1'000'020;
    Hall hall;
    const std::int64_t ann = Hall::Id("ann"), guild = Hall::Ask(GuildApi::RandomJoinGuild)->guildDetail->id;
    hall.ChangeRecord(guild, [ann](server::GuildRecord& record) { record.roles[ann] = "leader"; });
    hall.At("2027-05-06 13:00:00");
    REQUIRE(Hall::Ask(GuildApi::InviteToGuild, {.invitedMemberId = Later}));
    // The invitation is now dated almost a year ahead, so its guest can't have arrived yet.
    hall.At("2026-05-06 14:00:00");
    CHECK(Hall::RoleOf(*Hall::Mine(), Later).empty());
}

TEST_CASE("Who leads a guild of the neighbours and is alone in it gets out") {
    Hall hall;
    const std::int64_t ann = Hall::Id("ann");
    const std::vector<GuildDetailDto> guilds = Hall::Ask(GuildApi::GetGuilds)->list;
    // Few members mean few to send away, and a free guild lets ann in without an answer.
    const auto isSmall = [](const GuildDetailDto& guild) {
        return guild.joinType == "free" && guild.currentMembers < 3;
    };
    const auto small = std::ranges::find_if(guilds, isSmall);
    REQUIRE(small != guilds.end());
    REQUIRE(Hall::Ask(GuildApi::JoinGuild, {.guildId = small->id}));
    hall.ChangeRecord(small->id, [ann](server::GuildRecord& record) { record.roles[ann] = "leader"; });
    // A copy of its own, because the guild shrinks while the loop sends its members away.
    const std::vector<GuildMemberInfoDto> members = Hall::Mine()->guildMembers;
    for (const GuildMemberInfoDto& member : members)
        if (member.memberId != ann) REQUIRE(Hall::Ask(GuildApi::KickMember, {.kickedMemberId = member.memberId}));
    REQUIRE(Hall::Mine()->currentMembers == 1);
    CHECK(Hall::Ask(GuildApi::DisbandGuild));
    CHECK(!Hall::Mine());
}

TEST_CASE("Members read how long another player has been away") {
    Hall hall;
    const std::int64_t ann = Hall::Id("ann");
    Hall::Tell({});
    const std::int64_t guild = Hall::Ask(GuildApi::RandomJoinGuild)->guildDetail->id;
    // Two days after ann's last request. Ben does the looking, as a request of hers would make her
    // active again.
    hall.At("2026-05-08 12:00:00");
    Hall::SignIn("ben");
    const auto members = Hall::Ask(GuildApi::JoinGuild, {.guildId = guild})->guildDetail->guildMembers;
    const auto other = std::ranges::find(members, ann, &GuildMemberInfoDto::memberId);
    REQUIRE(other != members.end());
    const DateTime seen{std::chrono::milliseconds(other->lastActive)};
    // Rounded to hours, so that small differences between the two times don't matter.
    CHECK(std::chrono::round<std::chrono::hours>(hall->Now() - seen).count() == 48);
}

TEST_CASE("Leaders invite: a player decides, a neighbour comes next") {
    Hall hall;
    const std::int64_t ben = Hall::Id("ben");
    CHECK(Hall::Ask(GuildApi::InviteToGuild, {.invitedMemberId = ben}).Code() == GuildCode::NotInGuild);
    Hall::SignIn("ann");
    Hall::GiveGems(600);
    const GuildDetailDto guild = *Hall::Found("Night Watch", "apply");
    CHECK(Hall::Ask(GuildApi::InviteToGuild, {.invitedMemberId = ben}));

    Hall::SignIn("ben");
    // One is from ann, the other from the neighbours.
    CHECK(Hall::Ask(GuildApi::GetMemberGuildDetail)->pendingInvitationCount == 2);  // and the day's from neighbours
    const auto invitations = *Hall::Ask(GuildApi::GetGuildInvitations);
    REQUIRE(invitations.size() == 2);
    CHECK(invitations[0].guildDetail.name == "Night Watch");
    CHECK(Hall::Ask(GuildApi::IgnoreGuildInvitation, {.invitationId = invitations[0].invitationId}));
    CHECK(Hall::Ask(GuildApi::GetGuildInvitations)->size() == 1);

    Hall::SignIn("ann");
    CHECK(Hall::Ask(GuildApi::InviteToGuild, {.invitedMemberId = ben}));
    Hall::SignIn("ben");
    // The number is that of the ignored invitation. It is accepted, so asking the same player
    // again keeps the number.
    const GuildAsk::Invitation yes{.invitationId = invitations[0].invitationId};
    CHECK(Hall::Ask(GuildApi::AcceptGuildInvitation, yes)->guildDetail->id == guild.id);
    // As a plain member ben is refused for his rank, before it matters that he is in the guild
    // already. Ann has the rank and reads the other reason.
    CHECK(Hall::Ask(GuildApi::InviteToGuild, {.invitedMemberId = ben}).Code() == GuildCode::NotAllowed);

    Hall::SignIn("ann");
    CHECK(Hall::Ask(GuildApi::InviteToGuild, {.invitedMemberId = ben}).Code() == GuildCode::InGuild);
    // Counts up to the first neighbour who is free to be invited. The loop ends with the first
    // invitation that is accepted.
    std::int64_t neighbour = 1'000'001;
    while (!Hall::Ask(GuildApi::InviteToGuild, {.invitedMemberId = neighbour})) ++neighbour;  // most are in one
    hall.At("2026-05-07 12:00:01");
    // The guild takes applications, yet an invited neighbour comes in without one.
    CHECK(Hall::RoleOf(*Hall::Mine(), neighbour) == "member");
}

TEST_CASE("Who opens a guild to all lets in who has asked") {
    Hall hall;
    Hall::SignIn("ann");
    Hall::GiveGems(600);
    const GuildDetailDto guild = *Hall::Found("Night Watch", "apply");
    const std::int64_t ben = Hall::Id("ben");
    REQUIRE(Hall::Ask(GuildApi::ApplyToJoinGuild, {.guildId = guild.id}));
    Hall::SignIn("ann");
    hall.At("2026-05-08 13:00:00");
    // Ben and one neighbour for each of the two days.
    REQUIRE(Hall::Ask(GuildApi::GetApplicationList)->size() == 3);
    const GuildDetailDto open = *Hall::Ask(GuildApi::UpdateGuild, {.Name = "Night Watch", .JoinType = "free"});
    // Ann and the three who had asked.
    CHECK(open.currentMembers == 4);
    CHECK(Hall::RoleOf(open, ben) == "member");
    CHECK(Hall::Ask(GuildApi::GetApplicationList)->empty());
}

TEST_CASE("A guild whose lead a player has handed to a neighbour goes on growing, also where one has to ask") {
    Hall hall;
    Hall::SignIn("ann");
    Hall::GiveGems(600);
    REQUIRE(Hall::Found("Night Watch", "apply"));
    hall.At("2026-05-07 13:00:00");
    const GuildDetailDto guild = *Hall::Ask(GuildApi::BatchProcessApplications, {.approve = true});
    // Ann and the one neighbour of the first day.
    REQUIRE(guild.currentMembers == 2);
    hall.At("2026-05-08 13:00:00");
    REQUIRE(Hall::Ask(GuildApi::GetApplicationList)->size() == 1);
    // From here on no player has the right to answer applications, so neighbours must come in
    // without that.
    REQUIRE(Hall::Ask(GuildApi::SetMemberRole, {.memberId = guild.guildMembers.back().memberId, .role = "leader"}));
    hall.At("2026-05-10 13:00:00");
    // The two members, the one who was waiting on 8 May and one more for each of the next two
    // days.
    CHECK(Hall::Mine()->currentMembers == 5);
}

TEST_CASE("Neighbours also come to a player's second guild: they leave the first one, and never one of their own") {
    Hall hall;
    Hall::SignIn("ann");
    // Enough to found two guilds.
    Hall::GiveGems(1200);
    const std::int64_t first = Hall::Found("Night Watch")->id;
    hall.At("2026-06-06 13:00:00");
    REQUIRE(Hall::Mine()->currentMembers > 20);
    REQUIRE(Hall::Ask(GuildApi::QuitGuild));
    REQUIRE(Hall::Found("Day Watch"));
    // Maps each member of the listed guilds to their guild. A member who is found a second time
    // isn't inserted, and the check fails: nobody may be in two guilds.
    const auto guildsOfAll = [] {
        std::map<std::int64_t, std::int64_t> guilds;  // by member
        const std::vector<GuildDetailDto> all = Hall::Ask(GuildApi::GetGuilds)->list;
        for (const GuildDetailDto& guild : all) {
            const auto members = Hall::Ask(GuildApi::GetGuildMembers, {.guildId = guild.id});
            for (const GuildMemberInfoDto& member : *members) CHECK(guilds.emplace(member.memberId, guild.id).second);
        }
        return guilds;
    };
    const auto before = guildsOfAll();
    hall.At("2026-06-11 13:00:01");
    // Ann and five neighbours, one for each day since the second guild was founded.
    CHECK(Hall::Mine()->currentMembers == 6);
    // Not constant, because the lookup by brackets below may insert. A member who is gone then has
    // guild 0 and fails the comparison.
    auto after = guildsOfAll();
    // Numbers below the first id belong to the neighbours' own guilds, and their members must be
    // where they were. Members of players' guilds may move.
    for (const auto& [member, guild] : before)
        if (guild < server::GuildRules::Get().firstId) CHECK(after[member] == guild);
    REQUIRE(Hall::Ask(GuildApi::QuitGuild));
    REQUIRE(Hall::Ask(GuildApi::JoinGuild, {.guildId = first}));
    CHECK(Hall::Mine()->currentMembers > 20);  // they come back, too
}

TEST_CASE("Who deletes their account and begins anew finds their old guild on its level, without nameless members") {
    Hall hall;
    Hall::SignIn("ann");
    Hall::GiveGems(600);
    const std::int64_t guild = Hall::Found("Night Watch")->id;
    // The guild is looked at twice, a month apart, so it has grown and been stored more than once
    // before the account goes.
    for (const char* time : {"2026-09-06 13:00:00", "2026-10-06 13:00:00"}) {
        hall.At(time);
        REQUIRE(Hall::Mine()->currentMembers > 20);
    }
    // Compared over all levels, since the experience within a level starts low again after each
    // rise.
    const std::int64_t brought = Hall::Experience(*Hall::Mine());
    REQUIRE(Hall::Ask(MemberDataApi::DeleteAccount, {.googleId = "ann"}).Code() == 0);
    // Another player looks, as ann's account is gone. The guild must still be there with its
    // neighbours.
    Hall::SignIn("ben");
    const auto members = Hall::Ask(GuildApi::GetGuildMembers, {.guildId = guild});
    CHECK(members->size() > 15);
    CHECK(std::ranges::count(*members, "", &GuildMemberInfoDto::name) == 0);
    CHECK(Hall::Experience(*Hall::Ask(GuildApi::GetGuildDetailByGuildId, {.id = guild})) >= brought);
}

TEST_CASE("Guilds are found by a part of their name, in capitals or not, and by their number") {
    Hall hall;
    Hall::SignIn("ann");
    Hall::GiveGems(600);
    const std::string uid = Hall::Found("Night Watch")->uid;
    // Capitals and spaces around the words don't matter, but the space inside the name does. The
    // first pair names its string type, from which the list gets its type.
    for (const auto& [words, finds] :
         {std::pair{std::string("night w"), true}, {" WATCH ", true}, {uid, true}, {"nightwatch", false}}) {
        CAPTURE(words);
        const auto found = Hall::Ask(GuildApi::GetGuilds, {.keyWords = words})->list;
        CHECK((std::ranges::count(found, "Night Watch", &GuildDetailDto::name) == 1) == finds);
    }
}

TEST_CASE("A guild has two vice leaders, and whoever names one again after a lost answer isn't refused") {
    Hall hall;
    Hall::SignIn("ann");
    Hall::GiveGems(600);
    REQUIRE(Hall::Found("Night Watch"));
    hall.At("2026-05-09 13:00:00");
    // Taken once, so that an index means the same person even if a new role changes the order of
    // the list.
    const GuildDetailDto guild = *Hall::Mine();
    REQUIRE(guild.guildMembers.size() == 4);
    const auto name = [&guild](std::size_t member) {
        return Hall::Ask(GuildApi::SetMemberRole,
                         {.memberId = guild.guildMembers[member].memberId, .role = "vice_leader"})
            .Code();
    };
    // The second member is named twice. The repeat succeeds and takes no further place, and then a
    // third vice leader is refused.
    for (const std::size_t member : {1, 2, 2}) CHECK(name(member) == 0);
    CHECK(name(3) == GuildCode::TooManyVice);
}

TEST_CASE("Neighbours bring a guild experience from the day on which they are let in") {
    Hall hall;
    Hall::SignIn("ann");
    Hall::GiveGems(600);
    REQUIRE(Hall::Found("Night Watch", "apply"));
    hall.At("2026-05-16 13:00:00");
    const GuildDetailDto grown = *Hall::Ask(GuildApi::BatchProcessApplications, {.approve = true});
    // Ann and ten neighbours, one for each day.
    CHECK(grown.currentMembers == 11);
    // They asked on earlier days, but those days count for nothing: the guild begins to earn with
    // their entry.
    CHECK(*grown.experience == 0);
    hall.At("2026-05-17 13:00:00");
    CHECK(*Hall::Mine()->experience > 0);
}

TEST_CASE("Whoever lets people in reads when there is no room, and when somebody has found another guild") {
    Hall hall;
    Hall::SignIn("ann");
    Hall::GiveGems(600);
    const std::int64_t guild = Hall::Found("Night Watch", "apply")->id;
    Hall::SignIn("ben");
    REQUIRE(Hall::Ask(GuildApi::ApplyToJoinGuild, {.guildId = guild}));
    Hall::SignIn("ann");
    // This is the number of ben's application, not of ben.
    const std::int64_t ben = Hall::Ask(GuildApi::GetApplicationList)->at(0).id;
    Hall::SignIn("ben");
    REQUIRE(Hall::Ask(GuildApi::RandomJoinGuild));
    Hall::SignIn("ann");
    const auto decide = [ben](bool approve) {
        return Hall::Ask(GuildApi::ProcessApplication, {.applicationId = ben, .approve = approve}).Code();
    };
    CHECK(decide(true) == GuildCode::InGuild);
    // The failed approval hasn't used the application up, so it can still be declined.
    CHECK(decide(false) == 0);

    // After a month more neighbours have asked than there is room for. The batch fills the guild
    // to its limit, and the next one finds it full.
    hall.At("2026-06-06 13:00:00");
    const auto letIn = [] { return Hall::Ask(GuildApi::BatchProcessApplications, {.approve = true}); };
    const GuildDetailDto full = *letIn();
    CHECK(full.currentMembers == full.maxMembers);
    CHECK(letIn().Code() == GuildCode::Full);
}

TEST_CASE("Whoever joins a guild of the neighbours brings it nothing for the days before") {
    Hall hall;
    Hall::SignIn("ann");
    const auto look = [] {  // experience in all, and members, by guild
        std::map<std::int64_t, std::pair<std::int64_t, int>> all;
        const GetAllGuildsRespDto found = *Hall::Ask(GuildApi::GetGuilds);
        for (const GuildDetailDto& guild : found.list) all[guild.id] = {Hall::Experience(guild), guild.currentMembers};
        return all;
    };
    int joined = 0;
    auto before = look();
    for (int day = 7; day < 17; ++day) {
        hall.At(fmt::format("2026-05-{:02} 12:00:00", day));
        const auto now = look();
        for (const auto& [id, was] : before) {
            // Throws if a guild has vanished from the list since the day before.
            const auto& [experience, members] = now.at(id);
            // Adds up the change in members, so that the test can show at the end that people did
            // join. Without newcomers the limit below would prove little.
            joined += members - was.second;
            // A guild can gain one day's worth for each present member, and 1 for rounding. A
            // newcomer who brought earlier days along would exceed that.
            CHECK(experience - was.first <=
                  members * server::GuildRules::Get().neighbours.experiencePerMemberAndDay + 1);
        }
        before = now;
    }
    CHECK(joined > 0);
}

TEST_CASE("A guild from before, whose neighbours counted for all its days, keeps its level") {
    Hall hall;
    Hall::SignIn("ann");
    Hall::GiveGems(600);
    const std::int64_t id = Hall::Found("Night Watch")->id;
    hall.At("2026-05-16 13:00:00");
    REQUIRE(Hall::Mine()->level == 4);
    // From now on the neighbours count for all days of the guild, which at the same hour makes
    // level 5 instead of 4.
    hall.CountAsBefore(id);
    hall.At("2026-05-16 13:00:00");
    CHECK(Hall::Mine()->level == 5);
    hall.At("2026-05-17 13:00:00");
    // The second look reads what the first one has stored, and must not count those days again.
    for (int visit = 0; visit < 2; ++visit) CHECK(Hall::Mine()->level == 6);  // the first one stores it
}

TEST_CASE("A guild of the neighbours from before keeps the level that newcomers had brought") {
    Hall hall;
    Hall::SignIn("ann");
    hall.At("2026-05-26 12:00:00");
    const GetAllGuildsRespDto found = *Hall::Ask(GuildApi::GetGuilds);
    const auto free = std::ranges::find(found.list, "free", &GuildDetailDto::joinType);
    // The member count in this answer includes ann herself.
    const GuildDetailDto guild = *Hall::Ask(GuildApi::JoinGuild, {.guildId = free->id})->guildDetail;
    hall.CountAsBefore(guild.id);
    hall.At("2026-05-26 12:00:00");
    // The two names are bound by the order of the fields, so changing that order or adding a field
    // affects this line.
    const auto& [aDay, headStart] = server::GuildRules::Get().neighbours;
    // Ann is no neighbour, hence one less. The clock stands 20 days after the start, to which the
    // head start is added: 10 neighbours with a head start of 5 would make 250 times the daily
    // amount.
    const auto whole = static_cast<std::int64_t>((guild.currentMembers - 1) * aDay * (20 + headStart));
    // A difference of 10 is allowed for rounding. The second look shows that the stored result is
    // the same.
    for (int visit = 0; visit < 2; ++visit) CHECK(std::abs(Hall::Experience(*Hall::Mine()) - whole) <= 10);
}

TEST_CASE("Each day a neighbour joins a player's guild; who is sent away is told, and stays away") {
    Hall hall;
    Hall::SignIn("ann");
    Hall::GiveGems(600);
    REQUIRE(Hall::Found("Open House"));
    hall.At("2026-05-09 13:00:00");
    const GuildDetailDto grown = *Hall::Mine();
    // Ann and one neighbour for each of three days.
    CHECK(grown.currentMembers == 4);
    CHECK(grown.guildMembers.front().role == "leader");
    CHECK(*grown.experience > 0);
    const std::int64_t neighbour = grown.guildMembers.back().memberId;
    CHECK(Hall::Ask(GuildApi::KickMember, {.kickedMemberId = neighbour}));
    CHECK(Hall::RoleOf(*Hall::Mine(), neighbour).empty());
    CHECK(*Hall::Mine()->experience >= *grown.experience);  // what they did for the guild stays

    Hall::SignIn("ben");
    // The answer has the player's own number even while they are in no guild.
    const std::int64_t ben = Hall::Ask(GuildApi::GetMemberGuildDetail)->memberId;
    CHECK(Hall::Ask(GuildApi::JoinGuild, {.guildId = grown.id}));
    Hall::SignIn("ann");
    CHECK(Hall::Ask(GuildApi::KickMember, {.kickedMemberId = ben}));
    Hall::SignIn("ben");
    // Ben learns here that he was sent away rather than having left.
    CHECK(Hall::Ask(GuildApi::CheckQuitGuild).Code() == GuildCode::Removed);
    Hall::SignIn("ann");
    CHECK(Hall::Ask(GuildApi::DisbandGuild));
    CHECK(!Hall::Mine());

    Hall::SignIn("ben");
    Hall::GiveGems(600);
    REQUIRE(Hall::Ask(GuildApi::CreateGuild, {.Name = "High Table",
                                              .Logo = "1_2_3",
                                              .JoinType = "free",
                                              .JoinLimitMode = "Normal",
                                              .JoinLimitChapter = 12,
                                              .Language = "English"}));
    hall.At("2026-05-19 13:00:00");
    const GuildDetailDto asking = *Hall::Mine();
    // Without a neighbour the loop below would check nothing.
    REQUIRE(asking.currentMembers > 1);
    // Neighbours who come by themselves must have reached the chapter that the founder asks for.
    // The founder is left out.
    for (const GuildMemberInfoDto& member : asking.guildMembers)
        if (member.role != "leader") CHECK((*Hall::Ask(GetPlayerRankInfo, {member.memberId}))->chapterNum >= 12);
}

TEST_CASE("A start by a wrong clock leaves nobody alone, and makes no neighbour older") {
    // Each call has a server of its own and starts it by the given clocks in turn, with a sign-in
    // each time. What remains is the level of each listed guild, by number.
    const auto levelsAfter = [](std::initializer_list<const char*> starts) {
        Hall hall;
        for (const char* start : starts) {
            hall.At(start);
            Hall::SignIn("ann");
            Hall::Tell({});
        }
        const std::vector<GuildDetailDto> guilds = Hall::Ask(GuildApi::GetGuilds)->list;
        std::map<std::int64_t, int> levels;
        for (const GuildDetailDto& guild : guilds) levels[guild.id] = guild.level;
        return levels;
    };
    const char *first = "2026-05-06 12:00:00", *now = "2026-06-06 12:00:00";
    const auto right = levelsAfter({first, now});
    // Makes sure that the comparisons below aren't between two empty maps.
    CHECK(right.size() > 20);
    // One history begins a year ahead, the other falls back ten years in the middle. Both must end
    // with the same guilds on the same levels as the one with a right clock.
    CHECK(levelsAfter({"2027-05-06 12:00:00", first, now}) == right);
    CHECK(levelsAfter({first, "2016-05-06 12:00:00", "2016-05-06 12:10:00", now}) == right);
}

TEST_CASE("What a clock that was ahead has noted keeps nobody waiting until that day") {
    Hall hall;
    Hall::SignIn("ann");
    // The time of the first message of the page, or 0 without any, which then fails the check for
    // a recent one.
    const auto newestLine = [] {
        const auto page = *Hall::Ask(ChatApi::GetHistoryMessage, {.groupId = "World_area_2"});
        return page && !page->messageList.empty() ? page->messageList.front().sendTime : 0;
    };
    const auto wish = [] {
        SaveWishAsk ask;
        ask.wishInfo = R"([{"EquipWishSolt":0,"EquipmentQualityId":7}])";
        return bool(Hall::Ask(saveMemberWishInfo, ask));
    };
    const std::vector<GuildDetailDto> guilds = Hall::Ask(GuildApi::GetGuilds)->list;
    // A free guild, chosen once, so that both rounds join and leave the same one.
    const std::int64_t guild = std::ranges::find(guilds, "free", &GuildDetailDto::joinType)->id;
    // The first round leaves its notes in 2027. The second is back in 2026, where a wait counted
    // from those notes would last about a year.
    for (const char* time : {"2027-05-06 12:00:00", "2026-05-07 12:00:00"}) {
        CAPTURE(time);
        hall.At(time);
        CHECK(Hall::Ask(GuildApi::JoinGuild, {.guildId = guild})->joinStatus == 0);
        CHECK(!Hall::Mine()->lastExitGuildTime);  // else there is no raid
        CHECK(wish());
        // The newest message must be less than an hour old by the present clock, in milliseconds.
        CHECK(newestLine() > hall->Now().time_since_epoch().count() - 3'600'000);
        // Leaves the note of an exit, which the next round's attempt to join has to get past.
        CHECK(Hall::Ask(GuildApi::QuitGuild));
    }
}
