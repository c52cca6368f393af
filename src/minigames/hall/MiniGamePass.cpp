/*
 * Turns what the server tells of a game's pass into layers, and keeps what was claimed of them and
 * which orders paid for them. Reading goes through PassOf, which takes the stored layers or makes
 * new ones and writes nothing. Claims, purchases and refunds go through KeptLayers, which stores
 * them first, so that there is a record to mark. The highest layer is no step for points but holds
 * what the purchase brings at once. Order ids in the game's config tell who owns a track, the
 * claim states of the layers what was taken.
 */
#include "minigames/hall/MiniGamePass.h"

#include <list>

#include "data/player/Dots.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

using PassLayer = MiniGamePassRewardRecord;
using PassLayers = Collection<PassLayer>;
using GameConfigs = Records<&MiniGameDetailInfoResp::miniGameEnum>;

// A refund writes this, and GetMiniGamePassOrderId turns it into an empty text, so a track paid
// back counts as not bought.
constexpr const char* NoOrder = "0";

std::int32_t& StateOf(PassLayer& layer, int track) {
    return track == PremiumTrack ? layer.claimStatus1 : layer.claimStatus2;
}
std::string& OrderIn(MiniGameDetailInfoResp& config, int track) {
    return track == PremiumTrack ? config.PassPremiumOrderId : config.PassUltimateOrderId;
}

std::vector<PassLayer> StoredLayers(const MiniGame& game, int cycle) {
    std::vector<PassLayer> layers;
    for (const auto& [id, layer] : PassLayers::All())
        if (layer.miniGameEnum == game.name && layer.cycleId == cycle) layers.push_back(layer);
    // Callers rely on this order: back() must be the layer of the purchase, to which MadeLayers
    // gives the highest number.
    std::ranges::stable_sort(layers, {}, &PassLayer::layerNum);
    return layers;
}

// As the server has it, with what was taken of the layers so far.
std::vector<PassLayer> MadeLayers(const MiniGame& game, int cycle, const MiniGamePassDto& pass,
                                  const std::vector<PassLayer>& before) {
    constexpr int OutOfReach = 999'999;
    std::vector<PassLayer> layers;
    PassLayer last;
    last.miniGameEnum = game.name;
    last.cycleId = cycle;
    last.itemId = last.layerNum = 1;
    const auto keep = [](PassLayer& layer, const PassLayer& known) {
        layer.claimStatus1 = known.claimStatus1;
        layer.claimStatus2 = known.claimStatus2;
    };
    for (const MiniGamePassRewardDto& told : pass.passRewardList) {
        PassLayer layer = last;
        layer.itemId = told.id;
        layer.layerNum = told.layerNum;
        layer.point = told.point;
        layer.rewards1 = told.rewards1;
        layer.rewards2 = told.rewards2;
        const auto known = std::ranges::find(before, told.layerNum, &PassLayer::layerNum);
        // The former last layer is left out, for its states tell of the purchase. With layers 1 to
        // 30 it was 31; if the server now tells a real layer 31, that one must not start as taken.
        if (known != before.end() && &*known != &before.back()) keep(layer, *known);
        layers.push_back(std::move(layer));
    }
    for (const PassLayer& layer : layers) {
        last.itemId = std::max(last.itemId, layer.itemId);
        last.layerNum = std::max(last.layerNum, layer.layerNum);
    }
    // One above the highest told, in whatever order they came, so that sorting leaves it at the
    // end: 31 after 1 to 30.
    ++last.itemId;
    ++last.layerNum;
    last.point = OutOfReach;
    last.rewards1 = pass.premiumReward;
    last.rewards2 = pass.ultimateReward;
    // Matched by its place and not by its number, which moves when the server tells more or fewer
    // layers.
    if (!before.empty()) keep(last, before.back());
    layers.push_back(std::move(last));
    return layers;
}

struct PassState {
    std::vector<PassLayer> layers;
    bool isStored = false;
};
// Within a run it stays as it began, unless the server insists.
PassState PassOf(const MiniGame& game) {
    const MiniGameDetailInfoResp* config = game.Config();
    const int cycle = config ? config->baseInfo.cycleId.value_or(0) : 0;
    if (cycle == 0) return {};
    std::vector<PassLayer> stored = StoredLayers(game, cycle);
    const auto& pass = config->passRewardDto;
    // A forced update counts until KeptLayers has remembered its time; after that the same answer
    // changes nothing more.
    const bool isForced = pass && pass->forceUpdateFlag == 1 && pass->forceUpdateTime != config->PassForceUpdateTime;
    // Three cases stay with the store: no pass told, a pass without layers, and layers already
    // stored that nothing forces out. isStored is then true even if there are none.
    if (!pass || pass->passRewardList.empty() || (!stored.empty() && !isForced)) return {std::move(stored), true};
    return {MadeLayers(game, cycle, *pass, stored), false};
}

