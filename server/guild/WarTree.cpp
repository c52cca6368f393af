/*
 * Works out and changes a guild's talent tree for one season. The constructor loads the guild's
 * record, starts a new one when the season has changed, and at once adds the energy neighbours
 * have brought since the last stored time, so the other methods work on a current copy. Players'
 * energy takes two steps: Donate pays with shards and puts it into the store through Add, then
 * Charge moves it from there into a node. Places and Claim go by the energy of the current round,
 * while nodes and store last for the season.
 */
#include "server/guild/WarTree.h"

#include "data/EnumMaterial.h"
#include "server/Assets.h"
#include "server/Members.h"
#include "server/Restored.h"
#include "server/guild/GuildCoins.h"

namespace kelvrax::server {
namespace {

using std::chrono::days;

constexpr const char *TreeRecord = "warTree", *BoxRecord = "warBoxes", *Shard = "mt.50303";
const Restored boxes(BoxRecord);

// upTo is in the points of the boxes. A record from another round counts as nothing taken.
struct TakenBoxes {
    std::int64_t round = 0, upTo = 0;
    FIELDS(round, upTo)
};

// The number behind the first "&" of "50303&40"
std::int64_t CountOf(std::string_view goods) {
    // Without an "&", find gives npos, and npos + 1 wraps to 0, so the whole text is read as the
    // number.
    return std::atoll(std::string(goods.substr(goods.find('&') + 1)).c_str());
}

}  // namespace

WarTree::WarTree(Caller& caller, const Guilds& guilds, const WarRound& round, const Guild& guild)
    : caller_(caller),
      guilds_(guilds),
      round_(round),
      guild_(guild),
      nodes_(round.Season().talentInfoList),
      record_(caller.AllState().Load<WarTreeRecord>(0, TreeRecord, std::to_string(guild.record.id))) {
    // LetNeighboursCharge fills the nodes in this order, so it decides which one counts as the
    // lowest.
    std::ranges::stable_sort(nodes_, {}, [](const auto& node) { return std::pair(node.layerNum, node.layerIndex); });
    // A new season drops nodes, store, total and shares together. Neighbours' visits count from
    // the season's start, or from the founding of a guild that is younger.
    if (record_.season != round.Times().seasonId)
        record_ = {.season = round.Times().seasonId,
                   .until = std::max(round.Season().seasonStartTime, guild.record.founded)};
    LetNeighboursCharge();
}

void WarTree::Keep() const {
    caller_.AllState().Store(0, TreeRecord, record_, std::to_string(guild_.record.id));
}

std::int64_t WarTree::CostOf(const GuildConfigTalentInfo& node) {
    return CountOf(node.consumeMaterialIds);
}

// On the first visit of each day of sign-up and preparation, since they came into the guild
std::int64_t WarTree::ChargedBy(std::int64_t neighbour, std::int64_t since, std::int64_t until) const {
    // Counts visits after since and up to until, so that periods that follow each other neither
    // miss a visit nor count one twice.
    const GuildRules::Wars& rules = GuildRules::Get().war;
    const auto seat = std::ranges::find(guild_.record.seats, neighbour, &GuildSeat::member);
    if (seat != guild_.record.seats.end()) since = std::max(since, seat->joined);
    const DateTime from{std::chrono::milliseconds(since)};
    std::int64_t energy = 0;
    std::chrono::sys_days last{};
    // The search begins at midnight, before since, to see whether the day's first visit lies in an
    // earlier period. With since at 12:00 and visits at 9:00 and 18:00, the one at 9:00 takes the
    // day and the one at 18:00 brings nothing.
    for (const DateTime at : guilds_.People().Visits({.memberId = neighbour}, std::chrono::floor<days>(from))) {
        if (at.time_since_epoch().count() > until) break;
        const auto day = std::chrono::floor<days>(at);
        const int weekday = static_cast<int>(std::chrono::weekday(day).iso_encoding());
        // The exchange has to stand first: it must mark the day even if the visit is too early or
        // the weekday doesn't count.
        if (std::exchange(last, day) != day && at > from && std::ranges::count(rules.energyDays, weekday))
            energy += rules.energyPerDay;
    }
    return energy;
}

void WarTree::LetNeighboursCharge() {
    const std::int64_t now = caller_.Milliseconds();
    std::int64_t energy = 0;
    for (const GuildMemberInfoDto& who : guild_.members)
        if (who.memberId >= Neighbours::FirstId) energy += ChargedBy(who.memberId, record_.until, now);
    // Moves on together with the energy, or the next call would add the same visits again.
    record_.until = now;
    record_.total += energy;
    // Where players lead, the store waits for Charge. Otherwise it is emptied here and flows into
    // the nodes with the neighbours' energy; what is left goes back below.
    const std::int64_t given = guild_.IsLedByPlayers() ? 0 : std::exchange(record_.store, 0);
    energy += given;
    for (const GuildConfigTalentInfo& node : nodes_) {
        // Makes an entry for each node, even when no energy is left. Lit, Layers and Told read
        // with at() and would throw without it, so the loop mustn't end early.
        std::int64_t& charged = record_.nodes[node.talentId];
        // With 50 energy and a node that costs 40 and has 10, 30 go in and 20 are left for the
        // next node.
        const std::int64_t more = std::min(energy, CostOf(node) - charged);
        charged += more;
        energy -= more;
    }
    record_.store += energy;
    // In other cases nothing needs storing: the neighbours' energy is reckoned again from the
    // stored until.
    if (given > record_.store) Keep();  // what has been lit stays so when a player leads one day
}

std::vector<std::int64_t> WarTree::Lit() const {
    std::vector<std::int64_t> lit;
    for (const GuildConfigTalentInfo& node : nodes_)
        if (record_.nodes.at(node.talentId) >= CostOf(node)) lit.push_back(node.talentId);
    return lit;
}

// The highest layer number with a fully charged node, 0 if there is none; a node charged in part
// doesn't count.
int WarTree::Layers() const {
    int layers = 0;
    for (const GuildConfigTalentInfo& node : nodes_)
        if (record_.nodes.at(node.talentId) >= CostOf(node)) layers = std::max(layers, node.layerNum);
    return layers;
}

std::vector<WarTree::Charged> WarTree::Places(bool today) const {
    const std::int64_t dayStart =
        std::chrono::floor<days>(caller_.Now()).time_since_epoch() / std::chrono::milliseconds(1);
    const std::int64_t since = today ? dayStart : round_.Times().roundStart;
    std::vector<std::int64_t> members;
    for (const GuildMemberInfoDto& who : guild_.members) members.push_back(who.memberId);
    for (const auto& [member, share] : record_.shares)  // who leaves has charged all the same
        if (!guild_.Find(member) && !Members(caller_.AllState()).Find(member).userId.empty()) members.push_back(member);
    std::vector<Charged> places;
    for (const std::int64_t member : members) {
        const auto share = record_.shares.find(member);
        std::int64_t energy = 0;
        // No share is stored for neighbours, so theirs is reckoned from their visits. A player's
        // share counts only if it is of this round, and for today only if its day is today's.
        if (member >= Neighbours::FirstId)
            energy = ChargedBy(member, since, round_.Times().roundEnd);
        else if (share != record_.shares.end() && share->second.round == round_.Id())
            energy = !today ? share->second.energy : share->second.day == caller_.Day() ? share->second.ofDay : 0;
        if (energy > 0) places.push_back({member, energy});
    }
    // Of equals a player comes first, whatever happens to their role.
    std::ranges::sort(places, {}, [](const Charged& who) { return std::pair(-who.energy, who.member); });
    return places;
}

GetGuildTalentTreeResp WarTree::Told() const {
    const AssetInfoDto shards = Assets::Get(caller_, Shard);
    GetGuildTalentTreeResp told{.guildId = guild_.record.id,
                                .layerNum = Layers(),
                                .ownEnergy = Mine().energy,
                                .guildTotalEnergy = record_.total,
                                .unlockedTalentIds = Lit(),
                                .memberEnergyShardBalance = shards.leftInTime,
                                .warehouseEnergy = record_.store,
                                .shards = shards};
    for (const GuildConfigTalentInfo& node : nodes_)
        told.talentTreeNodes.push_back({node.talentId, record_.nodes.at(node.talentId)});
    return told;
}

// ---- what players do

WarTreeRecord::Share WarTree::Mine() const {
    // A share of an earlier round reads as an empty one, so nothing has to be reset when a round
    // begins.
    const auto found = record_.shares.find(caller_.Member().id);
    if (found == record_.shares.end() || found->second.round != round_.Id()) return {.round = round_.Id()};
    return found->second;
}

std::int64_t WarTree::Claimed() const {
    const auto taken = caller_.Load<TakenBoxes>(BoxRecord);
    return std::max(Mine().claimed, taken.round == round_.Id() ? taken.upTo : 0);
}

void WarTree::Donate(std::int64_t energy) {
    if (energy < 1 || Assets::Get(caller_, Shard).leftInTime < energy)
        throw Refusal(GuildWarCode::NotEnough, "There are no such shards");
    AssetChangeHisDto taken{.assetCode = Shard};
    // Built before Add raises the total: after 20 energy at a total of 100, the next donation's
    // code holds at least 120, so no two in a season are alike.
    taken.uniqueCode = fmt::format("warCharge.{}.{}", record_.season, record_.total);
    taken.changedCount = -energy;
    Assets::Change(caller_, taken);
    Add(energy);
}

void WarTree::Add(std::int64_t energy) {
    WarTreeRecord::Share mine = Mine();
    // Must come before the day is overwritten. With 30 of yesterday and 50 in the round, adding 20
    // makes 20 for today and 70 for the round.
    if (mine.day != caller_.Day()) mine.ofDay = 0;
    mine.day = caller_.Day();
    mine.ofDay += energy;
    mine.energy += energy;
    record_.shares[caller_.Member().id] = mine;
    record_.store += energy;
    record_.total += energy;
    Keep();
}

void WarTree::Charge(std::int64_t talent, std::int64_t energy) {
    const auto node = std::ranges::find(nodes_, talent, &GuildConfigTalentInfo::talentId);
    if (node == nodes_.end() || energy < 1 || energy > record_.store)
        throw Refusal(GuildWarCode::NotEnough, "The store hasn't got so much");
    std::int64_t& charged = record_.nodes[talent];
    // Takes no more than the node lacks: at 35 of 40, a charge of 10 moves 5 and leaves the other
    // 5 in the store.
    const std::int64_t more = std::min(energy, CostOf(*node) - charged);
    charged += more;
    record_.store -= more;
    Keep();
}

ClaimChargeChestsResp WarTree::Claim(std::int64_t upTo, std::int64_t known) {
    if (upTo > Mine().energy) throw Refusal(GuildWarCode::NotEnough, "That box is still shut");
    // The highest of all marks wins, so a box that either side knows as taken isn't paid again.
    const std::int64_t claimed = std::max(Claimed(), known);
    ClaimChargeChestsResp opened{.round = round_.Id()};
    for (const GuildWarChargeReward& box : round_.Season().chargeBoxList) {
        // With boxes at 100, 200 and 300, 100 claimed and upTo 250, only the one at 200 opens.
        if (box.points <= claimed || box.points > upTo) continue;
        opened.rewards += (opened.rewards.empty() ? "" : "#") + box.rewards;
        PayGuildCoins(caller_, box.rewards, fmt::format("warBox.{}.{}", round_.Id(), box.points));
    }
    // The mark never goes down, so a later request with a smaller upTo can't open boxes again.
    caller_.Store(BoxRecord, TakenBoxes{round_.Id(), std::max(claimed, upTo)});
    opened.guildCoin = Assets::Get(caller_, "mt.3024").leftInTime;
    return opened;
}

}  // namespace kelvrax::server
