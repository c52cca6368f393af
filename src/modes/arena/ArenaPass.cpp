/*
 * Connects the arena's season pass to the common reward ladder and to the store. The season's pass
 * gives the steps, while two stored collections keep what was claimed on each layer and which
 * orders opened a paid track. Every paid claim notes the order that had opened its track, and this
 * is how a refund finds the claims to undo. Records of other seasons stay stored, but claims and
 * unlocks are looked up by the current arena id.
 */
#include "modes/arena/ArenaPass.h"

#include "data/player/Collection.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/rewards/RewardUtil.h"
#include "modes/arena/ArenaSeason.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

using Layers = Collection<PvpPassRewardRecord>;
using Unlocks = Collection<PvpPassUnlockRecord>;

// The place is the track's number, the same as in PvpPassTier and unlockType. The names become
// part of the reward codes, so renaming one would change those codes.
constexpr const char* TrackNames[] = {"free", "premium", "ultimate"};

std::int64_t Season() {
    return ArenaSeason::Instance().ArenaId();
}

// Without a pass this is an empty one, so that Steps has a list to go through.
PvpPassDto Pass() {
    return ArenaSeason::Instance().CurrentSeasonInfo().passDto.value_or(PvpPassDto{});
}

// Gives a reference into the record, through which Take and TakeArenaPass write.
std::int32_t& StatusOf(PvpPassRewardRecord& layer, int track) {
    return track == 0 ? layer.freeClaimStatus : track == 1 ? layer.premiumClaimStatus : layer.ultimateClaimStatus;
}
// Only for the paid tracks 1 and 2. The free one has no order, and 0 would end up at the ultimate
// one's.
std::string& OrderOf(PvpPassRewardRecord& layer, int track) {
    return track == 1 ? layer.premiumOrderId : layer.ultimateOrderId;
}

std::vector<LadderStep> Steps() {
    std::vector<LadderStep> steps;
    for (const PvpPassRewardDto& layer : Pass().passRewardList)
        steps.push_back({layer.layerNum, layer.point, {layer.freeRewards, layer.rewards1, layer.rewards2}});
    return steps;
}

// A layer can give several claims: layer 4 with status 1 for free and premium yields {4, 0} and
// {4, 1}.
std::vector<Ladder::Claim> Claimed() {
    std::vector<Ladder::Claim> claims;
    for (const auto& [id, kept] : Layers::All()) {
        // A copy, as StatusOf needs a record that can be changed.
        PvpPassRewardRecord layer = kept;
        for (int track = 0; layer.arenaId == Season() && track < 3; ++track)
            if (StatusOf(layer, track) == 1) claims.push_back({layer.layerNum, track});
    }
    return claims;
}

// Makes the layer's record when it is the first thing that is taken there.
int RecordOf(int layerNum) {
    // All tracks of a layer share one record per season, so a claim on a second track finds the
    // record of the first.
    for (const auto& [id, layer] : Layers::All())
        if (layer.arenaId == Season() && layer.layerNum == layerNum) return id;
    PvpPassRewardRecord made;
    made.arenaId = Season();
    made.layerNum = layerNum;
    // Copies the layer's point and rewards into the record, which then no longer depends on the
    // season's list for them.
    for (const PvpPassRewardDto& layer : Pass().passRewardList) {
        if (layer.layerNum != layerNum) continue;
        made.point = layer.point;
        made.freeRewards = layer.freeRewards;
        made.premiumRewards = layer.rewards1;
        made.ultimateRewards = layer.rewards2;
    }
    return Layers::Add(std::move(made))._id;
}

void Take(const Ladder::Claim& claim) {
    Layers::Change(RecordOf(claim.id), [&](PvpPassRewardRecord& layer) {
        StatusOf(layer, claim.track) = 1;
        if (claim.track > 0) OrderOf(layer, claim.track) = ArenaPass::GetUnlockOrderId(PvpPassTier(claim.track));
    });
}

// ---- bought

int TrackOf(const PaidGoods& goods) {
    // Everything but the ultimate goods counts as premium.
    return goods.row.Id == static_cast<int>(EnumStore::PvpPassUltimate) ? 2 : 1;
}