// Stores the layers before something is taken of them. Those of runs long ago are of no use any more; a clock that was
// ahead comes back to the others.
std::vector<PassLayer> KeptLayers(const MiniGame& game) {
    const PassState pass = PassOf(game);
    if (pass.isStored || pass.layers.empty()) return pass.layers;
    constexpr int Remembered = 12;  // weeks
    const int cycle = pass.layers.front().cycleId;
    // Rows of this cycle go too, as the new ones take their place. In cycle 40 those of 40 and
    // those up to 27 go, while 28 to 39 and anything above 40 stay.
    PassLayers::RemoveIf([&](const PassLayer& layer) {
        return layer.miniGameEnum == game.name && (layer.cycleId == cycle || layer.cycleId < cycle - Remembered);
    });
    for (const PassLayer& layer : pass.layers) PassLayers::Add(layer);
    GameConfigs::Change(game.name, [](MiniGameDetailInfoResp& config) {
        // passRewardDto is there, for only layers from MadeLayers get this far. Without this line
        // a forced update would make them anew at each call.
        config.PassForceUpdateTime = config.passRewardDto->forceUpdateTime;
    });
    // Read again, since the callers change records by the _id they have in the store.
    return StoredLayers(game, cycle);
}

void TakePassLayer(const MiniGame& game, const Ladder::Claim& claim) {
    for (const PassLayer& layer : KeptLayers(game))
        if (layer.layerNum == claim.id)
            PassLayers::Change(layer._id, [&](PassLayer& kept) { StateOf(kept, claim.track) = 1; });
}

std::vector<LadderStep> PassSteps(const MiniGame& game) {
    std::vector<LadderStep> steps;
    // Rewards stand at the index of their track: nothing at 0, premium at 1, ultimate at 2.
    for (const PassLayer& layer : GetMiniGamePassRewards(game))
        steps.push_back({layer.layerNum, layer.point, {"", layer.rewards1, layer.rewards2}});
    // Drops the layer of the purchase. The check is needed because pop_back on an empty vector is
    // undefined.
    if (!steps.empty()) steps.pop_back();
    return steps;
}

std::vector<Ladder::Claim> PassClaims(const MiniGame& game) {
    std::vector<Ladder::Claim> claims;
    // The layer of the purchase is not left out here, so a bought track can have a claim to which
    // no step belongs.
    for (PassLayer& layer : GetMiniGamePassRewards(game))
        for (const int track : {PremiumTrack, UltimateTrack})
            if (StateOf(layer, track) == 1) claims.push_back({layer.layerNum, track});
    return claims;
}

const AppMetricaDataDto PassMetrica{.Action = "get",
                                    .Screen = "home_window",
                                    .Source = "mini_game_pass",
                                    .ItemId = "mini_game_pass",
                                    .Type = "material"};

// ---- bought

struct SoldPass {
    const MiniGame& game;
    int track = 0;
};
SoldPass SoldAs(const StoreData& row) {
    // passes begins at 0 and the tracks at 1, hence the -1. The game goes out as a reference, so
    // All() has to give objects that stay.
    for (const MiniGame& game : MiniGame::All())
        for (const int track : {PremiumTrack, UltimateTrack})
            if (game.passes[static_cast<std::size_t>(track - 1)] == row.Id) return {game, track};
    throw std::runtime_error(fmt::format("MiniGameController SetBaseParameters 未知商店ID {}", row.Id));
}

