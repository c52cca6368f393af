// What members ask of the tree that they charge for the war.
#include "server/Members.h"
#include "server/Serve.h"
#include "server/guild/War.h"
#include "server/people/Describe.h"

namespace kelvrax::server {
namespace {

// Energy moves into the tree only from the round's start until preparation ends. DonateShards and
// Charge both call this before they build the tree, so a refusal leaves nothing half done.
void CheckCharging(const War& war) {
    if (!war.round.IsWithin(war.round.Times().roundStart, war.round.Times().prepareEnd))
        throw Refusal(GuildWarCode::NotPreparing, "The tree rests");
}

// The player's game knows of energy that a crash has taken from here.
GetGuildTalentTreeResp Tree(Caller& caller, const GuildWarAsk::Tree& known) {
    const War war(caller);
    WarTree tree = war.Tree();
    const std::int64_t lost = known.ownEnergy - tree.Mine().energy;
    // Energy is counted per guild and round, so a figure from another guild or an earlier round
    // must not be added here. If the game knows of 500 and the tree has 420, the missing 80 are
    // added; a difference of zero or less changes nothing.
    if (known.guildId == war.guild.record.id && known.round == war.round.Id() && lost > 0) tree.Add(lost);
    return tree.Told();
}
GetGuildTalentTreeResp DonateShards(Caller& caller, const GuildWarAsk::Donation& ask) {
    const War war(caller);
    CheckCharging(war);
    WarTree tree = war.Tree();
    tree.Donate(ask.donateEnergy);
    return tree.Told();
}
GetGuildTalentTreeResp Charge(Caller& caller, const GuildWarAsk::Charge& ask) {
    const War war(caller);
    war.guilds.Led();
    CheckCharging(war);
    WarTree tree = war.Tree();
    tree.Charge(ask.talentId, ask.consumeEnergy);
    return tree.Told();
}

GuildWarChargeInfo Boxes(Caller& caller, const GuildWarAsk::Own&) {
    const War war(caller);
    return {war.round.Season().chargeBoxList, war.Tree().Mine().energy};
}
// Unlike donating and charging, this has no check of the time here, so any limit on when boxes
// open has to come from Claim.
ClaimChargeChestsResp OpenChargeBoxes(Caller& caller, const GuildWarAsk::Chests& ask) {
    const War war(caller);
    return war.Tree().Claim(ask.memberReceiveEnergy, ask.claimedEnergy);
}

// Rows keep the order in which Places gives them, and the rank is taken from that order alone. The
// flag chooses between today's list and the one that isn't limited to today.
std::vector<GuildWarTalentRankItemDto> ChargeRows(const War& war, bool today) {
    std::vector<GuildWarTalentRankItemDto> rows;
    for (const WarTree::Charged& place : war.Tree().Places(today)) {
        const PlayerCard who = war.guilds.CardOf(place.member);
        rows.push_back(Described<GuildWarTalentRankItemDto>(who));
        // The row is already in the list, so the size is its rank: the first gets 1.
        rows.back().rank = static_cast<std::int32_t>(rows.size());
        rows.back().points = place.energy;
        rows.back().guildName = war.guild.record.name;
        rows.back().guildLogo = war.guild.record.logo;
        rows.back().server = ZoneName;
        // A member without a team still gets a row, just without a slime.
        const auto team = war.guilds.People().Slimes(who, 1);
        if (!team.empty()) DescribeSlime(rows.back(), team.front());
    }
    return rows;
}

GuildWarTalentRankResp ChargeRank(Caller& caller, const GuildWarAsk::Rank&) {
    const War war(caller);
    GuildWarTalentRankResp told{
        .rankList = ChargeRows(war, false), .server = ZoneName, .todayRankList = ChargeRows(war, true)};
    // Rows hold member ids as text, hence the conversion. A caller who isn't in a list keeps the
    // rank and the row with which the answer began.
    const auto mine = [&war](const auto& rows, auto& rank, auto& info) {
        const auto found = std::ranges::find(rows, std::to_string(war.Me()), &GuildWarTalentRankItemDto::memberId);
        if (found == rows.end()) return;
        rank = found->rank;
        info = *found;
    };
    mine(told.rankList, told.mineRank, told.mineRankInfo);
    mine(told.todayRankList, told.todayMineRank, told.todayMineRankInfo);
    return told;
}

// Pairs each call with the function that answers it; a new handler needs its entry here.
const Serve warCharging[] = {
    {GuildWarApi::GetChargeRank, ChargeRank},          {GuildWarApi::GetChargeChestInfo, Boxes},
    {GuildWarApi::ClaimChargeChests, OpenChargeBoxes}, {GuildWarApi::GetGuildTalentTree, Tree},
    {GuildWarApi::DonateChargeEnergy, DonateShards},   {GuildWarApi::ChargeTalentTreeFromWarehouse, Charge},
};

}  // namespace
}  // namespace kelvrax::server