void GiveArenaPass(const PaidGoods& goods) {
    // Checked before anything is given or stored, since both need a season and its pass.
    if (Season() == 0 || !ArenaSeason::Instance().CurrentSeasonInfo().passDto)
        throw std::runtime_error("There is no season that the pass could be for");
    const int track = TrackOf(goods);
    const PvpPassDto pass = Pass();
    PvpPassUnlockRecord unlock;
    unlock.orderId = goods.orderId;
    unlock.arenaId = Season();
    unlock.unlockType = track;
    unlock.rewards = track == 2 ? pass.ultimateReward : pass.premiumReward;
    unlock.claimStatus = 1;
    // The code contains the order, so two orders in one season have different codes: season 12,
    // premium and order A1 give "pvp.pass.unlock.12.premium.A1".
    const auto given = RewardUtil::ReviceReward(
        unlock.rewards,
        {.Action = "buy", .Screen = "home_window", .Source = "pvp_pass", .ItemId = "pvp_pass", .Type = "material"},
        fmt::format("pvp.pass.unlock.{}.{}.{}", Season(), TrackNames[track], goods.orderId));
    Unlocks::Add(std::move(unlock));
    // Waits for the commit, so that nothing is shown for a purchase that wasn't stored.
    DBComponent::AfterCommit([given] { ShowRewards(given); });
}

// What it had brought goes back by itself, and can be claimed again with another order.
void TakeArenaPass(const PaidGoods& goods) {
    const int track = TrackOf(goods);
    Unlocks::RemoveIf([&](const PvpPassUnlockRecord& unlock) { return unlock.orderId == goods.orderId; });
    // The ids are gathered first and changed afterwards, so that the collection isn't altered
    // while it is being walked through.
    std::vector<int> layers;
    for (const auto& [id, kept] : Layers::All()) {
        PvpPassRewardRecord layer = kept;
        // Compares the bought track only. What was claimed on the free track or under another
        // order stays claimed.
        if (OrderOf(layer, track) == goods.orderId) layers.push_back(id);
    }
    for (const int id : layers) {
        Layers::Change(id, [track](PvpPassRewardRecord& layer) {
            StatusOf(layer, track) = 0;
            OrderOf(layer, track).clear();
        });
    }
}
// Each season sells another pass: who pays as one ends gets what they saw or pays nothing. Below 0, as a refund takes
// back what its own order has opened.
std::int64_t PassOfSeason(const StoreData&) {
    // Season 12 gives -13 and season 0 gives -1, so the result is below zero even without a
    // season.
    return -1 - Season();
}
REGISTER_GOODS(Pvp_Pass, GiveArenaPass, TakeArenaPass, PassOfSeason, [](const StoreData&) {
    return Runs::Find("arena").IsOn() && ArenaSeason::Instance().CurrentSeasonInfo().passDto.has_value();
});
// The variable exists for its initialiser, which registers the ladder at program start.
const bool arenaPassKnown = BoughtPass::Add(ArenaPass::Rewards);

}  // namespace

// Steps, points, ownership and claims are handed over as functions, so that each call reads the
// state of that moment and a change of season needs no new ladder. Track 0 is owned by everyone.
Ladder ArenaPass::Rewards() {
    return {.key = "pvp_pass",
            .run = "arena",
            .source = {.Action = "get",
                       .Screen = "home_window",
                       .Source = "pvp_pass",
                       .ItemId = "pvp_pass",
                       .Type = "material"},
            .steps = Steps,
            .reached = [] { return ArenaSeason::Instance().PassPoint(); },
            .owns = [](int track) { return track == 0 || HasUnlocked(PvpPassTier(track)); },
            .order = [](int track) { return GetUnlockOrderId(PvpPassTier(track)); },
            .claimed = Claimed,
            .record = Take,
            .code =
                [](const Ladder::Claim& claim) {
                    // Season, track and layer together name one claim: layer 4 of the free track
                    // in season 12 is "pvp.pass.12.free.4".
                    return fmt::format("pvp.pass.{}.{}.{}", Season(), TrackNames[claim.track], claim.id);
                }};
}

bool ArenaPass::HasUnlocked(PvpPassTier tier) {
    return !GetUnlockOrderId(tier).empty();
}

// Gives the last matching order in the collection's sequence, or an empty text if there is none,
// which HasUnlocked takes as locked. The tier must match exactly, so an ultimate unlock alone
// doesn't open the premium track. After a refund, another order for the same tier keeps it open.
std::string ArenaPass::GetUnlockOrderId(PvpPassTier tier) {
    std::string order;
    for (const auto& [id, unlock] : Unlocks::All())
        if (unlock.arenaId == Season() && unlock.unlockType == static_cast<int>(tier)) order = unlock.orderId;
    return order;
}

}  // namespace kelvrax
