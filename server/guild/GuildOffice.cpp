// What leaders do with their guild: found it, change what it says of itself, let people in, give roles, send somebody
// away, disband it. Who founds one pays in the same step.
#include "data/EnumMaterial.h"
#include "engine/base/TextParts.h"
#include "framework/text/SensitiveWordService.h"
#include "server/Assets.h"
#include "server/Serve.h"
#include "server/guild/Guilds.h"
#include "server/people/Describe.h"

namespace kelvrax::server {
namespace {

// One number for the whole server, stored under member 0. Founding raises it and disbanding
// doesn't lower it, so no guild gets the id of an earlier one.
constexpr const char* Founded = "guildCount";  // that players have founded
constexpr const char* Notice = "guildNotice";

// Must come before Take, which copies without a check. A name of nothing but blanks is refused
// too. Names that differ only in capitals count as the same, and the guild with ask.Id is passed
// over, so that an edit may keep the name.
void CheckWords(const Guilds& guilds, const GuildReqDto& ask) {
    if (engine::Trimmed(ask.Name).empty() || SensitiveWordService::Contains(ask.Name))
        throw Refusal(GuildCode::BadName, "No guild may be called so");
    if (SensitiveWordService::Contains(ask.Announcement)) throw Refusal(GuildCode::BadBulletin, "Nobody may say that");
    for (const Guild& other : guilds.All())
        if (other.record.id != ask.Id && engine::SameLetters(other.record.name, ask.Name))
            throw Refusal(GuildCode::NameTaken, "Another guild is called so");
}

// Copies just what leaders may choose. Id, time of founding, roles and requests are left alone, so
// Edit can use it on a living guild as Found does on a new one.
void Take(GuildRecord& record, const GuildReqDto& ask) {
    record.name = ask.Name;
    record.logo = ask.Logo;
    record.announcement = ask.Announcement;
    record.joinType = ask.JoinType;
    record.joinLimitMode = ask.JoinLimitMode;
    record.joinLimitChapter = ask.JoinLimitChapter;
    record.language = ask.Language;
}

// Until it is copied there is no answer: a founder whose guild was lost before that still asks for it.
FoundedGuildDto Found(Caller& caller, const GuildReqDto& ask) {
    State& state = caller.AllState();
    if (Guilds::Of(state, caller.Member().id)) throw Refusal(GuildCode::InGuild, "In a guild already");
    const Guilds guilds(caller);
    CheckWords(guilds, ask);
    // With firstId 5000 and 3 founded before, the new guild is 5003 and the number becomes 4.
    const auto before = state.Load<std::int64_t>(0, Founded);
    // The time of founding also marks the guild as a player's: Disband takes 0 there for one of
    // the neighbours' own.
    GuildRecord record{.id = GuildRules::Get().firstId + before, .founded = caller.Milliseconds(), .countsStays = true};
    // A negative grant takes the gems. It comes after the checks on words, so a bad name costs
    // nothing, and before the first Store here, so a refusal leaves neither a raised number nor a
    // guild. The code holds the guild's id and so belongs to this founding alone.
    const AssetInfoDto gems =
        Assets::Grant(caller, EnumMaterial::gem, -GuildRules::Prices().found, fmt::format("guild.found.{}", record.id));
    state.Store(0, Founded, before + 1);
    Take(record, ask);
    guilds.Enter(record, caller.Member().id);
    // Set after Enter and before Store, so the guild is never stored here without its leader.
    record.roles[caller.Member().id] = rec::NameOf(GuildRoleEnum::leader);
    guilds.Store(record);
    state.CopyAfterThis();
    return {guilds.Detail(guilds.Own()), gems};
}

GuildDetailDto Edit(Caller& caller, const GuildReqDto& ask) {
    const Guilds guilds(caller);
    Guild guild = guilds.Led();
    GuildReqDto wanted = ask;
    // CheckWords needs this id as well, or a guild that keeps its name would collide with itself.
    wanted.Id = guild.record.id;  // whatever was asked: leaders change their own
    CheckWords(guilds, wanted);
    Take(guild.record, wanted);
    guilds.Store(guild.record);
    return guilds.Detail(guilds.Own());
}

std::vector<GuildApplicationDto> Applications(Caller& caller, const GuildAsk::Own&) {
    const Guilds guilds(caller);
    std::vector<GuildApplicationDto> all;
    for (const GuildRequest& request : guilds.Led().record.requests) {
        // Who has found a guild since applying isn't shown. Their request stays in the record
        // until somebody decides.
        if (Guilds::Of(caller.AllState(), request.member)) continue;
        all.push_back(Described<GuildApplicationDto>(guilds.CardOf(request.member)));
        all.back().id = request.id;
        all.back().createTime = request.at;
    }
    return all;
}

// Whoever has found another guild meanwhile isn't let in any more.
void Decide(Caller& caller, const Guilds& guilds, GuildRecord& record, std::int64_t member, bool approve) {
    // The request goes whatever the decision is, also when the applicant can't be let in any more.
    std::erase_if(record.requests, [member](const GuildRequest& request) { return request.member == member; });
    // Only neighbours are remembered as turned down, until Invite takes them off the list again. A
    // player may simply apply again.
    if (!approve && member >= Neighbours::FirstId) record.gone.push_back(member);
    if (!approve || Guilds::Of(caller.AllState(), member)) return;
    guilds.Enter(record, member);
}

// Works for any leader that Led() accepts, so two may decide on the same request; the later one no
// longer finds it and is told so.
GuildDetailDto DecideOne(Caller& caller, const GuildAsk::Application& ask) {
    const Guilds guilds(caller);
    Guild guild = guilds.Led();
    const auto request = std::ranges::find(guild.record.requests, ask.applicationId, &GuildRequest::id);
    if (request == guild.record.requests.end()) throw Refusal(GuildCode::Processed, "Somebody has decided already");
    // These two refusals come before Decide, which would remove the request. They concern approval
    // only: turning somebody down works in a full guild too.
    if (ask.approve && guild.IsFull()) throw Refusal(GuildCode::Full, "The guild is full");
    if (ask.approve && Guilds::Of(caller.AllState(), request->member))
        throw Refusal(GuildCode::InGuild, "They have found another guild");
    Decide(caller, guilds, guild.record, request->member, ask.approve);
    guilds.Store(guild.record);
    // Read again, so that the message and the answer know the new member. The old request iterator
    // is no longer valid after Decide.
    guild = guilds.Own();
    if (ask.approve) guilds.Tell(guild, "Joined_Guild");
    return guilds.Detail(guild);
}

GuildDetailDto DecideAll(Caller& caller, const GuildAsk::Applications& ask) {
    const Guilds guilds(caller);
    Guild guild = guilds.Led();
    if (ask.approve && guild.IsFull()) throw Refusal(GuildCode::Full, "The guild is full");
    // With 30 places and 28 members room is 2: of three requests the first two are decided on, and
    // the third finds 0 and stays in the record for later.
    auto room = guild.maxMembers - static_cast<std::int32_t>(guild.members.size());
    // The loop walks a copy, since Decide erases from the record's own list. When turning down,
    // room isn't looked at and each request is handled.
    for (const GuildRequest& request : std::vector(guild.record.requests))
        if (!ask.approve || room-- > 0) Decide(caller, guilds, guild.record, request.member, ask.approve);
    guilds.Store(guild.record);
    guild = guilds.Own();
    if (ask.approve) guilds.Tell(guild, "Joined_Guild");
    return guilds.Detail(guild);
}

// Whoever makes somebody else the leader is a member from then on.
GuildDetailDto SetRole(Caller& caller, const GuildAsk::Role& ask) {
    const Guilds guilds(caller);
    Guild guild = guilds.Led();
    const std::int64_t me = caller.Member().id;
    // Empty for a name that is no role, which the check below refuses before the value is used.
    const auto role = rec::FromName<GuildRoleEnum>(ask.role);
    // The leader can't change their own role, so they give up the lead only by handing it to
    // another member.
    if (guild.RoleOf(me) != GuildRoleEnum::leader || ask.memberId == me || !role)
        throw Refusal(GuildCode::NotAllowed, "Only the leader gives roles, to others");
    if (!guild.Find(ask.memberId)) throw Refusal(GuildCode::MemberGone, "They have left the guild");
    const auto vice =
        std::ranges::count(guild.members, rec::NameOf(GuildRoleEnum::vice_leader), &GuildMemberInfoDto::role);
    // Who is a vice leader already isn't one more. With a limit of 2 and both places taken, naming
    // a third is refused, while naming one of the two again passes.
    if (role == GuildRoleEnum::vice_leader && guild.RoleOf(ask.memberId) != *role &&
        vice >= GuildRules::Get().members.viceLeaders)
        throw Refusal(GuildCode::TooManyVice, "There are enough vice leaders");
    // All present roles are written down first, so the record holds one for each member and not
    // just for those who change. The two lines after it must follow, or this loop would overwrite
    // them with the old roles.
    for (const GuildMemberInfoDto& member : guild.members) guild.record.roles[member.memberId] = member.role;
    guild.record.roles[ask.memberId] = ask.role;
    if (role == GuildRoleEnum::leader) guild.record.roles[me] = rec::NameOf(GuildRoleEnum::member);
    guilds.Store(guild.record);
    guilds.Tell(guild, role == GuildRoleEnum::leader ? "Leader_Position_Transfer" : "Appoint_Role");
    return guilds.Detail(guilds.Own());
}

Nothing Kick(Caller& caller, const GuildAsk::Kick& ask) {
    const Guilds guilds(caller);
    Guild guild = guilds.Led();
    if (!guild.Find(ask.kickedMemberId)) throw Refusal(GuildCode::MemberGone, "They have left the guild");
    // A smaller role stands higher, so equals are refused as well: a vice leader can't send away
    // another, and nobody can send away themselves.
    if (guild.RoleOf(ask.kickedMemberId) <= guild.RoleOf(caller.Member().id))
        throw Refusal(GuildCode::NotAllowed, "Leaders send away only who stands below them");
    guilds.Leave(guild.record, ask.kickedMemberId);
    guilds.Store(guild.record);
    // The guild in hand was read before the change, so its members still include the one sent
    // away.
    guilds.Tell(guild, "Quit_guild");
    return {};
}

GuildDetailDto Disband(Caller& caller, const GuildAsk::Own&) {
    const Guilds guilds(caller);
    Guild guild = guilds.Led();
    if (guild.RoleOf(caller.Member().id) != GuildRoleEnum::leader)
        throw Refusal(GuildCode::NotAllowed, "Only who leads a guild may disband it");
    // Taken while the guild still has its members; the answer shows it as it was.
    const GuildDetailDto detail = guilds.Detail(guild);
    if (!guild.record.founded) {  // the neighbours' own guilds stay: others may come to it later
        guilds.Quit();
        return detail;
    }
    // Neighbours and players alike lose their badge, as this walks all members. The next loop is
    // for players alone, who have to leave as in Kick.
    for (const GuildMemberInfoDto& member : guild.members)
        caller.AllState().Store(member.memberId, GuildBadge::Stored, GuildBadge{});
    for (const std::int64_t player : guild.Players()) guilds.Leave(guild.record, player);
    guild.record.seats.clear();
    guild.record.requests.clear();
    // The record is kept, emptied of seats and requests, and not removed.
    guilds.Store(guild.record);
    // Only the copy in hand changes, after storing: the message then goes out for a guild without
    // the caller, who has the answer.
    guild.Drop(caller.Member().id);
    guilds.Tell(guild, "Quit_guild");
    return detail;
}

// The ask isn't read: all notices of the caller go out at once, and total is their number.
MemberNotificationsRespDto Notices(Caller& caller, const GuildAsk::Search&) {
    MemberNotificationsRespDto all;
    for (auto& [id, notice] : caller.LoadAll<MemberNotification>(Notice)) all.list.push_back(std::move(notice));
    all.total = static_cast<std::int32_t>(all.list.size());
    return all;
}

// Reading a notice removes it, and the answer is the list of those left.
MemberNotificationsRespDto ReadNotice(Caller& caller, const GuildAsk::Notification& ask) {
    caller.Remove(Notice, std::to_string(ask.notificationId));
    return Notices(caller, {});
}

const Serve officeServing[] = {
    {GuildApi::CreateGuild, Found},
    {GuildApi::UpdateGuild, Edit},
    {GuildApi::GetApplicationList, Applications},
    {GuildApi::ProcessApplication, DecideOne},
    {GuildApi::BatchProcessApplications, DecideAll},
    {GuildApi::SetMemberRole, SetRole},
    {GuildApi::KickMember, Kick},
    {GuildApi::DisbandGuild, Disband},
    {GuildApi::GetMemberNotifications, Notices},
    {GuildApi::ReadGuildNotifications, ReadNotice},
};

}  // namespace
}  // namespace kelvrax::server
