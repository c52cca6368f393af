// The guilds of this server: those of the neighbours, which players may join, and those that players found, which
// neighbours join.
//   Guilds guilds(caller);
//   const Guild guild = guilds.Own();            // refuses who is in none
//   ChatRoom::Tell(caller, guild.Players(), …);
#pragma once

#include "net/guild/GuildApi.h"
#include "server/people/Neighbours.h"

namespace kelvrax::server {

// What stands in content/server/guild.json.
struct GuildRules {
    struct Levels {
        double first = 0, growth = 0;  // experience for level 2; each further one needs so much more
        std::int32_t most = 0;
        FIELDS(first, growth, most)
    } levels;
    struct Size {
        std::int32_t base = 0, perLevel = 0, viceLeaders = 0;
        FIELDS(base, perLevel, viceLeaders)
    } members;
    std::int64_t firstId = 0;  // of those that players found
    std::int32_t rejoinHours = 0;
    struct OfNeighbours {
        double experiencePerMemberAndDay = 0, headStartDays = 0;
        FIELDS(experiencePerMemberAndDay, headStartDays)
    } neighbours;
    struct Raids {
        std::int32_t fightsPerDay = 0;
        double unit = 0;                          // damage of a fight by strength, until players have shown theirs
        double levelBase = 0, levelStep = 0;      // a week's damage in the first league; by how much more in each next
        std::int32_t levels = 0, guildLevel = 0;  // leagues; that a guild needs to fight
        FIELDS(fightsPerDay, unit, levelBase, levelStep, levels, guildLevel)
    } raid;
    struct Wars {
        std::int32_t group = 0, challengesPerDay = 0,
                     perDefender = 0;                            // guilds; of a player; against one of the others
        double win = 0, loss = 0;                                // points of an attack
        std::int32_t energyPerDay = 0;                           // of a neighbour
        std::vector<std::int32_t> energyDays;                    // 1: Monday
        std::int32_t signUps = 0, deployed = 0, guildLevel = 0;  // a guild needs so many; sends so many at most
        FIELDS(group, challengesPerDay, perDefender, win, loss, energyPerDay, energyDays, signUps, deployed, guildLevel)
    } war;
    FIELDS(levels, members, firstId, rejoinHours, neighbours, raid, war)

    static const GuildRules& Get();
    static const GuildPrices& Prices();  // from the row by which the game shows them
};

// A player, or a neighbour who has joined a player's guild.
struct GuildSeat {
    std::int64_t member = 0, joined = 0;                           // ms
    std::int32_t donations = 0, week = 0, ofWeek = 0, before = 0;  // in all; in that week, and in the one before it
    FIELDS(member, joined, donations, week, ofWeek, before)
};

struct LastGuild {  // that a player was in
    static constexpr const char* Stored = "guildLeft";
    std::int64_t guild = 0, at = 0;               // ms
    std::int32_t refused = 0;                     // the day whose invitation the player doesn't want
    std::map<std::int64_t, std::int64_t> lately;  // ms, by guild: some may still owe prizes
    FIELDS(guild, at, refused, lately)
};

struct GuildRequest {  // to join
    std::int64_t id = 0, member = 0, at = 0;
    FIELDS(id, member, at)
};

struct GuildInvites {  // of one player or neighbour, by leaders
    static constexpr const char* Stored = "guildInvites";
    std::map<std::int64_t, std::int64_t> at;  // ms, by guild
    FIELDS(at)
};

struct GuildRecord {
    std::int64_t id = 0, founded = 0;  // ms; 0: it has been there for ever
    std::string name, logo, announcement, joinType, joinLimitMode = "Normal";
    std::int32_t joinLimitChapter = 1;
    std::string language;
    std::vector<GuildSeat> seats;
    std::map<std::int64_t, std::string> roles;  // that were given; else the two who give most lead
    std::vector<GuildRequest> requests;
    std::vector<std::int64_t> gone;  // neighbours who left or weren't let in
    std::int32_t asked = 0;          // neighbours who have come to its door so far
    std::int64_t donations = 0;      // of players
    double left = 0;                 // experience that neighbours who are gone have brought
    bool countsStays = false;        // else neighbours have brought it for all days, also those before they came
    FIELDS(id, founded, name, logo, announcement, joinType, joinLimitMode, joinLimitChapter, language, seats, roles,
           requests, gone, asked, donations, left, countsStays)
};

// A guild as it stands now.
struct Guild {
    GuildRecord record;
    std::vector<GuildMemberInfoDto> members;  // leaders first, then who gives most
    std::int32_t level = 1, maxMembers = 0;
    std::int64_t experience = 0, maxExperience = 0, power = 0;

