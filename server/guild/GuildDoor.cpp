// Who comes into a guild and who goes: looking for one, joining, applying, invitations, leaving.
#include "engine/base/TextParts.h"
#include "server/ChatLog.h"
#include "server/Serve.h"
#include "server/guild/Guilds.h"

namespace kelvrax::server {
namespace {

constexpr std::int64_t ThinksAbout = 10 * 60 * 1000;  // ms, neighbours about an application

// How long the player must still wait before entering that guild again. Only the one guild kept in
// LastGuild has a wait; for another one it is 0. With rejoinHours at 24 the whole wait is
// 86,400,000 ms, and an hour after last.at 82,800,000 are left. The max keeps a wait that has run
// out from going below 0.
std::int64_t ComesBackIn(Caller& caller, std::int64_t guild) {  // ms
    const auto last = caller.Load<LastGuild>(LastGuild::Stored);
    const std::int64_t wait = std::chrono::milliseconds(std::chrono::hours(GuildRules::Get().rejoinHours)).count();
    return last.guild == guild ? std::max<std::int64_t>(caller.Trusted(last.at) + wait - caller.Milliseconds(), 0) : 0;
}

// Guilds::Of gives 0 for somebody without a guild. Join, Apply, JoinAny and Accept call this
// before they look at any guild, so nobody ends up in two.
void RefuseMember(Caller& caller) {
    if (Guilds::Of(caller.AllState(), caller.Member().id)) throw Refusal(GuildCode::InGuild, "In a guild already");
}

// The common last step of Join, JoinAny, Accept and AnswerApplication. The guild comes by value,
// since its record is changed here, and may be empty: callers can hand over what Find gave them
// without a look at it.
JionGuildRespDto Enter(Caller& caller, const Guilds& guilds, std::optional<Guild> guild) {
    if (!guild) throw Refusal(GuildCode::NotFound, "There is no such guild");
    // A wait is an answer and not a refusal, so that the remaining time reaches the player.
    // Nothing has been changed by then.
    if (const std::int64_t wait = ComesBackIn(caller, guild->record.id)) return {.joinStatus = 1, .remainTime = wait};
    if (guild->IsFull()) throw Refusal(GuildCode::Full, "The guild is full");
    // Enter works on the record in hand, so Store has to come after it.
    guilds.Enter(guild->record, caller.Member().id);
    guilds.Store(guild->record);
    // Read again after storing: the copy in hand was made before the player came in, and both the
    // message and the answer should show the guild with them.
    guild = guilds.Own();
    guilds.Tell(*guild, "Joined_Guild");
    ChatLog::Welcome(caller, "Guild_" + std::to_string(guild->record.id));
    return {.guildDetail = guilds.Detail(*guild)};
}

// The record keeps the way of joining as text, so the name of the enum value is compared and not
// the value.
bool LetsIn(const Guild& guild, GuildJoinType type) {
    return guild.record.joinType == rec::NameOf(type);
}

// Neighbours have let in by now who applied to them.
void AnswerApplication(Caller& caller, const Guilds& guilds) {
    // An application can outlive its use: the player may have joined another guild since, and then
    // it must not move them.
    if (Guilds::Of(caller.AllState(), caller.Member().id)) return;
    for (const Guild& guild : guilds.All()) {
        const auto asked = std::ranges::find(guild.record.requests, caller.Member().id, &GuildRequest::member);
        // Ids below FirstId belong to players. Where a player stands first among the members the
        // application waits for DecideOne or DecideAll. front() needs a guild with at least one
        // member.
        const bool isLedByPlayer = guild.members.front().memberId < Neighbours::FirstId;
        if (asked == guild.record.requests.end() || isLedByPlayer) continue;
        // Who applied at 12:00 is still waiting at 12:09, as 540,000 ms are less than 600,000, and
        // can be let in from 12:10 on. No timer does this: it happens when Mine is asked. A full
        // guild is passed over and the application stays for a later look.
        if (caller.Milliseconds() - caller.Trusted(asked->at) < ThinksAbout || guild.IsFull()) continue;
        Enter(caller, guilds, guild);
        // One guild is enough, and after Enter the list that this loop walks is out of date.
        return;
    }
}

// Leaders invite, and these invitations bear the guild's own id. Besides, who is in no guild gets one a day from
// neighbours, from another guild each time.
std::vector<GuildInvitationDto> Invitations(Caller& caller, const Guilds& guilds) {
    // Gathers both kinds of invitations anew at each call. Invited shows them, Mine counts them
    // and Accept looks its id up among them, so what is left out here can't be accepted either.
    if (Guilds::Of(caller.AllState(), caller.Member().id)) return {};
    std::vector<GuildInvitationDto> invitations;
    // Kept by guild id, with the time of the invitation. One from a guild that is gone, full or
    // still closed to the player is only left out: it stays stored and shows again once the guild
    // has room or the wait is over.
    for (const auto& [id, at] : caller.Load<GuildInvites>(GuildInvites::Stored).at)
        if (const std::optional<Guild> guild = guilds.Find(id); guild && !guild->IsFull() && !ComesBackIn(caller, id))
            invitations.push_back({.invitationId = id, .createTime = at, .guildDetail = guilds.Detail(*guild)});
    // Ignore writes the day here. Until the day's number changes only the leaders' invitations are
    // left.
    if (caller.Load<LastGuild>(LastGuild::Stored).refused == caller.Day()) return invitations;
    std::vector<Guild> open = guilds.All();
    // What remains are guilds with room, led by neighbours, that the player may enter now. A guild
    // led by a player invites only through Invite.
    std::erase_if(open, [&](const Guild& guild) {
        return guild.IsFull() || ComesBackIn(caller, guild.record.id) ||
               guild.members.front().memberId < Neighbours::FirstId;
    });
    // Needed before the remainder below, which can't be taken by 0.
    if (open.empty()) return invitations;
    // The day picks the guild, so nothing has to be stored for it. With 7 open guilds day 20,000
    // gives place 1 and day 20,001 place 2. Should the list change during the day, the pick may
    // change with it.
    const Guild& chosen = open[static_cast<std::size_t>(caller.Day()) % open.size()];
    // The id joins day and guild: day 20,000 and guild 12 give 200,000,012. It is the same
    // whenever the list is built that day for that guild, so Accept finds it again, and Ignore can
    // tell it from a leader's invitation, whose id is the guild's. The time is the day's number in
    // ms, and the ll suffix keeps both products in 64 bits.
    invitations.push_back({.invitationId = caller.Day() * 10'000ll + chosen.record.id,
                           .createTime = caller.Day() * 86'400'000ll,
                           .guildDetail = guilds.Detail(chosen)});
    return invitations;
}

// Applications are answered first, as that may make the player a member; only afterwards is it
// asked whether they have a guild. Members get its detail, others the number of their invitations.
GuildDetailRespDto Mine(Caller& caller, const GuildAsk::Own&) {
    const Guilds guilds(caller);
    AnswerApplication(caller, guilds);
    GuildDetailRespDto mine{.memberId = caller.Member().id};
    if (Guilds::Of(caller.AllState(), caller.Member().id))
        mine.guildDetail = guilds.Detail(guilds.Own());
    else
        mine.pendingInvitationCount = static_cast<std::int32_t>(Invitations(caller, guilds).size());
    return mine;
}

// By a part of its name, in capitals or not, or by its whole number.
bool IsMeant(const GuildDetailDto& guild, std::string_view words) {
    const std::string_view name = guild.name;
    // Tries each place where the words could stand: "olv" is found in "Wolves" at 1. The sum on
    // the left, instead of a difference of sizes, keeps words longer than the name from wrapping
    // round below 0.
    for (std::size_t at = 0; at + words.size() <= name.size(); ++at)
        if (engine::SameLetters(name.substr(at, words.size()), words)) return true;
    // Only the whole number counts: 12 doesn't find guild 120.
    return guild.uid == words;
}

// Without key words each guild is listed. The words are compared with the finished detail, since
// the uid stands there, and the members are taken out only then; MembersOf gives them for one
// guild.
GetAllGuildsRespDto Search(Caller& caller, const GuildAsk::Search& ask) {
    const Guilds guilds(caller);
    GetAllGuildsRespDto page;
    for (const Guild& guild : guilds.All()) {
        GuildDetailDto detail = guilds.Detail(guild);
        if (ask.keyWords && !IsMeant(detail, engine::Trimmed(*ask.keyWords))) continue;
        detail.guildMembers.clear();
        page.list.push_back(std::move(detail));
    }
    // Everything goes on one page, so its size is the number of guilds found. With none found that
    // is 0, still on page 1 of 1.
    page.total = page.pageSize = static_cast<std::int32_t>(page.list.size());
    page.pageNum = page.pages = 1;
    return page;
}

GuildDetailDto Look(Caller& caller, const GuildAsk::Id& ask) {
    const Guilds guilds(caller);
    const std::optional<Guild> guild = guilds.Find(ask.id);
    if (!guild) throw Refusal(GuildCode::NotFound, "There is no such guild");
    return guilds.Detail(*guild);
}

// Only guilds that are free to join pass. One that wasn't found goes on to Enter, which refuses it
// as NotFound.
JionGuildRespDto Join(Caller& caller, const GuildAsk::Guild& ask) {
    RefuseMember(caller);
    const Guilds guilds(caller);
    const std::optional<Guild> guild = guilds.Find(ask.guildId);
    if (guild && !LetsIn(*guild, GuildJoinType::free))
        throw Refusal(GuildCode::NotAllowed, "Its leaders decide who joins");
    return Enter(caller, guilds, guild);
}

// Leaves a request in the guild's record and changes nothing else. The player becomes a member
// later, by a leader's decision or through AnswerApplication.
JionGuildRespDto Apply(Caller& caller, const GuildAsk::Guild& ask) {
    RefuseMember(caller);
    const Guilds guilds(caller);
    std::optional<Guild> guild = guilds.Find(ask.guildId);
    if (!guild) throw Refusal(GuildCode::NotFound, "There is no such guild");
    const std::int64_t me = caller.Member().id;
    // One application for each player and guild. The request's id is the member's own, so a second
    // one couldn't be told from the first in DecideOne.
    if (std::ranges::count(guild->record.requests, me, &GuildRequest::member))
        throw Refusal(GuildCode::Applied, "The player has applied already");
    if (const std::int64_t wait = ComesBackIn(caller, ask.guildId)) return {.joinStatus = 1, .remainTime = wait};
    guild->record.requests.push_back({.id = me, .member = me, .at = caller.Milliseconds()});
    guilds.Store(guild->record);
    // An answer without guild detail: the application stands, but nobody has joined yet.
    return {};
}

// Takes the first guild in the order of All() that is free, has room and has no wait for this
// player. All three are checked here, because Enter would answer or refuse at the first guild that
// fails instead of trying the next.
JionGuildRespDto JoinAny(Caller& caller, const GuildAsk::Own&) {
    RefuseMember(caller);
    const Guilds guilds(caller);
    for (const Guild& guild : guilds.All())
        if (LetsIn(guild, GuildJoinType::free) && !guild.IsFull() && !ComesBackIn(caller, guild.record.id))
            return Enter(caller, guilds, guild);
    throw Refusal(GuildCode::NoneFree, "No guild has room");
}

// Players decide when they see it; a neighbour is the next one who comes.
Nothing Invite(Caller& caller, const GuildAsk::Invite& ask) {
    const Guilds guilds(caller);
    Guild guild = guilds.Led();
    const std::int64_t who = ask.invitedMemberId;
    // Ids from FirstId on are neighbours', and such an id must belong to one of them.
    if (who >= Neighbours::FirstId && !guilds.People().Find(who))
        throw Refusal(GuildCode::MemberGone, "Nobody has this id");
    // Membership is looked up in two places: in the state, and on the card, where a neighbour's
    // guild stands.
    if (Guilds::Of(caller.AllState(), who) || guilds.CardOf(who).guildId)
        throw Refusal(GuildCode::InGuild, "They have a guild");
    if (guild.IsFull()) throw Refusal(GuildCode::Full, "The guild is full");
    // The invitation is stored with the one invited and not with the caller, as Invitations reads
    // it from there. A second invitation from the same guild keeps the time of the first, since
    // emplace leaves an existing entry alone.
    auto invites = caller.AllState().Load<GuildInvites>(who, GuildInvites::Stored);
    invites.at.emplace(guild.record.id, caller.Milliseconds());
    caller.AllState().Store(who, GuildInvites::Stored, invites);
    // Decide puts neighbours who were turned down on this list. The record is stored only if
    // somebody was taken off it.
    if (std::erase(guild.record.gone, who)) guilds.Store(guild.record);  // they are welcome again
    return {};
}

std::vector<GuildInvitationDto> Invited(Caller& caller, const GuildAsk::Own&) {
    return Invitations(caller, Guilds(caller));
}

// The list is built anew, so an invitation whose guild has filled up since the player saw it
// counts as expired.
JionGuildRespDto Accept(Caller& caller, const GuildAsk::Invitation& ask) {
    RefuseMember(caller);
    const Guilds guilds(caller);
    const auto invitations = Invitations(caller, guilds);
    const auto accepted = std::ranges::find(invitations, ask.invitationId, &GuildInvitationDto::invitationId);
    if (accepted == invitations.end()) throw Refusal(GuildCode::NotFound, "That invitation has expired");
    // The guild's id is taken from the detail, as the invitation's id may also hold the day.
    return Enter(caller, guilds, guilds.Find(accepted->guildDetail.id));
}

Nothing Ignore(Caller& caller, const GuildAsk::Invitation& ask) {
    auto invites = caller.Load<GuildInvites>(GuildInvites::Stored);
    // Leaders' invitations are kept by guild id, so erasing succeeds only for those. Any other id
    // is taken for the neighbours' invitation and silences it for today.
    if (invites.at.erase(ask.invitationId)) {
        caller.Store(GuildInvites::Stored, invites);
        return {};
    }
    // Loaded and changed, not written afresh: the same record holds the guild and time from which
    // ComesBackIn counts.
    auto last = caller.Load<LastGuild>(LastGuild::Stored);
    last.refused = caller.Day();
    caller.Store(LastGuild::Stored, last);
    return {};
}

Nothing Quit(Caller& caller, const GuildAsk::Own&) {
    Guilds(caller).Quit();
    return {};
}

// The full wait that would follow, not what is left of one: 24 hours make 86,400,000 ms.
CheckQuitGuildRespDto WhenBack(Caller& caller, const GuildAsk::Own&) {
    Guilds(caller).Own();
    return {std::chrono::milliseconds(std::chrono::hours(GuildRules::Get().rejoinHours)).count()};
}

// Places count from 1 in the order in which All() gives the guilds; nothing is sorted here. For a
// player without a guild own is 0 and myGuildRank stays as it was made.
GuildRankDto Rank(Caller& caller, const GuildAsk::Own&) {
    GuildRankDto ranked;
    const std::int64_t own = Guilds::Of(caller.AllState(), caller.Member().id);
    for (const Guild& guild : Guilds(caller).All()) {
        const auto place = static_cast<std::int32_t>(ranked.rankList.size()) + 1;
        ranked.rankList.push_back({place, guild.record.id, guild.record.name, guild.record.logo, guild.power});
        if (guild.record.id == own) ranked.myGuildRank = ranked.rankList.back();
    }
    return ranked;
}

std::vector<GuildMemberInfoDto> MembersOf(Caller& caller, const GuildAsk::Guild& ask) {
    const std::optional<Guild> guild = Guilds(caller).Find(ask.guildId);
    if (!guild) throw Refusal(GuildCode::NotFound, "There is no such guild");
    return guild->members;
}

// The functions above are visible only in this file, so this table is the way by which calls reach
// them. A new one needs its row here.
const Serve doorServing[] = {
    {GuildApi::GetMemberGuildDetail, Mine},    {GuildApi::GetGuilds, Search},
    {GuildApi::GetGuildDetailByGuildId, Look}, {GuildApi::JoinGuild, Join},
    {GuildApi::ApplyToJoinGuild, Apply},       {GuildApi::RandomJoinGuild, JoinAny},
    {GuildApi::GetGuildInvitations, Invited},  {GuildApi::AcceptGuildInvitation, Accept},
    {GuildApi::IgnoreGuildInvitation, Ignore}, {GuildApi::QuitGuild, Quit},
    {GuildApi::CheckQuitGuild, WhenBack},      {GuildApi::GetGuildRank, Rank},
    {GuildApi::GetGuildMembers, MembersOf},    {GuildApi::InviteToGuild, Invite},
};

}  // namespace
}  // namespace kelvrax::server
