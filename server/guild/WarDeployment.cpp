// Who fights for a guild: members sign up, and its leaders choose among them.
#include "server/Serve.h"
#include "server/guild/WarDefences.h"
#include "server/people/Describe.h"

namespace kelvrax::server {
namespace {

// The guild's level is checked before the time, so a guild that is too small hears that reason at
// any time.
SignUpMemberResp SignUp(Caller& caller, const GuildWarAsk::Own&) {
    War war(caller);
    if (war.guild.level < GuildRules::Get().war.guildLevel) throw Refusal(GuildWarCode::NotInWar, "Not open yet");
    if (!war.round.IsWithin(war.round.Times().roundStart, war.round.Times().signUpEnd))
        throw Refusal(GuildWarCode::Locked, "It is too late for this round");
    // Signing up twice is harmless: the first entry stays, with its time and the power the member
    // had then.
    if (!war.HasJoined()) war.round.SignUp({war.Me(), caller.Milliseconds(), war.guilds.CardOf(war.Me()).power});
    // SignedUp leaves out just those whose time is still to come, so the entry made above is
    // already counted.
    return {static_cast<std::int32_t>(war.round.SignedUp(war.round.Own()).size()),
            static_cast<std::int32_t>(war.guild.members.size())};
}

// Lists the whole guild, with a flag for those who have signed up, while Candidates lists only the
// latter.
std::vector<GuildMemberSignUpItemResp> SignUps(Caller& caller, const GuildWarAsk::Own&) {
    const War war(caller);
    const std::vector<WarFighter> signedUp = war.round.SignedUp(war.round.Own());
    std::vector<GuildMemberSignUpItemResp> rows;
    for (const GuildMemberInfoDto& who : war.guild.members)
        rows.push_back({.memberId = who.memberId,
                        .avatarUrl = who.avatar,
                        .nickName = who.name,
                        .currentAvatarFrameId = who.CurrentAvatarFrameId.value_or(0),
                        .currentAvatarFrameExpiredTime = who.CurrentAvatarFrameExpiredTime.value_or(0),
                        .nickColor = who.nickColor.value_or(0),
                        .nickExpiredTime = who.nickExpiredTime.value_or(0),
                        .combatPower = who.fightingCapacity.value_or(0),
                        .signUpStatus = War::Has(signedUp, who.memberId)});
    return rows;
}

// Makes a row for each fighter who has signed up, with whether they are deployed and what keeps
// them from fighting. Required, Deployment and Deploy all build on these rows, so a change to the
// flags changes how many must be chosen and who is accepted.
std::vector<DeployMemberInfoResp> Candidates(const War& war) {
    const std::vector<WarFighter> deployed = war.round.Deployed(war.round.Own());
    std::vector<DeployMemberInfoResp> rows;
    for (const WarFighter& fighter : war.round.SignedUp(war.round.Own())) {
        // Null for a fighter who has left the guild since signing up; the row stays, so that
        // leaders see why the person can't be chosen.
        const GuildMemberInfoDto* who = war.guild.Find(fighter.member);
        const PlayerCard card = war.guilds.CardOf(fighter.member);
        auto row = Described<DeployMemberInfoResp>(card);
        row.deployFlag = War::Has(deployed, fighter.member);
        row.memberRole = who ? who->role : "";
        // Having left outweighs having no defence. A row that meets neither case keeps the flag it
        // began with.
        if (!who)
            row.memberFlag = DeployMemberInfoResp::HasLeft;
        else if (!WarDefences::Has(war.caller.AllState(), fighter.member))
            row.memberFlag = DeployMemberInfoResp::HasNoDefence;
        rows.push_back(std::move(row));
    }
    // Strongest first, and equals stay in the order of signing up. This has to come before the
    // numbering below.
    std::ranges::stable_sort(rows, std::greater(), &DeployMemberInfoResp::combatPower);
    for (std::size_t i = 0; i < rows.size(); ++i) rows[i].sortOrder = static_cast<std::int32_t>(i) + 1;
    return rows;
}

// How many must be chosen, exactly: all who may fight, up to the limit in the rules. With a limit
// of 10 and 7 ready members it is 7.
std::int32_t Required(const War& war) {
    const auto ready =
        std::ranges::count(Candidates(war), DeployMemberInfoResp::MayFight, &DeployMemberInfoResp::memberFlag);
    return std::min(static_cast<std::int32_t>(ready), GuildRules::Get().war.deployed);
}

// Guards the page as well as the saving, so outside these times leaders can't open it either.
void CheckDeployment(const War& war) {
    if (!war.round.IsWithin(war.round.Times().prepareStart, war.round.Times().prepareFreezeStart))
        throw Refusal(GuildWarCode::Locked, "Teams can't be changed now");
}

DeploySignUpMemberListResp Deployment(Caller& caller, const GuildWarAsk::Own&) {
    const War war(caller);
    CheckDeployment(war);
    DeploySignUpMemberListResp page{.members = Candidates(war),
                                    .canEditDeploy = war.guild.RoleOf(war.Me()) != GuildRoleEnum::member};
    // First how many are deployed now, then how many have to be.
    page.membersSelected = {
        static_cast<std::int32_t>(std::ranges::count(page.members, 1, &DeployMemberInfoResp::deployFlag)),
        Required(war)};
    return page;
}

// Saves the leaders' choice as a whole or not at all. Time and number are refused outright; an
// unfit member instead gives a code along with the rows, so that the game can show who it is.
SaveDeployResp Deploy(Caller& caller, const SaveDeployReq& ask) {
    War war(caller);
    war.guilds.Led();
    CheckDeployment(war);
    // A set, so that an id sent twice counts once and can't help to reach the required number.
    const std::set<std::int64_t> chosen(ask.selectedMemberIds.begin(), ask.selectedMemberIds.end());
    if (static_cast<std::int32_t>(chosen.size()) != Required(war))
        throw Refusal(GuildWarCode::WrongNumber, "So many can't fight");
    SaveDeployResp saved{.members = Candidates(war)};
    for (const std::int64_t member : chosen) {
        const auto row = std::ranges::find(saved.members, member, &DeployMemberInfoResp::memberId);
        // Someone who never signed up has no row and is told as gone, too. With several unfit
        // members the last one looked at decides the code.
        if (row == saved.members.end() || row->memberFlag == DeployMemberInfoResp::HasLeft)
            saved.deployCode = GuildWarCode::MemberGone;
        else if (row->memberFlag == DeployMemberInfoResp::HasNoDefence)
            saved.deployCode = GuildWarCode::HasNoDefence;
    }
    if (saved.deployCode != 0) return saved;
    war.round.Own().chosen.assign(chosen.begin(), chosen.end());
    war.round.Store();
    // Built again because the flags of who is deployed have changed with the choice.
    saved.members = Candidates(war);
    return saved;
}

const Serve warDeployment[] = {
    {GuildWarApi::SignUpMember, SignUp},
    {GuildWarApi::GetGuildMemberSignUpList, SignUps},
    {GuildWarApi::GetSignUpMemberList, Deployment},
    {GuildWarApi::SaveDeploy, Deploy},
};

}  // namespace
}  // namespace kelvrax::server