    const GuildMemberInfoDto* Find(std::int64_t member) const;
    GuildRoleEnum RoleOf(std::int64_t member) const;
    bool IsLedByPlayers() const;  // or by neighbours, with a player's help
    void Drop(std::int64_t member);
    bool IsFull() const { return static_cast<std::int32_t>(members.size()) >= maxMembers; }
    std::vector<std::int64_t> Players() const;  // of this server, who can be told something
};

class Guilds {
public:
    explicit Guilds(Caller& caller);

    static std::int64_t Of(State& state, std::int64_t member);    // 0: in none
    static std::vector<std::int64_t> OwnAndLeft(Caller& caller);  // in which the caller is, and was lately

    const Neighbours& People() const { return people_; }
    PlayerCard CardOf(std::int64_t member) const;
    std::optional<Guild> Find(std::int64_t id) const;
    std::optional<Guild> FindEmptyToo(std::int64_t id) const;  // whose members may still be owed prizes
    std::vector<Guild> All() const;                            // with somebody in them, the strongest first
    Guild Own() const;                                         // refuses who is in none
    Guild Led() const;                                         // refuses who leads none

    GuildDetailDto Detail(const Guild& guild) const;  // with how the caller stands in it

    void Store(const GuildRecord& record) const;
    void Enter(GuildRecord& record, std::int64_t member, std::int64_t at = 0) const;  // ms; 0: now
    void Leave(GuildRecord& record, std::int64_t member) const;                       // of its own accord, or sent away
    void ForgetRequests(std::int64_t player) const;  // at all doors, from before they were in a guild
    void Quit() const;                               // the caller leaves
    void Tell(const Guild& guild, const std::string& what, const std::string& content = "") const;

    static int WeekOf(DateTime now);
    int GivenIn(const Guild& guild, int week) const;  // donations of all members, in this week or the last one
    static int DonationsToday(Caller& caller);        // of the caller

private:
    GuildRecord RecordOf(std::int64_t id) const;
    GuildRecord CountingStays(GuildRecord record) const;
    bool PlayersDecide(const GuildRecord& record) const;  // who comes in
    void LetInWhoAsked(GuildRecord& record) const;
    void LetInvitedCome(GuildRecord& record) const;
    bool HasReached(const PlayerCard& who, const GuildRecord& record) const;
    void LetNeighboursCome(GuildRecord& record) const;
    Guild AsItStands(GuildRecord record) const;
    double BroughtBy(std::int64_t neighbour, const GuildSeat* seat) const;  // of the guild's experience
    GuildMemberInfoDto MemberOf(const PlayerCard& who, const GuildSeat* seat) const;
    int GivenSince(const PlayerCard& who, DateTime since, DateTime until = DateTime::max()) const;

    Caller& caller_;
    Neighbours people_;
    std::vector<PlayerCard> everybody_;
};

// What other features add to a guild's detail: the raid, the war, quests.
using GuildDetailFiller = void (*)(Caller& caller, const Guild& guild, GuildDetailDto& detail);
#define REGISTER_GUILD_DETAIL(Fill)      \
    static const bool registered##Fill = \
        ::kelvrax::engine::Registry<::kelvrax::server::GuildDetailFiller>::Add(#Fill, Fill)

}  // namespace kelvrax::server