// Between two runs there is nothing that it could be for: the order stays open.
void GiveMiniGamePass(const PaidGoods& goods) {
    const auto& [game, track] = SoldAs(goods.row);
    std::vector<PassLayer> layers;
    if (game.Run().IsOn()) layers = KeptLayers(game);
    // Thrown before anything is granted or marked, both outside a run and for a game without
    // layers.
    if (layers.empty()) throw std::runtime_error(fmt::format("{} has no pass now", game.name));
    const PassLayer& last = layers.back();
    // The order id gives a second order for the same pass a text of its own: GolfShop_812_77 for
    // order 77 of row 812.
    Grant grant(PassMetrica, fmt::format("{}Shop_{}_{}", game.name, goods.row.Id, goods.orderId));
    grant.Add(RewardUtil::Read(track == PremiumTrack ? last.rewards1 : last.rewards2));
    PassLayers::Change(last._id, [track = track](PassLayer& layer) { StateOf(layer, track) = 1; });
    GameConfigs::Change(game.name,
                        [&, track = track](MiniGameDetailInfoResp& config) { OrderIn(config, track) = goods.orderId; });
    const std::vector<RewardsDto> given = grant.Commit();
    // Runs later, so it holds copies and none of this function's locals. With nothing given the
    // window gets a null reward, as front() of an empty vector is undefined.
    DBComponent::AfterCommit([type = std::string("MiniGame") + game.name, given] {
        const auto first = given.empty() ? nullptr : std::make_shared<const RewardsDto>(given.front());
        OpenUIForm(EnumUIForm::CongratulateBattlePass, MerchandiseOpenParam{type, first});
    });
}

// What it has brought goes back by itself, and can be claimed again with another order.
void TakeMiniGamePass(const PaidGoods& goods) {
    const auto& [game, track] = SoldAs(goods.row);
    for (const PassLayer& layer : KeptLayers(game))
        PassLayers::Change(layer._id, [track = track](PassLayer& kept) { StateOf(kept, track) = 0; });
    GameConfigs::Change(game.name,
                        [track = track](MiniGameDetailInfoResp& config) { OrderIn(config, track) = NoOrder; });
}
std::int64_t StartOfMiniGame(const StoreData& row) {
    return SoldAs(row).game.Run().start;
}
// Of two for the same pass one may be paid back: what is claimed after that belongs to the other.
std::string OrderThatStands(const MiniGame& game, int track) {
    const std::string last = GetMiniGamePassOrderId(game, track);
    const OrderRecord* order = OrderDataManager::GetOrderRecord(last);
    // An order without a record stands as it is; only a cancelled one gives way to the last id for
    // its product.
    return order && order->Status == OrderRecord::Cancelled ? OrderDataManager::IdOfLast(order->ProductId) : last;
}
bool IsMiniGamePassOnSale(const StoreData& row) {
    return SoldAs(row).game.Run().IsOn();
}
std::optional<std::int64_t> NextStartOfMiniGame(const StoreData& row) {
    const EventRun run = SoldAs(row).game.Run();
    return run.Now() == EventRun::Before ? std::optional(run.start) : std::nullopt;
}
REGISTER_GOODS(MiniGame_Pass, GiveMiniGamePass, TakeMiniGamePass, StartOfMiniGame, IsMiniGamePassOnSale, nullptr,
               NextStartOfMiniGame);

const std::list<Dot> passDots = [] {
    std::list<Dot> all;
    for (const MiniGame& game : MiniGame::All()) {
        all.emplace_back(game.DotName("pass"), [&game] { return PassRewards(game).HasReward(); });
        BoughtPass::Add([&game] { return PassRewards(game); });
    }
    return all;
}();

}  // namespace

// Apart from key, run and source everything is asked when the ladder needs it, and so is current.
// The lambdas hold the game by reference, so it has to outlive the ladder.
Ladder PassRewards(const MiniGame& game) {
    return {.key = game.DotName("pass"),
            .run = game.run,
            .source = PassMetrica,
            .steps = [&game] { return PassSteps(game); },
            .reached = [&game] { return game.Points(); },
            .owns = [&game](int track) { return GetMiniGamePassPurchased(game, track); },
            .order = [&game](int track) { return OrderThatStands(game, track); },
            .claimed = [&game] { return PassClaims(game); },
            .record = [&game](const Ladder::Claim& claim) { TakePassLayer(game, claim); },
            .code =
                [&game](const Ladder::Claim& claim) {
                    return fmt::format("{}.{}.{}", game.name, claim.track == PremiumTrack ? "Premium" : "Ultimate",
                                       claim.id);
                }};
}

std::vector<MiniGamePassRewardRecord> GetMiniGamePassRewards(const MiniGame& game) {
    return PassOf(game).layers;
}

std::string GetMiniGamePassOrderId(const MiniGame& game, int track) {
    // Track 0, the free one of a ladder, belongs to no order here.
    if (!game.Config() || track < PremiumTrack) return "";
    MiniGameDetailInfoResp config = *game.Config();
    const std::string& order = OrderIn(config, track);
    return order == NoOrder ? "" : order;
}

}  // namespace kelvrax
