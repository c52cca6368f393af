/*
 * Remembers what finished battle passes held for tracks that weren't bought, and hands it over
 * when an order for such a pass turns up later. Keep stores the reward texts by version. Leave
 * takes them out for the order's track, passes them to BoughtPass and notes the order, which Has
 * then finds. The version from OnSale is expected back in the order's chosen text, where it tells
 * Leave which pass was paid for.
 */
#include "commerce/passes/LatePass.h"

#include "commerce/passes/PassUltimateController.h"
#include "data/player/events/EventRun.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "store/DeliverGoodsUtility.h"

namespace kelvrax {
namespace {

struct PastPass {  // what its layers had for who hadn't bought them
    std::vector<std::string> premium, ultimate;
    FIELDS(premium, ultimate)

    std::vector<std::string>& Of(int track) { return track == UltimatePass ? ultimate : premium; }
};
constexpr Value<std::map<std::int32_t, PastPass>> PastPasses{"battle.pass.past"};  // by version
constexpr Value<std::vector<std::string>> LateOrders{"battle.pass.late"};

const bool latePassKnown = BoughtPass::Add([] {
    return Ladder{.key = LatePass::Key, .source = {.Action = "get", .Source = "battle_pass", .Type = "material"}};
});

}  // namespace

std::string LatePass::OnSale() {
    return std::to_string(RemotePass.Get().VersionId);
}

void LatePass::Keep() {
    constexpr std::size_t Most = 4;
    PastPass over;
    // A reached layer is locked just when its track isn't owned, so this picks what a buyer would
    // still have had.
    for (const PassUltimateItemDto& layer : PassUltimateController::FindMemberPassUltimate().Layers)
        for (const std::size_t track : {PremiumPass, UltimatePass})
            if (layer.IsReached && layer.States[track] == PassRewardState::Locked)
                over.Of(static_cast<int>(track)).push_back(layer.SettingPassUltimate.Rewards[track]);
    PastPasses.Change([&](auto& all) {
        all[RemotePass.Get().VersionId] = std::move(over);
        // The map is sorted by version, so when a fifth entry comes the lowest number goes.
        if (all.size() > Most) all.erase(all.begin());
    });
}

// Whoever has paid twice, or had the track by then, has paid for the pass that runs.
bool LatePass::Leave(const PaidGoods& goods, int track) {
    const int version = std::atoi(goods.chosen.c_str());
    if (version == RemotePass.Get().VersionId) {
        if (Runs::Find("pass").Now() != EventRun::Over) return false;
        Keep();  // the next one is about to begin
    }
    auto all = PastPasses.Get();
    // This works on a copy: looking up an unknown version adds nothing to the store, and the
    // emptied track counts once Set writes it below.
    const std::vector<std::string> layers = std::exchange(all[version].Of(track), {});
    if (layers.empty()) return false;
    Ladder::Rewards rewards;
    for (const std::string& layer : layers)
        std::ranges::transform(RewardUtil::Read(layer), std::back_inserter(rewards), TowerSkinApi::OrShards);
    RewardUtil::AssignUniqCode(rewards, fmt::format("BattlePass.{}.late.{}", version, goods.orderId));
    BoughtPass::Leave(Key, goods.orderId, rewards);
    PastPasses.Set(all);
    LateOrders.Change([&](auto& orders) { orders.push_back(goods.orderId); });
    return true;
}

bool LatePass::Has(const std::string& order) {
    return std::ranges::count(LateOrders.Get(), order) > 0;
}

}  // namespace kelvrax
